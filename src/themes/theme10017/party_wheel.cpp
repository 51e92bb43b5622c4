// A game for the whole table. The first reel shows players, and a winning row pays the player in it.

#include "api/util.h"
#include "engine/random.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10017/party.h"
#include "slot/board/object_pool.h"
#include "slot/config/config_rows.h"
#include "slot/machine/boards.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/social/social_system.h"
#include "slot/social/table_game_panel.h"
#include "slot/systems/turn.h"
#include "themes/theme10017/party.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10017 {

namespace {

constexpr int kSmallCell = 112;

// Creates a board that only shows results. `strip`: returns the symbols that roll by on a reel.
SlotGame& MakeBoard(Node& place, int reels, int rows, const std::function<std::vector<int>(int reel)>& strip) {
  SlotGame& board = *place.GetOrAdd<SlotGameEx>();
  board.mIsNeedSendCommond = false;
  board.RowCount = rows;
  board.AddTopCount = 1;
  board.AddBelowCount = 3;
  board.SymbolSize = kSmallCell;
  board.MarginSize = 0;
  board.SymbolAddList(PartySymbols());
  board._symbolNotFindBack = [made = std::map<int, Symbol>(), loader = board.mResLoader](int id) mutable {
    Symbol& symbol = made.try_emplace(id, PartySymbolOf(id)).first->second;
    symbol.resLoader = loader;
    return &symbol;
  };
  board.SetReelCount(reels);
  board.SetLineAnimParent(*Node::Create("UILineAnim", board.node));
  BEObjectPool::CreateStartupPools();
  std::vector<BaseFixReel> standing;
  std::vector<BaseRandomReel> rolling;
  for (int reel = 0; reel < reels; ++reel) {
    const std::vector<int> symbols = strip(reel);
    standing.push_back({.reelID = reel, .symbolList = symbols});
    rolling.push_back({.reelID = reel, .symbolList = symbols});
  }
  board.ApplyLocalResult(standing, rolling, false);
  board.ControlShow(true);
  return board;
}
// Rotates a reel's symbols by a random number of places, so that the reels don't all begin alike.
std::vector<int> Rotated(std::vector<int> strip) {
  std::ranges::rotate(strip, strip.begin() + Random::Int(0, int(strip.size())));
  return strip;
}
std::vector<int> PartyStrip() {
  std::vector<int> strip(Party::kSymbols * 2);
  for (int i = 0; i < int(strip.size()); ++i) strip[std::size_t(i)] = i * 3 % Party::kSymbols;
  return Rotated(std::move(strip));
}
// Returns the multipliers that roll by on a reel, in a random rotation.
std::vector<int> TimesStrip(int) { return Rotated({10, 50, 20, 100, 10, 30, 75, 20, 10, 50}); }

using Column = std::function<int(int reel, int row)>;
Slot2::TWheelInfo WheelOf(int reels, int rows, const Column& symbol) {
  Slot2::TWheelInfo wheel;
  for (int reel = 0; reel < reels; ++reel) {
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(symbol(reel, row));
    wheel.reels.push_back(std::move(column));
  }
  return wheel;
}
CommonSpinResult ResultOf(const SlotGame& board, const Column& symbol, const Column& around) {
  const int reels = int(board.Reels.size());
  return {.Wheel = WheelOf(reels, board.RowCount, symbol),
          .UpWheel = WheelOf(reels, board.AddTopCount, around),
          .DownWheel = WheelOf(reels, board.AddBelowCount, around)};
}
// True if the row pays. The server sends winning cells only for rows that pay.
bool Wins(const Slot2::TSpinSocial1& spin, int row) {
  return std::size_t(row) < spin.winPosArr.size() && !spin.winPosArr[std::size_t(row)]->pos.empty();
}
int AnySeat() { return Party::kFirstSeat + Random::Int(0, Party::kSeats); }
int AnyAround(int reel, int) { return reel == 0 ? AnySeat() : Random::Int(0, Party::kSymbols); }
int AnyTimes(int, int) {
  constexpr int kTimes[] = {10, 20, 30, 50, 75, 100};
  return kTimes[Random::Int(0, int(std::size(kTimes)))];
}

}  // namespace

class UISocialWheel_10017 : public TableGamePanel {
  Element<Node> reelsPage{*this, "ReelsPage"}, seatsPage{*this, "SeatsPage"}, reelsPlace{*this, "PartyReels"},
      timesPlace{*this, "TimesReels"}, seatsMiddle{*this, "SeatsMiddle"}, banner{*this, "Banner"},
      bubble{*this, "Bubble"}, winners{*this, "Winners"};
  Elements<Node> lit{*this, "Lit{}", Party::kStars};
  Prototype<Node> pbSeat{*this, "pbSeat"};
  Element<Text> textSpins{*this, "TextSpins"}, textNews{*this, "TextNews"}, textOwnSeats{*this, "TextOwnSeats"},
      bubbleWin{*this, "BubbleWin"}, bubbleSize{*this, "BubbleSize"}, bubbleName{*this, "BubbleName"},
      bubbleSum{*this, "BubbleSum"};
  Element<Image> bubbleHead{*this, "BubbleHead"};

  msg::Sub<Slot2::TPlaySocial1> play_;
  std::vector<Ref<Node>> seats_;
  std::map<int, Ref<Node>> winners_;  // pictures of the players whom this spin pays, by row
  Ref<SlotGame> board_, times_;
  Party::Stars stars_;
  std::size_t multiplied_ = 0;
  int spin_ = 0, announced_ = Party::kSpins;

  void Begin() override {
    play_ = Course<Slot2::TPlaySocial1>();
    if (!play_) throw std::runtime_error("a party without its course");
    ShowSeats();
    for (int i = 0; i < lit.Count(); ++i) lit[i]->SetActive(false);
    for (Node* const hidden : {banner.Get(), bubble.Get(), timesPlace.Get()}) hidden->SetActive(false);
    reelsPage->SetActive(false);
    seatsPage->SetActive(true);
    WriteSpins();
  }

  void ShowPage(bool hasReels) {
    ShowSoftly(*reelsPage, hasReels);
    ShowSoftly(*seatsPage, !hasReels);
  }
  void WriteSpins() { textSpins->SetText("SPIN " + std::to_string(spin_) + " OF " + std::to_string(announced_)); }

  void ShowSeats();
  std::vector<int> BestSeats() const;
  void ShowWinners(const Slot2::TSpinSocial1& spin);
  void RaiseSign();
  Task<> Run() override;
  Task<> Spin(const Slot2::TSpinSocial1& spin);
  Task<> PayRow(const Slot2::TSpinSocial1& spin, int row);
  Task<> CollectStars(const Slot2::TSpinSocial1& spin);
  Task<> Multiply();
  Task<> Announce(std::string words);
};

// Shows the players' seats beside the two reels with multipliers.
void UISocialWheel_10017::ShowSeats() {
  // distance of each column of seats from the middle, in cells
  constexpr float kColumns[] = {1.5F, 2.5F, -1.5F, -2.5F};
  constexpr int kDigits = 3;
  int own = 0;
  for (int seat = 0; seat < int(Result().users.size()); ++seat) {
    const Slot2::TCbUser& user = UserAt(seat);
    Node* const place = pbSeat.Make();
    const int column = seat / Party::kMultiplierRows % int(std::size(kColumns));
    const int row = seat % Party::kMultiplierRows - Party::kMultiplierRows / 2;
    place->anchoredPosition = Vec2{-kColumns[column], float(row)} * float(kSmallCell);
    place->FindDeep("Own")->SetActive(IsOwn(user));
    place->FindDeep("Credit")->Get<Text>()->SetText(Coins::TransGoldValue(user.credit, kDigits));
    ShowTableUser(user, place->FindDeep("Head")->Get<Image>());
    seats_.push_back(place);
    own += IsOwn(user);
  }
  textOwnSeats->SetText(own == 1 ? "YOU HAVE 1 SEAT" : "YOU HAVE " + std::to_string(own) + " SEATS");
}

// Returns the players who roll by on the first reel. Those with the highest credit come first.
std::vector<int> UISocialWheel_10017::BestSeats() const {
  const auto creditOf = [this](int seat) { return *UserAt(seat).credit; };
  std::map<std::int64_t, int> best;  // for each user ID, the player's seat with the highest credit
  for (int seat = 0; seat < int(Result().users.size()); ++seat) {
    const auto [known, isNew] = best.emplace(*UserAt(seat).userID, seat);
    if (!isNew && creditOf(seat) > creditOf(known->second)) known->second = seat;
  }
  std::vector<int> symbols;
  for (const auto& [user, seat] : best) symbols.push_back(seat);
  std::ranges::stable_sort(symbols, std::greater(), creditOf);
  for (int& seat : symbols) seat += Party::kFirstSeat;
  for (int i = 0; i < Party::kRows; ++i) symbols.push_back(AnySeat());
  return symbols;
}

// Shows the player whom each winning row pays. These pictures cover the first reel, which still turns.
void UISocialWheel_10017::ShowWinners(const Slot2::TSpinSocial1& spin) {
  constexpr float kShowTime = 0.4F;
  for (int row = 0; row < Party::kRows; ++row) {
    if (!Wins(spin, row)) continue;
    Node* const player = seats_.at(std::size_t(spin.headIndx.at(std::size_t(row))))->Copy(winners.Get());
    player->SetPosition(board_->Reels.front()->GetCellPos(row));
    Image* const plate = AddImage(player, "Plate", player->Size());  // hides the players on the reel
    plate->color = {0.1F, 0.14F, 0.32F, 1};
    plate->node->SetAsFirstSibling();
    PunchScale(*player, {0.2F, 0.2F, 0}, kShowTime, 1);
    winners_[row] = player;
  }
  if (!winners_.empty()) Theme10017::Play("scplay_ui_speed");
}

Task<> UISocialWheel_10017::Announce(std::string words) {
  Theme10017::Play("scplay_feature_start");
  return ShowBanner(std::move(words));
}

// Shrinks the sign that has announced the game. Only the game's name stays.
void UISocialWheel_10017::RaiseSign() {
  constexpr float kRiseTime = 0.5F, kSmallScale = 0.5F, kDistance = 28;
  const Node* const sign = UIKit::Root().node->FindDeep("UISocialTrigger_10017");
  if (!sign) return;
  for (const char* const part : {"Shade", "Rays", "Host", "Words"}) FadeTo(*sign->FindDeep(part), 0, kRiseTime);
  Node* const name = sign->FindDeep("Ribbon");
  ScaleTo(*name, kSmallScale, kRiseTime);
  MoveTo(*name, textNews->node->Position() - Vec3(0, kDistance, 0), kRiseTime);
}

Task<> UISocialWheel_10017::Run() {
  constexpr float kSignShowTime = 2, kSeatsShowTime = 5, kBoardShowTime = 2;
  SlotSound::Instance().DealMusic_EnterBonusGame("th10017_scplay_bonusgame_bg");
  co_await WaitTimeAsync(kSignShowTime);
  RaiseSign();
  co_await WaitTimeAsync(kSeatsShowTime - kSignShowTime);
  ShowPage(true);
  board_ = &MakeBoard(*reelsPlace, Party::kReels + 1, Party::kRows,
                      [this](int reel) { return reel == 0 ? BestSeats() : PartyStrip(); });
  co_await WaitTimeAsync(kBoardShowTime);
  co_await Announce("LET'S PARTY!");
  for (const auto& spin : play_->spinInfo) co_await Spin(*spin);
  Theme10017::Play("scplay_bonuscompleted");
  co_await ShowBanner("THE PARTY IS OVER");
}

// --- One spin ---

Task<> UISocialWheel_10017::Spin(const Slot2::TSpinSocial1& spin) {
  constexpr float kStartDelay = 0.3F, kTurnTime = 4, kWinnersDelay = 3.1F, kSpinTime = 4.5F;
  constexpr int kMinDelay = 3, kMaxDelay = 5;
  constexpr float kFrames = 12;
  int wins = 0;
  for (int row = 0; row < Party::kRows; ++row) wins += Wins(spin, row);
  // time to read the old number of spins
  co_await WaitTimeAsync(kStartDelay);
  ++spin_;
  WriteSpins();
  textNews->SetText("GOOD LUCK, EVERYBODY!");
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  // If a row wins, the reel with the players lands later, for suspense.
  const float late = wins > 0 ? float(Random::Int(kMinDelay, kMaxDelay + 1)) : 0;
  const auto stops = board_->GetStopSpinConfig([&](int reel) {
    return rules->GetCommonReelStopCfg(reel, kSmallCell, reel == 0 ? kTurnTime + late : kTurnTime, kFrames);
  });
  const auto symbol = [&](int reel, int row) {
    return reel == 0 ? Party::kFirstSeat + spin.headIndx.at(std::size_t(row))
                     : spin.wheel->reels.at(std::size_t(reel - 1))->symbols.at(std::size_t(row));
  };
  board_->onReelStop = [](int) { SlotSound::Instance().PlayReelStop(); };
  Task<> turns = SpinSideBoard(*board_, ResultOf(*board_, symbol, AnyAround), {}, stops);
  co_await WaitTimeAsync(kWinnersDelay);
  ShowWinners(spin);
  co_await WaitTimeAsync(kSpinTime + late);
  co_await turns;
  textNews->SetText(wins == 0   ? "NO ROW WINS THIS TIME"
                    : wins == 1 ? "1 ROW WINS"
                                : std::to_string(wins) + " ROWS WIN");
  const Ref<ReelDimmer> shade = board_->node->GetOrAdd<ReelDimmer>();
  // darkens all reels; PayRow lights up the rows that pay
  if (wins > 0) shade->Come(*board_, [](int) { return false; });
  for (int row = 0; row < Party::kRows; ++row)
    if (Wins(spin, row)) co_await PayRow(spin, row);
  for (const auto& [row, player] : std::exchange(winners_, {})) player->DestroyLater();
  shade->Leave();
  co_await CollectStars(spin);
}

Task<> UISocialWheel_10017::PayRow(const Slot2::TSpinSocial1& spin, int row) {
  constexpr float kCellsShowTime = 0.5F, kShowTime = 2.5F, kFirstScale = 0.3F, kGrowTime = 0.3F, kCountDelay = 0.5F,
                  kRollTime = 0.5F, kLowerPlace = -110, kUpperPlace = 230;
  constexpr float kCountTime = 2;
  constexpr int kDigits = 12;
  constexpr const char* kSizes[] = {"", "", "NICE WIN", "BIG WIN", "SUPER WIN", "MEGA WIN", "UNLIMITED WIN"};
  UILineAnim& layers = *board_->LineAnim();
  for (const auto& [other, player] : winners_) player->SetActive(other == row);
  Theme10017::Play("scplay_reward_win");
  const auto show = [&](int x) {
    const ResultSymbol at = board_->GetResultSymbol(x, row);
    layers.CreateAnim(UILineAnimType::SymbolAfter2, at, true);
    layers.ShowKuangAnim(x, row, at.SymbolPos, at.SymbolId);
  };
  show(0);
  for (const auto& at : spin.winPosArr.at(std::size_t(row))->pos) show(at->x + 1);
  co_await WaitTimeAsync(kCellsShowTime);

  const Slot2::TCbUser& user = UserAt(spin.headIndx.at(std::size_t(row)));
  const int times = spin.winMult.at(std::size_t(row));
  const std::int64_t coins = user.credit * times;
  const auto size = std::size_t(std::max(int(GetSystem<ISlotGameSystem>()->GetBigWinType(user.credit, coins)), 0));
  ShowTableUser(user, bubbleHead.Get());
  GetSystem<IUtilSystem>()->SetName(*bubbleName, IsOwn(user) ? "YOU" : *user.nickName);
  bubbleSize->SetText(size < std::size(kSizes) ? kSizes[size] : "");
  bubbleSum->SetText(Coins::TransSymbolValue(user.credit, 3) + " X " + std::to_string(times));
  Coins::ShowCoinAnimation(*bubbleWin, 0, coins, {}, EGoldShowType::Default, kDigits, -1, kCountTime);
  bubble->SetActive(true);
  // Keeps the bubble away from the row that pays.
  bubble->anchoredPosition.y = row < Party::kRows / 2 ? kLowerPlace : kUpperPlace;
  bubble->scale = {kFirstScale, kFirstScale, 1};
  ScaleTo(*bubble, 1, kGrowTime)->SetEase(Ease::OutBack);
  Theme10017::Play("scplay_ui_win");
  co_await WaitTimeAsync(kCountDelay);
  Theme10017::Play("scplay_reward_number");
  if (IsOwn(user)) RollOwnWin(OwnWin() + coins, kRollTime);
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*bubble);
  layers.ClearType(UILineAnimType::SymbolAfter2, true);
  layers.ClearType(UILineAnimType::Kuang, true);
}

// --- Stars ---

Task<> UISocialWheel_10017::CollectStars(const Slot2::TSpinSocial1& spin) {
  constexpr float kShineTime = 0.7F, kTravelTime = 0.25F, kShowTime = 1.1F;
  for (int x = 0; x < Party::kReels; ++x)
    for (int y = 0; y < Party::kRows; ++y) {
      if (spin.wheel->reels.at(std::size_t(x))->symbols.at(std::size_t(y)) != Party::kStar) continue;
      Node& target = *lit[stars_.lit];
      if (const Node* const star = board_->GetCell(x + 1, y)) {
        Node* const flying = star->Copy(winners.Get());
        flying->SetActive(true);
        flying->SetPosition(star->Position());
        PunchScale(*flying, {0.3F, 0.3F, 0}, kShineTime, 2);
        co_await WaitTimeAsync(kShineTime);
        Theme10017::Play("scplay_time_fly");
        MoveTo(*flying, target.Position(), kTravelTime);
        co_await WaitTimeAsync(kTravelTime);
        flying->DestroyLater();
      }
      Theme10017::Play("scplay_time_hit");
      target.SetActive(true);
      PunchScale(target, {0.5F, 0.5F, 0}, kShowTime, 2);
      co_await WaitTimeAsync(kShowTime);
      const auto brings = stars_.Add();
      if (brings == Party::Stars::Nothing) continue;
      if (brings == Party::Stars::Multipliers) {
        co_await Multiply();
      } else {
        co_await Announce(std::to_string(Party::kMoreSpins) + " MORE SPINS");
        co_await Announce("THE PARTY GOES ON!");
        announced_ += Party::kMoreSpins;
        WriteSpins();
      }
      for (int i = 0; i < lit.Count(); ++i) lit[i]->SetActive(false);
    }
}

// Shows ten multipliers. Each one pays the players on the two seats beside it.
Task<> UISocialWheel_10017::Multiply() {
  constexpr float kChangeTime = 1, kBoardDelay = 1, kStartDelay = 0.9F, kTurnTime = 7, kShowTime = 10,
                  kDisplayTime = 1.6F, kCellShineTime = 0.3F, kPayTime = 0.4F, kOwnPayTime = 0.3F, kReturnTime = 2;
  constexpr float kFrames = 12;
  if (multiplied_ >= play_->bonusMults.size()) co_return;
  const auto values = play_->bonusMults[multiplied_++];
  if (values->value.size() < Party::kMultipliers) co_return;
  const auto numberOf = [](int reel, int row) {
    return reel * Party::kMultiplierRows + Party::kMultiplierRows - 1 - row;
  };
  textNews->SetText("EACH MULTIPLIER PAYS TWO SEATS");
  co_await Announce("MULTIPLIERS\nFOR ALL SEATS");
  Theme10017::Play("scplay_feature_transition");
  co_await WaitTimeAsync(kChangeTime);
  ShowPage(false);
  seatsMiddle->SetActive(false);
  timesPlace->SetActive(true);
  if (!times_) times_ = &MakeBoard(*timesPlace, 2, Party::kMultiplierRows, TimesStrip);
  co_await WaitTimeAsync(kBoardDelay);
  Theme10017::Play("scplay_number_tips");
  co_await WaitTimeAsync(kStartDelay);
  Theme10017::Play("scplay_times_round");
  const auto stops = times_->GetStopSpinConfig([&](int reel) {
    return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, kSmallCell, kTurnTime, kFrames);
  });
  const auto symbol = [&](int reel, int row) { return values->value[std::size_t(numberOf(reel, row))]; };
  Task<> turns = SpinSideBoard(*times_, ResultOf(*times_, symbol, AnyTimes), {}, stops);
  co_await WaitTimeAsync(kShowTime);
  co_await turns;
  Theme10017::Play("scplay_times_stop");
  co_await WaitTimeAsync(kDisplayTime);
  for (int reel = 0; reel < 2; ++reel)
    for (int row = 0; row < Party::kMultiplierRows; ++row) {
      const int number = numberOf(reel, row), times = values->value[std::size_t(number)];
      co_await WaitTimeAsync(kCellShineTime);
      if (Node* const cell = times_->GetCell(reel, row)) PunchScale(*cell, {0.3F, 0.3F, 0}, kPayTime, 1);
      Theme10017::Play("scplay_reward_transition");
      co_await WaitTimeAsync(kPayTime);
      std::int64_t own = 0;
      for (const int seat : Party::SeatsOf(number)) {
        if (std::size_t(seat) >= seats_.size()) continue;
        PunchScale(*seats_[std::size_t(seat)], {0.3F, 0.3F, 0}, kPayTime, 1);
        if (IsOwn(UserAt(seat))) own += UserAt(seat).credit * times;
      }
      if (own == 0) continue;
      RollOwnWin(OwnWin() + own, kOwnPayTime);
      co_await WaitTimeAsync(kOwnPayTime);
    }
  co_await Announce("ALL SEATS ARE PAID");
  co_await Announce("BACK TO THE REELS!");
  Theme10017::Play("scplay_feature_transition");
  co_await WaitTimeAsync(kChangeTime);
  timesPlace->SetActive(false);
  seatsMiddle->SetActive(true);
  textNews->SetText("");
  ShowPage(true);
  co_await WaitTimeAsync(kReturnTime);
}

Task<bool> ShowWheel(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay) {
  return ShowTableGame<UISocialWheel_10017>(std::move(result), std::move(play), isReplay);
}
void CloseWheel() { UIKit::ClosePanel<UISocialWheel_10017>(); }

}  // namespace Theme10017
