// Respins on up to three boards. Coins stay, and each new coin resets its board's number of spins.

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/time.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10015/ui_theme.h"
#include "ui/coins/coins.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10015 {

namespace {

// Seconds between two paid coins, and seconds until a flying coin reaches the total.
constexpr float kInterval = 0.5F, kJoinTime = 0.34F;

class CannonRespin : public MachineState {
  using Sign = Frames::Sign;
  Element<Node> flights{*this, "Flights"};

  UITheme_10015& Theme() const { return static_cast<UITheme_10015&>(View()); }
  CellBoard& CellsOf(int board) const { return *Theme().small[std::size_t(board)]; }
  StickyCells& HeldOn(Cell at) const { return CellsOf(at.x / kColumns).Held(); }
  static Cell In(Cell at) { return {at.x % kColumns, at.y}; }
  int SymbolAt(Cell at, int shown) const {
    return course_.at(std::size_t(shown))[std::size_t(at.x)][std::size_t(at.y)];
  }
  States StatesNow(int shown) const { return StatesAt(course_, shown, open_, shots_); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;
  void Read();
  // Blue coins gain worth during the respins. Returns the gain up to the spin `shown`, in tenths of the bet.
  int GrownBy(Cell at, int shown) const;
  // Returns all boards after the spin `shown`, with the coins' worth at that time.
  Grid BoardsAt(int shown) const;
  Task<> Begin(bool isReEnter);
  void ShowSign(int board, int shown, bool isTurning = false);
  Task<> Spin(int next);
  Task<> Act(int shown);
  Task<> Fire(Cell cannon, bool isFirst, int shown);
  Task<> FireAll(std::vector<Cell> cannons, std::set<int>& hit, int shown);
  Task<> Reveal(Cell coin);
  Task<> PayOthers(Cell green, int shown);
  float Grow(const std::vector<Cell>& landed, int shown);
  void Raise(Cell at, int tenths);
  Task<> Collect();
  Task<> PauseUpTo(int board);
  Task<> Pay(Prize prize);
  Node* CoinAt(Cell at) const { return at.y < 0 ? nullptr : HeldOn(at).At(In(at)); }

  std::vector<int> open_;
  std::vector<Grid> course_;
  std::vector<Shot> shots_;
  std::map<Cell, std::vector<int>> growth_;
  // number of the next board to pay
  int nextBoard_ = 0;
  SavedProgress<bool> hasBegun_{"ReSpinBegun"};
  SavedProgress<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
};

void CannonRespin::Read() {
  const auto own = OwnMessage<Slot2::TPirateBonusGame>(SlotModel().BonusGame);
  open_ = Theme().Open();
  std::vector<Grid> course = GridsOf(own->themeRespin);
  if (course.empty() || course.front().size() != std::size_t(kBoards * kColumns) ||
      course.front().front().size() < std::size_t(kRows))
    throw std::runtime_error("a hold-and-spin without its boards");
  course_ = std::move(course);
  const auto isOnBoard = [](Cell at) { return at.x >= 0 && at.x < kBoards * kColumns && at.y >= 0 && at.y < kRows; };
  shots_.clear();
  for (const auto& rocket : own->bonusRocket)
    for (const auto& hit : rocket->multiAdd)
      if (const Cell at = hit->pos ? Cell{hit->pos->x, hit->pos->y} : Cell{-1, -1}; isOnBoard(at))
        shots_.push_back({.shown = rocket->spinIndex, .at = at, .tenths = hit->multiAdd});
  growth_.clear();
  for (const auto& blue : own->bonusBlue)
    if (const Cell at = blue->pos ? Cell{blue->pos->x, blue->pos->y} : Cell{-1, -1}; isOnBoard(at))
      growth_[at].assign(blue->multiAdd.begin(), blue->multiAdd.end());
}

Task<> CannonRespin::Enter(StepContext now) {
  Read();
  if (!hasBegun_.Get()) {
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    SlotSound::Instance().StopAllLoopMusic();
    if (now.isReEnter) SlotSound::Instance().PlayCommonBell();
    Play("respin_start");
    Play("Pirate treasure respin");
    co_await ShowDialog({.panel = "Effect_Theme10015_Respin_in",
                         .inputDelay = 3.167F,
                         .continueDelay = 0,
                         .fill = [open = open_](Node& dialog) {
                           for (int i = 0; i < kBoards; ++i)
                             dialog.FindDeep("Opens" + std::to_string(i))->SetActive(std::ranges::count(open, i) != 0);
                         }});
  }
  hasBegun_.Set(true);
  co_await Begin(now.isReEnter);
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
                       .win = SlotModel().BonusGame->bonusWin,
                       .inputDelay = 3.333F,
                       .continueDelay = 0});
  co_await Collected(FeatureBonusGame);
  for (int board = 0; board < kBoards; ++board) {
    CellsOf(board).onLanded = nullptr, CellsOf(board).onEmpty = nullptr;
    // The coins stay on the boards until the next spin.
    CellsOf(board).Release();
    CellsOf(board).Show(BoardOf(BoardsAt(int(course_.size()) - 1), board));
    Theme().frames->Lock(board, true);
    Theme().frames->ShowSign(board, Sign::None);
  }
  View().ContinueTurn(now.isReEnter);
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
  constexpr float kMoveTime = 0.6F, kShowTime = 4.4F;
  const int seen = std::min(place_.Get(), int(course_.size()) - 1);
  View().ShowBoard(FirstSmall + (open_.empty() ? 0 : open_.front()));
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10015_free_bgm");
  Theme().frames->Move(true, isReEnter ? 0 : kMoveTime);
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
      // Red, green and blue coins hide their worth until Reveal shows it.
      if (Node* const amount = isPlain ? nullptr : held.FindDeep("Amount")) amount->SetActive(false);
    };
    cells.onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    ShowSign(board, seen);
  }
  if (place_.Get() == 0) co_await WaitTimeAsync(kShowTime);
}

void CannonRespin::ShowSign(int board, int shown, bool isTurning) {
  const State state = StatesNow(shown)[std::size_t(board)];
  // After a board's last spin, its sign says 0 until the other boards spin again.
  const bool hasJustEnded = !isTurning && shown > 0 && StatesNow(shown - 1)[std::size_t(board)].left > 0;
  const bool plays = state.left > 0 || hasJustEnded;
  Frames& frames = *Theme().frames;
  frames.Lock(board, !plays);
  if (plays)
    frames.ShowSign(board, Sign::Spins, state.left - int(isTurning));
  else
    frames.ShowSign(board, state.hasTurned ? Sign::Inactive : Sign::Locked);
}

// Spins all open boards. The boards land one after the other.
Task<> CannonRespin::Spin(int next) {
  constexpr float kColumnInterval = 0.2F;
  std::vector<Task<>> spinning;
  const States states = StatesNow(next - 1);
  for (int board = 0; board < kBoards; ++board) {
    ShowSign(board, next - 1, true);
    if (!states[std::size_t(board)].Turns()) continue;
    CellBoard::Pace pace{.first = 0, .column = 0};
    if (const auto before = float(spinning.size()); before > 0)
      pace.column = kColumnInterval, pace.late = kColumnInterval * (1 + kColumns * (before - 1));
    spinning.push_back(CellsOf(board).Spin(BoardOf(course_[std::size_t(next)], board), pace));
  }
  for (Task<>& spin : spinning) co_await spin;
  co_await Act(next);
}

// ---- Actions of landed symbols ----

Task<> CannonRespin::Act(int shown) {
  constexpr float kPause = 1, kOpenTime = 3;
  const auto isHit = [&](int board) {
    return std::ranges::any_of(shots_, [&](const Shot& s) { return s.shown == shown && s.at.x / kColumns == board; });
  };
  for (int board = 0; board < kBoards; ++board)
    if (!isHit(board)) ShowSign(board, shown);
  const std::vector<Cell> landed = Landed(course_, shown);
  std::map<int, std::vector<Cell>> acting;
  for (const Cell at : landed) acting[CoinOf(SymbolAt(at, shown)).kind].push_back(at);
  std::set<int> hit;
  for (int board = 0; board < kBoards; ++board) {
    std::vector<Cell> cannons;
    for (const Cell at : landed)
      if (at.x / kColumns == board && CannonOf(SymbolAt(at, shown)) >= 0) cannons.push_back(at);
    co_await FireAll(std::move(cannons), hit, shown);
  }
  for (const Cell red : acting[Coin::Red]) StartRoutine(Reveal(red));
  if (!acting[Coin::Red].empty()) co_await WaitTimeAsync(kOpenTime);
  for (const Cell green : acting[Coin::Green]) co_await PayOthers(green, shown);
  const float grows = Grow(acting[Coin::Blue], shown);
  if (grows > 0) co_await WaitTimeAsync(grows);
  const bool hasActed = !hit.empty() || !acting[Coin::Red].empty() || !acting[Coin::Green].empty() || grows > 0;
  if (!hasActed) co_await WaitTimeAsync(kPause);
}

// Lets a board's cannons shoot at the same time. `hit`: the boards that were hit in this spin.
Task<> CannonRespin::FireAll(std::vector<Cell> cannons, std::set<int>& hit, int shown) {
  std::vector<Task<>> firing;
  for (const Cell at : cannons) firing.push_back(Fire(at, hit.insert(CannonOf(SymbolAt(at, shown))).second, shown));
  for (Task<>& shot : firing) co_await shot;
}

// Lets a landed cannon shoot at the board of its colour. Coins that are hit gain worth.
Task<> CannonRespin::Fire(Cell cannon, bool isFirst, int shown) {
  constexpr float kShootTime = 3, kSwingTime = 0.6F;
  const double end = Time::Now() + kShootTime;
  const int target = CannonOf(SymbolAt(cannon, shown));
  Node* const held = HeldOn(cannon).At(In(cannon));
  if (held) PunchScale(*held, {0.35F, 0.35F, 0}, kSwingTime, 2);
  co_await Theme().frames->Shoot(held ? held->Position() : Vec3{}, target);
  ShowSign(target, shown);
  Theme().frames->Break(target, StatesNow(shown)[std::size_t(target)].Turns());
  for (const Shot& shot : shots_)
    if (isFirst && shot.shown == shown && shot.at.x / kColumns == target) Raise(shot.at, shot.tenths);
  co_await WaitTimeAsync(float(end - Time::Now()));
  CellsOf(cannon.x / kColumns).Release(In(cannon));
}

// Returns a random text for a coin that hasn't revealed its worth yet.
static std::string Teaser(bool isRed) {
  constexpr int kDigits = 3;
  struct Choice {
    int tenths, weight;
    const char* jackpot = nullptr;
  };
  static constexpr Choice kRed[] = {{30, 10}, {50, 12}, {70, 15}, {100, 15},       {200, 10},
                                    {300, 7}, {400, 5}, {500, 2}, {0, 20, "MINI"}, {0, 5, "MINOR"}};
  static constexpr Choice kOthers[] = {{5, 10}, {10, 12}, {20, 15},  {30, 15}, {50, 10},
                                       {70, 7}, {100, 2}, {150, 20}, {200, 5}};
  const std::span<const Choice> choices = isRed ? std::span<const Choice>(kRed) : kOthers;
  int sum = 0;
  for (const Choice& choice : choices) sum += choice.weight;
  int left = Random::Int(0, sum);
  const auto drawn = std::ranges::find_if(choices, [&](const Choice& choice) { return (left -= choice.weight) < 0; });
  return drawn->jackpot ? drawn->jackpot : Coins::TransSymbolValue(StateBet() * drawn->tenths / 10, kDigits);
}

// Shows some random amounts on a coin, and then the real amount.
Task<> CannonRespin::Reveal(Cell at) {
  constexpr float kBefore[] = {0.767F, 0.267F, 0.4F}, kOwnPause = 0.4F;
  Node* const coin = HeldOn(at).At(In(at));
  Node* const found = coin ? coin->FindDeep("Amount") : nullptr;
  if (!found) co_return;
  const Ref<Text> amount = found->Get<Text>();
  const std::string own = amount->GetText();
  const bool isRed = CoinOf(HeldOn(at).All().at(In(at))).kind == Coin::Red;
  Play("land_transition");
  PunchScale(*coin, {0.4F, 0.4F, 0}, kBefore[0], 2);
  for (const float seconds : kBefore) {
    co_await WaitTimeAsync(seconds);
    if (!amount) co_return;
    amount->node->SetActive(true);
    amount->SetText(Teaser(isRed));
  }
  co_await WaitTimeAsync(kOwnPause);
  if (!amount) co_return;
  amount->SetText(own);
  PunchScale(*amount->node, {0.4F, 0.4F, 0}, 0.5F, 2);
}

// A green coin adds its worth to the plain coins on its board, one after the other: the nearest coin first.
Task<> CannonRespin::PayOthers(Cell green, int shown) {
  constexpr float kOpenTime = 3, kPayTime = 4, kSpeed = 250, kStep = 89;
  StartRoutine(Reveal(green));
  co_await WaitTimeAsync(kOpenTime);
  const Ref<Node> coin = HeldOn(green).At(In(green));
  const int tenths = CoinOf(SymbolAt(green, shown)).tenths, board = green.x / kColumns;
  if (coin) PunchScale(*coin, {0.4F, 0.4F, 0}, 0.6F, 3);
  bool isHeard = false;
  for (int x = board * kColumns; x < (board + 1) * kColumns; ++x)
    for (int y = 0; y < kRows; ++y) {
      const Coin other = CoinOf(SymbolAt({x, y}, shown));
      const Node* const to = HeldOn({x, y}).At(In({x, y}));
      if (other.kind != Coin::Plain || other.jackpot >= 0 || !to || !coin) continue;
      if (!std::exchange(isHeard, true)) Play("land_light");
      Node* const flying = coin->Copy(flights.Get());
      flying->SetPosition(coin->Position());
      flying->scale = Vec3{1, 1, 1} * (coin->WorldScale().x / flights->WorldScale().x);
      const float way = kStep * std::hypot(float(x - green.x), float(y - green.y));
      MoveTo(*flying, to->Position(), way / kSpeed)->OnComplete([this, flying, at = Cell{x, y}, tenths] {
        flying->DestroyLater();
        Raise(at, tenths);
      });
    }
  co_await WaitTimeAsync(kPayTime);
}

// Lets all blue coins gain worth. A coin shows its worth when it gains for the first time. Returns the seconds until
// the next spin.
float CannonRespin::Grow(const std::vector<Cell>& landed, int shown) {
  constexpr float kOpenTime = 3, kNewShowTime = 5, kOthersShowTime = 2;
  float seconds = 0;
  for (const auto& [at, growth] : growth_) {
    const int before = shown > 0 ? GrownBy(at, shown - 1) : 0, more = GrownBy(at, shown) - before;
    if (more <= 0) continue;
    seconds = std::max(seconds, std::ranges::count(landed, at) > 0 ? kNewShowTime : kOthersShowTime);
    if (before > 0) {
      Raise(at, more);
    } else {
      StartRoutine(Reveal(at));
      After(*this, kOpenTime, [this, at, more] { Raise(at, more); });
    }
  }
  return seconds;
}

void CannonRespin::Raise(Cell at, int tenths) {
  StickyCells& held = HeldOn(at);
  const auto symbol = held.All().find(In(at));
  if (symbol == held.All().end() || CoinOf(symbol->second).jackpot >= 0) return;
  constexpr float kCountTime = 2, kRiseTime = 1.1F, kFadeTime = 0.9F;
  const int before = symbol->second;
  Node* const coin = held.Put(In(at), Raised(before, tenths));
  if (!coin) return;
  const auto worth = [](int value) { return StateBet() * CoinOf(value).tenths / 10; };
  if (Node* const amount = coin->FindDeep("Amount"))
    Coins::ShowCoinAnimation(*amount->Get<Text>(), worth(before), worth(Raised(before, tenths)), {}, {}, 3, -1,
                             kCountTime);
  SlotSound::Instance().PlaySoundWithInterval("th10015_coin_add", 1);
  PunchScale(*coin, {0.3F, 0.3F, 0}, 0.4F, 2);
  ShowRaise(*coin, *flights, StateBet() * tenths / 10, kRiseTime, kFadeTime);
}

// ---- The end ----

// Pays board by board. A full board wins GRAND, which is paid before the board's coins.
Task<> CannonRespin::Collect() {
  const int last = int(course_.size()) - 1;
  const States states = StatesNow(last);
  const Grid end = BoardsAt(last);
  JackpotWins wins(SlotModel().BonusGame->jpWin);
  std::vector<Prize> prizes;
  for (int board = 0; board < kBoards; ++board) {
    if (!states[std::size_t(board)].hasTurned) continue;
    Theme().frames->Lock(board, false);
    Theme().frames->ShowSign(board, Sign::Finished);
    if (states[std::size_t(board)].isFull)
      prizes.push_back({.at = {board * kColumns, -1}, .jackpot = wins.Next(kGrand)});
    for (int x = board * kColumns; x < (board + 1) * kColumns; ++x)
      for (int y = 0; y < kRows; ++y)
        if (const Coin coin = CoinOf(end[std::size_t(x)][std::size_t(y)]); coin.kind != Coin::None)
          prizes.push_back({.at = {x, y}, .coins = StateBet() * coin.tenths / 10, .jackpot = wins.Next(coin.jackpot)});
  }
  nextBoard_ = 0;
  constexpr float kRollTime = 1;
  co_await PayPrizes(std::move(prizes), paid_,
                     {.show = [this](Prize prize) { return Pay(std::move(prize)); },
                      .pay =
                          [this](std::int64_t coins) {
                            After(*this, kJoinTime, [coins] { TurnTotal::AddPart(coins, true, kRollTime); });
                          },
                      .passed = [this](const Prize& prize) { FadeCoin(CoinAt(prize.at)); }});
  co_await PauseUpTo(kBoards - 1);
  co_await WaitTimeAsync(1);
  TurnTotal::AddRemaining();
}

// Pauses when the payment moves on to this board.
Task<> CannonRespin::PauseUpTo(int board) {
  constexpr float kPause = 0.5F;
  for (; nextBoard_ <= board; ++nextBoard_) co_await WaitTimeAsync(kPause);
}

Task<> CannonRespin::Pay(Prize prize) {
  co_await PauseUpTo(prize.at.x / kColumns);
  if (prize.jackpot) Theme().jackpots->HighlightJackpot(prize.jackpot->jpId).Detach();
  if (prize.at.y < 0 && !prize.jackpot) co_return;
  if (prize.at.y < 0) co_return co_await ShowJackpot(prize.jackpot);
  co_await ShowPrize({.machine = kMachine,
                      .to = TotalOfBar(),
                      .flyInterval = kInterval,
                      .flightTime = kInterval + kJoinTime,
                      .rings = 0,
                      .coin = [this](Cell at) { return CoinAt(at); },
                      .flightSound = "result_fly",
                      .arrivalSound = "coin_hit",
                      .fadesWhenPaid = true},
                     std::move(prize));
}

}  // namespace

MachineState* AddRespin(Node& on) { return on.Add<CannonRespin>(); }

}  // namespace Theme10015
