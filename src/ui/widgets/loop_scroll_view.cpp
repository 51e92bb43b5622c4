#include "ui/widgets/loop_scroll_view.h"

#include "engine/twin.h"

void LoopScrollView::InitScrollView(float itemHeight, Ref<ILoopScrollView> scrollViewOperate) {
  if (!scrollRect) scrollRect = node->Get<ScrollView>();
  if (!std::exchange(listening_, true)) scrollRect->onChange.Add(*this, [this](Vec2) { RefreshGestureScrollView(); });
  _itemHeight = std::max(1.f, itemHeight);
  _visibleHeight = scrollRect->node->Size().y;
  // plus two, because the first and the last row may be only partly visible
  _visibleCount = int(_visibleHeight / _itemHeight) + 2;
  _scrollViewOperate = std::move(scrollViewOperate);
}

int LoopScrollView::ResizeContent() {
  scrollRect->content->SetHeight(_itemHeight * float(_sourceListCount) + float(offSetY));
  return std::min(_visibleCount, _sourceListCount);
}

void LoopScrollView::InitScrollViewList(int sourceListCount) {
  _sourceListCount = std::max(0, sourceListCount);
  const int rows = ResizeContent();
  scrollRect->SetContentPosition({0, 0});
  _items.clear();
  for (int i = 0; i < rows; ++i) {
    Node* const row = _scrollViewOperate->InitScrollViewList(i);
    _items.push_back({row});
    if (row) PlaceRow(*row, i);
  }
  RefreshGestureScrollView();
}

void LoopScrollView::PlaceRow(Node& row, int index) {
  row.anchorMin.y = row.anchorMax.y = row.pivot.y = 1;
  row.anchoredPosition = {scrollRect->content->anchoredPosition.x, -_itemHeight * float(index) - float(offSetY)};
}

void LoopScrollView::RefreshGestureScrollView() {
  if (!_bCanRefresh || !_scrollViewOperate) return;
  float y = scrollRect->content->anchoredPosition.y;
  if (y > _itemHeight) y -= _itemHeight;  // one row above the view is kept
  int index = std::max(0, int(y / _itemHeight));
  for (const LoopScrollItem& item : std::vector(_items)) {
    if (index >= _sourceListCount || !_scrollViewOperate) return;
    if (!item._gameObject) continue;
    _scrollViewOperate->UpdateItemContent(index, item);
    if (item._gameObject) PlaceRow(*item._gameObject, index);
    ++index;
  }
}

void LoopScrollView::MoveTo(float y) {
  scrollRect->SetContentPosition({scrollRect->ContentPosition().x, std::max(0.f, y)});
  RefreshGestureScrollView();
}
void LoopScrollView::MoveIndexToTop(int index) { MoveTo(_itemHeight * float(index)); }
void LoopScrollView::MoveIndexToBottom(int index) { MoveTo(_itemHeight * float(index + 1) - _visibleHeight); }
void LoopScrollView::MoveToBottomIfNeeded(int index) {
  if (_itemHeight * float(index + 1) > scrollRect->ContentPosition().y + _visibleHeight) MoveIndexToBottom(index);
}

void LoopScrollView::AddOneItem() {
  ++_sourceListCount;
  if (int(_items.size()) < ResizeContent()) _items.push_back({_scrollViewOperate->InitOneItem()});
  RefreshGestureScrollView();
}

void LoopScrollView::DeleteOneItem() {
  if (_sourceListCount == 0) return;
  --_sourceListCount;
  if (int(_items.size()) > ResizeContent()) {
    const LoopScrollItem last = _items.back();
    _items.pop_back();
    if (last._gameObject) _scrollViewOperate->DeleteOneItem(*last._gameObject);
  }
  RefreshGestureScrollView();
  for (const LoopScrollItem& item : std::vector(_items))
    if (_scrollViewOperate) _scrollViewOperate->OtherItemAfterDeleteOne(item);
}

void LoopScrollView::CopyFrom(const Component& other) {
  const auto& from = static_cast<const LoopScrollView&>(other);
  scrollRect = TwinOf(from.scrollRect, from, *this), offSetY = from.offSetY;
}
