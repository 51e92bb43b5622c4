// The table-wide game. The wind blows away rows and columns of players, until one player is left.

#include "engine/random.h"
#include "protocol/Social3.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10019/knock_out.h"
#include "slot/machine/flights.h"
#include "slot/social/social_system.h"
#include "slot/social/table_game_panel.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10019/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using namespace KnockOut;
using DelayManager::WaitTimeAsync;

namespace Theme10019 {

namespace {

constexpr float kStep = 108;            // distance between two players
constexpr float kRoundShowTime = 1.8F;  // seconds

// A place outside the square of players, where a gust of wind can stop: at the end of a row or column.
struct Stop {
  int code = 0;
  Vec2 at;
};
// Returns these places clockwise: those above the columns first, then those beside the rows on the right, and so on.
std::vector<Stop> RingOf(const std::set<int>& gone) {
  constexpr float kMiddle = (kSide - 1) / 2.0F, kEdgeDistance = kMiddle + 0.85F;
  std::vector<Stop> ring;
  const auto add = [&](int first, int line, Vec2 at) {
    if (!gone.contains(first + line)) ring.push_back({first + line, at * kStep});
  };
  for (int i = 0; i < kSide; ++i) add(kFirstColumn, i, {float(i) - kMiddle, kEdgeDistance});
  for (int i = 0; i < kSide; ++i) add(kFirstRow, i, {kEdgeDistance, kMiddle - float(i)});
  for (int i = kSide; i-- > 0;) add(kFirstColumn, i, {float(i) - kMiddle, -kEdgeDistance});
  for (int i = kSide; i-- > 0;) add(kFirstRow, i, {-kEdgeDistance, kMiddle - float(i)});
  return ring;
}

}  // namespace

class UISocial_10019 : public TableGamePanel {
  Element<Node> square{*this, "Square"}, gustRing{*this, "Ring"}, banner{*this, "Banner"}, wolf{*this, "GameWolf"},
      leaves{*this, "Leaves"}, light{*this, "TimesLight"}, winner{*this, "Winner"}, ownWin{*this, "TextOwnWin"};
  Elements<Node> gusts{*this, "GustMark{}", 2};
  Elements<Text> times{*this, "Times{}", int(kTimes.size())};
  Prototype<Node> pbUser{*this, "pbUser"};
  Element<Text> textLeft{*this, "TextLeft"}, textNews{*this, "TextNews"}, winnerName{*this, "WinnerName"},
      winnerSum{*this, "WinnerSum"}, winnerWin{*this, "WinnerWin"};
  Element<Image> winnerHead{*this, "WinnerHead"};

  msg::Sub<Slot2::TPlaySocial3> play_;
  Square state_;
  std::vector<Ref<Node>> users_;
  std::set<int> gone_;
  // for each player: the part of the multiplier that has already been paid
  std::array<std::int64_t, kPlayers> joined_{};

  void Begin() override {
    play_ = Course<Slot2::TPlaySocial3>();
    const auto isPlayer = [](int place) { return place >= 0 && place < kPlayers; };
    if (!play_ || play_->play.size() <= kWinds || Result().users.size() < kPlayers ||
        !std::ranges::all_of(play_->revivePlayer, isPlayer))
      throw std::runtime_error("a game of the table without its course");
    for (Node* const hidden : {banner.Get(), leaves.Get(), winner.Get()}) hidden->SetActive(false);
    HideGusts();
    ShowPlayers();
    ShowLeft();
  }

  using TableGamePanel::IsOwn;
  bool IsOwn(int place) const { return IsOwn(UserAt(place)); }
  void HideGusts() {
    for (int i = 0; i < gusts.Count(); ++i) gusts[i]->SetActive(false);
  }
  void ShowLeft() { textLeft->SetText(std::to_string(state_.Left().size())); }

  void ShowPlayers();
  void ShowCredit(int place);
  void ShowOut(int place, std::int64_t won, float after);
  void ShowRound(std::size_t round);
  Task<> JoinOwn(float flies);
  void Blow();
  Task<> Run() override;
  Task<> Wind(int round);
  Task<> RunGusts(std::vector<int> codes);
  Task<> BeLucky(int round);
  Task<> Revive();
  Task<> Draw();
  Task<> End();
};

// --- The players ---

void UISocial_10019::ShowPlayers() {
  constexpr float kMiddle = (kSide - 1) / 2.0F;
  for (int place = 0; place < kPlayers; ++place) {
    Node* const user = pbUser.Make();
    user->anchoredPosition = Vec2{float(place % kSide) - kMiddle, kMiddle - float(place / kSide)} * kStep;
    user->FindDeep("Own")->SetActive(IsOwn(place));
    ShowTableUser(UserAt(place), user->FindDeep("Head")->Get<Image>());
    users_.push_back(user);
    ShowCredit(place);
  }
}

void UISocial_10019::ShowCredit(int place) {
  constexpr int kDigits = 3;
  Text& credit = *users_[std::size_t(place)]->FindDeep("Credit")->Get<Text>();
  credit.SetText(Coins::TransSymbolValue(UserAt(place).credit * state_.credits[std::size_t(place)], kDigits));
}

// Called when a player is out. Shows the multiplier that the player has won, then darkens the player.
void UISocial_10019::ShowOut(int place, std::int64_t won, float after) {
  constexpr float kGrowTime = 0.8F, kShowTime = 0.4F;
  const Node& user = *users_[std::size_t(place)];
  Node* const badge = user.FindDeep("Badge");
  badge->Get<Text>()->SetText("X" + std::to_string(won));
  badge->SetActive(true);
  badge->scale = {0, 0, 1};
  Sequence(*badge)
      ->AppendInterval(after)
      ->Append(ScaleTo(*badge, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(kShowTime)
      ->AppendCallback([badge, dark = user.FindDeep("Dark")] {
        badge->SetActive(false);
        dark->SetActive(true);
      });
}

// Lets the player's new wins fly into the total. The same player can take part several times.
Task<> UISocial_10019::JoinOwn(float flies) {
  constexpr float kRingTime = 0.5F, kHitTime = 0.5F, kRollTime = 1;
  constexpr int kDigits = 3;
  std::map<int, std::int64_t> won;
  for (int place = 0; place < kPlayers; ++place) {
    const std::int64_t times = state_.times[std::size_t(place)];
    const std::int64_t more = times - std::exchange(joined_[std::size_t(place)], times);
    if (IsOwn(place) && more > 0) won[place] = UserAt(place).credit * more;
  }
  if (won.empty()) co_return;
  Play("round_win");
  co_await WaitTimeAsync(kRingTime);
  Play("round_fly");
  std::int64_t win = OwnWin();
  for (const auto& [place, coins] : won) {
    win += coins;
    Node* const badge = users_[std::size_t(place)]->FindDeep("Badge");
    badge->Get<Text>()->SetText(Coins::TransSymbolValue(coins, kDigits));
    FlyCopy(*badge, badge->Position(), *ownWin, {}, flies);
  }
  co_await WaitTimeAsync(flies);
  Play("round_hit");
  co_await WaitTimeAsync(kHitTime);
  RollOwnWin(win);
  co_await WaitTimeAsync(kRollTime);
}

// --- The rounds ---

void UISocial_10019::ShowRound(std::size_t round) {
  for (int i = 0; i < times.Count(); ++i)
    times[i]->SetColor(std::size_t(i) == round  ? Color{1, 0.89F, 0.48F, 1}
                       : std::size_t(i) < round ? Color{0.5F, 0.5F, 0.55F, 1}
                                                : Color{1, 1, 1, 1});
  light->SetPosition(times[int(round)]->node->Position());
}

Task<> UISocial_10019::Run() {
  constexpr float kStartDelay = 1;
  SlotSound::Instance().DealMusic_EnterBonusGame("th10019_socialBGM");
  ShowRound(0);
  textNews->SetText("THE WOLF BLOWS ROWS AND COLUMNS AWAY");
  co_await WaitTimeAsync(kStartDelay);
  for (int round = 0; round < kWinds; ++round) co_await Wind(round);
  co_await BeLucky(kWinds);
  co_await Revive();
  ShowRound(kWinds);
  Play("reward_times");
  co_await ShowBanner("THE DRAW: X" + std::to_string(kTimes[kWinds]), kRoundShowTime);
  co_await Draw();
  co_await End();
}

Task<> UISocial_10019::Wind(int round) {
  constexpr float kBlowTime = 1.3F, kSoundDelay = 1.5F, kFadeTime = 1.5F, kShowTime = 4.5F, kFlightTime = 1.4F;
  if (round > 0) co_await BeLucky(round);
  ShowRound(std::size_t(round));
  Play("reward_times");
  co_await ShowBanner("ROUND " + std::to_string(round + 1) + ": X" + std::to_string(kTimes[std::size_t(round)]),
                      kRoundShowTime);
  std::vector<int> codes = {play_->play.at(std::size_t(round + 1))};
  if (round == 0) codes.insert(codes.begin(), play_->play.front());
  co_await RunGusts(codes);
  Blow();
  co_await WaitTimeAsync(kBlowTime);
  leaves->SetActive(false);
  for (const int code : codes) {
    gone_.insert(code);
    for (const int place : state_.Blow(code, round)) ShowOut(place, kTimes[std::size_t(round)], kFadeTime);
  }
  HideGusts();
  Play("reward_get");
  After(kSoundDelay, [] { Play("reward_number"); });
  co_await WaitTimeAsync(kShowTime);
  ShowLeft();
  co_await JoinOwn(kFlightTime);
}

void UISocial_10019::Blow() {
  constexpr float kBlowTime = 1.3F;
  PunchScale(*wolf, {0.3F, 0.3F, 0}, kBlowTime, 3);
  leaves->SetActive(true);
  Play("leaf_hit");
}

// Moves gusts of wind around the square of players. Each gust begins below the square, makes a whole round, and stops
// at the upper end of a column or the right end of a row, which is blown away next.
Task<> UISocial_10019::RunGusts(std::vector<int> codes) {
  constexpr float kEntryTime = 0.5F, kSecondEntryTime = 0.25F, kMinInterval = 0.15F, kSlowdown = 0.35F, kPause = 0.7F,
                  kPauseBeforeStorm = 0.5F;
  constexpr int kSteps = 9;
  const std::vector<Stop> ring = RingOf(gone_);
  const int length = int(ring.size());
  // Leaves out rows and columns that are gone already.
  std::erase_if(codes, [&ring](int code) { return std::ranges::count(ring, code, &Stop::code) == 0; });
  std::vector<int> at, left;
  const auto columns = int(std::ranges::count_if(ring, [](const Stop& stop) { return stop.code >= kFirstColumn; })) / 2;
  int begins = length / 2 + (columns > 0 ? Random::Int(0, columns) : 0);
  for (const int code : codes) {
    const int target = int(std::ranges::find(ring, code, &Stop::code) - ring.begin());
    at.push_back(begins), left.push_back(length + (target - begins + length) % length);
    begins = (begins + 1) % length;
  }
  const auto show = [&](std::size_t gust) {
    gusts[int(gust)]->SetActive(true);
    gusts[int(gust)]->anchoredPosition = ring[std::size_t(at[gust])].at;
  };
  for (std::size_t i = 0; i < codes.size(); ++i) {
    if (i > 0) co_await WaitTimeAsync(kSecondEntryTime);
    show(i);
  }
  co_await WaitTimeAsync(kEntryTime);
  for (int step = 0; std::ranges::any_of(left, [](int steps) { return steps > 0; }); ++step) {
    co_await WaitTimeAsync(kMinInterval + kSlowdown * float(step / kSteps));
    for (std::size_t i = 0; i < codes.size(); ++i)
      if (left[i] > 0) --left[i], at[i] = (at[i] + 1) % length, show(i);
    Play("final_spin");
  }
  co_await WaitTimeAsync(kPause);
  Play("round_stop");
  co_await WaitTimeAsync(kPauseBeforeStorm);
}

Task<> UISocial_10019::BeLucky(int round) {
  constexpr float kSound = 0.5F, kBannerTime = 3, kTopShowTime = 1, kInterval = 1.5F, kPause = 2;
  bool isAny = false;
  for (const auto& lucky : play_->luckyPlayer) {
    if (lucky->round != round) continue;
    const bool isTop = std::ranges::count(lucky->multiplierPlayer, kTop) > 0;
    isAny = true;
    After(kSound, [] { Play("credits_boost"); });
    co_await ShowBanner(isTop ? "THE LAST ONE WINS\nTWICE AS MUCH" : "LUCKY PLAYERS\nHAVE DOUBLE CREDITS", kBannerTime);
    state_.Double(lucky->multiplierPlayer);
    if (isTop) {
      Blow();
      Text& highest = *times[times.Count() - 1];
      highest.SetText("X" + std::to_string(state_.top));
      PunchScale(*highest.node, {0.6F, 0.6F, 0}, kTopShowTime, 2);
      co_await WaitTimeAsync(kTopShowTime);
      leaves->SetActive(false);
    }
    for (const int place : lucky->multiplierPlayer) {
      if (place == kTop) continue;
      Play("credits_transition");
      PunchScale(*users_[std::size_t(place)], {0.4F, 0.4F, 0}, kInterval, 2);
      co_await WaitTimeAsync(kInterval);
      ShowCredit(place);
    }
  }
  if (isAny) co_await WaitTimeAsync(kPause);
}

Task<> UISocial_10019::Revive() {
  constexpr float kSound = 0.5F, kBannerTime = 3, kInterval = 1.5F, kPause = 2;
  After(kSound, [] { Play("credits_boost"); });
  co_await ShowBanner("SOME COME BACK", kBannerTime);
  for (const int place : play_->revivePlayer) {
    Play("credits_transition");
    PunchScale(*users_[std::size_t(place)], {0.4F, 0.4F, 0}, kInterval, 2);
    co_await WaitTimeAsync(kInterval);
    state_.Revive(place);
    users_[std::size_t(place)]->FindDeep("Dark")->SetActive(false);
    ShowLeft();
  }
  if (!play_->revivePlayer.empty()) co_await WaitTimeAsync(kPause);
}

// Picks one player after the other by lot. Each picked player wins and leaves the game, until one player is left.
Task<> UISocial_10019::Draw() {
  constexpr int kMinSteps = 15;
  constexpr float kFirstInterval = 0.1F, kSecondInterval = 0.15F, kSlowdown = 0.025F, kFadeTime = 2, kShowTime = 3.2F,
                  kFlightTime = 1.7F;
  textNews->SetText("DRAWN PLAYERS WIN, THE LAST ONE THE MOST");
  std::size_t lit = 0;
  float begins = kFirstInterval;
  for (std::vector<int> left = state_.Left(); left.size() > 1; left = state_.Left()) {
    const auto shine = [&](bool isOn) { users_[std::size_t(left[lit])]->FindDeep("Lit")->SetActive(isOn); };
    lit %= left.size();
    float pause = std::exchange(begins, kSecondInterval);
    for (int step = 0; step < kMinSteps || left[lit] == play_->finalPlayer; ++step) {
      lit = (lit + 1) % left.size();
      shine(true);
      Play("final_spin");
      co_await WaitTimeAsync(pause);
      pause += kSlowdown;
      if (step + 1 < kMinSteps || left[lit] == play_->finalPlayer) shine(false);
    }
    Play("final_reward");
    state_.DrawOut(left[lit]);
    ShowOut(left[lit], kTimes[kWinds], kFadeTime);
    co_await WaitTimeAsync(kShowTime);
    shine(false);
    ShowLeft();
    co_await JoinOwn(kFlightTime);
  }
}

// Shows that the last player left in the game wins the highest multiplier.
Task<> UISocial_10019::End() {
  constexpr float kGlowTime = 2.6F, kReadTime = 1, kFlightTime = 1.45F, kShowTime = 3.5F, kRollTime = 2,
                  kOwnShowTime = 1.5F;
  constexpr int kDigits = 9;
  const std::vector<int> left = state_.Left();
  if (left.empty()) co_return;
  const int last = left.front();
  const std::int64_t credit = UserAt(last).credit * state_.credits[std::size_t(last)];
  ShowRound(kTimes.size() - 1);
  state_.End(last);
  Node& user = *users_[std::size_t(last)];
  user.FindDeep("Lit")->SetActive(true);
  PunchScale(user, {0.3F, 0.3F, 0}, kGlowTime, 4);
  co_await WaitTimeAsync(kGlowTime);
  Play("lucky_player");
  ShowTableUser(UserAt(last), winnerHead.Get());
  winnerName->SetText(IsOwn(last) ? "YOU ARE THE LAST ONE" : *UserAt(last).nickName + " IS THE LAST ONE");
  winnerSum->SetText("");
  winnerWin->SetText(Coins::TransGoldValue(credit, kDigits));
  FadeIn(*winner);
  co_await WaitTimeAsync(kReadTime);
  Play("times_fly");
  const Node& highest = *times[times.Count() - 1]->node;
  FlyCopy(highest, highest.Position(), *winnerWin->node, {}, kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
  Play("times_hit");
  winnerSum->SetText(Coins::TransSymbolValue(credit, 3) + " X " + std::to_string(state_.top));
  Coins::ShowCoinAnimation(*winnerWin, credit, credit * state_.top, {}, EGoldShowType::Default, kDigits, -1, kRollTime);
  co_await WaitTimeAsync(kShowTime);
  if (!IsOwn(last)) co_return;
  RollOwnWin(OwnWin() + credit * state_.top);
  co_await WaitTimeAsync(kOwnShowTime);
}

Task<bool> ShowWolfGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  return ShowTableGame<UISocial_10019>(std::move(result), std::move(play), isReplay);
}
void CloseWolfGame() { UIKit::ClosePanel<UISocial_10019>(); }

}  // namespace Theme10019
