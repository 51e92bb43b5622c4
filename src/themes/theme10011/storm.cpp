// The table-wide game: all players draw cards for a wheel, which multiplies everybody's coins.

#include "api/account.h"
#include "api/util.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "rules/theme10011/storm_wheel.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_dialog.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/base_reel.h"
#include "slot/wheels/wheel_face.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

namespace Theme10011 {

namespace {

using namespace StormWheel;
using Result = TableMeter::Result;
using Course = msg::Sub<Slot2::TZeusCbPlay>;

constexpr int kLastRound = kPlayers + 1;
constexpr int kSeconds = 8;  // time for each choice, in seconds

// Returns the card that a player has drawn; -1: none yet.
int CardOf(const Slot2::TCbResult& game, std::size_t player) {
  if (player >= game.pickResult.size()) return -1;
  const auto& rounds = game.pickResult[player]->pick;
  return player < rounds.size() && !rounds[player]->picks.empty() ? int(rounds[player]->picks.front()) : -1;
}
std::size_t RoundsOf(const Slot2::TCbResult& game) {
  return game.pickResult.empty() ? 0 : game.pickResult.front()->pick.size();
}
// True if all players have decided whether to take their win. Until then, wins can still change.
bool HaveAllChosen(const Slot2::TCbResult& game) {
  return !game.pickResult.empty() && std::ranges::all_of(game.pickResult, [](const auto& player) {
    return player->pick.size() >= std::size_t(kLastRound) && !player->pick[kLastRound - 1]->picks.empty();
  });
}
std::string NameOf(const Slot2::TCbUser& user) {
  const bool isOwn = user.userID == GameApp::Interface().GetModel<IAccountModel>()->UserID();
  return isOwn ? "YOU" : *user.nickName;
}
std::string WordsOf(int card) {
  const Effect effect = EffectOf(card);
  if (effect.kind == Effect::Adds) return "+" + std::to_string(effect.by);
  if (effect.kind == Effect::Multiplies) return "X" + std::to_string(effect.by);
  return effect.kind == Effect::SpinsMore ? "+1\nSPIN" : "PAYS\nTWO";
}
std::string Tenths(int number) {  // returns "2.5" for 25
  return std::to_string(number / 10) + (number % 10 == 0 ? "" : "." + std::to_string(number % 10));
}
std::string InOneLine(std::string words) {
  std::ranges::replace(words, '\n', ' ');
  return words;
}

void PutHead(Node& place, const Slot2::TCbUser& user) {
  const bool isOwn = user.userID == GameApp::Interface().GetModel<IAccountModel>()->UserID();
  GameApp::Interface().GetSystem<IUtilSystem>()->CreateUserHead(place, user.picUrl, user.picUrl2, user.frame, isOwn);
}

struct UISocialWheelData : UIPanelData {
  Ref<TableMeter> meter;
  std::shared_ptr<Result> game;  // the server's latest reply
};

// ---- The cards and the wheel ----

class UISocialWheel_10011 : public MachineDialog {
  Elements<Node> cards{*this, "Card{}", kCards}, players{*this, "Player{}", kPlayers};
  Element<Image> face{*this, "Wheel"};
  Element<Text> message{*this, "Message"}, textTimes{*this, "Times"}, textCoins{*this, "Coins"}, soFar{*this, "SoFar"};
  // marks around the wheel's winning fields
  Elements<Node> lit{*this, "Lit{}", 2};
  Element<Node> secondPointer{*this, "SecondPointer"}, turnMark{*this, "TurnMark"}, ownMark{*this, "OwnMark"};

  void OnOpen() override {
    constexpr float kDistance = 58;
    data_ = Data<UISocialWheelData>();
    const Slot2::TCbResult& game = **data_->game;
    for (std::size_t i = 0; i < std::size_t(kPlayers); ++i) {
      players[int(i)]->SetActive(i < game.users.size());
      if (i < game.users.size()) PutHead(*players[int(i)], *game.users[i]);
    }
    for (const Element<Node>& card : cards) {
      card->FindDeep("Face")->SetActive(false);
      card->FindDeep("Owner")->SetActive(false);
    }
    const int own = std::max(data_->meter->PlaceOf(game), 0);
    credit_ = game.users[std::size_t(own)]->credit;
    textCoins->SetText(Coins::TransGoldValue(credit_, 3));
    ownMark->anchoredPosition.x = players[own]->Parent()->anchoredPosition.x;
    ownMark->anchoredPosition.y -= kDistance;
    DrawWheel();
    StartRoutine(ShowGame());
  }
  void DrawWheel() {
    constexpr const char* kTones[] = {"blue", "purple"};
    sectors_.clear();
    std::string name = "storm";
    for (std::size_t i = 0; i < wheel_.times.size(); ++i) {
      const std::string words = "X" + std::to_string(wheel_.times[i]) + (wheel_.spinsMore[i] ? "+" : "");
      sectors_.push_back({.tone = wheel_.spinsMore[i] ? "green" : kTones[i % 2], .words = words});
      name += "_" + words;
    }
    face->sprite = WheelFace(name, sectors_);
  }

  Task<> ShowGame();
  Task<> Draw();
  Task<> Reveal(const Slot2::TZeusCbPlay& play);
  Task<> FlyToWheel(const Node& card);
  Task<> Turn(const Slot2::TZeusCbPlay& play);
  Task<int> Pick();
  Task<> CountDown(std::size_t round);
  void ShowOwner(std::size_t player, int card);
  void Turn(int card, int kind, bool isDrawn);

  std::shared_ptr<UISocialWheelData> data_;
  Wheel wheel_;
  std::vector<WheelSector> sectors_;
  std::int64_t credit_ = 0;
  int times_ = 0;
};

Task<> UISocialWheel_10011::ShowGame() {
  constexpr float kWelcomeTime = 3, kShineTime = 1, kCoverTime = 1.18F, kExitTime = 0.49F;
  Play("Welcomebonus");
  co_await WaitTimeAsync(kWelcomeTime);
  Play("wheel_effect");
  PunchScale(*face->node, {0.08F, 0.08F, 0}, kShineTime, 2);
  co_await WaitTimeAsync(kShineTime);
  co_await Draw();
  const Slot2::TCbResult& game = **data_->game;
  for (std::size_t i = 0; i < game.users.size(); ++i) ShowOwner(i, CardOf(game, i));
  const Course play = msg::Parse<Slot2::TZeusCbPlay>(std::string_view(*game.cbPlays));
  if (play) {
    co_await Reveal(*play);
    co_await Turn(*play);
  }
  co_await Cover({.effect = "UIFreeChange_10011",
                  .sound = "th10011_freegame_transition",
                  .coverTime = kCoverTime,
                  .exitTime = kExitTime,
                  .level = UILevel::System});
  GoOn();
  CloseSelf();
}

// Lets the players draw a card each, one after the other.
Task<> UISocialWheel_10011::Draw() {
  constexpr float kNextDelay = 0.5F, kPause = 0.5F, kEndPause = 2;
  const std::size_t own = std::size_t(std::max(data_->meter->PlaceOf(**data_->game), 0));
  Play("pickthecard");
  for (std::size_t round = RoundsOf(**data_->game); round < std::size_t(kPlayers); round = RoundsOf(**data_->game)) {
    SlotGameNet::Instance->DoCbPickStart(int(round) + 1, kSeconds, {int(round)});
    Play("bonus_card");
    turnMark->SetActive(true);
    turnMark->anchoredPosition.x = players[int(round)]->Parent()->anchoredPosition.x;
    PunchScale(*players[int(round)]->Parent(), {0.25F, 0.25F, 0}, kPause, 1);
    if (round == own) {
      const int card = co_await Pick();
      Play("bonus_click");
      message->SetText("YOU HAVE DRAWN");
      ShowOwner(round, card);
      data_->meter->Choose(int(round) + 1, card);
    } else if (round < (*data_->game)->users.size()) {
      StartRoutine(CountDown(round));
    }
    const Result answer = co_await data_->meter->Answer();
    if (!answer) co_return;
    *data_->game = answer;
    if (round != own) Play("bonus_click");
    ShowOwner(round, CardOf(*answer, round));
    co_await WaitTimeAsync(kNextDelay);
  }
  turnMark->SetActive(false);
  co_await WaitTimeAsync(kEndPause);
}

// Counts down the time in which another player draws a card.
Task<> UISocialWheel_10011::CountDown(std::size_t round) {
  const std::string words = NameOf(*(*data_->game)->users[round]) + " DRAWS: ";
  for (int left = kSeconds; left >= 0 && RoundsOf(**data_->game) == round; --left) {
    message->SetText(words + std::to_string(left));
    co_await WaitTimeAsync(1);
  }
}

// Returns the card that the player taps. When the time is up, returns the first card that nobody has drawn.
Task<int> UISocialWheel_10011::Pick() {
  const auto picked = std::make_shared<int>(-1);
  int first = -1;
  for (int i = 0; i < kCards; ++i) {
    if (cards[i]->FindDeep("Owner")->ActiveSelf()) continue;
    if (first < 0) first = i;
    cards[i]->GetOrAdd<Button>()->Click([picked, i] { *picked = i; });
    cards[i]->Get<Button>()->SetEnabled(true);
    KeepOwnSound(*cards[i]);
  }
  for (int left = kSeconds + 1; left >= 0 && *picked < 0; --left) {
    message->SetText("DRAW A CARD: " + std::to_string(std::min(left, kSeconds)));
    for (int i = 0; i < 10 && *picked < 0; ++i) co_await WaitTimeAsync(0.1F);
  }
  for (const Element<Node>& card : cards)
    if (auto* const button = card->Get<Button>()) button->SetEnabled(false);
  co_return *picked < 0 ? std::max(first, 0) : *picked;
}

// Puts the player's picture on the card.
void UISocialWheel_10011::ShowOwner(std::size_t player, int card) {
  if (card < 0 || card >= kCards) return;
  Node& owner = *cards[card]->FindDeep("Owner");
  if (owner.ActiveSelf()) return;
  owner.SetActive(true);
  PutHead(owner, *(*data_->game)->users[player]);
  PunchScale(*cards[card], {0.2F, 0.2F, 0}, 0.4F, 1);
}

void UISocialWheel_10011::Turn(int card, int kind, bool isDrawn) {
  if (card < 0 || card >= kCards) return;
  Node& face = *cards[card]->FindDeep("Face");
  face.SetActive(true);
  face.Get<Image>()->color = isDrawn ? Color{1, 1, 1, 1} : Color{0.55F, 0.55F, 0.6F, 1};
  face.FindDeep("Words")->Get<Text>()->SetText(WordsOf(kind));
  if (isDrawn) PunchScale(*cards[card], {0.3F, 0.3F, 0}, 0.5F, 2);
}

Task<> UISocialWheel_10011::Reveal(const Slot2::TZeusCbPlay& play) {
  constexpr float kTurnTime = 1.1F, kShowTime = 0.9F, kShineTime = 0.4F, kPause = 0.4F, kStartDelay = 1, kTotalTime = 3;
  const Slot2::TCbResult& game = **data_->game;
  std::set<int> drawn;
  for (std::size_t i = 0; i < std::min(play.userPickList.size(), game.users.size()); ++i) {
    const int card = CardOf(game, i), kind = play.userPickList[i];
    drawn.insert(card);
    message->SetText(NameOf(*game.users[i]) + ": " + InOneLine(WordsOf(kind)));
    Play("card_turn");
    Turn(card, kind, true);
    co_await WaitTimeAsync(kTurnTime);
    Play("card_hit");
    co_await WaitTimeAsync(kShowTime);
    if (card >= 0 && card < kCards) co_await FlyToWheel(*cards[card]);
    Play("wheel_hit");
    PunchScale(*face->node, {0.08F, 0.08F, 0}, kShineTime, 1);
    co_await WaitTimeAsync(kShineTime);
    if (i < play.boosterIndexList.size()) wheel_.Boost(kind, play.boosterIndexList[i]->index);
    DrawWheel();
    secondPointer->SetActive(wheel_.paysTwo);
    co_await WaitTimeAsync(kPause);
  }
  co_await WaitTimeAsync(kStartDelay);
  std::size_t next = 0;
  for (int card = 0; card < kCards && next < play.otherBoosterList.size(); ++card)
    if (!drawn.contains(card)) Turn(card, play.otherBoosterList[next++], false);
  co_await WaitTimeAsync(kTotalTime);
}

Task<> UISocialWheel_10011::FlyToWheel(const Node& card) {
  constexpr float kFlightTime = 0.4F;
  Play("light_fly");
  FlyCopy(*card.FindDeep("Face"), card.Position(), *face->node, {}, kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
}

Task<> UISocialWheel_10011::Turn(const Slot2::TZeusCbPlay& play) {
  constexpr float kStartDelay = 1.5F, kShineTime = 1, kTurnTime = 6, kShowTime = 4;
  const std::vector<float> angles = AnglesOf(sectors_);
  co_await WaitTimeAsync(kStartDelay);
  Play("runwheel");
  int left = kSpins;
  for (const std::int32_t stop : play.wheelResult) {
    if (stop < 0 || stop >= kFields) continue;
    --left;
    message->SetText(left == 0 ? "LAST SPIN" : std::to_string(left + 1) + " SPINS LEFT");
    Play("wheel_effect");
    co_await WaitTimeAsync(kShineTime);
    Play("wheel_run");
    co_await SpinWheelTo(*face->node, angles[std::size_t(stop)], {.seconds = kTurnTime, .turns = 14});
    SlotSound::Instance().StopSound("th10011_wheel_run");
    Play("wheel_stop");
    for (int i = 0; i < lit.Count(); ++i) lit[i]->SetActive(i == 0 || wheel_.paysTwo);
    const int times = wheel_.TimesAt(stop), more = wheel_.SpinsAt(stop);
    times_ += times;
    left += more;
    message->SetText("+" + std::to_string(times) + (more > 0 ? " AND ONE MORE SPIN" : ""));
    textTimes->SetText("X" + std::to_string(times_));
    soFar->SetText(Coins::TransGoldValue(credit_ * times_, 11));
    PunchScale(*textTimes->node, {0.5F, 0.5F, 0}, 0.6F, 2);
    co_await WaitTimeAsync(kShowTime);
    for (Element<Node>& field : lit) field->SetActive(false);
  }
}

// ---- Take the win, or try again ----

class UISocialPick_10011 : public MachineDialog {
  Element<Button> take{*this, "btn_take"}, spin{*this, "btn_spin"};
  Element<Text> win{*this, "win"}, message{*this, "Message"};
  Elements<Node> heads{*this, "PickHead{}", kPlayers};
  Elements<Text> wins{*this, "PickWin{}", kPlayers};
  Element<Node> field{*this, "Field"}, strip{*this, "Strip"}, buttons{*this, "Buttons"};

  void OnOpen() override {
    data_ = Data<UISocialWheelData>();
    own_ = std::size_t(std::max(data_->meter->PlaceOf(**data_->game), 0));
    const auto users = (*data_->game)->users;
    for (int i = 0; i < std::min(kPlayers, int(users.size())); ++i) PutHead(*heads[i], *users[std::size_t(i)]);
    ShowWin();
    FillStrip();
    take->Click([this] { chosen_ = 0; });
    spin->Click([this] { chosen_ = 1; });
    StartRoutine(ShowGame());
  }
  void ShowWin() {
    const auto users = (*data_->game)->users;
    win->SetText(Coins::TransGoldValue(users[own_]->win, 11));
    for (int i = 0; i < std::min(kPlayers, int(users.size())); ++i)
      wins[i]->SetText(Coins::TransSymbolValue(users[std::size_t(i)]->win, 3));
  }

  void FillStrip();
  Task<> ShowGame();
  Task<> Roll(int tenths);

  std::shared_ptr<UISocialWheelData> data_;
  Ref<BaseReel> reel_;
  std::size_t own_ = 0;
  int chosen_ = -1;
};

// Returns the multiplier of a player who has risked the win, in tenths: 25 for 2.5. Returns 0 if it is unknown.
static int AgainOf(const Slot2::TZeusCbPlay& play, std::int64_t userID) {
  const auto own = std::ranges::find(play.finalWinMultiList, userID, [](const auto& one) { return *one->userID; });
  return own == play.finalWinMultiList.end() ? 0 : int(*(*own)->pickID);
}

// Lets the player take the win or try again. When the time is up, the player gets the win.
Task<> UISocialPick_10011::ShowGame() {
  constexpr float kActTime = 3, kTakeTime = 2, kRollTime = 5.5F, kWinTime = 2.5F, kPrizeShowTime = 2,
                  kCompletedShowTime = 2, kExitTime = 0.5F;
  SlotGameNet::Instance->DoCbPickStart(kLastRound, kSeconds, {0, 1, 2, 3, 4, 5});
  Play("cannotrefus");
  for (int left = kSeconds; left > 0 && chosen_ < 0; --left) {
    message->SetText("TAKE IT, OR TRY AGAIN: " + std::to_string(left));
    for (int i = 0; i < 10 && chosen_ < 0; ++i) co_await WaitTimeAsync(0.1F);
  }
  const bool isLate = chosen_ < 0, spins = chosen_ == 1;
  if (spins) Play("wheel2_start");
  if (!isLate) Play("NICECHOICE");
  buttons->SetActive(false);
  message->SetText(spins ? "TRY AGAIN!" : "YOUR WIN");
  if (!isLate) After(kActTime, [spins] { Play(spins ? "wheel2_out" : "final_prize"); });
  data_->meter->Choose(kLastRound, spins ? 1 : 0);
  while (!HaveAllChosen(**data_->game)) {
    const Result answer = co_await data_->meter->Answer();
    if (!answer) break;
    *data_->game = answer;
  }
  if (spins) {
    co_await WaitTimeAsync(kRollTime);
    if (const Course play = msg::Parse<Slot2::TZeusCbPlay>(std::string_view(*(*data_->game)->cbPlays)))
      co_await Roll(AgainOf(*play, (*data_->game)->users.at(own_)->userID));
  } else if (isLate) {
    co_await WaitTimeAsync(kActTime);
    Play("final_prize");
  }
  message->SetText("YOUR WIN");
  ShowWin();
  PunchScale(*win->node, {0.3F, 0.3F, 0}, 0.6F, 2);
  co_await WaitTimeAsync(spins ? kWinTime : isLate ? kPrizeShowTime : kTakeTime);
  if (spins || isLate) {
    Play("BONUSCOMPLETED");
    Play("bonus_end");
    message->SetText("BONUS COMPLETED");
    co_await WaitTimeAsync(kCompletedShowTime);
  }
  GoOn();
  co_await WaitTimeAsync(kExitTime);  // the ranking opens in front of this page
  CloseSelf();
}

// Fills the small reel with the wins that another try can bring.
void UISocialPick_10011::FillStrip() {
  constexpr int kDigits = 3;
  const std::int64_t won = (*data_->game)->users[own_]->win;
  std::vector<BaseReel::ReelIconCfg> icons;
  for (const int again : kRiskMultipliers) {
    Node* const icon = field->Copy(strip.Get());
    icon->SetActive(true);
    icon->FindDeep("Again")->Get<Text>()->SetText(Coins::TransGoldValue(won * again / 10, kDigits));
    icons.push_back({.key = std::to_string(icons.size()), .node = icon});
  }
  reel_ = strip->Add<BaseReel>();
  reel_->Init(std::move(icons), BaseReel::BonusWheel(3, field->Size(), kWheelSpeed), {});
}

Task<> UISocialPick_10011::Roll(int tenths) {
  const auto found = std::ranges::find(kRiskMultipliers, tenths);
  const std::ptrdiff_t lands = found == std::end(kRiskMultipliers) ? 3 : found - std::begin(kRiskMultipliers);
  const auto stopped = std::make_shared<Promised<bool>>(*this);
  const BaseReel::ReelCfg result{.key = std::to_string(lands)};
  reel_->ResetCurData(&result, [stopped] { stopped->Set(true); });
  Play("wheel2_run");
  reel_->StartSpin();
  co_await *stopped;
  SlotSound::Instance().StopSound("th10011_wheel2_run");
  Play("wheel2_stop");
}

// Returns the players for the ranking, which sorts them by how much their win grew in the last step.
std::vector<TablePlayer> PlayersOf(const Slot2::TCbResult& game, const std::map<std::int64_t, std::int64_t>& before) {
  std::vector<TablePlayer> players;
  for (const auto& user : game.users) {
    const auto first = before.find(user->userID);
    const std::int64_t from = first == before.end() ? 0 : first->second,
                       times = user->credit > 0 ? (from > 0 ? from : *user->win) / user->credit : 0;
    std::string made = TimesOf(user->credit, times);
    if (from > 0 && user->win != from) made += "\nTHEN X" + Tenths(int((user->win * 10 + from / 2) / from));
    const bool isOwn = user->userID == GameApp::Interface().GetModel<IAccountModel>()->UserID();
    players.push_back({.user = user,
                       .detail = std::move(made),
                       .tone = isOwn                          ? "gold"
                               : user->win > from && from > 0 ? "green"
                                                              : "blue",
                       .rank = from > 0 ? double(*user->win) / double(from) : 0});
  }
  return players;
}

}  // namespace

Task<std::int64_t> PlayStorm(Ref<TableMeter> meter, Result game) {
  constexpr float kCoverTime = 1.8F, kExitTime = 3;
  const auto told = std::make_shared<Result>(std::move(game));
  co_await Cover({.effect = "UIFreeChange_10011",
                  .sound = "th10011_bonus_transition",
                  .coverTime = kCoverTime,
                  .exitTime = kExitTime,
                  .level = UILevel::System});
  co_await RunDialog<UISocialWheel_10011>(UISocialWheelData{.meter = meter, .game = told});
  // If the server stops replying before all players have drawn a card, nobody wins.
  if (RoundsOf(**told) < std::size_t(kPlayers)) co_return 0;
  std::map<std::int64_t, std::int64_t> before;
  for (const auto& user : (*told)->users) before[user->userID] = user->win;
  co_await RunDialog<UISocialPick_10011>(UISocialWheelData{.meter = meter, .game = told});
  Play("rank_out");
  SlotSound::Instance().PlayFadeToMinVlomeMusic();
  co_await ShowTablePlayers("UISocial_FinalRank", PlayersOf(**told, before));
  SlotSound::Instance().PlayFadeToMaxVlomeMusic();
  const int own = meter->PlaceOf(**told);
  co_return own < 0 ? 0 : *(*told)->users[std::size_t(own)]->win;
}

}  // namespace Theme10011
