// The drums' prizes. The blue drum pays them. With the green drum, or with coins alone, they fill the golden drum.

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
  std::int64_t won_ = 0;  // so far

  UITheme_10059& Theme() const { return static_cast<UITheme_10059&>(View()); }
  Drums& TheDrums() const { return Theme().TheDrums(); }
  std::vector<int> Opened() const {
    std::vector<int> opened;
    if (bonus_.blue) opened.push_back(Blue);
    if (bonus_.green) opened.push_back(Green);
    return opened;
  }

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    co_await Theme().Accompany(now.from);
    const auto own = Own<Slot2::TVuduvidAzuduBonusGame>(Slot().BonusGame);
    constexpr float kRests = 0.5F, kSeen = 1, kCloses = 1, kRollsUp = 3;
    bonus_ = DrumBonusOf(own->type);
    won_ = 0;
    const std::vector<int> drums = Opened();
    co_await WaitTimeAsync(kRests);
    if (now.isReEnter && !drums.empty()) co_await TheDrums().Swell(drums);
    if (bonus_.coins) co_await (drums.empty() ? FillGold() : CollectCoins(drums.front()));
    if (!drums.empty()) co_await AddPrizes(drums.front(), own->thunderPrizeMultiFirst);
    if (drums.size() > 1) co_await AddPrizes(drums.back(), own->thunderPrizeMultiSecond);
    // The server may leave it out.
    if (!drums.empty() && Slot().BonusGame->bonusWin == 0) Slot().BonusGame->bonusWin = won_;
    const bool isPaidByGold = bonus_.coins && bonus_.blue && !bonus_.green;
    if (!isPaidByGold) TurnTotal::JoinRest(true, kRollsUp);
    if (!drums.empty()) co_await View().BigWinEffect();
    if (!drums.empty()) co_await TheDrums().Shrink(drums);
    if (bonus_.FillsGold() && !drums.empty()) co_await PourIntoGold();
    if (isPaidByGold) co_await PayFromGold();
    co_await WaitTimeAsync(kSeen);
    if (!drums.empty()) {
      dialog->SetActive(false);
      co_await WaitTimeAsync(kCloses);
    }
    if (bonus_.FillsGold()) co_await RollGold();
    co_await Collected(FeatureBonusGame);
    if (bonus_.FillsGold())
      co_await Cover({.effect = "EffectZC_Red_10059", .sound = "th10059_transition", .covers = 0.5F, .leaves = 0.93F});
    gold->SetActive(false);
    TheDrums().Rest();
    View().GoOn(now.isReEnter);
  }

  std::vector<ResultSymbol> CoinsOnReels() const {
    std::vector<ResultSymbol> coins;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId > kCoin) coins.push_back(at);
    });
    return coins;
  }
  static std::string Written(std::int64_t coins) { return Coins::TransGoldValue(coins, 12); }

  // Each coin's worth flies into the golden drum.
  Task<> FillGold() {
    constexpr float kAppears = 1.5F, kFlight = 0.6F, kSeen = 1;
    ShowGold();
    co_await WaitTimeAsync(kAppears);
    for (const ResultSymbol& coin : CoinsOnReels()) {
      const Ref<Node> cell = View().Board().GetCell(coin.x, coin.y);
      if (cell) {
        Node* const flying = cell->Copy(flights.Get());
        flying->SetPosition(cell->Position());
        AnimAPI::FlyAnimStraight(*flying, {.start = cell->Position(), .end = goldDrum->Position(), .time = kFlight},
                                 {.end = {0.5F, 0.5F, 1}, .time = kFlight}, [flying = Ref(flying)] {
                                   if (flying) flying->DestroyLater();
                                 });
      }
      co_await WaitTimeAsync(kFlight);
      BeatGold();
      co_await WaitTimeAsync(kSeen);
      won_ += StateBet() * (coin.SymbolId - kCoin) / 10;
      goldText->SetText(Written(won_));
    }
  }

  // Lightning strikes the coins one after the other, and adds their value to the drum.
  Task<> CollectCoins(int drum) {
    constexpr float kBeats = 0.25F, kStrikes = 0.333F, kSeen = 0.55F;
    for (const ResultSymbol& coin : CoinsOnReels()) {
      TheDrums().Beat(drum);
      co_await WaitTimeAsync(kBeats);
      if (const Node* const cell = View().Board().GetCell(coin.x, coin.y)) Theme().Strike(cell->Position());
      co_await WaitTimeAsync(kStrikes);
      won_ += StateBet() * (coin.SymbolId - kCoin) / 10;
      TheDrums().Write(drum, won_);
      co_await WaitTimeAsync(kSeen);
    }
  }

  Task<> AddPrizes(int drum, std::vector<int> tenths) {
    constexpr float kOpens = 0.5F, kBeats = 0.25F, kStrikes = 0.333F, kSeen = 1.25F;
    TheDrums().Clear(drum);  // the dialog continues the count
    dialogText->SetText(Written(won_));
    dialog->SetActive(true);
    co_await WaitTimeAsync(kOpens);
    for (const int prize : tenths) {
      TheDrums().Beat(drum);
      co_await WaitTimeAsync(kBeats);
      Theme().Strike(dialog->Position());
      co_await WaitTimeAsync(kStrikes);
      won_ += StateBet() * prize / 10;
      dialogText->SetText(Written(won_));
      PunchScale(*dialogText->node, {0.3F, 0.3F, 0}, 0.5F, 2);
      co_await WaitTimeAsync(kSeen);
    }
  }

  Task<> PourIntoGold() {
    constexpr float kAppears = 1.5F, kFlight = 1, kSeen = 1;
    ShowGold();
    co_await WaitTimeAsync(kAppears);
    Node* const flying = dialogText->node->Copy(flights.Get());
    flying->SetPosition(dialogText->node->Position());
    dialog->SetActive(false);
    AnimAPI::FlyAnimStraight(*flying, {.start = flying->Position(), .end = goldDrum->Position(), .time = kFlight},
                             {.end = {0.5F, 0.5F, 1}, .time = kFlight}, [flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                             });
    co_await WaitTimeAsync(kFlight);
    BeatGold();
    goldText->SetText(Written(won_));
    co_await WaitTimeAsync(kSeen);
  }

  Task<> PayFromGold() {
    constexpr float kFlies = 0.8F, kRolls = 0.6F;
    if (Node* const total = TotalOfBar()) FlyCopy(*goldText->node, goldText->node->Position(), *total, {}, kFlies);
    co_await WaitTimeAsync(kFlies);
    TurnTotal::JoinRest();
    co_await WaitTimeAsync(kRolls);
  }

  // The golden drum is full: it beats, and free games begin.
  Task<> RollGold() {
    constexpr float kRolls = 1.5F, kShakes = 5;
    constexpr int kBeats = 5;
    ScreenShaker::On(*View().Board().node, kShakes).run();
    for (int i = 0; i < kBeats; ++i) {
      BeatGold();
      co_await WaitTimeAsync(kRolls / kBeats);
    }
  }

  void ShowGold() {
    gold->SetActive(true);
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
