#include "ui/widgets/loop_scroll_rect.h"

#include "engine/input.h"
#include "engine/log.h"
#include "engine/twin.h"

void LoopScrollRect::InitScrollRect(int dataCount, Ref<ILoopScrollRect> scrollRectOperate) {
  _dataCount = std::max(0, dataCount);
  _itemHeight = std::max(1.f, itemPrefab->Size().y);
  _visibleHeight = viewPort->Size().y;
  _visibleCount = extraCount + int(_visibleHeight / _itemHeight);
  _scrollRectOperate = std::move(scrollRectOperate);
}

void LoopScrollRect::InitScrollRectList(int offSet) {
  for (const Ref<Node>& row : items)
    if (row) row->Destroy();
  items.clear(), itemsIndex.clear();
  itemPrefab->SetActive(false);
  if (_dataCount == 0) return;
  for (int i = 0; i < _visibleCount; ++i) {
    Node* const row = itemPrefab->Copy(content.Get());
    items.push_back(row), itemsIndex.push_back(0);
    row->SetLocalPosition({0, -float(i) * _itemHeight, 0});
    row->SetActive(true);
    Bind(i, offSet + i);
  }
  _totalHeight = _itemHeight * float(_visibleCount);
}

void LoopScrollRect::Bind(int row, int index) {
  itemsIndex[row] = Entry(index);
  if (_scrollRectOperate) _scrollRectOperate->UpdateItemContent(itemsIndex[row], *items[row]);
}

void LoopScrollRect::OnFrame() {
  if (_dataCount < 1 || items.empty()) return;
  if (!Input::PointerHeld()) {
    if (previousPosition) Align();
    previousPosition.reset();
    return;
  }
  const Vec2 pointer = Input::PointerPosition();
  const float step = pointer.y - previousPosition.value_or(pointer).y;
  previousPosition = pointer;
  if (step != 0) Drag(std::clamp(step, -_itemHeight, _itemHeight));
}

// Moves the rows in the order in which they leave the view, so that their new entries follow each other.
void LoopScrollRect::Drag(float step) {
  const int count = int(items.size());
  for (int i = 0; i < count; ++i) UpdateValue(step > 0 ? i : count - 1 - i, {0, step});
}

void LoopScrollRect::Align() {
  const float beyond = std::fmod(items.front()->LocalPosition().y, _itemHeight);
  for (const Ref<Node>& row : items) row->SetLocalPosition(row->LocalPosition() + Vec3(0, -beyond));
}

void LoopScrollRect::UpdateValue(int i, Vec2 deltaPosition) {
  const int count = int(items.size());
  const float margin = _itemHeight * float(extraCount) * 0.5f;
  Vec3 place = items[i]->LocalPosition();
  place.y += deltaPosition.y;
  int way = 0;
  if (place.y > margin) way = 1;
  if (place.y < -margin - _visibleHeight) way = -1;
  place.y -= float(way) * _totalHeight;
  items[i]->SetLocalPosition(place);
  if (way != 0) Bind(i, itemsIndex[(i - way + count) % count] + way);
}

int LoopScrollRect::GetTargetIndex(Vec3 position) const {
  const float y = content->FromWorld(position).y;
  for (std::size_t i = 0; i + 1 < items.size(); ++i)
    if (y <= items[i]->LocalPosition().y && y > items[i + 1]->LocalPosition().y) return itemsIndex[i];
  return itemsIndex.empty() ? 0 : itemsIndex.back();
}

void LoopScrollRect::CopyFrom(const Component& other) {
  const auto& from = static_cast<const LoopScrollRect&>(other);
  viewPort = TwinOf(from.viewPort, from, *this), content = TwinOf(from.content, from, *this);
  itemPrefab = TwinOf(from.itemPrefab, from, *this), extraCount = from.extraCount;
}
