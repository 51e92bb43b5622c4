// The base game and free games. Fish are caught before the paylines are shown.

#include "engine/frame.h"
#include "engine/random.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10007/ui_theme.h"

using enum E_FEATURE_GAME;

namespace Theme10007 {

namespace {

// Fish have a landing sound, but no reel turns longer.
template <class Spins>
class FishSpins : public Spins {
  ReelMarks Marks(const Grid& reels) override {
    const Promise promises[] = {
        {.counts = [](int symbol) { return Fishing::IsFish(symbol) || Fishing::IsCredit(symbol); }, .reels = 0}};
    return Anticipate(reels, promises);
  }
  std::string LandingSound(int) override { return "th10007_land"; }

 protected:
  Task<> GoFishing(MachineState::Moment now, BettingDisplayStatus status) {
    Spins::GetArchitecture().SendEvent(BottomSpinEndEvent{.State = int(status), .CanUpdateFreeGameTime = false});
    Spins::View().GoOn(now.isReEnter);
    co_return;
  }
};

class BaseSpins_10007 : public FishSpins<BaseSpins> {
 public:
  BaseSpins_10007() { previewDelay = 0; }

 private:
  bool isAnnouncing_ = false;

  bool MayHurry() const override { return !isAnnouncing_ && BaseSpins::MayHurry(); }
  // Every other large win is announced while the reels turn.
  Task<> Result(Moment now) override {
    const auto& game = Slot().MainGame;
    if (game && game->wheel && game->wheel->reels.size() > Fishing::kLineReel) {
      auto& symbols = game->wheel->reels[Fishing::kLineReel]->symbols;
      symbols = Fishing::WithHook(symbols);
    }
    const bool isLarge = Slot().HasFreeGameInSpin || SpinWin::Of(Slot().FeatureTotalWin(FeatureMainGame)).IsBig();
    if (!now.isReEnter && isLarge && Random::Int(0, 2) == 0) {
      isAnnouncing_ = true;
      co_await static_cast<UITheme_10007&>(View()).Announce();
      isAnnouncing_ = false;
    }
    co_await BaseSpins::Result(now);
  }
  Task<> SpinEnd(Moment now) override {
    if (!now.isReEnter) co_await static_cast<UITheme_10007&>(View()).Gather();
    co_await (Slot().HasBonusGame ? GoFishing(now, BettingDisplayStatus::Normal) : BaseSpins::SpinEnd(now));
  }
};

class FreeSpins_10007 : public FishSpins<FreeSpins> {
 public:
  FreeSpins_10007() {
    usual = {.dialog = "theme10007_fgDialog",
             .behind = Transition{.effect = "theme10007_freeChagne",
                                  .sound = "th10007_freegame_transition",
                                  .covers = 2,
                                  .leaves = 1.5F,
                                  .fill = [](Node& curtain) { ::After(curtain, kCalls, [] { Play("Surprise"); }); }},
             .music = "freegame_bgm",
             .begin = {"freegame_star", "Free games awarded"},
             .more = {"freegame_star", "Extra free game"},
             .end = {"freegame_end"},
             .pressMore = false,
             .plays = 2,
             .begins = 2};
    lines = {.won = 1, .none = 1};
  }

 private:
  static constexpr float kCalls = 0.5F;  // seconds from the transition's sound to the voice

  std::string ReelSound(int reel) override { return reel == Fishing::kLineReel ? kSilent : ""; }
  Task<> SpinEnd(Moment now) override {
    return Slot().HasBonusGame ? GoFishing(now, BettingDisplayStatus::FreeSpin) : FreeSpins::SpinEnd(now);
  }
  // Announces free games won by caught fish, before the win is celebrated.
  Task<> Enter(Moment now) override {
    const int more = Slot().FreeGame ? int(*Slot().FreeGame->triggerFreeSpins) : 0;
    if (now.from == FeatureBonusGame && now.turn == TURN_SPIN_STATUS::Do && !now.isReEnter && more > 0) {
      TellSpins();
      co_await TellMore(more);
    }
    co_await FreeSpins::Enter(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10007>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10007>(); }

}  // namespace Theme10007
