// The table-wide game: thirty balls fall through pins into slots, which pay prizes.

#include "api/account.h"
#include "base/json/json_text.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "protocol/Social4.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10024/ball_drop.h"
#include "slot/config/config_rows.h"
#include "slot/social/social_system.h"
#include "slot/social/table_game_panel.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10024/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using namespace BallDrop;
using DelayManager::WaitTimeAsync;

namespace Theme10024 {

namespace {

struct FirstGame10024Social {
  std::vector<::ThemeSocialCfg> ThemeSocialCfg;
  template <class T>
  using Members = MemberTable<&T::ThemeSocialCfg>;
};

// The recorded path of a ball. For each frame: what the ball touches, and the position (x and y) times ten.
using Way = std::vector<std::array<int, 3>>;

// All recorded paths from one start, by prize and multiplier.
class Ways {
 public:
  explicit Ways(int start) {
    const std::string name = "themes/theme10024/SocialPath_" + std::to_string(start) + "_compress";
    const auto text = Resources::Load<TextAsset>(name);
    if (!text) return;
    FirstGame10024Social all;
    ReadJson(text->text, TypeOf<FirstGame10024Social>(), &all);
    for (ThemeSocialCfg& way : all.ThemeSocialCfg) ways_[{way.botMult, way.multID}].push_back(std::move(way.pointsArr));
  }
  Way Any(int prize, int times) const {
    auto found = ways_.find({prize, times});
    if (found == ways_.end()) found = ways_.find({prize, 1});
    if (found == ways_.end()) throw std::runtime_error("no ball's way leads to " + std::to_string(prize));
    Way way;
    ReadJson(found->second[std::size_t(Random::Int(0, int(found->second.size())))], TypeOf<Way>(), &way);
    return way;
  }

 private:
  std::map<std::pair<int, int>, std::vector<std::string>> ways_;
};

}  // namespace

class UISocial_10024 : public TableGamePanel {
  // Lists this player first, then the others by their number of places in the game.
  std::vector<msg::Sub<Slot2::TCbUser>> Players() const override {
    auto users = Result().usersWin;
    std::map<std::int64_t, int> spots;
    for (const auto& spot : Result().users) ++spots[spot->userID];
    std::ranges::stable_sort(users, std::greater(), [&](const auto& user) { return spots[user->userID]; });
    std::ranges::stable_partition(users, [this](const auto& user) { return IsOwn(*user); });
    return users;
  }

  Element<Node> balls{*this, "Balls"}, flier{*this, "WinFlier"};
  Elements<Node> users{*this, "User{}", kBallsPerRound}, slots{*this, "Slot{}", int(kSlots.size())},
      mirrors{*this, "Mirror{}", 2};
  Prototype<Node> pbPin{*this, "pbPin"}, pbBall{*this, "pbBall"};
  Element<Text> textRound{*this, "TextRound"}, textNews{*this, "TextNews"};

  msg::Sub<Slot2::TPlaySocial4> play_;
  std::vector<Ways> ways_;
  int times_ = 1;  // current multiplier of all prizes
  std::array<int, 2> hits_{};
  std::map<std::int64_t, int> left_;  // number of balls left, by player

  void Begin() override {
    play_ = Course<Slot2::TPlaySocial4>();
    const int places = int(Result().users.size());
    constexpr int kMaxHits = 20;  // a ball can hit each of the two mirrors at most this often
    const auto isSound = [places](const auto& ball) {
      return ball->player >= 0 && ball->player < places && ball->result >= 0 && ball->result < std::ssize(kSlots) &&
             ball->multiL >= 0 && ball->multiL <= kMaxHits && ball->multiR >= 0 && ball->multiR <= kMaxHits;
    };
    if (!play_ || play_->play.size() != kBalls || !std::ranges::all_of(play_->play, isSound))
      throw std::runtime_error("a game of the table without its course");
    for (int start = 0; start < kBallsPerRound; ++start) ways_.emplace_back(start);
    for (const Round& pin : Pins()) pbPin.Make()->anchoredPosition = {pin.x, pin.y};
    flier->SetActive(false);
    StandReady();
    for (const auto& place : Result().users) CountBalls(*place, 1);
  }
  void CountBalls(const Slot2::TCbUser& user, int more) { ShowCount(user, left_[user.userID] += more); }

  const Slot2::TCbUser& OwnerOf(int ball) const { return UserAt(play_->play[std::size_t(ball)]->player); }
  void StandReady();
  void ShowSlots();
  void Double();
  void HitMirror(int side);
  int Touch(int what);

  Task<> Run() override;
  Task<> ShowRound(int round);
  Task<> Drop(int ball);
  Task<int> Fall(Ref<Node> ball, Way way);
  Task<> Pay(int ball, int slot);
  Task<> PayOwn(int slot, std::int64_t win);
};

Task<> UISocial_10024::Run() {
  SlotSound::Instance().DealMusic_EnterBonusGame("th10024_social_bgm");
  for (int ball = 0; ball < kBalls; ++ball) {
    if (ball % kBallsPerRound == 0) co_await ShowRound(ball / kBallsPerRound);
    co_await Drop(ball);
  }
}

Task<> UISocial_10024::ShowRound(int round) {
  constexpr float kFirstShowTime = 2, kShowTime = 1, kExitTime = 1.1F, kFadeTime = 0.3F, kSmallScale = 0.2F,
                  kGrowTime = 0.4F;
  constexpr int kDigits = 3;
  Play("social_icon_appears");
  if (round > 0) {  // hides the last round's players
    for (Element<Node>& user : users) ScaleTo(*user, 0, kFadeTime)->SetEase(Ease::InBack);
    co_await WaitTimeAsync(kExitTime);
    Play("social_icon_appears");
  }
  textRound->SetText("ROUND " + std::to_string(round + 1) + " OF " + std::to_string(kBalls / kBallsPerRound));
  for (int i = 0; i < kBallsPerRound; ++i) {
    const Slot2::TCbUser& user = OwnerOf(round * kBallsPerRound + i);
    const Node& shown = *users[i];
    for (const char* part : {"Lit", "Dark", "Badge"}) shown.FindDeep(part)->SetActive(false);
    shown.FindDeep("Own")->SetActive(IsOwn(user));
    shown.FindDeep("Credit")->Get<Text>()->SetText(Coins::TransSymbolValue(user.credit, kDigits));
    ShowTableUser(user, shown.FindDeep("Head")->Get<Image>());
    users[i]->scale = {kSmallScale, kSmallScale, 1};
    ScaleTo(*users[i], 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  co_await WaitTimeAsync(round == 0 ? kFirstShowTime : kShowTime);
}

// --- One ball ---

Task<> UISocial_10024::Drop(int ball) {
  constexpr float kStartDelay = 0.5F, kShrinkTime = 0.4F;
  const int start = ball % kBallsPerRound;
  const Slot2::TBallResult& result = *play_->play[std::size_t(ball)];
  const int prize = kSlots[std::size_t(*result.result)];
  Play("social_icon_lihgt");
  users[start]->FindDeep("Lit")->SetActive(true);
  co_await WaitTimeAsync(kStartDelay);
  Play("social_ball_fall");
  const Slot2::TCbUser& user = OwnerOf(ball);
  textNews->SetText(IsOwn(user) ? "YOUR BALL!" : "A BALL FOR " + *user.nickName);
  const Ref<Node> falling = pbBall.Make(balls.Get());
  int slot = co_await Fall(falling, ways_[std::size_t(start)].Any(prize, TimesOf(result.multiL, result.multiR)));
  falling->Destroy();
  // Some recorded paths touch a wrong slot first. Then the server's slot counts.
  if (slot < 0 || kSlots[std::size_t(slot)] != prize) slot = result.result;
  co_await Pay(ball, slot);
  // A raised prize may equal another slot's usual prize, such as 50 x 4. Then the slots change back without a word.
  if (std::ranges::count(kSlots, kSlots[std::size_t(slot)] * times_) == 0) {
    Play("social_turn_transition");
    textNews->SetText("ALL SLOTS PAY AS BEFORE");
    for (int i = 0; i < slots.Count(); ++i) PunchScale(*slots[i], {-0.3F, -0.3F, 0}, kShrinkTime, 1);
  }
  StandReady();
}

// The ball's trail: leaves a copy that shrinks and fades.
static void LeaveMark(const Node& ball) {
  constexpr float kShowTime = 0.35F, kSmallScale = 0.3F;
  Node* const mark = ball.Copy(ball.Parent());
  mark->SetAsFirstSibling();
  ScaleTo(*mark, kSmallScale, kShowTime);
  FadeTo(*mark, 0, kShowTime)->OnComplete([mark] { mark->DestroyLater(); });
}

// Moves the ball along its path. Returns the slot into which the ball falls; -1: none.
Task<int> UISocial_10024::Fall(Ref<Node> ball, Way way) {
  constexpr double kPointsPerSecond = 60;
  const double began = Time::RealNow();
  for (std::size_t told = 0; told < way.size();) {
    const std::size_t now = std::min(std::size_t((Time::RealNow() - began) * kPointsPerSecond), way.size() - 1);
    ball->anchoredPosition = Vec2{float(way[now][1]), float(way[now][2])} / 10;
    LeaveMark(*ball);
    for (; told <= now; ++told)
      if (const int slot = Touch(way[told][0]); slot >= 0) co_return slot;
    co_await NextFrame();
  }
  co_return -1;
}

int UISocial_10024::Touch(int what) {
  if (what >= FirstSlot && what <= LastSlot) return what - FirstSlot;
  if (what == BallDrop::Pin) Play("social_ball_hit");
  if (what == LeftMirror || what == RightMirror) HitMirror(what - LeftMirror);
  if (what == Doubles) Double();
  return -1;
}

void UISocial_10024::HitMirror(int side) {
  constexpr float kPunchTime = 0.3F;
  const bool isSecond = ++hits_[std::size_t(side)] % 2 == 0;
  PunchScale(*mirrors[side], {0.25F, 0.25F, 0}, kPunchTime, 2);
  mirrors[side]->FindDeep("Half")->SetActive(!isSecond);
  Play(isSecond ? "social_hit_reward2" : "social_hit_reward");
  if (isSecond) Double();
}

void UISocial_10024::Double() {
  constexpr float kPunchTime = 0.4F;
  times_ *= 2;
  textNews->SetText("ALL SLOTS PAY " + std::to_string(times_) + " TIMES AS MUCH");
  ShowSlots();
  for (int i = 0; i < slots.Count(); ++i) PunchScale(*slots[i], {0.2F, 0.2F, 0}, kPunchTime, 2);
}

void UISocial_10024::ShowSlots() {
  for (int i = 0; i < slots.Count(); ++i)
    slots[i]->FindDeep("Times")->Get<Text>()->SetText("X" + std::to_string(kSlots[std::size_t(i)] * times_));
}

void UISocial_10024::StandReady() {
  times_ = 1, hits_ = {};
  for (int side = 0; side < mirrors.Count(); ++side) mirrors[side]->FindDeep("Half")->SetActive(false);
  ShowSlots();
}

Task<> UISocial_10024::Pay(int ball, int slot) {
  constexpr float kLightTime = 1.25F, kPetrifiedShowTime = 1.5F, kBadgeGrowTime = 0.5F;
  const Slot2::TCbUser& user = OwnerOf(ball);
  const Node& shown = *users[ball % kBallsPerRound];
  Play("social_ball_end");
  const Ref<Node> light = slots[slot]->FindDeep("Light");
  light->SetActive(true);
  Node* const badge = shown.FindDeep("Badge");
  badge->SetActive(true);
  badge->Get<Text>()->SetText("X" + std::to_string(user.credit > 0 ? user.win / user.credit : 0));
  PunchScale(*badge, {0.5F, 0.5F, 0}, kBadgeGrowTime, 2);
  co_await WaitTimeAsync(kLightTime);
  light->SetActive(false);
  shown.FindDeep("Lit")->SetActive(false);
  shown.FindDeep("Dark")->SetActive(true);
  co_await WaitTimeAsync(kPetrifiedShowTime);
  CountBalls(user, -1);
  if (IsOwn(user)) co_await PayOwn(slot, user.win);
}

Task<> UISocial_10024::PayOwn(int slot, std::int64_t win) {
  constexpr float kFlightTime = 0.5F, kBoomTime = 0.4F, kCountTime = 0.4F, kRollTime = 2.58F, kShowTime = 1.2F;
  Play("social_reward_fly");
  flier->SetPosition(slots[slot]->Position());
  flier->SetActive(true);
  MoveTo(*flier, node->FindDeep("TextOwnWin")->Position(), kFlightTime);
  co_await WaitTimeAsync(kFlightTime + kBoomTime);
  Play("social_result_boom");
  co_await WaitTimeAsync(kCountTime);
  flier->SetActive(false);
  Play("social_coin_number");
  RollOwnWin(OwnWin() + win, kRollTime);
  co_await WaitTimeAsync(kShowTime);
}

Task<bool> ShowBallGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  return ShowTableGame<UISocial_10024>(std::move(result), std::move(play), isReplay);
}
void CloseBallGame() { UIKit::ClosePanel<UISocial_10024>(); }

}  // namespace Theme10024
