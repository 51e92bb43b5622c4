// The base game and the free games.

#include "protocol/ThemeCommon.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10080 {

namespace {

template <class Spins>
class CargoSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;

  // Two scatters make the reels after them late, and so do four bonus symbols. On the last reel a scatter that
  // completes nothing isn't heard.
  ReelMarks Marks(const Grid& reels) override {
    constexpr int kLast = 4, kEnough = 3;
    const float seconds = this->Pause("MG_ting_scatter");
    const auto isScatter = [](int symbol) { return symbol == kScatter; };
    const Promise promises[] = {{.counts = isScatter, .seconds = seconds},
                                {.counts = [](int symbol) { return IsBonus(symbol); }, .from = 4, .seconds = seconds}};
    ReelMarks marks = Anticipate(reels, promises);
    std::ptrdiff_t scatters = 0;
    for (const std::vector<int>& reel : reels) scatters += std::ranges::count_if(reel, isScatter);
    if (scatters < kEnough && marks.sound.size() > kLast && marks.sound[kLast] == 0) marks.sound[kLast] = -1;
    return marks;
  }
  void ReelLands(int reel, bool isHurried) override {
    number_ = std::to_string(isHurried ? 1 : reel + 1);
    Spins::ReelLands(reel, isHurried);
  }
  std::string LandingSound(int promise) override {
    return (promise == 0 ? "th10080_scatter" : "th10080_land") + number_;
  }
  std::string LateSound(int) override { return "th10080_round_s"; }

  Task<> Bring(SymbolType type) { return ShowBringers(this->View().Board(), {type}, this->Pause("MG_scatter_enter")); }

 private:
  std::string number_;  // of the reel
};

class BaseSpins_10080 : public CargoSpins<BaseSpins> {
  Task<> Result(Moment now) override {
    previewDelay = 2.5F;
    return BaseSpins::Result(now);
  }
  Task<> ShowFeature(Moment now) override {
    static_cast<UITheme_10080&>(View()).lamps->Show();
    if (now.isReEnter) co_return;
    if (Slot().HasPickGame || Slot().HasFreeGame) co_await Bring(SymbolType::Scatter);
    if (Slot().HasBonusGame) co_await Bring(SymbolType::Bonus);
  }
};

class FreeSpins_10080 : public CargoSpins<FreeSpins> {
  static constexpr const char* kDialog = "UIFreeDialog_10080";
  static constexpr const char* kWay = "Effect_10080_Way";

  bool IsSuper() const { return Slot().FreeGame && Slot().FreeGame->avgBet; }

  Task<> Open(Moment) override {
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_star");
    Play("FG");
    co_await ShowDialog({.panel = kDialog,
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .passes = 5,
                         .behind = Transition{.effect = kWay, .sound = "th10080_respin_transition"},
                         .fill = [isSuper = IsSuper()](Node& dialog) {
                           if (Node* const name = dialog.FindDeep("FreeGames"); name && isSuper)
                             name->Get<Text>()->SetText("SUPER FREE GAMES");
                         }});
    LoadReels(View().BoardAt(FreeBoard), IsSuper() ? 1012 : 1011, 1011);
    ShowReels(View().BoardAt(FreeBoard), Slot().MainGame->wheel);
  }
  Task<> Enter(Moment now) override {
    if (now.from == FeatureBonusGame && now.turn != TURN_SPIN_STATUS::Start) co_await ShowWithBonus();
    co_await FreeSpins::Enter(now);
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10080_freegame_bgm");
  }
  // A spin and the bonus that it brought are one win.
  Task<> ShowWithBonus() {
    constexpr float kSeen = 1;
    View().ShowBoard(FreeBoard);
    co_await DelayManager::WaitTimeAsync(kSeen);
    co_await ShowDisplay(SpinWin::Of(Slot().FeatureBaseWin(FeatureFreeGame) + Slot().FeatureBaseWin(FeatureBonusGame)),
                         Display::AtOnce);
  }
  // Wilds roll by above and below what counts.
  void LandAll(Moment now) override {
    if (const auto& game = Slot().FreeGame)
      for (const auto& rows : {game->upWheel, game->downWheel})
        for (std::size_t reel = 0; rows && reel < rows->reels.size(); ++reel)
          if (!rows->reels[reel]->symbols.empty()) rows->reels[reel]->symbols.front() = kWild;
    FreeSpins::LandAll(now);
  }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await Bring(SymbolType::Bonus);
  }
  Task<> More(int spins) override {
    co_await Bring(SymbolType::Scatter);
    Play("Retrigger");
    co_await ShowDialog({.panel = kDialog, .kind = FeatureDialog::More, .spins = spins});
  }
  Task<> Close(Moment) override {
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_end");
    Play("End");
    co_await ShowDialog({.panel = kDialog,
                         .kind = FeatureDialog::Collect,
                         .win = Slot().GetTotalWin(),
                         .behind = Transition{.effect = kWay, .sound = "th10080_respin_transition"}});
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10080>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10080>(); }

}  // namespace Theme10080
