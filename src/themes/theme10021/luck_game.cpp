// The table-wide game, in a mine with eight floors. Players' pictures land in the cells, and pay more on higher floors.

#include "engine/random.h"
#include "protocol/Social2.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/flights.h"
#include "slot/social/social_system.h"
#include "slot/social/table_game_panel.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10021/mine_board.h"
#include "themes/theme10021/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using namespace LuckMine;
using DelayManager::WaitTimeAsync;

namespace Theme10021 {

class UISocial_10021 : public TableGamePanel {
  Element<Node> mineWindow{*this, "Mine"}, banner{*this, "Banner"}, lucky{*this, "Lucky"};
  Element<Text> textSpins{*this, "TextSpins"}, textSpots{*this, "TextSpots"}, textGold{*this, "TextGold"},
      textNews{*this, "TextNews"}, luckyName{*this, "LuckyName"}, luckyWin{*this, "LuckyWin"};
  Element<Image> luckyHead{*this, "LuckyHead"};

  msg::Sub<Slot2::TPlaySocial2> play_;
  std::size_t next_ = 0;
  Mine mine_;
  Ref<MineBoard> board_;

  void Begin() override {
    play_ = Course<Slot2::TPlaySocial2>();
    const auto isWhole = [](const auto& spin) { return spin->symbolList.size() >= kCells; };
    if (!play_ || Result().users.size() < kSpots || !std::ranges::all_of(play_->itemLists, isWhole) ||
        play_->luckyPlayer < 1 || play_->luckyPlayer > kSpots)
      throw std::runtime_error("a game of the table without its course");
    for (Node* const hidden : {banner.Get(), lucky.Get()}) hidden->SetActive(false);
    board_ = mineWindow->Add<MineBoard>();
    board_->Build();
    board_->onLanded = [this](int cell, int lands) { Land(cell, lands); };
    board_->ShowOpen({.spins = 0}, false);
    textSpots->SetText(
        std::to_string(std::ranges::count_if(Result().users, [this](const auto& user) { return IsOwn(*user); })));
    ShowCounts();
  }

  const Slot2::TCbUser& OwnerOf(int spot) const { return UserAt(spot - 1); }
  const std::vector<int>& NextCells() { return play_->itemLists.at(next_++)->symbolList; }
  std::int64_t OwnCredits() const;
  void ShowCounts();
  Task<> JoinOwn(std::int64_t coins);

  void Land(int cell, int lands);
  Task<> Run() override;
  Task<> ShowMine();
  Task<> Spin();
  Task<std::int64_t> PaySpots(std::vector<int> cells, const Slot2::TCbUser* lucky = nullptr);
  int NextFloor() const;
  Task<> Climb();
  Task<> PassHeaps(int from, int spins, std::int64_t gold);
  Task<> TellGold(int spins, std::int64_t gold);
  Task<> WinTop();
  Task<> PlayLuckySpins();
  Task<> DrawLucky();
  Task<> CloseHitCells();
  Task<> ShareGold();

 public:
  Task<> CountGoldShare();
};

std::int64_t UISocial_10021::OwnCredits() const {
  std::int64_t credits = 0;
  for (const auto& user : Result().users)
    if (IsOwn(*user)) credits += user->credit;
  return credits;
}

void UISocial_10021::ShowCounts() {
  textSpins->SetText(std::to_string(mine_.spins));
  textGold->SetText("X" + std::to_string(mine_.gold));
}

Task<> UISocial_10021::JoinOwn(std::int64_t coins) {
  constexpr float kRollTime = 0.5F, kShowTime = 0.5F;
  if (coins == 0) co_return;
  Play("social_number_add");
  RollOwnWin(OwnWin() + coins, kRollTime);
  co_await WaitTimeAsync(kRollTime + kShowTime);
}

// --- The course ---

Task<> UISocial_10021::Run() {
  SlotSound::Instance().DealMusic_EnterBonusGame("th10021_social_feature_bgm");
  co_await ShowMine();
  while (!mine_.IsOver() && next_ < play_->itemLists.size()) {
    if (mine_.spins > 0)
      co_await Spin();
    else
      co_await PlayLuckySpins();
    co_await Climb();
  }
  co_await ShareGold();
}

// Plays the landing sounds. The cells of a row land together, and share their sounds.
void UISocial_10021::Land(int cell, int lands) {
  constexpr float kMinInterval = 0.1F;
  SlotSound& sound = SlotSound::Instance();
  sound.PlaySoundWithInterval("th10021_social_winners_tips", kMinInterval);
  if (!IsSpot(lands) || !IsOwn(OwnerOf(lands))) return;
  sound.PlaySoundWithInterval("th10021_social_own_tips", kMinInterval);
  board_->Flash(cell);
}

// Shows the mine, from the gold on top down to the first floor.
Task<> UISocial_10021::ShowMine() {
  constexpr float kShowTime = 4, kTravelTime = 11, kOpenTime = 1, kBannerTime = 3.5F;
  textNews->SetText("WHO WILL REACH THE GOLD ON TOP?");
  board_->ScrollTo(kFloors - 1, 0);
  Play("social_feature_star");
  co_await WaitTimeAsync(kShowTime);
  board_->ScrollTo(0, kTravelTime);
  co_await WaitTimeAsync(kTravelTime);
  co_await ShowBanner(std::to_string(mine_.spins) + " SPINS FOR ALL", kBannerTime);
  Play("social_reward_open");
  board_->ShowOpen(mine_, false);
  co_await WaitTimeAsync(kOpenTime);
}

Task<> UISocial_10021::Spin() {
  constexpr float kStartDelay = 0.3F, kBombInterval = 0.2F, kBombsShowTime = 2.5F, kPauseBeforeMore = 0.5F,
                  kShowTime = 1.9F, kPause = 0.5F, kCountTime = 1, kSpinShowTime = 1.5F;
  const std::vector<int> cells = NextCells();
  --mine_.spins;
  ShowCounts();
  textNews->SetText("HIT ALL CELLS OF THE LOWEST FLOOR!");
  if (const int last = mine_.LastMissing(); last >= 0) board_->Await(last);
  co_await WaitTimeAsync(kStartDelay);
  co_await board_->Spin(cells);
  co_await PaySpots(cells);
  for (int cell = 0; cell < kCells; ++cell) {
    if (cells[std::size_t(cell)] != kBomb) continue;
    textNews->SetText("A BOMB HITS A WHOLE FLOOR");
    Play("social_boom_ transition");
    board_->Explode(cell);
    co_await WaitTimeAsync(kBombInterval);
  }
  if (std::ranges::count(cells, int(kBomb)) > 0) co_await WaitTimeAsync(kBombsShowTime);
  mine_.Land(cells);
  co_await WaitTimeAsync(kPauseBeforeMore);
  const auto more = int(std::ranges::count(cells, int(kMoreSpin)));
  if (more > 0) textNews->SetText("MORE SPINS FOR ALL");
  int counted = mine_.spins - more;
  for (int cell = 0; cell < kCells; ++cell) {
    if (cells[std::size_t(cell)] != kMoreSpin) continue;
    Play("social_extra_spin");
    board_->Flash(cell);
    co_await WaitTimeAsync(kShowTime);
    board_->FlySpin(cell, *textSpins->node);
    co_await WaitTimeAsync(kCopyFlies + kPause);
    textSpins->SetText(std::to_string(++counted));
    PunchScale(*textSpins->node, {0.6F, 0.6F, 0}, kCountTime, 2);
    co_await WaitTimeAsync(kCountTime);
  }
  co_await WaitTimeAsync(kSpinShowTime);
}

// Pays the players' symbols in these cells. Returns the sum of all wins.
// - lucky: the player who gets all wins; null: each symbol pays its own player
Task<std::int64_t> UISocial_10021::PaySpots(std::vector<int> cells, const Slot2::TCbUser* lucky) {
  constexpr float kStartDelay = 0.5F, kRefreshTime = 1.5F, kShowTime = 2.5F;
  std::int64_t all = 0;
  co_await WaitTimeAsync(kStartDelay);
  for (int floor = 0; floor < kFloors; ++floor) {
    const Floor& row = kPlan[std::size_t(floor)];
    std::vector<int> spots;
    std::int64_t own = 0;
    for (int cell = row.first; cell < row.first + row.cells; ++cell) {
      const int lands = cells[std::size_t(cell)];
      if (!IsSpot(lands)) continue;
      spots.push_back(cell);
      board_->ShowTimes(cell, row.times);
      const std::int64_t coins = OwnerOf(lands).credit * row.times;
      all += coins;
      if (IsOwn(lucky ? *lucky : OwnerOf(lands))) own += coins;
    }
    if (spots.empty()) continue;
    Play("social_reward_times");
    After(kRefreshTime, [this, spots] {
      Play("social_reward_refresh");
      for (const int cell : spots) board_->Flash(cell);
    });
    co_await WaitTimeAsync(kShowTime);
    co_await JoinOwn(own);
  }
  co_return all;
}

// Returns the lowest floor of the mine that takes part in the next spin.
int UISocial_10021::NextFloor() const {
  if (next_ >= play_->itemLists.size()) return mine_.Reached();
  const std::vector<int>& cells = play_->itemLists[next_]->symbolList;
  const auto open = std::ranges::find_if(cells, [](int lands) { return lands != kClosed; });
  return open == cells.end() ? mine_.Reached() : FloorOf(int(open - cells.begin()));
}

Task<> UISocial_10021::Climb() {
  constexpr float kTravelTime = 0.5F;
  const int from = mine_.floor, spins = mine_.spins;
  const std::int64_t gold = mine_.gold;
  mine_.ClimbTo(NextFloor());
  if (from < kTopFloor && mine_.floor > from) {
    co_await PassHeaps(from, mine_.spins - spins, mine_.gold - gold - (mine_.isOnTop ? kTopHeap : 0));
  } else if (mine_.floor > from) {  // from kTopFloor on, floors have no gold of their own
    Play("social_reward_close");
    board_->ScrollTo(mine_.floor, kTravelTime);
    board_->ShowOpen(mine_, false);
  }
  if (mine_.isOnTop) co_await WinTop();
}

Task<> UISocial_10021::PassHeaps(int from, int spins, std::int64_t gold) {
  constexpr float kStartDelay = 1.2F, kBlastTime = 1.7F, kTravelTime = 0.5F, kPause = 0.5F, kOpenTime = 1;
  Play("social_reward_tips");
  co_await WaitTimeAsync(kStartDelay);
  Play("social_reward_close");
  for (int floor = from; floor < mine_.floor; ++floor) board_->Rob(floor, *textGold->node);
  co_await TellGold(spins, gold);
  if (!mine_.isOnTop) ShowCounts();
  Play("social_next_reward");
  co_await WaitTimeAsync(kBlastTime);
  board_->ScrollTo(mine_.floor, kTravelTime);
  co_await WaitTimeAsync(kTravelTime + kPause);
  Play("social_reward_open");
  board_->ShowOpen(mine_, false);
  co_await WaitTimeAsync(kOpenTime);
}

Task<> UISocial_10021::TellGold(int spins, std::int64_t gold) {
  constexpr float kArrivalTime = 1.5F, kShowTime = 3.67F, kSwellTime = 0.6F;
  Play("social_coin_tips");
  co_await WaitTimeAsync(kArrivalTime);
  Play("social_combo_level up");
  const std::string more = spins == 1 ? "1 MORE SPIN" : std::to_string(spins) + " MORE SPINS";
  PunchScale(*textGold->node, {0.5F, 0.5F, 0}, kSwellTime, 2);
  co_await ShowBanner(more + "\nX" + std::to_string(gold) + " FOR ALL", kShowTime);
}

// All players win the gold at the top of the mine, which ends the game.
Task<> UISocial_10021::WinTop() {
  constexpr float kBlastTime = 0.4F, kPause = 1.6F, kTravelTime = 0.5F, kArrivalTime = 1, kOpenTime = 2.2F,
                  kBannerTime = 3.2F, kSwellTime = 0.6F;
  co_await WaitTimeAsync(kBlastTime);
  Play("social_combo_level up");
  co_await WaitTimeAsync(kPause);
  board_->ScrollTo(kFloors - 1, kTravelTime);
  co_await WaitTimeAsync(kArrivalTime);
  board_->Rob(kFloors - 1, *textGold->node);
  co_await WaitTimeAsync(kOpenTime);
  Play("social_combo_level up");
  co_await ShowBanner("THE GOLD ON TOP!", kBannerTime);
  co_await ShowBanner("X" + std::to_string(kTopHeap) + " FOR ALL", kBannerTime);
  ShowCounts();
  PunchScale(*textGold->node, {0.5F, 0.5F, 0}, kSwellTime, 2);
}

// --- The lucky player ---

// Shows who is the lucky player. This player wins all that the following spins pay.
Task<> UISocial_10021::PlayLuckySpins() {
  constexpr float kStartDelay = 0.3F, kEndTime = 3, kShowTime = 3, kRollTime = 1;
  constexpr int kDigits = 9;
  mine_.hadLuck = true;
  const int spot = play_->luckyPlayer;
  const Slot2::TCbUser& owner = OwnerOf(spot);
  const std::string name = IsOwn(owner) ? "YOU" : *owner.nickName;
  co_await DrawLucky();
  co_await CloseHitCells();
  std::int64_t won = 0;
  bool hits = true;
  while (hits && mine_.HasRoom() && next_ < play_->itemLists.size()) {
    textNews->SetText(IsOwn(owner) ? "LUCKY SPINS: ALL OF IT IS YOURS" : "LUCKY SPINS: ALL FOR " + name);
    const std::vector<int> cells = NextCells();
    if (const int last = mine_.LastMissing(); last >= 0) board_->Await(last);
    co_await WaitTimeAsync(kStartDelay);
    co_await board_->Spin(cells);
    won += co_await PaySpots(cells, &owner);
    hits = std::ranges::count(cells, spot) > 0;
    mine_.Land(cells);
    co_await CloseHitCells();
  }
  board_->ShowOpen(mine_, false);
  textNews->SetText("");
  Play("social_congrats_eject");
  co_await ShowBanner("THE LUCKY SPINS ARE OVER", kEndTime);
  Play("social_lucky_reward");
  luckyName->SetText(IsOwn(owner) ? "YOUR LUCK" : name + "'S LUCK");
  Coins::ShowCoinAnimation(*luckyWin, 0, won, {}, EGoldShowType::Default, kDigits, -1, kRollTime);
  FadeIn(*lucky);
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*lucky);
}

// Closes all cells that have been hit. The next lucky spin can't land on them.
Task<> UISocial_10021::CloseHitCells() {
  constexpr float kSoundDelay = 0.5F, kCloseTime = 1;
  After(kSoundDelay, [] { Play("social_reward_close"); });
  board_->ShowOpen(mine_, true);
  co_await WaitTimeAsync(kCloseTime);
}

// Shows the players' pictures in turn, slower and slower. The last one is the lucky player's.
Task<> UISocial_10021::DrawLucky() {
  constexpr int kHeadCount = 24;
  constexpr float kStartDelay = 0.5F, kBannerTime = 3, kEntryTime = 0.5F, kFirstInterval = 0.06F,
                  kSlowdownFactor = 1.09F, kShowTime = 2.5F;
  co_await WaitTimeAsync(kStartDelay);
  textNews->SetText("ONE OF YOU IS LUCKY");
  Play("social_lucky_player");
  co_await ShowBanner("ONE OF YOU IS LUCKY", kBannerTime);
  Play("social_winners_eject");
  luckyName->SetText("WHO IS LUCKY?");
  luckyWin->SetText("");
  FadeIn(*lucky);
  co_await WaitTimeAsync(kEntryTime);
  Play("social_lucky_spin");
  float pause = kFirstInterval;
  for (int head = 1; head <= kHeadCount; ++head) {
    const int spot = head == kHeadCount ? *play_->luckyPlayer : Random::Int(0, kSpots) + 1;
    ShowTableUser(OwnerOf(spot), luckyHead.Get());
    co_await WaitTimeAsync(pause);
    pause *= kSlowdownFactor;
  }
  const Slot2::TCbUser& owner = OwnerOf(play_->luckyPlayer);
  SlotSound::Instance().StopSound("th10021_social_lucky_spin");
  Play("social_lucky_stop");
  luckyName->SetText(IsOwn(owner) ? "YOU ARE LUCKY!" : *owner.nickName + " IS LUCKY!");
  PunchScale(*luckyHead->node, {0.3F, 0.3F, 0}, kShowTime / 2, 2);
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*lucky);
}

// --- The end ---

Task<> UISocial_10021::ShareGold() {
  constexpr float kBannerTime = 4, kPause = 1;
  Play("social_bonus_end");
  co_await ShowBanner("THE MINE IS CLOSED", kBannerTime);
  Play("social_combo_level up");
  const std::int64_t share = mine_.ShareOfGold();
  if (share > 0) textNews->SetText("ALL " + std::to_string(kSpots) + " SPOTS SHARE THE GOLD");
  co_await ShowBanner(share > 0 ? "EACH SPOT WINS\nX" + std::to_string(share) + " MORE" : "NOBODY REACHED\nTHE GOLD",
                      kBannerTime);
  co_await WaitTimeAsync(kPause);
}

Task<> UISocial_10021::CountGoldShare() {
  constexpr float kRollTime = 0.5F, kShowTime = 0.05F;
  RollOwnWin(OwnWin() + OwnCredits() * mine_.ShareOfGold(), kRollTime);
  co_await WaitTimeAsync(kRollTime + kShowTime);
}

Task<bool> ShowLuckGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  return ShowTableGame<UISocial_10021>(std::move(result), std::move(play), isReplay);
}
Task<> CountGoldShare() {
  if (const Ref<UISocial_10021> game = UIKit::GetPanel<UISocial_10021>()) co_await game->CountGoldShare();
}
void CloseLuckGame() {
  UIKit::ClosePanel<UISocial_10021>();
  GameApp::Interface().SendCommand<TopBottomMoveDisappearCommand>(BothBars(false, 0));
}

}  // namespace Theme10021
