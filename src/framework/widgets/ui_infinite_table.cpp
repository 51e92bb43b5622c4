#include "framework/widgets/ui_infinite_table.h"

#include <algorithm>
#include <cmath>

#include "engine/time.h"

static bool IsAt(Vec2 pivot, Vec2 named) {
  const Vec2 away = pivot - named;
  return away.x * away.x + away.y * away.y < 1e-10F;
}
constexpr Vec2 kTop{0.5F, 1}, kBottom{0.5F, 0};

void UIInfiniteTable::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UIInfiniteTable&>(other);
  mLayout = from.mLayout, mColumns = from.mColumns, mItemSize = from.mItemSize, mSpcaing = from.mSpcaing;
  mTopSpcaing = from.mTopSpcaing, mAddLength = from.mAddLength, mIsAnimation = from.mIsAnimation;
  itemPrefab = from.itemPrefab;
}

void UIInfiniteTable::OnWake() {
  mScrollTrans = node->Parent();
  if (!mScrollRect) mScrollRect = node->GetAbove<ScrollView>();
  if (mScrollRect)
    mScrollRect->onChange.Add(*this, [this](Vec2) {
      if (mIsInitEnd) Refresh();
    });
  if (!mScrollTrans) return;
  const Vec2 view = mScrollTrans->Size();
  if (IsHorizontal()) {
    node->pivot = {0, 0.5F};
    node->SetLocalPosition({view.x / 2, 0, 0});
  } else {
    node->SetLocalPosition({0, view.y / 2, 0});
  }
  mMaxLineCount = int(std::ceil(Along(view) / Along(mItemSize))) + 2;
}

void UIInfiniteTable::SetTableDataCount(int count) {
  if (count == mTableDataCount) return;
  mTableDataCount = count;
  UpdateScrollContentSize();
  Build();
}

// Continues making the first rows. Disabling the component stopped the routine that makes them.
void UIInfiniteTable::OnEnable() {
  if (mTableDataCount > 0) Build();
}

void UIInfiniteTable::Build() {
  if (!mIsInitEnd && !isBuilding_) isBuilding_ = bool(StartRoutine(OnDelayCreateItem()));
}

void UIInfiniteTable::UpdateScrollContentSize() {
  const int lines = (mTableDataCount + mColumns - 1) / mColumns;
  const float length =
      std::ceil(Along(mItemSize) * float(lines) + Along(mSpcaing) * float(lines - 1)) + mTopSpcaing + mAddLength;
  node->sizeDelta = IsHorizontal() ? Vec2{length, 0} : Vec2{0, length};
}

Vec3 UIInfiniteTable::GetItemPosByIndex(int index) const {
  const auto line = float(index / mColumns), slot = float(index % mColumns);
  const Vec2 step = mItemSize + mSpcaing;
  const float along = mTopSpcaing + Along(mItemSize) / 2 + Along(step) * line;
  const float middle = float(mColumns - 1) / 2;
  if (IsHorizontal()) return {along, step.y * (middle - slot), 0};
  const float across = step.x * (slot - middle);
  if (IsAt(node->pivot, kTop)) return {across, -along, 0};
  if (IsAt(node->pivot, kBottom)) return {across, along, 0};
  return {};
}

// Returns the number of the first visible line, or 0 if the player has pulled the list beyond its start.
int UIInfiniteTable::GetIndexByPanelPos() const {
  const Vec2 at = node->anchoredPosition;
  const float passed =
      IsHorizontal() ? std::max(-at.x - mTopSpcaing, 0.0F) : std::max(IsAt(node->pivot, kBottom) ? -at.y : at.y, 0.0F);
  return int(passed / Along(mItemSize + mSpcaing));
}

int UIInfiniteTable::EndOfShown(int line) const { return std::min(mColumns * (mMaxLineCount + line), mTableDataCount); }

Node* UIInfiniteTable::AddChild(Node* parent, const Node* prefab) {
  if (!prefab) return nullptr;
  Node* const made = prefab->Copy();
  if (parent) {
    made->SetParent(parent);
    made->scale = {1, 1, 1};
    made->layer = parent->layer;
  }
  made->SetActive(true);
  return made;
}

void UIInfiniteTable::CreateItemByIndex(int index) {
  UIInfiniteTableItem item{.mObj = nullptr, .mChildIndex = 0};
  if (!mUnusedItemQueue.empty()) {
    item = mUnusedItemQueue.front();
    mUnusedItemQueue.erase(mUnusedItemQueue.begin());
  } else {
    item = {.mObj = AddChild(node, itemPrefab.Get()), .mChildIndex = childCount++};
    if (item.mObj && onGetItemComponent) onGetItemComponent(*item.mObj);
  }
  item.mDataIndex = index;
  item.OnShow(GetItemPosByIndex(index));
  mItemList.push_back(item);
  if (item.mObj && onReposition) onReposition(*item.mObj, index, item.mChildIndex);
}

Task<> UIInfiniteTable::OnDelayCreateItem() {
  co_await NextFrame();
  if (mIsAnimation) {
    mCurLineIndex = 0;
    for (int i = int(mItemList.size()); i < EndOfShown(0); ++i) {
      CreateItemByIndex(i);
      co_await FrameEnd();
    }
  }
  mIsInitEnd = true;
  isBuilding_ = false;
  Refresh();  // the player may have scrolled while the rows were made
  if (std::exchange(isStale_, false)) RefreshData();
  if (onLoadEnd) onLoadEnd();
}

void UIInfiniteTable::Refresh() {
  const int line = GetIndexByPanelPos();
  if (line == mCurLineIndex) return;
  mCurLineIndex = line;
  const int first = mColumns * line, end = EndOfShown(line);
  for (int i = int(mItemList.size()) - 1; i >= 0; --i) {
    UIInfiniteTableItem& item = mItemList[i];
    if (item.mDataIndex >= first && item.mDataIndex < end) continue;
    item.OnHide();
    mUnusedItemQueue.push_back(item);
    mItemList.erase(mItemList.begin() + i);
  }
  for (int entry = first; entry < end; ++entry)
    if (GetItemChildIndexByIndex(entry) < 0) CreateItemByIndex(entry);
}

void UIInfiniteTable::RefreshData() {
  if (!mIsInitEnd) {
    isStale_ = !mItemList.empty();
    return;
  }
  mCurLineIndex = -1;
  for (UIInfiniteTableItem& item : mItemList) item.mDataIndex = -1;
  Refresh();
}

void UIInfiniteTable::Reposition() {
  SetTableDataCount(mTempDataCount);
  RefreshData();
}

int UIInfiniteTable::GetItemChildIndexByIndex(int index) const {
  const auto found = std::ranges::find(mItemList, index, &UIInfiniteTableItem::mDataIndex);
  return found == mItemList.end() ? -1 : found->mChildIndex;
}

void UIList::OnStart() {
  mInfiniteTable->onGetItemComponent = [this](Node& go) { mListItem.emplace_back(go.GetOrAdd<UIListItem>()); };
  mInfiniteTable->onReposition = [this](Node&, int entry, int child) { mListItem.at(child)->Refresh(entry); };
  Refresh();
}

void UIList::Refresh() {
  mInfiniteTable->SetTableDataCount(mDataCount);
  mInfiniteTable->RefreshData();
}
