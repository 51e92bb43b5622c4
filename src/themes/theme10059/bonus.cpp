// The bonus: drums pay prizes, and may collect the coins on the reels. Free games can follow.

#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/theme10059/drum_bonus.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10059/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10059 {

namespace {

class DrumPrizes : public MachineState {
  Element<Node> dialog{*this, "ThunderAnim"}, gold{*this, "GoldDrumParent"}, goldDrum{*this, "GoldDrumSpine"},
      flights{*this, "BonusFlights"};
  Element<Text> dialogText{*this, "ThunderText"}, goldText{*this, "GoldDrumText"};
  DrumBonus bonus_;
  std::int64_t won_ = 0;  // coins won so far

  UITheme_10059& Theme() const { return static_cast<UITheme_10059&>(View()); }
  Drums& TheDrums() const { return Theme().TheDrums(); }
  std::vector<int> Opened() const {
    std::vector<int> opened;
    if (bonus_.blue) opened.push_back(Blue);
    if (bonus_.green) opened.push_back(Green);
    return opened;
  }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
    const auto own = OwnMessage<Slot2::TVuduvidAzuduBonusGame>(SlotModel().BonusGame);
    constexpr float kPause = 0.5F, kShowTime = 1, kCloseTime = 1, kRollTime = 3;
    bonus_ = DrumBonusOf(own->type);
    won_ = 0;
    const std::vector<int> drums = Opened();
    co_await WaitTimeAsync(kPause);
    if (now.isReEnter && !drums.empty()) co_await TheDrums().Swell(drums);
    if (bonus_.coins) co_await (drums.empty() ? FillGold() : CollectCoins(drums.front()));
    if (!drums.empty()) co_await AddPrizes(drums.front(), own->thunderPrizeMultiFirst);
    if (drums.size() > 1) co_await AddPrizes(drums.back(), own->thunderPrizeMultiSecond);
    // If the server has sent no win, the sum of the prizes is the win.
    if (!drums.empty() && SlotModel().BonusGame->bonusWin == 0) SlotModel().BonusGame->bonusWin = won_;
    const bool isPaidByGold = bonus_.coins && bonus_.blue && !bonus_.green;
    if (!isPaidByGold) TurnTotal::AddRemaining(true, kRollTime);
    if (!drums.empty()) co_await View().BigWinEffect();
    // The second drum shrinks while the golden drum already appears.
    if (!drums.empty()) co_await TheDrums().Shrink(drums.front());
    if (drums.size() > 1) TheDrums().Shrink(drums.back()).Detach();
    if (bonus_.FillsGold() && !drums.empty()) co_await PourIntoGold();
    if (isPaidByGold) co_await PayFromGold();
    co_await WaitTimeAsync(kShowTime);
    if (!drums.empty()) {
      FadeOut(*dialog);
      co_await WaitTimeAsync(kCloseTime);
    }
    if (bonus_.FillsGold()) co_await RollGold();
    co_await Collected(FeatureBonusGame);
    if (bonus_.FillsGold())
      co_await Cover(
          {.effect = "EffectZC_Red_10059", .sound = "th10059_transition", .coverTime = 0.5F, .exitTime = 0.93F});
    gold->SetActive(false);
    TheDrums().Rest();
    View().ContinueTurn(now.isReEnter);
  }

  std::vector<ResultSymbol> CoinsOnReels() const {
    std::vector<ResultSymbol> coins;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId > kCoin) coins.push_back(at);
    });
    return coins;
  }
  static std::string Written(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }

  // The coins on the reels fly into the golden drum, which shows their sum.
  Task<> FillGold() {
    constexpr float kEntryTime = 1.5F, kFlightTime = 0.6F, kShowTime = 1;
    ShowGold();
    co_await WaitTimeAsync(kEntryTime);
    for (const ResultSymbol& coin : CoinsOnReels()) {
      const Ref<Node> cell = View().Board().GetCell(coin.x, coin.y);
      if (cell) {
        Node* const flying = cell->Copy(flights.Get());
        flying->SetPosition(cell->Position());
        AnimAPI::FlyAnimStraight(*flying, {.start = cell->Position(), .end = goldDrum->Position(), .time = kFlightTime},
                                 {.end = {0.5F, 0.5F, 1}, .time = kFlightTime}, [flying = Ref(flying)] {
                                   if (flying) flying->DestroyLater();
                                 });
      }
      co_await WaitTimeAsync(kFlightTime);
      BeatGold();
      co_await WaitTimeAsync(kShowTime);
      won_ += StateBet() * (coin.SymbolId - kCoin) / 10;
      Theme().Shake();
      goldText->SetText(Written(won_));
    }
  }

  // Lightning strikes the coins one after the other, and adds their value to the drum.
  Task<> CollectCoins(int drum) {
    constexpr float kBeatTime = 0.25F, kStrikeTime = 0.333F, kShowTime = 0.55F;
    for (const ResultSymbol& coin : CoinsOnReels()) {
      TheDrums().Beat(drum);
      co_await WaitTimeAsync(kBeatTime);
      if (const Node* const cell = View().Board().GetCell(coin.x, coin.y)) Theme().Strike(cell->Position());
      co_await WaitTimeAsync(kStrikeTime);
      won_ += StateBet() * (coin.SymbolId - kCoin) / 10;
      TheDrums().Write(drum, won_);
      co_await WaitTimeAsync(kShowTime);
    }
  }

  Task<> AddPrizes(int drum, std::vector<int> tenths) {
    constexpr float kOpenTime = 0.5F, kBeatTime = 0.25F, kStrikeTime = 0.333F, kShowTime = 1.25F;
    dialogText->SetText(Written(won_));
    FadeIn(*dialog);
    co_await WaitTimeAsync(kOpenTime);
    for (const int prize : tenths) {
      TheDrums().Beat(drum);
      co_await WaitTimeAsync(kBeatTime);
      Theme().Strike(dialog->Position());
      co_await WaitTimeAsync(kStrikeTime);
      won_ += StateBet() * prize / 10;
      dialogText->SetText(Written(won_));
      PunchScale(*dialogText->node, {0.3F, 0.3F, 0}, 0.5F, 2);
      co_await WaitTimeAsync(kShowTime);
    }
  }

  Task<> PourIntoGold() {
    constexpr float kEntryTime = 1.5F, kFlightTime = 1, kShowTime = 1;
    ShowGold();
    co_await WaitTimeAsync(kEntryTime);
    Node* const flying = dialogText->node->Copy(flights.Get());
    flying->SetPosition(dialogText->node->Position());
    FadeOut(*dialog);
    AnimAPI::FlyAnimStraight(*flying, {.start = flying->Position(), .end = goldDrum->Position(), .time = kFlightTime},
                             {.end = {0.5F, 0.5F, 1}, .time = kFlightTime}, [flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                             });
    co_await WaitTimeAsync(kFlightTime);
    BeatGold();
    Theme().Shake();
    goldText->SetText(Written(won_));
    co_await WaitTimeAsync(kShowTime);
  }

  Task<> PayFromGold() {
    constexpr float kFlightTime = 0.8F, kRollTime = 0.6F;
    if (Node* const total = TotalOfBar()) FlyCopy(*goldText->node, goldText->node->Position(), *total, {}, kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    Theme().Shake();
    TurnTotal::AddRemaining();
    co_await WaitTimeAsync(kRollTime);
  }

  // The golden drum beats before free games begin.
  Task<> RollGold() {
    constexpr float kRollTime = 1.5F, kShakeTime = 5;
    constexpr int kBeats = 5;
    ScreenShaker::On(*View().Board().node, kShakeTime).run();
    for (int i = 0; i < kBeats; ++i) {
      BeatGold();
      co_await WaitTimeAsync(kRollTime / kBeats);
    }
  }

  void ShowGold() {
    FadeIn(*gold);
    goldText->SetText("");
  }
  void BeatGold() {
    PlayDrum();
    PunchScale(*goldDrum, {0.2F, 0.2F, 0}, 0.5F, 2);
  }
};

}  // namespace

MachineState* AddDrumBonus(Node& on) { return on.Add<DrumPrizes>(); }

}  // namespace Theme10059
