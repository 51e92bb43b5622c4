// The diamond rush: picks that win coins, more picks, multipliers and wheels.

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "rules/theme10018/diamond_rush.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10018/prize.h"
#include "themes/theme10018/sun_wheel.h"
#include "themes/theme10018/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {

using DiamondRush::KindOf;

class DiamondTiles : public PickTiles {
 public:
  msg::Sub<Slot2::TBonusGame> game;
  msg::Sub<Slot2::TEgyptBonusGame> own;
  Ref<SunWheel> wheel;

  Task<> Rush(SavedProgress<std::vector<int>>& kept) {
    tapSound = SoundOf(kept.Get().size());
    shimmers = 5;
    inputDelay = 2;
    seen = 1;
    shown_ = -1;
    co_await Pick(int(own->drPickList.size()), kept);
  }
  Task<> ShowEnd() {
    constexpr float kPrizeShowTime = 0.8F, kShowTime = 1, kMultipliedShowTime = 1.5F;
    co_await WaitTimeAsync(kPrizeShowTime);
    co_await RevealRemaining(int(own->drNoPickList.size()));
    Node* const times = TimesTile(taps.size());
    if (times) {
      co_await FlyFrom(*times, *textWin->node);
      Fade(*times);
      CountTo(game->bonusWin);
    }
    TurnTotal::AddPart(game->bonusWin);
    co_await WaitTimeAsync(times ? kMultipliedShowTime : kShowTime);
  }

 private:
  Element<Text> textWin{*this, "TextDiamondsWin"}, textPicks{*this, "TextPicks"}, picksCaption{*this, "PicksCaption"};
  std::int64_t shown_ = -1;

  static std::string TimesText(int tenths) {
    return "X" + std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "");
  }
  void Draw(Node& open, int which) override {
    const auto number = std::size_t(which), picked = own->drPickList.size();
    const int id = number < picked ? own->drPickList[number] : own->drNoPickList.at(number - picked);
    switch (KindOf(id)) {
      case DiamondRush::Coins:
        return DrawPrize(open, id);
      case DiamondRush::Wheel:
        return DrawPrize(open, "theme10018/wheel", "WHEEL");
      case DiamondRush::Times:
        return DrawPrize(open, "dial_purple", TimesText(id));
      case DiamondRush::MorePicks:
        return DrawPrize(open, "dial_green", "+" + std::to_string(id) + (id == 1 ? "\nPICK" : "\nPICKS"));
    }
  }

  std::int64_t WonBy(std::size_t opened) const {
    JackpotWins jackpots(game->jpWin);
    std::int64_t coins = 0;
    std::size_t wheels = 0;
    for (std::size_t i = 0; i < opened; ++i) {
      int id = own->drPickList[i];
      if (KindOf(id) == DiamondRush::Wheel) id = wheels < own->drWheelResult.size() ? own->drWheelResult[wheels++] : 0;
      if (id < kFirstJackpot) continue;
      const CoinWorth worth = WorthOf(id, game->bet);
      if (const auto won = jackpots.Next(worth.jackpot))
        coins += won->jpWin;
      else if (KindOf(id) == DiamondRush::Coins)
        coins += worth.coins;
    }
    return coins;
  }
  void CountTo(std::int64_t coins) {
    constexpr float kCountTime = 0.7F;
    constexpr int kDigits = 12;
    if (coins <= shown_) return;
    Play("coin_number");
    PunchScale(*textWin->node, {0.2F, 0.2F, 0}, 0.4F, 1);
    Coins::ShowCoinAnimation(*textWin, std::exchange(shown_, coins), coins, {}, EGoldShowType::Default, kDigits, -1,
                             kCountTime);
  }
  void ShowPicks(int picks) {
    picksCaption->SetText(picks < 1 ? "LAST PICK" : picks == 1 ? "PICK" : "PICKS");
    textPicks->SetText(picks < 1 ? "" : std::to_string(picks));
  }
  std::string SoundOf(std::size_t pick) const {
    const bool isWheel = pick < own->drPickList.size() && KindOf(own->drPickList[pick]) == DiamondRush::Wheel;
    return isWheel ? "th10018_pick_wheel" : "th10018_coin_pick";
  }
  void Waits(bool forTap) override {
    if (forTap) tapSound = SoundOf(taps.size());
  }
  // Returns the first opened tile with a multiplier, or null. This tile shows the sum of all multipliers.
  Node* TimesTile(std::size_t opened) const {
    for (std::size_t i = 0; i < opened; ++i)
      if (KindOf(own->drPickList[i]) == DiamondRush::Times) return &Tile(taps[i]);
    return nullptr;
  }
  void ShowTimes(std::size_t opened) {
    if (const Node* const tile = TimesTile(opened))
      tile->FindDeep("Words")->Get<Text>()->SetText(TimesText(StateAfter(opened).times));
  }
  DiamondRush::State StateAfter(std::size_t opened) const {
    return DiamondRush::StateAfter(std::span(own->drPickList).first(opened));
  }
  // The first call shows all counters. Later calls, one for each tap, only take away a pick.
  void Seen() override {
    if (shown_ >= 0) return ShowPicks(StateAfter(taps.size() - 1).picks - 1);
    ShowPicks(StateAfter(taps.size()).picks);
    ShowTimes(taps.size());
    shown_ = WonBy(taps.size());
    textWin->SetText(Coins::TransGoldValue(shown_, 12));
  }

  Task<> Opened(Node& tile, int which) override {
    constexpr float kShowTime = 0.6F;
    const auto kind = KindOf(own->drPickList[std::size_t(which)]);
    const std::size_t opened = std::size_t(which) + 1;
    if (kind == DiamondRush::Wheel) {
      co_await TurnWheel(which);
    } else {
      co_await WaitTimeAsync(kShowTime);
      co_await FlyFrom(tile, kind == DiamondRush::Coins ? *textWin->node : *textPicks->node);
    }
    // Tiles with a multiplier (`Times`) also add a pick.
    if (kind == DiamondRush::Times || kind == DiamondRush::MorePicks) {
      Play("time_hit");
      PunchScale(*textPicks->node, {0.4F, 0.4F, 0}, 0.4F, 1);
    }
    ShowPicks(StateAfter(opened).picks);
    CountTo(WonBy(opened));
    Node* const times = TimesTile(opened);
    if (kind != DiamondRush::Times || times == &tile) co_return;
    co_await FlyFrom(tile, *times);
    ShowTimes(opened);
    PunchScale(*times, {0.3F, 0.3F, 0}, 0.4F, 1);
    Fade(tile);
  }
  static Task<> FlyFrom(const Node& tile, const Node& to) {
    FlyCopy(*tile.FindDeep("Open"), tile.Position(), to);
    co_await WaitTimeAsync(kCopyFlies);
  }
  // Turns the wheel under a tile, unless its jackpot was collected before re-entry.
  Task<> TurnWheel(int which) {
    constexpr float kShowTime = 0.8F;
    const auto opened = std::span(own->drPickList).first(std::size_t(which) + 1);
    const auto number = std::size_t(DiamondRush::StateAfter(opened).wheels - 1);
    if (number >= own->drWheelResult.size()) co_return;
    const int prize = own->drWheelResult[number];
    JackpotWins jackpots(game->jpWin);
    WonJackpot won;
    for (const int id : std::span(own->drWheelResult).first(number + 1)) won = jackpots.Next(WorthOf(id, 0).jackpot);
    if (won.isTold) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    co_await WaitTimeAsync(kShowTime);
    co_await wheel->Play(prize, WorthOf(prize, game->bet).coins, won);
  }
};

class Diamonds : public MachineState {
  Element<Node> room{*this, "Diamonds"}, wheel{*this, "SunWheel"};
  SavedProgress<std::vector<int>> taps_{"Diamonds"};

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    constexpr float kStartExitTime = 0.3F, kEndExitTime = 0.417F;
    const Transition way{.effect = "Effect_Theme10018_Zhuanchang",
                         .sound = "th10018_pickgame_transition",
                         .coverTime = 1,
                         .exitTime = 2.133F};
    auto& theme = static_cast<UITheme_10018&>(View());
    const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
    if (!now.isReEnter) {
      co_await theme.ShowTreasure();
      SlotSound::Instance().StopAllLoopMusic();
      Play("pickgame_star");
      theme.ShakePhone();
      co_await ShowDialog({.panel = "UIDiamondStartDialog_10018",
                           .exitTime = kStartExitTime,
                           .continueDelay = kStartExitTime,
                           .boardTransition = way});
    }
    theme.jackpots->FreezeForBonus();
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    SlotSound::Instance().DealMusic_EnterBonusGame("th10018_pickgame_bg");
    room->SetActive(true);
    auto* const tiles = room->GetOrAdd<DiamondTiles>();
    tiles->game = game;
    tiles->own = OwnMessage<Slot2::TEgyptBonusGame>(game);
    tiles->wheel = wheel->GetOrAdd<SunWheel>();
    co_await tiles->Rush(taps_);
    co_await tiles->ShowEnd();
    SlotSound::Instance().StopAllLoopMusic();
    Play("pickgame_end");
    co_await ShowDialog({.panel = "UIDiamondEndDialog_10018",
                         .kind = FeatureDialog::Collect,
                         .win = game->bonusWin,
                         .exitTime = kEndExitTime,
                         .continueDelay = kEndExitTime,
                         .boardTransition = way});
    co_await Collected(FeatureBonusGame);
    GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
    room->SetActive(false);
    View().ContinueTurn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddDiamonds(Node& on) { return on.Add<Diamonds>(); }

}  // namespace Theme10018
