// Santa's gifts: a bonus in which the player opens gifts with coins or tokens. Three equal tokens win a jackpot.

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "protocol/Theme1029.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/picks/taps.h"
#include "slot/systems/turn.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/free_fall.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10029 {

namespace {

constexpr int kColumns = 5, kRows = 4, kPicks = 8;
// Gifts 2 to 5 are tokens for the jackpots, MINI to GRAND. A token doesn't use up a pick.
constexpr int kFirstToken = 2, kJackpots = 4;
constexpr int kTokensForJackpot = 3;
constexpr int kMaxPicksBack = 3;  // number of gifts that contain nothing but a new pick
constexpr int kCoins = 3000;      // gifts with this number or a higher one are coins

bool IsCoin(int gift) { return gift >= kCoins; }
bool IsToken(int gift) { return gift >= kFirstToken && gift < kFirstToken + kJackpots; }

class Gifts_10029 : public MachineState {
  Element<Node> game{*this, "UIPick_10029"}, closed{*this, "giftFather"}, opened{*this, "giftFather2"},
      marksNode{*this, "MatchMarks"};
  Elements<Node> jackpotRows{*this, "JpNode/Row{}", kJackpots}, backs{*this, "PickBack{}", kMaxPicksBack};
  Element<Text> pickNum{*this, "pickNum"};
  Prototype<Button> pickBefore{*this, "Pick_Before"};
  Prototype<Node> pickAfter{*this, "Pick_After"};

  SavedProgress<> place_{"BonusByTheme"};
  std::vector<Ref<Button>> boxes_;  // the closed gifts, column by column, each from the bottom
  std::vector<int> tokens_;         // the jackpots on the tokens found so far; 0: MINI
  int picks_ = 0, backs_ = 0;
  bool canShake_ = false;
  RoutineId shaking_;

  UITheme_10029& Theme() const { return static_cast<UITheme_10029&>(View()); }
  MatchMarks& Marks() const { return *marksNode->GetOrAdd<MatchMarks>(); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const std::vector<int> gifts = OwnMessage<Slot2::TChristmasBonusGame>(game)->pickList;
    if (!now.isReEnter) {
      SlotSound::Instance().StopAllLoopMusic();
      Play("pickgame_star");
      co_await ShowDialog({.panel = "UIBonusStartDialog_10029"});
    }
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    Theme().jackpots->FreezeForBonus();
    GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    Begin();
    std::vector<msg::Sub<Slot2::TJpWin>> jackpots = game->jpWin;
    const int before = std::min(place_.Get(), int(gifts.size()));
    for (int i = 0; i < before; ++i) co_await Restore(gifts[std::size_t(i)], jackpots);
    ShowCounts();
    for (int i = before; i < int(gifts.size()); ++i) {
      canShake_ = true;
      const int tapped = co_await AwaitTap(boxes_, "th10029_box_open");
      canShake_ = false;
      place_.Set(i + 1);
      co_await Open(tapped, gifts[std::size_t(i)], jackpots);
    }
    TurnTotal::AddRemaining();
    co_await End(*game);
    View().ContinueTurn(now.isReEnter);
  }

  void Begin() {
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10029_pickgame_bgm");
    tokens_.clear();
    picks_ = kPicks;
    backs_ = 0;
    game->SetActive(true);
    LayOutGifts();
    StopRoutine(shaking_);
    shaking_ = StartRoutine(Shake());
  }
  Task<> End(const Slot2::TBonusGame& bonus) {
    SlotSound::Instance().StopAllLoopMusic();
    Play("pickgame_end");
    co_await ShowDialog({.panel = "UIBonusEndDialog_10029",
                         .kind = FeatureDialog::Collect,
                         .win = bonus.bonusWin,
                         .inputDelay = 1.417F});
    co_await Collected(FeatureBonusGame);
    Theme().jackpots->ClimbAgain();
    GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
    StopRoutine(shaking_);
    game->SetActive(false);
    Marks().Hide();
    Theme().Santa().ShowLevel();
  }

  // --- The boxes ---

  // Returns a gift's position. The row kRows is the place above a column, from which gifts fall.
  static Vec2 PlaceOf(int column, int row) {
    constexpr float kColumnDistance = 139, kRowDistance = 111;
    return {kColumnDistance * (float(column) - float(kColumns - 1) / 2),
            kRowDistance * (float(row) - float(kRows) / 2)};
  }
  // Lays out the closed gifts: four of each colour, in random order.
  void LayOutGifts() {
    constexpr const char* kLooks[] = {"🎁", "🎁/green", "🎁/blue", "🎁/gold", "🎁/purple"};
    std::vector<int> looks;
    for (int i = 0; i < kColumns * kRows; ++i) looks.push_back(i % int(std::size(kLooks)));
    looks = Random::ShuffleList(std::move(looks));
    for (int i = 0; i < kColumns * kRows; ++i) {
      if (int(boxes_.size()) <= i) boxes_.emplace_back(pickBefore.Make(closed.Get()));
      Node& box = *boxes_[std::size_t(i)]->node;
      box.Get<Image>()->sprite = Resources::Load<Sprite>(kLooks[looks[std::size_t(i)]]);
      box.anchoredPosition = PlaceOf(i / kRows, i % kRows);
      box.SetActive(true);
    }
  }
  Task<> Shake() {
    for (;;) {
      co_await WaitTimeAsync(Random::Float(3, 5));
      Node& box = *boxes_[std::size_t(Random::Int(0, int(boxes_.size())))]->node;
      if (canShake_) PunchScale(box, {0.15F, 0.15F, 0}, 0.6F, 4);
    }
  }

  // Closes the opened gift again, and lets it fall onto the top of its column.
  Task<> PutBack(int tapped) {
    constexpr float kExitTime = 1, kFallTime = 1, kGravity = 9000, kBounce = 5;
    const int column = tapped / kRows, top = column * kRows + kRows - 1;
    co_await WaitTimeAsync(kExitTime);
    Node& box = *boxes_[std::size_t(tapped)]->node;
    box.anchoredPosition = PlaceOf(column, kRows);
    box.SetActive(true);
    co_await WaitTimeAsync(kFallTime);
    std::rotate(boxes_.begin() + tapped, boxes_.begin() + tapped + 1, boxes_.begin() + top + 1);
    Play("box_drop");
    float gravity = kGravity;
    for (int i = tapped; i <= top; ++i, gravity /= 2) {
      const int row = i % kRows;
      boxes_[std::size_t(i)]->node->GetOrAdd<FreeFall>()->StartSpin(PlaceOf(column, row + 1).y, PlaceOf(column, row).y,
                                                                    gravity, gravity * kBounce, 0);
    }
  }

  // --- What is in the gifts ---

  std::int64_t CoinsOf(int gift) const {
    const std::int64_t bet = SlotModel().BonusGame->bet;
    return gift > kCoins ? bet * (gift - kCoins) / 10 : bet;
  }
  // Returns the jackpot if this gift is the third token of its kind; else null.
  msg::Sub<Slot2::TJpWin> WonBy(int gift, std::vector<msg::Sub<Slot2::TJpWin>>& jackpots) const {
    const int token = gift - kFirstToken;
    if (!IsToken(gift) || std::ranges::count(tokens_, token) < kTokensForJackpot) return {};
    const auto won = std::ranges::find_if(jackpots, [&](const auto& one) { return one->jpId == token; });
    if (won == jackpots.end()) return {};
    const auto jackpot = *won;
    jackpots.erase(won);
    return jackpot;
  }
  void ShowCounts() {
    pickNum->SetText(std::to_string(picks_));
    Marks().node->SetActive(true);
    Marks().Show(tokens_);
    for (int i = 0; i < kMaxPicksBack; ++i) backs[i]->SetActive(i < backs_);
  }
  void NoteOpened(int gift) {
    if (IsToken(gift))
      tokens_.push_back(gift - kFirstToken);
    else
      ++backs_;
  }
  Task<> Restore(int gift, std::vector<msg::Sub<Slot2::TJpWin>>& jackpots) {
    if (IsCoin(gift)) co_return --picks_, TurnTotal::AddPart(CoinsOf(gift), true, 0);
    NoteOpened(gift);
    ShowCounts();
    co_await Pay(WonBy(gift, jackpots));
  }
  // Adds the jackpot to the total, after its dialog. Skips a dialog that the player has already closed.
  Task<> Pay(msg::Sub<Slot2::TJpWin> jackpot) {
    if (!jackpot) co_return;
    if (!IsCollected(jackpot->jpId)) co_await ShowJackpot(jackpot);
    TurnTotal::AddPart(jackpot->jpWin);
  }

  Task<> Open(int tapped, int gift, std::vector<msg::Sub<Slot2::TJpWin>>& jackpots) {
    constexpr float kOpenTime = 2.5F, kJackpotOpenTime = 3.5F, kCoinShowTime = 0.833F, kFlightTime = 0.7F;
    const double tappedAt = Time::Now();
    const auto until = [tappedAt](float seconds) { return WaitTimeAsync(float(tappedAt + seconds - Time::Now())); };
    const Ref<Node> box = boxes_[std::size_t(tapped)]->node;
    const Vec3 place = box->Position();
    pickNum->SetText(std::to_string(--picks_));
    box->SetActive(false);
    const Ref<Node> prize = &Show(gift, place);
    StartRoutine(PutBack(tapped));
    if (IsCoin(gift)) {
      co_await until(kCoinShowTime);
      Play("coin_fly");
      prize->DestroyLater();
      Theme().PayFrom(place, CoinsOf(gift), "coin_hit", kFlightTime);
      co_return co_await until(kOpenTime);
    }
    co_await GiveBack(*prize, gift);
    const msg::Sub<Slot2::TJpWin> jackpot = WonBy(gift, jackpots);
    // a jackpot gets more time, so that the player sees its row of tokens
    co_await until(jackpot ? kJackpotOpenTime : kOpenTime);
    co_await Pay(jackpot);
  }
  Node& Show(int gift, Vec3 place) {
    constexpr const char* kTokens[] = {"coin_MINI", "coin_MINOR", "coin_MAJOR", "coin_GRAND"};
    Node& prize = *pickAfter.Make(opened.Get());
    prize.SetPosition(place);
    const std::string sprite = IsCoin(gift)    ? "coin"
                               : IsToken(gift) ? std::string("theme10029/") + kTokens[gift - kFirstToken]
                                               : "theme10029/pick";
    prize.FindDeep("giftLook")->Get<Image>()->sprite = Resources::Load<Sprite>(sprite);
    prize.FindDeep("rewardText")
        ->Get<Text>()
        ->SetText(IsCoin(gift)    ? Coins::TransSymbolValue(CoinsOf(gift), 3)
                  : IsToken(gift) ? ""
                                  : "+1");
    prize.scale = {0.3F, 0.3F, 1};
    ScaleTo(prize, 1, 0.35F)->SetEase(Ease::OutBack);
    return prize;
  }
  // The gift contained a token, not coins. The player may pick again, and the token flies to the collected ones.
  Task<> GiveBack(Node& token, int gift) {
    constexpr float kShowTime = 1.1F, kInterval = 0.4F, kTravelTime = 0.7F;
    const Ref<Node> prize = &token;
    co_await WaitTimeAsync(kShowTime);
    StartRoutine(AddPick(prize->Position()));
    co_await WaitTimeAsync(kInterval);
    Play("coin_fly");
    const Node& row = IsToken(gift) ? *jackpotRows[gift - kFirstToken] : *backs[std::min(backs_, kMaxPicksBack - 1)];
    co_await MoveTo(*prize, row.Position(), kTravelTime)->Finished();
    Play("jackpot_hit");
    NoteOpened(gift);
    ShowCounts();
    prize->DestroyLater();
  }
  Task<> AddPick(Vec3 from) {
    constexpr float kFlightTime = 0.5F;
    Play("light_fly");
    const Ref<Node> light = AddImage(opened.Get(), "PickBack", {90, 90}, Resources::Load<Sprite>("glow"))->node;
    light->SetPosition(from);
    co_await MoveTo(*light, pickNum->node->Position(), kFlightTime)->SetEase(Ease::Linear)->Finished();
    light->DestroyLater();
    Play("pick_hit");
    pickNum->SetText(std::to_string(++picks_));
    PunchScale(*pickNum->node, {0.4F, 0.4F, 0}, 0.4F, 2);
  }
};

}  // namespace

MachineState* AddGifts(Node& on) { return on.Add<Gifts_10029>(); }

}  // namespace Theme10029
