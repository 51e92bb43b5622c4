#include "slot/board/sticky_cells.h"

#include "slot/machine/feature_dialog.h"
#include "ui/panels/panel_transitions.h"

StickyCells::StickyCells(SlotGame& board, UILineAnimType layer) : board_(&board), layer_(layer) {
  board.LineAnim()->Layer(layer).isKept = true;
}

Vec3 StickyCells::PlaceOf(Cell at) const {
  const Cell on = board_->OnReel(at);
  return board_->Reels.at(std::size_t(on.x))->GetCellPos(on.y);
}

void StickyCells::Cover(Cell at, Cell size, bool isCovered) {
  auto& covered = board_->LineAnim()->Layer(layer_).covered;
  for (int x = at.x; x < at.x + size.x; ++x)
    for (int y = at.y; y < at.y + size.y; ++y)
      if (isCovered)
        covered[{x, y}] = at;
      else
        covered.erase({x, y});
}

Node* StickyCells::Put(Cell at, int symbol, Cell size) {
  const auto held = held_.find(at);
  if (held != held_.end() && held->second == symbol && sizes_[at] == size && At(at)) return At(at);
  // PlaceOf throws for a cell outside the board. It is called first, so that such a cell isn't held.
  const Vec3 middle = (PlaceOf(at) + PlaceOf({at.x + size.x - 1, at.y + size.y - 1})) * 0.5F;
  Take(at);
  held_[at] = symbol;
  sizes_[at] = size;
  if (size != Cell{1, 1}) Cover(at, size, true);
  const int merged = MergedSymbol(symbol, size);
  const bool hasMerged = std::ranges::find(board_->Merged, merged, &Symbol::value) != board_->Merged.end();
  Node* const made = board_->LineAnim()->CreateAnim(
      layer_, {.SymbolId = hasMerged ? merged : symbol, .x = at.x, .y = at.y, .SymbolPos = middle}, false, false);
  if (made && !hasMerged) made->scale = made->scale * float(std::min(size.x, size.y));
  // hides the turning reel behind the symbol
  if (Node* const plate = made ? made->Find("Plate") : nullptr) plate->SetActive(true);
  return made;
}

void StickyCells::Take(Cell at) {
  if (held_.erase(at) == 0) return;
  Cover(at, sizes_[at], false);
  sizes_.erase(at);
  board_->LineAnim()->Drop(at, layer_);
}

void StickyCells::Set(const std::map<Cell, int>& all) {
  for (const auto& [at, symbol] : std::map(held_))
    if (!all.contains(at)) Take(at);
  for (const auto& [at, symbol] : all) Put(at, symbol);
}

void StickyCells::FadeAll() {
  if (IsScreenFree())
    for (const auto& [at, symbol] : held_)
      if (Node* const held = At(at)) FadeOver(*held);
  Set({});
}
