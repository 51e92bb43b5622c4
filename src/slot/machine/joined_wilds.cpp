#include "slot/machine/joined_wilds.h"

#include "engine/tween.h"
#include "rules/rectangles.h"
#include "slot/machine/symbol_looks.h"

static constexpr Cell kSizes[] = {{1, 3}, {1, 2}};

bool JoinedWilds::Join(const Grid& wilds, bool isSeen) {
  constexpr float kGrows = 0.5F;
  const auto found = Rectangles(wilds, kSizes);
  for (const auto& [at, size] : found) {
    Node* const tall = cells_.Put(at, symbol_, size);
    if (!tall || !isSeen) continue;
    tall->scale = {1, 1 / float(size.y), 1};
    ScaleTo(*tall, 1, kGrows)->SetEase(Ease::OutBack);
  }
  return !found.empty();
}

void JoinedWilds::AddLooks(const std::string& machine, int symbol) {
  for (const Cell size : kSizes) AddMergedLook(machine, symbol, size);
}
void JoinedWilds::AddTo(SlotGame& board, const std::string& machine, int symbol) {
  for (const Cell size : kSizes) {
    const int tall = MergedSymbol(symbol, size);
    board.Merged.push_back(SymbolOf(machine, tall, SymbolType::Wild, tall));
  }
}
