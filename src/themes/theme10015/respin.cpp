// A hold-and-spin on up to three boards. Coins stay, and each that lands brings all spins of its board back. Cannons
// shoot at the board of their colour and leave; red, green and blue coins act when they land.

#include "engine/random.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/held_cells.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10015/ui_theme.h"
#include "ui/coins/coins.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10015 {

namespace {

class CannonRespin : public MachineState {
  using Sign = Frames::Sign;
  Element<Node> flights{*this, "Flights"};

  UITheme_10015& Theme() const { return static_cast<UITheme_10015&>(View()); }
  CellBoard& CellsOf(int board) const { return *Theme().small[std::size_t(board)]; }
  HeldCells& HeldOn(Cell at) const { return CellsOf(at.x / kColumns).Held(); }
  static Cell In(Cell at) { return {at.x % kColumns, at.y}; }
  int SymbolAt(Cell at, int shown) const { return course_[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)]; }
  States StatesNow(int shown) const { return StatesAt(course_, shown, open_, shots_); }

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;
  void Read();
  int GrownBy(Cell at, int shown) const;  // a blue coin, by then
  Grid BoardsAt(int shown) const;         // when all has acted
  Task<> Begin(bool isReEnter);
  void ShowSign(int board, int shown, bool isTurning = false);
  Task<> Spin(int next);
  Task<> Act(int shown);
  Task<> Fire(Cell cannon, bool isFirst, int shown);
  Task<> Reveal(Cell coin);
  Task<> PayOthers(Cell green, int shown);
  void Raise(Cell at, int tenths);
  Task<> Collect();

  std::vector<int> open_;
  std::vector<Grid> course_;
  std::vector<Shot> shots_;
  std::map<Cell, std::vector<int>> growth_;
  KeptPlace<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
};

void CannonRespin::Read() {
  const auto own = Own<Slot2::TPirateBonusGame>(Slot().BonusGame);
  open_ = Theme().Open();
  course_ = GridsOf(own->themeRespin);
  const bool isWhole =
      std::ranges::all_of(course_, [](const Grid& boards) { return boards.size() == std::size_t(kBoards * kColumns); });
  if (course_.empty() || !isWhole) throw std::runtime_error("a hold-and-spin without its boards");
  const auto isOnBoard = [](Cell at) { return at.x >= 0 && at.x < kBoards * kColumns && at.y >= 0 && at.y < kRows; };
  shots_.clear();
  for (const auto& rocket : own->bonusRocket)
    for (const auto& hit : rocket->multiAdd)
      if (const Cell at = hit->pos ? Cell{hit->pos->x, hit->pos->y} : Cell{-1, -1}; isOnBoard(at))
        shots_.push_back({.shown = rocket->spinIndex, .at = at, .tenths = hit->multiAdd});
  growth_.clear();
  for (const auto& blue : own->bonusBlue)
    if (blue->pos) growth_[{blue->pos->x, blue->pos->y}].assign(blue->multiAdd.begin(), blue->multiAdd.end());
}

Task<> CannonRespin::Enter(Moment now) {
  Read();
  const bool begins = place_.Get() == 0;
  if (begins) {
    co_await SlotGame::Arrived();  // before that, nothing is heard
    SlotSound::Instance().StopAllLoopMusic();
    if (now.isReEnter) SlotSound::Instance().PlayCommonBell();
    Play("respin_start");
    Play("Pirate treasure respin");
    co_await ShowDialog({.panel = "Effect_Theme10015_Respin_in", .fill = [open = open_](Node& dialog) {
                           for (int i = 0; i < kBoards; ++i)
                             dialog.FindDeep("Opens" + std::to_string(i))->SetActive(std::ranges::count(open, i) != 0);
                         }});
  }
  co_await Begin(!begins);
  for (int next = place_.Get() + 1; next < int(course_.size()); ++next) {
    place_.Set(next);
    co_await Spin(next);
  }
  co_await Collect();
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  Play("Congratulations");
  co_await ShowDialog({.panel = "Effect_Theme10015_Respin_JieSuan",
                       .kind = FeatureDialog::Collect,
                       .win = Slot().BonusGame->bonusWin,
                       .behind = Transition{.effect = "UIRespinTrans_10015", .sound = "th10015_result_fly"}});
  co_await Collected(FeatureBonusGame);
  for (int board = 0; board < kBoards; ++board) {
    CellsOf(board).onLanded = nullptr, CellsOf(board).onEmpty = nullptr;
    CellsOf(board).Release();
    Theme().frames->Tell(board, Sign::None);
  }
  View().GoOn(now.isReEnter);
}

// ---- The boards ----

int CannonRespin::GrownBy(Cell at, int shown) const {
  const auto growth = growth_.find(at);
  if (growth == growth_.end() || CoinOf(SymbolAt(at, shown)).kind != Coin::Blue) return 0;
  const int times = GrowthsOf(course_, shown, at, open_, shots_);
  int sum = 0;
  for (int i = 0; i < std::min(times, int(growth->second.size())); ++i) sum += growth->second[std::size_t(i)];
  return sum;
}

Grid CannonRespin::BoardsAt(int shown) const {
  Grid boards = Acted(course_, shown, shots_);
  for (int x = 0; x < int(boards.size()); ++x)
    for (int y = 0; y < kRows; ++y) {
      int& symbol = boards[std::size_t(x)][std::size_t(y)];
      symbol = Stays(symbol) ? Raised(symbol, GrownBy({x, y}, shown)) : 0;
    }
  return boards;
}

Task<> CannonRespin::Begin(bool isReEnter) {
  constexpr float kMoves = 0.6F, kSeen = 1.5F;
  const int seen = std::min(place_.Get(), int(course_.size()) - 1);
  View().ShowBoard(FirstSmall + (open_.empty() ? 0 : open_.front()));
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10015_free_bgm");
  Theme().frames->Move(true, isReEnter ? 0 : kMoves);
  const Grid boards = BoardsAt(seen);
  for (int board = 0; board < kBoards; ++board) {
    CellBoard& cells = CellsOf(board);
    cells.Show(BoardOf(boards, board));
    cells.onLanded = [](Cell, int symbol, Node& held) {
      const bool isPlain = CoinOf(symbol).kind == Coin::Plain;
      SlotSound::Instance().PlaySoundWithInterval(CannonOf(symbol) >= 0 ? "th10015_respin_scatter"
                                                  : isPlain             ? "th10015_respin_coin"
                                                                        : "th10015_respin_land",
                                                  0.1F);
      // What acts does not tell yet what it is worth.
      if (Node* const amount = isPlain ? nullptr : held.FindDeep("Amount")) amount->SetActive(false);
    };
    cells.onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    ShowSign(board, seen);
  }
  if (isReEnter) co_return;
  co_await WaitTimeAsync(kMoves);
  co_await Pass(kSeen);
}

void CannonRespin::ShowSign(int board, int shown, bool isTurning) {
  const State state = StatesNow(shown)[std::size_t(board)];
  Frames& frames = *Theme().frames;
  const bool plays = state.Turns();
  const bool isOver = !isTurning && shown + 1 == int(course_.size());
  const bool isFinished =
      (isOver && state.hasTurned) || (state.isFull && (state.hasTurned || std::ranges::count(open_, board) != 0));
  frames.Lock(board, !plays && !isTurning && !isFinished);
  if (plays)
    frames.Tell(board, Sign::Spins, state.left - int(isTurning));
  else
    frames.Tell(board, isFinished ? Sign::Finished : state.hasTurned ? Sign::Inactive : Sign::Locked);
}

Task<> CannonRespin::Spin(int next) {
  constexpr float kStarts = 0.5F, kColumn = 0.2F;
  std::vector<Task<>> spinning;
  const States states = StatesNow(next - 1);
  float late = 0;  // they land one after the other
  for (int board = 0; board < kBoards; ++board) {
    if (!states[std::size_t(board)].Turns()) continue;
    ShowSign(board, next - 1, true);
    spinning.push_back(CellsOf(board).Spin(BoardOf(course_[std::size_t(next)], board),
                                           {.first = kStarts, .column = kColumn, .late = late}));
    late += kColumn * kColumns;
  }
  for (Task<>& spin : spinning) co_await spin;
  co_await Act(next);
}

// ---- What has landed acts ----

Task<> CannonRespin::Act(int shown) {
  constexpr float kRests = 1;
  const auto isHit = [&](int board) {
    return std::ranges::any_of(shots_, [&](const Shot& s) { return s.shown == shown && s.at.x / kColumns == board; });
  };
  for (int board = 0; board < kBoards; ++board)
    if (!isHit(board)) ShowSign(board, shown);
  const std::vector<Cell> landed = Landed(course_, shown);
  std::set<int> hit;
  for (const Cell at : landed)
    if (const int target = CannonOf(SymbolAt(at, shown)); target >= 0)
      co_await Fire(at, hit.insert(target).second, shown);
  for (const Cell at : landed) {
    const Coin coin = CoinOf(SymbolAt(at, shown));
    if (coin.kind != Coin::Plain && coin.kind != Coin::None) co_await Reveal(at);
    if (coin.kind == Coin::Green) co_await PayOthers(at, shown);
  }
  bool hasGrown = false;
  for (const auto& [at, growth] : growth_) {
    const int more = GrownBy(at, shown) - (shown > 0 ? GrownBy(at, shown - 1) : 0);
    if (more <= 0) continue;
    Raise(at, more);
    hasGrown = true;
  }
  co_await Pass(hasGrown ? 2 * kRests : kRests);
}

// What it hits is worth more, and a board that rested goes on.
Task<> CannonRespin::Fire(Cell cannon, bool isFirst, int shown) {
  constexpr float kLoads = 0.6F, kSeen = 1.2F;
  const int target = CannonOf(SymbolAt(cannon, shown));
  Node* const held = HeldOn(cannon).At(In(cannon));
  if (held) PunchScale(*held, {0.35F, 0.35F, 0}, kLoads, 2);
  co_await WaitTimeAsync(kLoads);
  co_await Theme().frames->Shoot(held ? held->Position() : Vec3{}, target);
  CellsOf(cannon.x / kColumns).Release(In(cannon));
  ShowSign(target, shown);
  Theme().frames->Break(target, StatesNow(shown)[std::size_t(target)].Turns());
  for (const Shot& shot : shots_)
    if (isFirst && shot.shown == shown && shot.at.x / kColumns == target) Raise(shot.at, shot.tenths);
  co_await Pass(kSeen);
}

// Amounts run by, and the last one is its own.
Task<> CannonRespin::Reveal(Cell at) {
  constexpr int kRuns = 10, kDigits = 3;
  constexpr int kTenths[] = {5, 10, 20, 30, 50, 70, 100, 200};
  Node* const coin = HeldOn(at).At(In(at));
  Node* const found = coin ? coin->FindDeep("Amount") : nullptr;
  if (!found) co_return;
  found->SetActive(true);
  const Ref<Text> amount = found->Get<Text>();
  const std::string own = amount->GetText();
  Play("land_transition");
  for (int i = 0; i < kRuns && amount && !IsHurried(); ++i) {
    amount->SetText(Coins::TransSymbolValue(StateBet() * kTenths[Random::Int(0, std::size(kTenths))] / 10, kDigits));
    co_await WaitTimeAsync(0.08F + 0.015F * float(i));
  }
  if (!amount) co_return;
  amount->SetText(own);
  PunchScale(*coin, {0.4F, 0.4F, 0}, 0.5F, 2);
  co_await Pass(0.6F);
}

Task<> CannonRespin::PayOthers(Cell green, int shown) {
  constexpr float kShines = 0.6F, kFlight = 0.35F;
  const Ref<Node> coin = HeldOn(green).At(In(green));
  const int tenths = CoinOf(SymbolAt(green, shown)).tenths, board = green.x / kColumns;
  if (coin) PunchScale(*coin, {0.4F, 0.4F, 0}, kShines, 3);
  Play("land_light");
  co_await Pass(kShines);
  for (int x = board * kColumns; x < (board + 1) * kColumns; ++x)
    for (int y = 0; y < kRows; ++y) {
      const Coin other = CoinOf(SymbolAt({x, y}, shown));
      if (other.kind != Coin::Plain || other.jackpot >= 0) continue;
      if (const Node* const to = HeldOn({x, y}).At(In({x, y})); to && coin) {
        Node* const flying = coin->Copy(flights.Get());
        flying->SetPosition(coin->Position());
        flying->scale = Vec3{1, 1, 1} * (coin->WorldScale().x / flights->WorldScale().x);
        MoveTo(*flying, to->Position(), kFlight)->OnComplete([flying] { flying->DestroyLater(); });
      }
      co_await Pass(kFlight);
      Raise({x, y}, tenths);
    }
  co_await Pass(kShines);
}

void CannonRespin::Raise(Cell at, int tenths) {
  HeldCells& held = HeldOn(at);
  const auto symbol = held.All().find(In(at));
  if (symbol == held.All().end() || CoinOf(symbol->second).jackpot >= 0) return;
  Node* const coin = held.Put(In(at), Raised(symbol->second, tenths));
  if (!coin) return;
  SlotSound::Instance().PlaySoundWithInterval("th10015_coin_add", 1);
  PunchScale(*coin, {0.3F, 0.3F, 0}, 0.4F, 2);
  ShowRaise(*coin, *flights, StateBet() * tenths / 10);
}

// ---- The end ----

// Board by board. A full one wins GRAND before its coins.
Task<> CannonRespin::Collect() {
  const int last = int(course_.size()) - 1;
  const States states = StatesNow(last);
  const Grid end = BoardsAt(last);
  JackpotWins wins(Slot().BonusGame->jpWin);
  std::vector<Prize> prizes;
  for (int board = 0; board < kBoards; ++board) {
    if (!states[std::size_t(board)].hasTurned) continue;
    Theme().frames->Lock(board, false);
    Theme().frames->Tell(board, Sign::Finished);
    if (states[std::size_t(board)].isFull) prizes.push_back({.at = {-1, -1}, .jackpot = wins.Next(kGrand)});
    for (int x = board * kColumns; x < (board + 1) * kColumns; ++x)
      for (int y = 0; y < kRows; ++y)
        if (const Coin coin = CoinOf(end[std::size_t(x)][std::size_t(y)]); coin.kind != Coin::None)
          prizes.push_back({.at = {x, y}, .coins = StateBet() * coin.tenths / 10, .jackpot = wins.Next(coin.jackpot)});
  }
  const CoinPayment payment{.machine = kMachine,
                            .to = TotalOfBar(),
                            .coin = [this](Cell at) { return at.x < 0 ? nullptr : HeldOn(at).At(In(at)); },
                            .flies = "result_fly",
                            .arrives = "coin_hit",
                            .pales = true};
  co_await WaitTimeAsync(0.5F);
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show =
                          [this, payment](Prize prize) {
                            if (prize.jackpot) Theme().jackpots->Announce(prize.jackpot->jpId).Detach();
                            return ShowPrize(payment, std::move(prize));
                          },
                      .pay = [](std::int64_t coins) { TurnTotal::Join(coins); },
                      .passed = [payment](const Prize& prize) { Pale(payment.coin(prize.at)); }});
  TurnTotal::JoinRest();
  co_await WaitTimeAsync(1);
}

}  // namespace

MachineState* AddRespin(Node& on) { return on.Add<CannonRespin>(); }

}  // namespace Theme10015
