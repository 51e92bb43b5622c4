#include "slot/machine/merged_wilds.h"

#include "engine/tween.h"
#include "rules/rectangles.h"
#include "slot/machine/symbol_looks.h"

static constexpr Cell kSizes[] = {{1, 3}, {1, 2}};

bool MergedWilds::Join(const Grid& wilds, bool isSeen) {
  constexpr float kGrowTime = 0.5F;
  const auto found = Rectangles(wilds, kSizes);
  for (const auto& [at, size] : found) {
    Node* const tall = cells_.Put(at, symbol_, size);
    if (!tall || !isSeen) continue;
    tall->scale = {1, 1 / float(size.y), 1};
    ScaleTo(*tall, 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  return !found.empty();
}

void MergedWilds::AddLooks(const std::string& machine, int symbol) {
  for (const Cell size : kSizes) AddMergedLook(machine, symbol, size);
}
void MergedWilds::AddTo(SlotGame& board, const std::string& machine, int symbol) {
  for (const Cell size : kSizes) {
    const int tall = MergedSymbol(symbol, size);
    board.Merged.push_back(SymbolOf(machine, tall, SymbolType::Wild, tall));
  }
}
