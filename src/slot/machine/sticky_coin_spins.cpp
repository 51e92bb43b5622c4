#include "slot/machine/sticky_coin_spins.h"

#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/events/board.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

static constexpr float kMoveTime = 0.4F;  // seconds in which a sticky coin moves off the symbol under it, or back

static std::map<Cell, int> CellsOf(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list) {
  std::map<Cell, int> cells;
  for (const auto& coin : list)
    if (coin->pos) cells[{coin->pos->x, coin->pos->y}] = coin->value;
  return cells;
}

void StickyCoinSpins::KeepOn(SlotGame& board) {
  held_.emplace(board, UILineAnimType::SymbolAfter4);
  board.LineAnim()->Layer(UILineAnimType::SymbolAfter4).isAside = true;
}

int StickyCoinSpins::HeldBefore() const {
  const KeptCoins kept = Kept();
  return int(kept.all.size()) - int(kept.landed.size());
}

Task<> StickyCoinSpins::Enter(StepContext now) {
  held_->Set({});
  co_await FreeSpins::Enter(now);
  if (now.isReEnter && now.from != FeatureBonusGame) held_->Set(CellsOf(Kept().all));
}

void StickyCoinSpins::SpinStart() {
  FreeSpins::SpinStart();
  SlotGame& board = View().Board();
  for (const auto& [at, symbol] : held_->All()) {
    Move(at, false);
    // The coin stays in front of the reel. On the reel itself, another symbol replaces the coin, which would roll away.
    const bool hasLanded = board.gameResult.GetSymbolValue(at.x, at.y) == symbol;
    if (hasLanded) board.Reels[std::size_t(at.x)]->ReplaceSymbol(at.y, board.Symbols.front().value);
  }
}

void StickyCoinSpins::OnListenEvent() {
  FreeSpins::OnListenEvent();
  Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
    if (event.Slot == &View().Board() && View().State() == FeatureFreeGame) Keep(event.ActiveReel);
  });
}

// Keeps the coins that have landed on a reel.
void StickyCoinSpins::Keep(int reel) {
  SlotGame& board = View().Board();
  const std::vector<int>& symbols = board.gameResult.FinalValues.at(std::size_t(reel));
  for (int row = 0; row < int(symbols.size()); ++row) {
    const int symbol = symbols[std::size_t(row)];
    if (!Stays(symbol) || held_->At({reel, row})) continue;
    board.LineAnim()->MoveAnim(reel, row, UILineAnimType::Symbol, UILineAnimType::SymbolAfter4);
    if (Node* const coin = held_->Put({reel, row}, symbol)) coin->SetActive(true);
  }
}

// Lights up the first reel shortly before it would usually stop.
float StickyCoinSpins::FirstLightDelay() const {
  constexpr float kStopDelay = 15;  // in sixtieths of a second
  return GetSystem<ISlotGameSystem>()->GetFirstStopTime(View().Board(), kStopDelay);
}

Task<> StickyCoinSpins::BeforeWin(StepContext) {
  const std::map<Cell, int> landed = CellsOf(Kept().landed);
  if (SlotModel().HasBonusGame && View().Board().GetWinLineCount() == 0) co_return;
  for (const auto& [at, symbol] : held_->All())
    if (!landed.contains(at)) Move(at, true);
}

float StickyCoinSpins::PaylineTime(StepContext now) const {
  return SlotModel().HasBonusGame ? SecondsOf(beforeBonus) : FreeSpins::PaylineTime(now);
}

// Before a bonus, moves the coins that stay on the board back into their cells.
Task<> StickyCoinSpins::AfterLines(StepContext) {
  if (!SlotModel().HasBonusGame || View().Board().GetWinLineCount() == 0) co_return;
  for (const auto& [at, symbol] : held_->All()) Move(at, false);
  co_await DelayManager::WaitTimeAsync(kMoveTime);
}

void StickyCoinSpins::Move(Cell at, bool isAside) {
  constexpr float kAsideScale = 0.5F;
  constexpr Vec2 kAside{50, -60};
  Node* const coin = held_->At(at);
  if (!coin) return;
  Tweens::Kill(coin);
  const Vec2 place = coin->Parent()->FromWorld(held_->PlaceOf(at));
  LocalMoveTo(*coin, isAside ? place + kAside : place, kMoveTime);
  ScaleTo(*coin, isAside ? kAsideScale : 1, kMoveTime);
}

Task<> StickyCoinSpins::ShowKept() {
  const float seen = Pause("MG_scatter_enter");
  SlotSound::Instance().PlayCommonBell();
  for (const auto& [at, symbol] : held_->All())
    if (Node* const coin = held_->At(at)) PunchScale(*coin, {0.25F, 0.25F, 0}, seen, 3);
  co_await SkippableWait(seen);
}
