#include "slot/picks/put_game.h"

#include <algorithm>

#include "slot/board/object_pool.h"

void PutGame::SetTemplate(AssetRef<Template> slot) {
  constexpr int kPoolSize = 10;
  template_ = std::move(slot);
  BEObjectPool::AddPoolItem(template_, kPoolSize);
}

void PutGame::SetTotalNum(int num) {
  for (const Ref<Node>& slot : std::exchange(slots_, {})) BEObjectPool::Unspawn(slot.Get());
  for (int i = 0; i < num; ++i) {
    Node* const slot = BEObjectPool::Spawn(template_, node);
    if (!slot) return;
    slot->scale = {1, 1, 1};
    slots_.push_back(slot);
  }
  RepositionSymbols();
}

void PutGame::SetArrangeNum(int num) {
  arrangeNum_ = num;
  RepositionSymbols();
}
void PutGame::SetSpace(int row, int col) {
  rowSpace_ = row;
  colSpace_ = col;
  RepositionSymbols();
}
void PutGame::SetOffset(int x, int y) {
  xOffset_ = x;
  yOffset_ = y;
  RepositionSymbols();
}
void PutGame::SetArrangeByCol(bool byCol) {
  isArrangeByCol_ = byCol;
  RepositionSymbols();
}
void PutGame::SetStaggered(bool staggered, StaggeredMode mode) {
  isStaggered_ = staggered;
  staggeredMode_ = mode;
  RepositionSymbols();
}

int PutGame::LengthOf(int line) const {
  if (!isStaggered_ || staggeredMode_ == StaggeredMode::AS_MANY) return arrangeNum_;
  const bool isFull = (line % 2 == 0) == (staggeredMode_ == StaggeredMode::FIRST_MORE);
  return isFull ? arrangeNum_ : arrangeNum_ - 1;
}

void PutGame::RepositionSymbols() {
  if (arrangeNum_ < 1) return;
  const int total = int(slots_.size());
  std::vector<int> lines;  // number of places in each row or column
  for (int left = total; left > 0; left -= lines.back()) lines.push_back(std::min(left, LengthOf(int(lines.size()))));
  std::size_t slot = 0;
  for (int line = 0; line < int(lines.size()); ++line)
    for (int i = 0; i < lines[std::size_t(line)]; ++i) {
      const float along = float(i) - float(lines[std::size_t(line)] - 1) / 2;
      const float across = float(line) - float(lines.size() - 1) / 2;
      const float x = isArrangeByCol_ ? across : along, y = isArrangeByCol_ ? along : across;
      if (Node* const placed = slots_[slot++].Get())
        placed->SetLocalPosition({x * float(colSpace_) + float(xOffset_), float(yOffset_) - y * float(rowSpace_), 0});
    }
}
