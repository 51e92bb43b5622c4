// The board game of the whole table: the player chooses a team, two cars drive round the town, and each team's houses,
// coins and cards raise its multiplier.

#include "api/account.h"
#include "api/util.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10016/dice_board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/net/slot_game_net.h"
#include "slot/social/table_faces.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10016/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

namespace Theme10016 {

namespace {

using namespace DiceBoard;
using Script = msg::Sub<Slot2::TRichManCbPlay>;

constexpr int kSeconds = 5;     // that each may think
constexpr float kFlies = 0.6F;  // a house, to its square
constexpr const char* kNames[kTeams] = {"RED", "BLUE"};
constexpr Color kColors[kTeams] = {{0.92F, 0.36F, 0.33F, 1}, {0.35F, 0.55F, 0.95F, 1}};

// ---- What the server has drawn ----

// Cards and coins come in the order in which somebody lands on their squares.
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
    for (int left = kSeconds + 1; left > 0 && !hasChosen_; --left) {
      timeCol->SetText(std::to_string(left));
      co_await WaitTimeAsync(1);
    }
    Choose(Random::Int(0, kTeams));
  }
  void Choose(int team) {
    if (!std::exchange(hasChosen_, true)) StartRoutine(Join(team));
  }
  // It stands until the board can take its place.
  Task<> Join(int team) {
    constexpr float kSeen = 1;
    Play("choose_confirm");
    const auto& [chosen, other] = team == Red ? std::tie(red, blue) : std::tie(blue, red);
    PunchScale(*chosen->node, {0.15F, 0.15F, 0}, 0.6F, 2);
    other->SetInteractable(false);
    timeCol->node->SetActive(false);
    const auto data = Data<UICbChooseData>();
    data->meter->Choose(1, team);
    co_await WaitTimeAsync(kSeen);
    *data->game = co_await data->meter->Answer();
    PopOut(0, [this] {
      GoOn();
      CloseSelf();
    });
  }
  bool hasChosen_ = false;

 public:
  struct UICbChooseData : UIPanelData {
    Ref<TableMeter> meter;
    std::shared_ptr<TableMeter::Result> game;  // it becomes what the server has answered
  };
};

// ---- The board ----

struct UICbMain_10016Data : UIPanelData {
  Script script;
};

class UICbMain_10016 : public MachineDialog {
  Elements<Node> squares{*this, "Square{}", kSquares};
  Elements<Node> cars{*this, "Car{}", kTeams}, boards{*this, "Team{}", kTeams}, heads{*this, "Heads{}", kTeams};
  Elements<Text> times{*this, "Times{}", kTeams}, dice{*this, "Die{}", 2};
  Elements<Image> plates{*this, "DiePlate{}", 2};
  Prototype<Node> pbYou{*this, "pbYou"}, pbBadge{*this, "pbBadge"};
  Element<Text> textRound{*this, "TextRound"}, message{*this, "Message"}, ownTickets{*this, "OwnTickets"};
  Element<Node> room{*this, "Room"}, dieBox{*this, "Dice"}, card{*this, "Card"}, faces{*this, "Faces"};

  void OnOpen() override {
    script_ = Data<UICbMain_10016Data>()->script;
    game_ = GameOf(*script_);
    std::map<std::int64_t, Ref<Node>> shown;
    for (int team = 0; team < kTeams; ++team) ShowPlayers(team, shown);
    faces->Add<TableFaces>()->Init(std::move(shown), ChatMsgType::Social);
    board_ = FirstTown();
    for (int i = 0; i < kSquares; ++i) Dress(i);
    StartRoutine(Tell());
  }

  Task<> Tell();
  Task<> Point(const char* sound, int code);
  Task<> RollFirst();
  Task<> Move(const Turn& turn);
  Task<> Roll(int first, int second);
  Task<> ShowCard(const Turn& turn);
  void FlyFromCard(int square);
  Task<> ShowSkill(const Turn& turn);
  Task<> Gains(const Town& before, const Turn& turn);
  Task<> CountHouses(int team);
  Task<> Raise(int team, int by, std::string words);
  void ShowPlayers(int team, std::map<std::int64_t, Ref<Node>>& shown);
  void Dress(int square);
  void Label(int square, const std::string& words);  // for a while
  Vec3 PlaceOf(int team, int square);

  Script script_;
  Game game_;
  Town board_;
  std::array<int, kTeams> places_{}, times_{};
};

// They stop on the inner side, so that the houses are seen. In a corner that would be between its neighbours.
Vec3 UICbMain_10016::PlaceOf(int team, int square) {
  constexpr float kOuter = 300, kInwards = 54, kInCorner = 30, kBeside = 20;
  const Vec3 at = squares[square]->Position(), out = at - room->Position();
  const float beside = team == Red ? -kBeside : kBeside;
  const auto inwards = [&](float side) { return std::abs(side) < kOuter ? beside : side > 0 ? -kInwards : kInwards; };
  const bool isCorner = std::min(std::abs(out.x), std::abs(out.y)) >= kOuter;
  return at +
         (isCorner ? Vec3{beside, out.y > 0 ? -kInCorner : kInCorner, 0} : Vec3{inwards(out.x), inwards(out.y), 0});
}

void UICbMain_10016::ShowPlayers(int team, std::map<std::int64_t, Ref<Node>>& shown) {
  constexpr float kSize = 70, kPart = 0.64F;
  const auto& players = team == Red ? script_->redList : script_->blueList;
  for (const auto& player : players) {
    Node* const place = Node::Create("Place", heads[team].Get());
    place->SetSize({kSize, kSize});
    Node* const head = Node::Create("Head", place);
    head->scale = {kPart, kPart, 1};
    const bool isOwn = player->userID == GetModel<IAccountModel>()->UserID();
    GetSystem<IUtilSystem>()->CreateUserHead(*head, player->picUrl, player->picUrl2, player->frame, isOwn);
    shown[*player->userID] = head;
    if (!isOwn) continue;
    pbYou.Make(place);
    ownTickets->SetText(Coins::TransSymbolValue(player->credit, 3));
  }
}

// A square has the colour of its owner, and his house.
void UICbMain_10016::Dress(int square) {
  constexpr Color kPlain = {0.93F, 0.9F, 0.78F, 1};
  constexpr const char* kHouses[] = {"", "theme10016/houses", "theme10016/houses_2", "theme10016/houses_3"};
  const int code = board_[std::size_t(square)], owner = OwnerOf(code), level = LevelOf(code);
  Node& place = *squares[square];
  place.FindDeep("Tile")->Get<Image>()->color = owner < 0 ? kPlain : kColors[owner];
  Node& picture = *place.FindDeep("Picture");
  picture.SetActive(code != kPlot);
  if (code == kPlot) return;
  const std::string sprite = code == kCardSquare ? "theme10016/chance" : code == kCoinSquare ? "coin" : kHouses[level];
  picture.Get<Image>()->sprite = Resources::Load<Sprite>(sprite);
}

void UICbMain_10016::Label(int square, const std::string& words) {
  constexpr float kGrows = 0.3F, kSeen = 1.8F;
  const Ref<Node> badge = pbBadge.Make();
  badge->SetPosition(squares[square]->Position());
  badge->Get<Text>()->SetText(words);
  badge->scale = {0.2F, 0.2F, 1};
  Sequence(*badge)
      ->Append(ScaleTo(*badge, 1, kGrows)->SetEase(Ease::OutBack))
      ->AppendInterval(kSeen)
      ->AppendCallback([badge] { badge->DestroyLater(); });
}

Task<> UICbMain_10016::Tell() {
  constexpr float kSeen = 1.2F;
  co_await Point("coin_appear", kCoinSquare);
  co_await Point("question_mark", kCardSquare);
  co_await RollFirst();
  const int rounds = int(game_.turns.size()) / kTeams;
  for (std::size_t i = 0; i < game_.turns.size(); ++i) {
    if (i % kTeams == 0) {
      const std::string round = "ROUND " + std::to_string(i / kTeams + 1);
      textRound->SetText(round + " OF " + std::to_string(rounds));
      message->SetText(round);
      Play("round_appear");
      co_await WaitTimeAsync(kSeen);
    }
    co_await Move(game_.turns[i]);
  }
  dieBox->SetActive(false);
  for (const int team : {game_.Starts(), 1 - game_.Starts()}) co_await CountHouses(team);
  Play("bonus_completed");
  SlotSound::Instance().PlaySound("Bonus Completed");
  message->SetText("BONUS\nCOMPLETED");
  co_await WaitTimeAsync(kSeen);
  PopOut(0, [this] {
    GoOn();
    CloseSelf();
  });
}

// The squares that are more than plots.
Task<> UICbMain_10016::Point(const char* sound, int code) {
  constexpr float kSeen = 0.8F;
  Play(sound);
  for (int i = 0; i < kSquares; ++i)
    if (board_[std::size_t(i)] == code) PunchScale(*squares[i], {0.35F, 0.35F, 0}, kSeen, 2);
  co_await WaitTimeAsync(kSeen);
}

Task<> UICbMain_10016::RollFirst() {
  constexpr float kSeen = 1.4F;
  textRound->SetText("");
  message->SetText("WHO BEGINS?");
  Play("select_first");
  co_await WaitTimeAsync(1);
  for (int team = 0; team < kTeams; ++team) plates[team]->color = kColors[team];
  co_await Roll(game_.firstRoll[Red], game_.firstRoll[Blue]);
  Play("first_confirm");
  message->SetText(std::string(kNames[game_.Starts()]) + " BEGINS");
  co_await WaitTimeAsync(kSeen);
  dieBox->SetActive(false);
  for (const Element<Image>& plate : plates) plate->color = {1, 1, 1, 1};
}

Task<> UICbMain_10016::Roll(int first, int second) {
  constexpr int kRuns = 9;
  Play("dice_hit");
  Play("dice_round");
  dieBox->SetActive(true);
  for (int i = 0; i < kRuns; ++i) {
    for (const Element<Text>& die : dice) die->SetText(std::to_string(Random::Int(1, 7)));
    co_await WaitTimeAsync(0.05F + 0.01F * float(i));
  }
  Play("dice_number");
  dice[0]->SetText(std::to_string(first));
  dice[1]->SetText(std::to_string(second));
  PunchScale(*dieBox, {0.2F, 0.2F, 0}, 0.4F, 1);
  co_await WaitTimeAsync(0.5F);
}

Task<> UICbMain_10016::Move(const Turn& turn) {
  constexpr float kHop = 0.2F, kTurns = 0.5F;
  message->SetText(std::string(kNames[turn.team]) + " ROLLS");
  Play("select_pig");
  PunchScale(*boards[turn.team], {0.08F, 0.08F, 0}, kTurns, 1);
  cars[turn.team]->SetAsLastSibling();
  co_await WaitTimeAsync(kTurns);
  co_await Roll(turn.dice[0], turn.dice[1]);
  int& place = places_[std::size_t(turn.team)];
  for (int left = kSquares; place != turn.square && left > 0; --left) {
    place = (place + 1) % kSquares;
    Play("pig_move");
    MoveTo(*cars[turn.team], PlaceOf(turn.team, place), kHop);
    PunchScale(*squares[place], {0.2F, 0.2F, 0}, kHop, 1);
    co_await WaitTimeAsync(kHop);
  }
  PunchScale(*squares[place], {0.25F, 0.25F, 0}, kTurns, 1);
  if (turn.card != NoCard) co_await ShowCard(turn);
  const Town before = board_;
  if (UsesSkill(before, turn)) co_await ShowSkill(turn);
  const Town shown = std::exchange(board_, turn.after);
  for (int i = 0; i < kSquares; ++i)
    if (shown[std::size_t(i)] != board_[std::size_t(i)]) {
      Dress(i);
      if (turn.card != NoCard) FlyFromCard(i);
      PunchScale(*squares[i], {0.4F, 0.4F, 0}, 0.6F, 2);
      Play("fix_road");
    }
  if (turn.card != NoCard) co_await WaitTimeAsync(kFlies);
  for (const Gain& gain : GainsOf(before, turn))
    if (gain.team >= 0 && gain.times > 0) Label(gain.square, "X" + std::to_string(gain.times));
  co_await Gains(before, turn);
}

// The house comes from the middle, where the card was.
void UICbMain_10016::FlyFromCard(int square) {
  Node& house = *squares[square]->FindDeep("Picture");
  house.SetPosition(card->Position());
  MoveTo(house, squares[square]->Position(), kFlies);
  Play("dice_light");
}

Task<> UICbMain_10016::ShowCard(const Turn& turn) {
  constexpr float kTurns = 0.3F, kSeen = 2.2F;
  const std::string team = kNames[turn.team];
  const std::string words[] = {"A HOTEL\nFOR EACH TEAM", "ALL " + team + "\nHOUSES GROW", "A HOTEL\nFOR " + team};
  Play("reward_question");
  Play("card_get");
  SlotSound::Instance().PlaySound("Chance Card");
  card->FindDeep("CardWords")->Get<Text>()->SetText(words[std::clamp(turn.card, 0, 2)]);
  card->SetActive(true);
  card->scale = {0, 1, 1};
  ScaleTo(*card, 1, kTurns)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kSeen);
  card->SetActive(false);
}

// Red builds once as usual, and then once more.
Task<> UICbMain_10016::ShowSkill(const Turn& turn) {
  constexpr float kBuilds = 0.8F, kSeen = 1.667F;
  if (turn.team == Red) {
    board_[std::size_t(turn.square)] = turn.after[std::size_t(turn.square)] - 1;
    Dress(turn.square);
    Play("fix_road");
    PunchScale(*squares[turn.square], {0.4F, 0.4F, 0}, 0.6F, 2);
    co_await WaitTimeAsync(kBuilds);
  }
  Play("skill_activation");
  SlotSound::Instance().PlaySound("Skill Activation");
  message->SetText(turn.team == Red ? "RED'S SKILL:\nBUILDS TWICE" : "BLUE'S SKILL:\nTAKES A HOUSE");
  PunchScale(*cars[turn.team], {0.6F, 0.6F, 0}, kSeen, 3);
  co_await WaitTimeAsync(kSeen);
}

// One line for each team, whatever it has got at once.
Task<> UICbMain_10016::Gains(const Town& before, const Turn& turn) {
  std::array<int, kTeams> sums{};
  for (const Gain& gain : GainsOf(before, turn))
    if (gain.team >= 0) sums[std::size_t(gain.team)] += gain.times;
  const auto at = std::size_t(turn.square);
  const int old = before[at], now = turn.after[at];
  for (int team = 0; team < kTeams; ++team) {
    if (sums[std::size_t(team)] == 0) continue;
    std::string what = "\nBUILDS";
    if (turn.coin > 0) {
      what = "\nFINDS COINS";
      Play("coin_wins");
      SlotSound::Instance().PlaySound("Coin Bonus");
    }
    if (turn.card != NoCard) what = "\nGETS HOUSES";
    if (old == now && LevelOf(now) > 0) {
      what = team == turn.team ? "\nCOMES HOME" : "\nHAS A GUEST";
      Play("fix_again");
    }
    if (OwnerOf(old) >= 0 && OwnerOf(old) != OwnerOf(now)) what = "\nTAKES OVER";
    co_await Raise(team, sums[std::size_t(team)], kNames[team] + what);
  }
}

// One hotel after the other.
Task<> UICbMain_10016::CountHouses(int team) {
  constexpr float kSeen = 1.6F, kCounts = 0.9F;
  const std::string name = kNames[team];
  Play("reward_payout");
  SlotSound::Instance().PlaySound(team == Red ? "Jackpot Payout for Red Team" : "Jackpot Payout for Blue Team");
  message->SetText(name + "'S\nHOTELS");
  co_await WaitTimeAsync(kSeen);
  const auto says = [&](int hotels) {
    return name + " HAS\n" + (hotels == 0 ? "NO" : std::to_string(hotels)) + (hotels == 1 ? " HOTEL" : " HOTELS");
  };
  int hotels = 0;
  for (int i = 0; i < kSquares; ++i) {
    if (board_[std::size_t(i)] != HouseOf(team, kLargest)) continue;
    Play("times_tips");
    message->SetText(says(++hotels));
    Label(i, std::to_string(hotels));
    PunchScale(*squares[i], {0.5F, 0.5F, 0}, kCounts, 2);
    co_await WaitTimeAsync(kCounts);
  }
  if (hotels > 0) Play("wins_tips");
  if (hotels > 0) co_return co_await Raise(team, EndGain(hotels), says(hotels));
  message->SetText(says(0));
  co_await WaitTimeAsync(kCounts);
}

Task<> UICbMain_10016::Raise(int team, int by, std::string words) {
  constexpr float kSeen = 1.6F;
  message->SetText(words + "\n+" + std::to_string(by));
  Play("wins_add");
  times_[std::size_t(team)] += by;
  times[team]->SetText("X" + std::to_string(times_[std::size_t(team)]));
  PunchScale(*times[team]->node, {0.5F, 0.5F, 0}, 0.6F, 2);
  co_await WaitTimeAsync(kSeen);
}

// The team that is ahead comes first, and red when they are equal.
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

// Who left it after his choice keeps his team.
Task<std::int64_t> PlayTown(Ref<TableMeter> meter, TableMeter::Result answer) {
  SlotSound& sound = SlotSound::Instance();
  sound.DealMusic_EnterBonusGame("th10016_cb");
  if (answer->cbPlays->empty()) {
    sound.PlaySound("Welcome to the Billionaire_ Go Bonus");
    co_await Cover({.effect = "UIBonusTrans_10016", .sound = "th10016_bonus_transition", .covers = 1.8F});
    sound.PlaySound("Choose Your Team");
    Play("bonus_select");
    std::vector<int> all(answer->users.size());
    std::iota(all.begin(), all.end(), 0);
    SlotGameNet::Instance->DoCbPickStart(1, kSeconds, std::move(all));
    const auto game = std::make_shared<TableMeter::Result>();
    co_await Shown<UICbChoose_10016>(UICbChoose_10016::UICbChooseData{.meter = meter, .game = game});
    answer = *game;
    if (!answer) co_return 0;
  }
  const Script script = msg::Parse<Slot2::TRichManCbPlay>(std::string_view(*answer->cbPlays));
  if (!script) throw std::runtime_error("a board game without its course");
  co_await Shown<UICbMain_10016>(UICbMain_10016Data{.script = script});
  Play("wins_tips");
  co_await ShowTablePlayers("UICbEnd_10016", PlayersOf(*script));
  sound.StopAllLoopMusic();
  const int own = meter->PlaceOf(*answer);
  co_return own < 0 ? 0 : *answer->users[std::size_t(own)]->win;
}

}  // namespace Theme10016
