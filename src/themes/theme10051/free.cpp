// The free games. The blue frog adds spins, the gold frog jackpots, and the red frog multipliers.

#include "api/free_games.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10051/bubble_spins.h"

using DelayManager::WaitTimeAsync;

namespace Theme10051 {

namespace {

class FreeSpins_10051 : public BubbleSpins<FreeSpins> {
 public:
  FreeSpins_10051() {
    presentation = {.dialog = "UIFreeDialog_10051",
                    .music = "freegame_bgm",
                    .end = {"freegame_end", "r2"},
                    .musicDelay = 1,
                    .startDelay = 1,
                    .opensOnce = true,
                    .bell = Bell::Always};
  }

 private:
  int BoardNumber() override { return FreeBoard; }
  msg::Sub<Slot2::TZevezoDavuderFreeGame> Game() const {
    return OwnMessage<Slot2::TZevezoDavuderFreeGame>(SlotModel().FreeGame);
  }
  Bubbles BubblesFromReply() const override {
    const auto own = Game();
    return {own->specialSymbol, own->scatterItemList};
  }

  // --- Start and end ---

  Task<> Open(StepContext now) override {
    constexpr float kSingTime = 2;
    SlotSound::Instance().StopAllLoopMusic();
    Theme().frogs->Sing(Theme().Singers(), now.isReEnter);
    if (!now.isReEnter) {
      SlotSound::Instance().PlaySoundWithInterval("th10051_wheel_transition", 1);
      co_await WaitTimeAsync(kSingTime);
    }
    Play("freegame_star");
    Play("r1");
    co_await Theme().ShowSingers(FeatureDialog::Start, SlotModel().FreeGame->totalFreeSpins,
                                 DialogOf(FeatureDialog::Start).pays);
  }
  // Returns the reels that have won the free games. Each bubble is replaced by the symbol into which it turned.
  msg::Sub<Slot2::TWheelInfo> FirstReels() override {
    const int becomes = OwnMessage<Slot2::TZevezoDavuderThemeInfo>(SlotModel().MainGame)->specialSymbol;
    auto wheel = msg::Clone(*SlotModel().MainGame->wheel);
    for (const auto& reel : wheel->reels) std::ranges::replace(reel->symbols, kBubble, becomes);
    return wheel;
  }
  // Doesn't count free spins that the wheel will add later.
  void ShowSpinsLeft() override {
    const auto& free = SlotModel().FreeGame;
    if (!free || !SlotModel().HasBonusGame) return FreeSpins::ShowSpinsLeft();
    const int added = free->triggerFreeSpins;
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - added, free->totalFreeSpins - added, 0);
  }
  Task<> More(int) override { co_return; }
  // Ignores that the player comes from the wheel. The wheel pays no coins, so there is no win to celebrate.
  Task<> Enter(StepContext now) override {
    if (now.from == E_FEATURE_GAME::FeatureBonusGame && now.turn == TURN_SPIN_STATUS::Do) now = {.turn = now.turn};
    return FreeSpins::Enter(now);
  }
  Task<> Close(StepContext now) override {
    if (!now.isReEnter) co_await RestAfterLastSpin(View().Board());
    co_await FreeSpins::Close(now);
  }

  // --- A spin ---

  // Doesn't wait for the bell, as the frogs sing while it rings.
  Task<> ShowFeature(StepContext) override {
    SlotSound::Instance().PlayCommonBell();
    co_return;
  }

  Task<> Feed() override {
    constexpr float kLandTime = 0.2F, kShowTime = 1;
    co_await Theme().FlyTreats();
    const auto won = SlotModel().FreeGame->jpWin;
    std::vector<int> told = Game()->jackpotCollect;
    told.resize(std::size(FrogChoir::kMarks));
    std::vector<int> counts = told;
    // A full row of marks wins a jackpot. Shows the row full, although the reply has already emptied the row.
    for (const auto& jackpot : won)
      if (std::size_t(jackpot->jpId) < counts.size())
        counts[std::size_t(jackpot->jpId)] = FrogChoir::kMarks[std::size_t(jackpot->jpId)];
    Theme().jackpots->Fill(counts, true);
    co_await WaitTimeAsync(kLandTime);
    for (std::size_t i = 0; i < won.size(); ++i) {
      const msg::Sub<Slot2::TJpWin>& jackpot = won[i];
      Theme().jackpots->Announce(jackpot->jpId);
      co_await ShowJackpot(jackpot);
      TurnTotal::AddPart(jackpot->jpWin);
      const auto id = std::size_t(jackpot->jpId);
      // If the same jackpot is won again, its row stays full.
      const bool isLast = std::none_of(won.begin() + std::ptrdiff_t(i) + 1, won.end(),
                                       [&](const auto& next) { return next->jpId == jackpot->jpId; });
      if (id < counts.size() && isLast) counts[id] = told[id];
      Theme().jackpots->Fill(counts, false);
      co_await WaitTimeAsync(kShowTime);
    }
  }
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10051>(); }

}  // namespace Theme10051
