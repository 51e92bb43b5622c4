// A board game for the whole table: two teams drive through a town, and collect multipliers.

#include "api/account.h"
#include "api/util.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10016/dice_board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/net/slot_game_net.h"
#include "slot/social/table_emotes.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

namespace Theme10016 {

namespace {

using namespace DiceBoard;
using Script = msg::Sub<Slot2::TRichManCbPlay>;

constexpr int kSeconds = 5;  // seconds for the choice of a team
constexpr const char* kNames[kTeams] = {"RED", "BLUE"};
constexpr Color kColors[kTeams] = {{0.92F, 0.36F, 0.33F, 1}, {0.35F, 0.55F, 0.95F, 1}};

// ---- The server's reply ----

// Reads the whole game from the server's reply. Cards and coins are in the order in which cars land on their squares.
Game GameOf(const Slot2::TRichManCbPlay& script) {
  Game game{.firstRoll = {script.redBeginDicePoint, script.blueBeginDicePoint}};
  const auto next = [](const auto& list, std::size_t& taken) { return taken < list.size() ? int(list[taken++]) : 0; };
  std::size_t coins = 0;
  std::array<std::size_t, kTeams> cards{};
  for (std::size_t i = 0; i < script.totalBuildList.size(); ++i) {
    const int team = i % kTeams == 0 ? game.Starts() : 1 - game.Starts();
    const auto& dice = team == Red ? script.redDiceList : script.blueDiceList;
    const auto& places = team == Red ? script.redPosList : script.bluePosList;
    const std::size_t round = i / kTeams;
    if (round >= std::min(dice.size(), places.size())) break;
    Turn turn{.team = team,
              .dice = {dice[round]->x, dice[round]->y},
              .square = std::clamp<int>(places[round], 0, kSquares - 1),
              .after = script.totalBuildList[i]->symbols};
    turn.after.resize(kSquares);
    const int code = turn.after[std::size_t(turn.square)];
    if (code == kCoinSquare) turn.coin = next(script.coinCardResult, coins);
    if (code == kCardSquare)
      turn.card = next(team == Red ? script.redChanceResult : script.blueChanceResult, cards[std::size_t(team)]);
    game.turns.push_back(std::move(turn));
  }
  return game;
}

// ---- The choice of a team ----

class UICbChoose_10016 : public MachineDialog {
  Element<Button> red{*this, "redBtn"}, blue{*this, "blueBtn"};
  Element<Text> timeCol{*this, "TimeCol"};

  void OnOpen() override {
    StartRoutine(Count());
    for (const Button* const button : {red.Get(), blue.Get()}) KeepOwnSound(*button->node);
    red->Click([this] { Choose(Red); });
    blue->Click([this] { Choose(Blue); });
  }
  Task<> Count() {
    constexpr float kLast = 1;  // seconds from the end of the countdown to the random choice of a team
    for (int left = kSeconds; left > 0 && !hasChosen_; --left) {
      timeCol->SetText(std::to_string(left));
      co_await WaitTimeAsync(1);
    }
    co_await WaitTimeAsync(kLast);
    Choose(Random::Int(0, kTeams));
  }
  void Choose(int team) {
    if (!std::exchange(hasChosen_, true)) StartRoutine(Join(team));
  }
  Task<> Join(int team) {
    constexpr float kShowTime = 1.5F, kExitTime = 1.4F;
    Play("choose_confirm");
    const auto& [chosen, other] = team == Red ? std::tie(red, blue) : std::tie(blue, red);
    PunchScale(*chosen->node, {0.15F, 0.15F, 0}, 0.6F, 2);
    other->SetInteractable(false);
    timeCol->node->SetActive(false);
    const auto data = Data<UICbChooseData>();
    data->meter->Choose(1, team);
    *data->game = co_await data->meter->Answer();
    co_await WaitTimeAsync(kShowTime);
    Leave({.exitTime = kExitTime});
  }
  bool hasChosen_ = false;

 public:
  struct UICbChooseData : UIPanelData {
    Ref<TableMeter> meter;
    std::shared_ptr<TableMeter::Result> game;  // receives the server's reply after the choice of a team
  };
};

// ---- The board ----

class UICbMain_10016 : public AbstractView {
 public:
  Task<> ShowGame(Script script);  // shows the whole game; the panel is invisible until then
  std::int64_t Credit() const { return credit_; }

 private:
  Elements<Node> squares{*this, "Square{}", kSquares};
  Elements<Node> cars{*this, "Car{}", kTeams}, boards{*this, "Team{}", kTeams}, heads{*this, "Heads{}", kTeams};
  Elements<Text> times{*this, "Times{}", kTeams}, dice{*this, "Die{}", 2};
  Elements<Image> plates{*this, "DiePlate{}", 2};
  Prototype<Node> pbYou{*this, "pbYou"}, pbBadge{*this, "pbBadge"};
  Element<Text> textRound{*this, "TextRound"}, message{*this, "Message"}, ownTickets{*this, "OwnTickets"};
  Element<Node> root{*this, "root"}, room{*this, "Room"}, dieBox{*this, "Dice"}, card{*this, "Card"},
      faces{*this, "Faces"};

  void OnOpen() override { root->SetActive(false); }

  Task<> RollFirst();
  Task<> HighlightSquares(const char* sound, int code);
  Task<> TellRounds();
  Task<> OpenStart();
  void LeaveHouses();  // removes cars, cards and coins; only the houses stay, for CountHouses
  Task<> Move(const Turn& turn);
  Task<> Roll(int first, int second);
  Task<> Run(std::span<const int> ends, int die, float seconds);
  Task<> FindCoins(const Turn& turn);
  Task<> DrawCard(const Turn& turn);
  Task<> LandOnPlot(const Turn& turn);
  Task<> Visit(const Turn& turn);
  Task<> ShowSkill(int team);
  Task<> Fly(int square, int code);   // lets a house fly from the card to its square
  Task<> Grow(int square, int code);  // builds a house, and shows its multiplier
  Task<> FlyAndGrow(int square, int code);
  Task<> CountHouses(int team);
  Task<> Raise(int team, int by, std::string words);
  void ShowPlayers(int team, std::map<std::int64_t, Ref<Node>>& shown);
  void ShowSquare(int square);
  void Label(int square, const std::string& words, float seconds = 2.1F);  // shows a text on the square
  Vec3 PlaceOf(int team, int square);

  Script script_;
  Game game_;
  Town board_;
  std::array<int, kTeams> places_{}, times_{};
  bool isStartOpen_ = false;  // true once both cars have left the start, which then becomes a square with cards
  std::int64_t credit_ = 0;
};

// Returns where a car stops on a square: a little towards the middle of the town, so that the house stays visible.
Vec3 UICbMain_10016::PlaceOf(int team, int square) {
  constexpr float kEdgeDistance = 300, kInwardOffset = 54, kCornerOffset = 30, kDistance = 20;
  const Vec3 at = squares[square]->Position(), out = at - room->Position();
  const float beside = team == Red ? -kDistance : kDistance;
  const auto inwards = [&](float side) {
    return std::abs(side) < kEdgeDistance ? beside : side > 0 ? -kInwardOffset : kInwardOffset;
  };
  const bool isCorner = std::min(std::abs(out.x), std::abs(out.y)) >= kEdgeDistance;
  return at + (isCorner ? Vec3{beside, out.y > 0 ? -kCornerOffset : kCornerOffset, 0}
                        : Vec3{inwards(out.x), inwards(out.y), 0});
}

void UICbMain_10016::ShowPlayers(int team, std::map<std::int64_t, Ref<Node>>& shown) {
  constexpr float kSize = 70, kHeadScale = 0.64F;
  const auto& players = team == Red ? script_->redList : script_->blueList;
  for (const auto& player : players) {
    Node* const place = Node::Create("Place", heads[team].Get());
    place->SetSize({kSize, kSize});
    Node* const head = Node::Create("Head", place);
    head->scale = {kHeadScale, kHeadScale, 1};
    const bool isOwn = player->userID == GetModel<IAccountModel>()->UserID();
    GetSystem<IUtilSystem>()->CreateUserHead(*head, player->picUrl, player->picUrl2, player->frame, isOwn);
    shown[*player->userID] = head;
    if (!isOwn) continue;
    pbYou.Make(place);
    credit_ = player->credit;
    ownTickets->SetText(Coins::TransSymbolValue(credit_, 3));
  }
}

// Shows what is on a square. The square's colour shows the owner.
void UICbMain_10016::ShowSquare(int square) {
  constexpr Color kPlain = {0.93F, 0.9F, 0.78F, 1};
  constexpr const char* kHouses[] = {"", "theme10016/houses", "theme10016/houses_2", "theme10016/houses_3"};
  const int code = board_[std::size_t(square)], owner = OwnerOf(code), level = LevelOf(code);
  const bool isStart = square == 0 && !isStartOpen_;
  Node& place = *squares[square];
  place.FindDeep("Tile")->Get<Image>()->color = owner < 0 ? kPlain : kColors[owner];
  Node& picture = *place.FindDeep("Picture");
  picture.SetActive(isStart || code != kPlot);
  if (!picture.ActiveSelf()) return;
  const std::string sprite = isStart               ? "theme10016/start"
                             : code == kCardSquare ? "theme10016/chance"
                             : code == kCoinSquare ? "coin"
                                                   : kHouses[level];
  picture.Get<Image>()->sprite = Resources::Load<Sprite>(sprite);
}

void UICbMain_10016::Label(int square, const std::string& words, float seconds) {
  constexpr float kGrowTime = 0.3F;
  const Ref<Node> badge = pbBadge.Make();
  badge->SetPosition(squares[square]->Position());
  badge->Get<Text>()->SetText(words);
  badge->scale = {0.2F, 0.2F, 1};
  Sequence(*badge)
      ->Append(ScaleTo(*badge, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(seconds - kGrowTime)
      ->AppendCallback([badge] { badge->DestroyLater(); });
}

Task<> UICbMain_10016::ShowGame(Script script) {
  constexpr float kPause = 1, kShowTime = 2.334F;
  script_ = std::move(script);
  game_ = GameOf(*script_);
  std::map<std::int64_t, Ref<Node>> shown;
  for (int team = 0; team < kTeams; ++team) ShowPlayers(team, shown);
  faces->Add<TableEmotes>()->Init(std::move(shown), {.first = 0, .count = 4, .type = ChatMsgType::Social});
  board_.assign(kSquares, kPlot);
  for (int i = 0; i < kSquares; ++i) ShowSquare(i);
  FadeIn(*root);
  co_await RollFirst();
  co_await HighlightSquares("coin_appear", kCoinSquare);
  co_await HighlightSquares("question_mark", kCardSquare);
  co_await TellRounds();
  dieBox->SetActive(false);
  LeaveHouses();
  for (const int team : {game_.Starts(), 1 - game_.Starts()}) co_await CountHouses(team);
  co_await WaitTimeAsync(kPause);
  Play("bonus_completed");
  SlotSound::Instance().PlaySound("Bonus Completed");
  message->SetText("BONUS\nCOMPLETED");
  co_await WaitTimeAsync(kShowTime);
}

// The teams roll for the first turn: red, then blue.
Task<> UICbMain_10016::RollFirst() {
  constexpr float kOpenTime = 1, kTurnTime = 0.6F, kRunTime = 0.7F, kShowTime = 0.8F, kNextDelay = 1,
                  kStartDelay = 3.083F;
  textRound->SetText("");
  message->SetText("WHO BEGINS?");
  Play("select_first");
  for (int team = 0; team < kTeams; ++team) {
    plates[team]->color = kColors[team];
    plates[team]->node->SetActive(false);
    dice[team]->node->SetActive(false);
  }
  dieBox->SetActive(true);
  co_await WaitTimeAsync(kOpenTime);
  for (int team = 0; team < kTeams; ++team) {
    Play("dice_hit");
    PunchScale(*boards[team], {0.08F, 0.08F, 0}, kTurnTime, 1);
    co_await WaitTimeAsync(kTurnTime);
    Play("dice_round");
    plates[team]->node->SetActive(true);
    dice[team]->node->SetActive(true);
    co_await Run(game_.firstRoll, team, kRunTime);
    co_await WaitTimeAsync(kShowTime);
    Play("dice_number");
    PunchScale(*dice[team]->node, {0.3F, 0.3F, 0}, 0.4F, 1);
    co_await WaitTimeAsync(kNextDelay);
  }
  Play("first_confirm");
  message->SetText(std::string(kNames[game_.Starts()]) + " BEGINS");
  co_await WaitTimeAsync(kStartDelay);
  dieBox->SetActive(false);
  for (const Element<Image>& plate : plates) plate->color = {1, 1, 1, 1};
}

// Highlights all squares of one kind. `code`: kCoinSquare or kCardSquare.
Task<> UICbMain_10016::HighlightSquares(const char* sound, int code) {
  constexpr float kShakeTime = 0.8F, kShowTime = 1.5F;
  Play(sound);
  const Town first = FirstTown();
  for (int i = 0; i < kSquares; ++i) {
    if (first[std::size_t(i)] != code) continue;
    board_[std::size_t(i)] = code;
    ShowSquare(i);
    if (i > 0) PunchScale(*squares[i], {0.35F, 0.35F, 0}, kShakeTime, 2);
  }
  co_await WaitTimeAsync(kShowTime);
}

Task<> UICbMain_10016::TellRounds() {
  constexpr float kShowTime = 2.334F;
  const int rounds = int(game_.turns.size()) / kTeams;
  for (std::size_t i = 0; i < game_.turns.size(); ++i) {
    if (i % kTeams == 0) {
      const std::string round = "ROUND " + std::to_string(i / kTeams + 1);
      textRound->SetText(round + " OF " + std::to_string(rounds));
      message->SetText(round);
      Play("round_appear");
      co_await WaitTimeAsync(kShowTime);
    }
    co_await Move(game_.turns[i]);
    if (i + 1 == kTeams) co_await OpenStart();
  }
}

Task<> UICbMain_10016::OpenStart() {
  constexpr float kStartDelay = 1, kCardDelay = 1, kShakeTime = 0.8F, kShowTime = 3;
  co_await WaitTimeAsync(kStartDelay);
  squares[0]->FindDeep("Picture")->SetActive(false);
  Play("pig_move");
  co_await WaitTimeAsync(kCardDelay);
  isStartOpen_ = true;
  ShowSquare(0);
  Play("question_mark");
  PunchScale(*squares[0], {0.35F, 0.35F, 0}, kShakeTime, 2);
  co_await WaitTimeAsync(kShowTime);
}

void UICbMain_10016::LeaveHouses() {
  for (int i = 0; i < kSquares; ++i) {
    int& code = board_[std::size_t(i)];
    if (code == kCardSquare || code == kCoinSquare) code = kPlot;
    ShowSquare(i);
  }
  for (const Element<Node>& car : cars) car->SetActive(false);
}

// ---- A turn ----

Task<> UICbMain_10016::Move(const Turn& turn) {
  constexpr float kHopTime = 0.1F, kStopTime = 0.1F, kTurnTime = 0.5F;
  message->SetText(std::string(kNames[turn.team]) + " ROLLS");
  Play("select_pig");
  PunchScale(*boards[turn.team], {0.08F, 0.08F, 0}, kTurnTime, 1);
  cars[turn.team]->SetAsLastSibling();
  co_await WaitTimeAsync(kTurnTime);
  co_await Roll(turn.dice[0], turn.dice[1]);
  int& place = places_[std::size_t(turn.team)];
  for (int left = kSquares; place != turn.square && left > 0; --left) {
    place = (place + 1) % kSquares;
    Play("pig_move");
    MoveTo(*cars[turn.team], PlaceOf(turn.team, place), kHopTime);
    PunchScale(*squares[place], {0.2F, 0.2F, 0}, kHopTime, 1);
    co_await WaitTimeAsync(kHopTime);
  }
  co_await WaitTimeAsync(kStopTime);
  const int code = turn.after[std::size_t(turn.square)];
  if (code == kCoinSquare)
    co_await FindCoins(turn);
  else if (code == kCardSquare)
    co_await DrawCard(turn);
  else
    co_await LandOnPlot(turn);
  for (int i = 0; i < kSquares; ++i)
    if (std::exchange(board_[std::size_t(i)], turn.after[std::size_t(i)]) != turn.after[std::size_t(i)]) ShowSquare(i);
}

Task<> UICbMain_10016::Roll(int first, int second) {
  constexpr float kRunTime = 1.3F, kSecondRunTime = 1.5F;
  Play("dice_round");
  dieBox->SetActive(true);
  const int ends[] = {first, second};
  Task<> one = Run(ends, 0, kRunTime);
  co_await Run(ends, 1, kSecondRunTime);
  co_await one;
  PunchScale(*dieBox, {0.2F, 0.2F, 0}, 0.4F, 1);
}
Task<> UICbMain_10016::Run(std::span<const int> ends, int die, float seconds) {
  constexpr int kSides = 6, kFaceCount = 9;
  const int end = ends[std::size_t(die)];
  for (int i = 0; i < kFaceCount; ++i) {
    dice[die]->SetText(std::to_string(Random::Int(1, kSides + 1)));
    co_await WaitTimeAsync(seconds / kFaceCount);
  }
  dice[die]->SetText(std::to_string(end));
}

Task<> UICbMain_10016::FindCoins(const Turn& turn) {
  constexpr float kShowTime = 3.167F;
  message->SetText(std::string(kNames[turn.team]) + "\nFINDS COINS");
  Play("coin_wins");
  SlotSound::Instance().PlaySound("Coin Bonus");
  PunchScale(*squares[turn.square], {0.5F, 0.5F, 0}, kShowTime, 4);
  Label(turn.square, "X" + std::to_string(turn.coin), kShowTime);
  co_await WaitTimeAsync(kShowTime);
  co_await Raise(turn.team, turn.coin, std::string(kNames[turn.team]) + "\nFINDS COINS");
}

// Shows a card and what it does.
Task<> UICbMain_10016::DrawCard(const Turn& turn) {
  constexpr float kShineTime = 2, kTurnTime = 0.3F, kShowTime = 5.267F, kGrowTime = 5;
  const std::string team = kNames[turn.team];
  const std::string words[] = {"A HOTEL\nFOR EACH TEAM", "ALL " + team + "\nHOUSES GROW", "A HOTEL\nFOR " + team};
  message->SetText(team + "\nDRAWS A CARD");
  Play("reward_question");
  SlotSound::Instance().PlaySound("Chance Card");
  PunchScale(*squares[turn.square], {0.5F, 0.5F, 0}, kShineTime, 3);
  co_await WaitTimeAsync(kShineTime);
  Play("card_get");
  card->FindDeep("CardWords")->Get<Text>()->SetText(words[std::clamp(turn.card, 0, 2)]);
  card->SetActive(true);
  card->scale = {0, 1, 1};
  ScaleTo(*card, 1, kTurnTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kShowTime);
  card->SetActive(false);

  const std::vector<Gain> gains = GainsOf(board_, turn);
  const auto codeOf = [&turn](const Gain& gain) { return turn.after[std::size_t(gain.square)]; };
  if (turn.card == OwnGrow) {
    int all = 0;
    for (const Gain& gain : gains) {
      all += gain.times;
      StartRoutine(FlyAndGrow(gain.square, codeOf(gain)));
    }
    if (all == 0) co_return;
    co_await WaitTimeAsync(kGrowTime);
    co_return co_await Raise(turn.team, all, team + "\nGETS HOUSES");
  }
  for (const Gain& gain : gains) {
    co_await FlyAndGrow(gain.square, codeOf(gain));
    co_await Raise(gain.team, gain.times, std::string(kNames[gain.team]) + "\nGETS A HOTEL");
  }
}

// Builds on the square where the team has landed, or visits the house there.
Task<> UICbMain_10016::LandOnPlot(const Turn& turn) {
  const int old = board_[std::size_t(turn.square)], now = turn.after[std::size_t(turn.square)];
  if (old == now) co_return co_await Visit(turn);
  const bool takesOver = OwnerOf(old) >= 0 && OwnerOf(old) != OwnerOf(now);
  const std::string words = kNames[turn.team] + std::string(takesOver ? "\nTAKES OVER" : "\nBUILDS");
  message->SetText(words);
  if (UsesSkill(board_, turn)) {
    if (turn.team == Red) co_await Grow(turn.square, now - 1);
    co_await ShowSkill(turn.team);
  }
  co_await Grow(turn.square, now);
  co_await Raise(turn.team, WorthOf(now), words);
}

// Called when a team lands on a house. The multiplier of the house's owner rises.
Task<> UICbMain_10016::Visit(const Turn& turn) {
  constexpr float kStartDelay = 1, kShowTime = 2;
  const int code = turn.after[std::size_t(turn.square)], owner = OwnerOf(code);
  if (owner < 0) co_return;
  const std::string words = kNames[owner] + std::string(owner == turn.team ? "\nCOMES HOME" : "\nHAS A GUEST");
  message->SetText(words);
  Play("fix_again");
  PunchScale(*squares[turn.square], {0.4F, 0.4F, 0}, kStartDelay, 2);
  co_await WaitTimeAsync(kStartDelay);
  Label(turn.square, "X" + std::to_string(WorthOf(code)));
  co_await WaitTimeAsync(kShowTime);
  co_await Raise(owner, WorthOf(code), words);
}

Task<> UICbMain_10016::ShowSkill(int team) {
  constexpr float kShowTime = 1.667F;
  Play("skill_activation");
  SlotSound::Instance().PlaySound("Skill Activation");
  message->SetText(team == Red ? "RED'S SKILL:\nBUILDS TWICE" : "BLUE'S SKILL:\nTAKES A HOUSE");
  PunchScale(*cars[team], {0.6F, 0.6F, 0}, kShowTime, 3);
  co_await WaitTimeAsync(kShowTime);
}

Task<> UICbMain_10016::Grow(int square, int code) {
  constexpr float kStartDelay = 0.1F, kBuildTime = 1, kShowTime = 2.083F;
  co_await WaitTimeAsync(kStartDelay);
  Play("fix_road");
  board_[std::size_t(square)] = code;
  ShowSquare(square);
  PunchScale(*squares[square], {0.4F, 0.4F, 0}, 0.6F, 2);
  co_await WaitTimeAsync(kBuildTime);
  Label(square, "X" + std::to_string(WorthOf(code)));
  co_await WaitTimeAsync(kShowTime);
}
Task<> UICbMain_10016::Fly(int square, int code) {
  constexpr float kFlightTime = 1;
  Play("dice_light");
  board_[std::size_t(square)] = code;
  ShowSquare(square);
  Node& house = *squares[square]->FindDeep("Picture");
  house.SetPosition(card->Position());
  MoveTo(house, squares[square]->Position(), kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
}
Task<> UICbMain_10016::FlyAndGrow(int square, int code) {
  co_await Fly(square, code);
  co_await Grow(square, code);
}

// Counts a team's hotels (the largest houses), one after the other.
Task<> UICbMain_10016::CountHouses(int team) {
  constexpr float kShowTime = 4, kCountTime = 1, kCountPause = 2, kStartDelay = 1, kShineTime = 0.5F, kPause = 1;
  const std::string name = kNames[team];
  Play("reward_payout");
  SlotSound::Instance().PlaySound(team == Red ? "Jackpot Payout for Red Team" : "Jackpot Payout for Blue Team");
  message->SetText(name + "'S\nHOTELS");
  co_await WaitTimeAsync(kShowTime);
  const auto says = [&](int hotels) {
    return name + " HAS\n" + (hotels == 0 ? "NO" : std::to_string(hotels)) + (hotels == 1 ? " HOTEL" : " HOTELS");
  };
  int hotels = 0;
  for (int i = 0; i < kSquares; ++i) {
    if (board_[std::size_t(i)] != HouseOf(team, kLargest)) continue;
    Play("times_tips");
    PunchScale(*squares[i], {0.5F, 0.5F, 0}, kCountTime, 2);
    co_await WaitTimeAsync(kCountTime);
    message->SetText(says(++hotels));
    Label(i, std::to_string(hotels));
    co_await WaitTimeAsync(kCountPause);
  }
  message->SetText(says(hotels));
  co_await WaitTimeAsync(kStartDelay);
  if (hotels > 0) {
    Play("wins_tips");
    co_await WaitTimeAsync(kShineTime);
    co_await Raise(team, EndGain(hotels), says(hotels));
  }
  co_await WaitTimeAsync(kPause);
}

Task<> UICbMain_10016::Raise(int team, int by, std::string words) {
  constexpr float kCountTime = 1, kShowTime = 2;
  message->SetText(words + "\n+" + std::to_string(by));
  Play("wins_add");
  const int before = std::exchange(times_[std::size_t(team)], times_[std::size_t(team)] + by);
  const auto write = [text = times[team].Get()](double now) { text->SetText("X" + std::to_string(std::lround(now))); };
  TweenTo([before] { return double(before); }, write, times_[std::size_t(team)], kCountTime)
      ->SetEase(Ease::Linear)
      ->SetTarget(*times[team]->node);
  PunchScale(*times[team]->node, {0.5F, 0.5F, 0}, 0.6F, 2);
  co_await WaitTimeAsync(kShowTime);
}

// Returns the players for the ranking. The leading team comes first; red, if both are equal.
std::vector<TablePlayer> PlayersOf(const Slot2::TRichManCbPlay& script) {
  std::vector<TablePlayer> players;
  for (const int team : {Red, Blue}) {
    const auto& times = team == Red ? script.redPersonMulti : script.bluePersonMulti;
    for (const auto& user : team == Red ? script.redList : script.blueList)
      players.push_back({.user = user,
                         .detail = TimesOf(user->credit, times.empty() ? 0 : times.front()),
                         .tone = team == Red ? "red" : "blue",
                         .rank = (times.empty() ? 0 : times.front()) + (team == Red ? 0.5 : 0)});
  }
  return players;
}

}  // namespace

Task<std::int64_t> PlayTown(Ref<TableMeter> meter, TableMeter::Result answer) {
  constexpr float kCoverTime = 2, kExitTime = 3;
  SlotSound& sound = SlotSound::Instance();
  co_await Cover({.effect = "UIBonusTrans_10016",
                  .sound = "th10016_bonus_transition",
                  .coverTime = kCoverTime,
                  .exitTime = kExitTime,
                  .level = UILevel::System});
  sound.PlaySound("Welcome to the Billionaire_ Go Bonus");
  const Ref<UICbMain_10016> town = UIKit::OpenPanel<UICbMain_10016>(UILevel::PopUI);
  co_await WaitTimeAsync(kExitTime);
  sound.DealMusic_EnterBonusGame("th10016_cb");
  std::vector<int> all(answer->users.size());
  std::iota(all.begin(), all.end(), 0);
  SlotGameNet::Instance->DoCbPickStart(1, kSeconds, std::move(all));
  Play("bonus_select");
  sound.PlaySound("Choose Your Team");
  const auto game = std::make_shared<TableMeter::Result>();
  co_await RunDialog<UICbChoose_10016>(UICbChoose_10016::UICbChooseData{.meter = meter, .game = game});
  answer = *game;
  if (!answer) co_return 0;
  const Script script = msg::Parse<Slot2::TRichManCbPlay>(std::string_view(*answer->cbPlays));
  if (!script) throw std::runtime_error("a board game without its course");
  co_await town->ShowGame(script);
  co_await ShowTablePlayers("UICbEnd_10016", PlayersOf(*script));
  sound.StopAllLoopMusic();
  const int own = meter->PlaceOf(*answer);
  co_return own < 0 ? 0 : *answer->users[std::size_t(own)]->win;
}

// Celebrates the player's win. This game has no bet, so the player's credit decides what counts as a big win.
Task<> EndTown(std::int64_t won) {
  const auto town = UIKit::GetPanel<UICbMain_10016>();
  if (!town) co_return;
  if (won > 0)
    co_await GameApp::Interface().GetSystem<ISlotGameSystem>()->ShowBigWinAsync(town->Credit(), won, false,
                                                                                UILevel::PopUI);
  if (town) town->CloseSelf();
}

}  // namespace Theme10016
