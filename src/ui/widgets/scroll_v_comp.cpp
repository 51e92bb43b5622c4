#include "ui/widgets/scroll_v_comp.h"

#include "engine/frame.h"
#include "engine/twin.h"
#include "engine/ui/dress.h"
#include "ui/current_clock.h"

void ScrollVComp::OnWake() { Prepare(); }

// Prepares the list for its rows. Init also calls this function, because OnWake doesn't run while the list is hidden.
void ScrollVComp::Prepare() {
  if (_content) return;
  unscaledTime = CurrentClock() == Clocked::Real;
  FindParts();
  scrollView->movement = ScrollView::Movement::Clamped;
  _content = scrollView->content;
  if (_content->anchorMin.x == _content->anchorMax.x)  // true: the content isn't stretched to the width of the view
    _content->anchorMin.x = _content->anchorMax.x = float(itemAlignMode) / 10;
  _content->anchorMin.y = _content->anchorMax.y = _content->pivot.y = 1;
  _content->anchoredPosition.y = 0;
}

void ScrollVComp::FindParts() {
  if (!scrollView) scrollView = node->GetBelow<ScrollView>(Inactive::Include);
  if (!scrollView) scrollView = own_;
  AddScrollParts(*scrollView);
  if (!view) view = scrollView->viewport;
}

// --- Rows ---

void ScrollVComp::_setPosition(Node& row, int index) const {
  row.anchorMin.y = row.anchorMax.y = row.pivot.y = 1;
  row.anchoredPosition = {offset.x, std::min(offset.y, 0.f) - Pitch() * float(index) - float(spacing)};
}

void ScrollVComp::Bind(const Row& row) {
  if (const ScrollItemBack show = _updateItemCB; show && row.node) show(*row.node, row.index);
}

void ScrollVComp::Show(Row& row, int index) {
  row.index = index;
  row.node->name = std::to_string(index);
  _setPosition(*row.node, index);
  Bind(Row(row));
}

void ScrollVComp::_createItem(int index) {
  Node* const made = pbCell ? pbCell->Instantiate(_content.Get()) : itemCell ? itemCell->Copy(_content.Get()) : nullptr;
  if (!made) return;
  _itemHeight = made->Size().y;
  made->SetActive(true);
  Show(_items.emplace_back(made, index), index);
}

int ScrollVComp::MostRows() const {
  if (spawnCount > 0 || _itemHeight <= 0) return std::max(1, spawnCount);
  return int(std::ceil(view->Size().y / Pitch())) + 4;  // plus two invisible rows at each end
}

float ScrollVComp::WantedHeight() const {
  return _otherHeight + _getOffSet() + Pitch() * float(_totalCount) + float(spacing);
}

void ScrollVComp::Reset() {
  if (!_content) return;
  scrollView->Stop();
  if (node->Active()) _content->anchoredPosition.y = _lastContentPosY;
  for (const Row& row : std::exchange(_items, {}))
    if (row.node) row.node->Destroy();
  if (bRemoveChild)
    for (Node* child : std::vector(_content->Children().begin(), _content->Children().end())) child->Destroy();
}

void ScrollVComp::Init(ScrollItemBack itemCB, int dataCount, bool bAutoMoveBottom) {
  Prepare();
  if (itemCell && itemCell->IsBelow(_content.Get())) {
    // moved out of the content, because clearing the list destroys everything in the content
    itemCell->SetParent(scrollView->node, Keep::Local);
    itemCell->SetActive(false);
  }
  _updateItemCB = std::move(itemCB);
  _totalCount = std::max(0, dataCount);
  _initScrollView(bAutoMoveBottom);
}

void ScrollVComp::_initScrollView(bool fromBottom) {
  _dataLen = _totalCount;
  Reset();
  // Each step calls MostRows again, because the height of a row is unknown until the first row exists.
  for (int i = 0; i < _totalCount && i < MostRows(); ++i) {
    _createItem(fromBottom ? _totalCount - 1 - i : i);
    if (int(_items.size()) <= i) return;
  }
  if (_totalCount > 0) _content->SetHeight(WantedHeight());
  if (fromBottom) return;
  // The list may be scrolled down. Moves rows that are outside of the view into the view.
  for (std::size_t i = 0; i < _items.size(); ++i)
    if (_items[i].node) Recycle(_items[i]);
}

void ScrollVComp::_updateContentSize() {
  while (int(_items.size()) < std::min(_totalCount, MostRows())) {
    const std::size_t before = _items.size();
    _createItem(int(before));
    if (_items.size() == before) return;
  }
  if (std::abs(WantedHeight() - _content->Size().y) > 0.01f) _content->SetHeight(WantedHeight());
}

// --- Moving the rows while the list is scrolled ---

void ScrollVComp::OnFrame() { Update(unscaledTime ? Time::RealDelta() : Time::Delta()); }

void ScrollVComp::Update(float deltaTime) {
  if (!_onLoad || !_updateItemCB) return;
  _updateTimer += deltaTime;
  if (_updateTimer < updateInterval) return;
  _updateTimer = 0;
  _updateContentSize();
  const float y = _content->anchoredPosition.y;
  if (std::abs(y - _lastContentPosY) < 0.01f && _totalCount == _dataLen) {
    if (_totalCount == 0 && !_items.empty()) Reset();
    return;
  }
  _dataLen = _totalCount;
  _lastContentPosY = y;
  for (std::size_t i = 0; i < _items.size() && int(i) < _totalCount; ++i)
    if (_items[i].node) Recycle(_items[i]);
}

// If a row has left the view, moves it to the other end of the rows.
void ScrollVComp::Recycle(Row& row) {
  row.node->SetActive(true);
  const float half = scrollView->node->Size().y / 2, buffer = _itemHeight + half + float(spacing);
  const int count = int(_items.size());
  const auto height = [&](int index) {  // height of a row, measured from the middle of the view
    return _lastContentPosY + half - _getOffSet() - Pitch() * float(index) - float(spacing);
  };
  int index = row.index;
  while (height(index) >= buffer && index + count < _totalCount) index += count;
  while (height(index) <= -buffer && index - count >= 0) index -= count;
  if (index != row.index) Show(row, index);
}

void ScrollVComp::Refresh() {
  _updateContentSize();
  for (const Row& row : std::vector(_items))
    if (row.index < _totalCount) Bind(row);
}

int ScrollVComp::GetDataCount(bool bUpdate) {
  if (bUpdate) _updateContentSize();
  return _totalCount;
}

void ScrollVComp::AddOneItem(bool bAutoMoveBottom) {
  ++_totalCount;
  const float seen = view->Size().y, below = _content->Size().y - _content->anchoredPosition.y - seen;
  if (!bAutoMoveBottom || std::abs(below) > seen) return;
  _updateContentSize();
  MoveToBottom();
}

void ScrollVComp::AddBottomItem(float heightSc) { _otherHeight = _itemHeight * heightSc; }
void ScrollVComp::MoveToTop() { scrollView->SetVerticalPosition(1); }
void ScrollVComp::MoveToBottom() { StartRoutine(ToBottom()); }
Task<> ScrollVComp::ToBottom() {
  co_await NextFrame();
  scrollView->SetVerticalPosition(0);
}

void ScrollVComp::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ScrollVComp&>(other);
  itemAlignMode = from.itemAlignMode, pbCell = from.pbCell, itemCell = TwinOf(from.itemCell, from, *this);
  scrollView = TwinOf(from.scrollView, from, *this), view = TwinOf(from.view, from, *this);
  spawnCount = from.spawnCount, updateInterval = from.updateInterval, spacing = from.spacing, offset = from.offset;
  bRemoveChild = from.bRemoveChild;
}
