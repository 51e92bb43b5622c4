#include "slot/machine/tall_wilds.h"

#include "ui/delay_manager.h"

int LowestPart(const std::vector<int>& column, int last) {
  for (int row = 0; row < int(column.size()); ++row) {
    const int above = last - column[std::size_t(row)];  // how many rows this cell is above the wild's lowest part
    if (above >= 0 && above < int(column.size())) return row + above;
  }
  return -1;
}

void TallWilds::Put(int reel) { cells_.Put({reel, 0}, symbol_, {1, board_->RowCount}); }

Task<> TallWilds::Put(int reel, int lowest) {
  constexpr float kSlideTime = 0.5F;
  const int away = board_->RowCount - 1 - lowest;
  if (away != 0 && !IsOn(reel)) {
    const Ref<Node> window = strip_->Copy(strip_->Parent());
    window->SetActive(true);
    window->SetPosition(
        (board_->GetCell(reel, 0)->Position() + board_->GetCell(reel, board_->RowCount - 1)->Position()) * 0.5F);
    Node& wild = *window->Child(0);
    wild.anchoredPosition = {0, float(away * board_->SymbolSize)};
    AnchorMoveTo(wild, {0, 0}, kSlideTime);
    co_await DelayManager::WaitTimeAsync(kSlideTime);
    if (window) window->DestroyLater();
  }
  Put(reel);
}

std::vector<int> TallWilds::Reels() const {
  std::vector<int> reels;
  for (const auto& [at, symbol] : cells_.All()) reels.push_back(at.x);
  return reels;
}
