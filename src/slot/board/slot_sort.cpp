#include "slot/board/slot_sort.h"

#include <algorithm>
#include <numeric>

#include "engine/ui.h"

void SlotSort::OnWake() {
  if (!slotGame) slotGame = node->Get<SlotGame>();
  AbstractMonoController::OnWake();
}

// --- Groups ---

void SlotSort::SetReelCount(int value) {
  auto& reels = Board().Reels;
  if (value < 1 || value == int(reels.size())) return;
  while (int(reels.size()) < value) Board().AddReel(*node);
  while (int(reels.size()) > value) Board().RemoveReel();
  SetReelCellCount(value);
}

void SlotSort::SetReelCellCount(int value) {
  const int reels = int(Board().Reels.size());
  if (value < 1 || value > reels) return;
  reelEveryCellCount.clear();
  for (int left = reels; left > 0; left -= value) reelEveryCellCount.push_back(std::min(value, left));
  Layout();
}

void SlotSort::SetReelEveryCellCount(int index, int count) {
  if (index < 1 || index >= int(reelEveryCellCount.size()) || count < 0) return;
  int& group = reelEveryCellCount[std::size_t(index)];
  if (count - group >= reelEveryCellCount.front()) return;
  reelEveryCellCount.front() -= count - group;
  group = count;
  if (count == 0) reelEveryCellCount.erase(reelEveryCellCount.begin() + index);
  Layout();
}

void SlotSort::AddCell() {
  if (!reelEveryCellCount.empty() && reelEveryCellCount.front() > 1) {
    --reelEveryCellCount.front();
    reelEveryCellCount.push_back(1);
  }
  Layout();
}
void SlotSort::ReduceCell() {
  if (reelEveryCellCount.size() > 1) {
    reelEveryCellCount.front() += reelEveryCellCount.back();
    reelEveryCellCount.pop_back();
  }
  Layout();
}

// --- Cells ---

void SlotSort::Rebuild() {
  Board().RebuildReels();
  Layout();
}
void SlotSort::SetRowCount(int value) {
  if (value < 1) return;
  Board().RowCount = value;
  Rebuild();
}
void SlotSort::SetAddBelowCount(int value) {
  if (value < 0) return;
  Board().AddBelowCount = value;
  Rebuild();
}
void SlotSort::SetAddTopCount(int value) {
  if (value < 0) return;
  Board().AddTopCount = value;
  Rebuild();
}
void SlotSort::SetSymbolSize(int value) {
  Board().SymbolSize = value;
  Rebuild();
}
void SlotSort::SetSymbolSpacingX(int value) {
  Board().SymbolSpacing.x = float(value);
  Layout();
}
void SlotSort::SetSymbolScaleX(int percent) {
  Board().SymbolScale.x = float(percent) / 100;
  Rebuild();
}
void SlotSort::SetSymbolScaleY(int percent) {
  Board().SymbolScale.y = float(percent) / 100;
  Rebuild();
}

// --- Windows ---

void SlotSort::SetReelParentOffset(int from, int to, Vec2 offset) {
  for (int i = std::max(from, 0); i <= std::min(to, int(reelsParentOffset_.size()) - 1); ++i)
    reelsParentOffset_[std::size_t(i)] = offset;
  Layout();
}

void SlotSort::SetWindowRows(int window, float rows) {
  windowRows_[std::size_t(window)] = rows;
  Layout();
}
float SlotSort::Closed(std::size_t window) const {
  const auto found = windowRows_.find(window);
  if (found == windowRows_.end() || found->second <= 0) return 0;
  return std::max(0.0F, Height() - found->second * float(Board().SymbolSize));
}

void SlotSort::FitParents(std::size_t count) {
  while (reelsParents.size() < count) {
    Node* const window = Node::Create("ReelsParent" + std::to_string(reelsParents.size()), node);
    window->Add<Image>()->rayTarget = false;
    window->Add<Mask>()->showGraphic = false;
    reelsParents.push_back(window);
    reelsParentOffset_.push_back({});
  }
  // Reels of a removed window move into the window before it.
  while (reelsParents.size() > std::max<std::size_t>(count, 1)) {
    const Ref<Node> last = reelsParents.back();
    reelsParents.pop_back();
    reelsParentOffset_.pop_back();
    for (Node* const child : std::vector(last->Children().begin(), last->Children().end()))
      child->SetParent(reelsParents.back().Get(), Keep::Local);
    last->Destroy();
  }
}

void SlotSort::PlaceWindow(std::size_t index, Vec2 place, Vec2 size) {
  const float closed = Closed(index);
  reelsParents[index]->SetSize(size - Vec2{0, closed});
  reelsParents[index]->anchoredPosition = place + reelsParentOffset_[index] - Vec2{0, closed / 2};
}
void SlotSort::PlaceReel(std::size_t reel, std::size_t window, Vec2 place) {
  Node& moved = *Board().Reels[reel]->node;
  moved.SetParent(reelsParents[window].Get(), Keep::Local);
  moved.scale = {1, 1, 1};
  moved.SetLocalPosition(place + Vec2{0, Closed(window) / 2});
}

void SlotSort::Layout() {
  if (!slotGame || Board().Reels.empty() || reelEveryCellCount.empty()) return;
  const bool isByReel = reelMaskType_ == ReelMaskType::BY_REEL;
  FitParents(isByReel ? Board().Reels.size() : reelEveryCellCount.size());
  std::size_t reel = 0;
  for (std::size_t group = 0; group < reelEveryCellCount.size(); ++group) {
    const auto count = std::size_t(reelEveryCellCount[group]);
    if (!isByReel) LayoutGroup(group, reel);
    for (std::size_t i = 0; isByReel && i < count; ++i) LayoutReel(group, i, reel + i);
    reel += count;
  }
}

// Returns how far a row is moved to the left, for its alignment.
static float Aligned(SlotSort::ReelHorizontalType type, float width) {
  using enum SlotSort::ReelHorizontalType;
  return type == ALIGN_LEFT ? 0 : type == ALIGN_CENTER ? width / 2 : width;
}

void SlotSort::LayoutReel(std::size_t group, std::size_t inGroup, std::size_t reel) {
  const auto column = float(arrangeByCol_ ? group : inGroup), row = float(arrangeByCol_ ? inGroup : group);
  const auto columns = arrangeByCol_ ? int(reelEveryCellCount.size()) : reelEveryCellCount[group];
  const float across = float(reelHorizontalSpace_), width = Width() + across * float(columns - 1);
  const float y = Height() / 2 + float(reelVerticalSpace_) * row;
  PlaceWindow(reel,
              {Width() / 2 + across * column - Aligned(reelHorizontalType_, width),
               reelVerticalType_ == ReelVerticalType::UP_TO_DOWN ? -y : y},
              {Width(), Height()});
  PlaceReel(reel, reel, {});
}

void SlotSort::LayoutGroup(std::size_t group, std::size_t firstReel) {
  const int count = reelEveryCellCount[group];
  const float across = float(reelHorizontalSpace_), down = float(reelVerticalSpace_);
  if (arrangeByCol_) {
    const float height = Height() + down * float(count - 1);
    const float width = Width() + across * float(reelEveryCellCount.size() - 1);
    PlaceWindow(group, {Width() / 2 + across * float(group) - Aligned(reelHorizontalType_, width), 0},
                {Width(), height});
    for (int i = 0; i < count; ++i)
      PlaceReel(firstReel + std::size_t(i), group, {0, (height - Height()) / 2 - down * float(i)});
    return;
  }
  const float width = Width() + across * float(count - 1), y = Height() / 2 + down * float(group);
  PlaceWindow(
      group,
      {width / 2 - Aligned(reelHorizontalType_, width), reelVerticalType_ == ReelVerticalType::UP_TO_DOWN ? -y : y},
      {width, Height()});
  for (int i = 0; i < count; ++i)
    PlaceReel(firstReel + std::size_t(i), group, {(Width() - width) / 2 + across * float(i), 0});
}
