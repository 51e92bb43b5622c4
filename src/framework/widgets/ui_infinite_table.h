#pragma once
// A long list that has nodes only for its visible entries. These nodes, called rows, are used again for other entries
// when the player scrolls. The component is on the content node of a scroll view. Its owner sets the number of entries,
// and fills a row each time the row gets another entry:
//
//   table->onReposition = [this](Node& row, int entry, int child) { rows_[child]->Show(mails_[entry]); };
//   table->SetTableDataCount(mails_.size());

#include <functional>
#include <vector>

#include "engine/element.h"

class UIInfiniteTable : public Component {
 public:
  enum class Layout { Horizontal, Vertical };

  std::function<void(Node& go, int dataIndex, int childIndex)> onReposition;
  std::function<void(Node& go)> onGetItemComponent;  // called once for each new row
  std::function<void()> onLoadEnd;                   // called when the first rows have been made

  Layout mLayout = Layout::Horizontal;  // scrolling direction
  int mColumns = 1;                     // number of entries side by side in a line
  Vec2 mItemSize, mSpcaing;
  float mTopSpcaing = 0, mAddLength = 0;  // space before the first line, and after the last line
  Ref<Node> itemPrefab;
  bool mIsAnimation = true;  // true: the first rows appear one by one, one per frame
  Ref<ScrollView> mScrollRect;

  int TableDataCount() const { return mTableDataCount; }
  void SetTableDataCount(int count);  // sets the number of entries; call RefreshData afterwards
  void RefreshData();                 // fills all rows again
  void Reposition();
  int GetItemChildIndexByIndex(int index) const;  // number of the row that shows this entry; -1: no row shows it
  static Node* AddChild(Node* parent, const Node* prefab);

  int mTempDataCount = 0;  // number of entries; only used by Reposition, which passes it to SetTableDataCount

  void CopyFrom(const Component& other) override;
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override { isBuilding_ = false; }

 private:
  struct UIInfiniteTableItem {
    Ref<Node> mObj;
    int mChildIndex;
    int mDataIndex = -1;
    void OnShow(Vec3 position) {
      if (mObj) mObj->SetLocalPosition(position);
    }
    void OnHide() { OnShow({10000, 10000, 10000}); }
  };
  bool IsHorizontal() const { return mLayout == Layout::Horizontal; }
  float Along(Vec2 size) const { return IsHorizontal() ? size.x : size.y; }
  // Returns the index after the last entry that can be shown when `line` is the first visible line.
  int EndOfShown(int line) const;
  void UpdateScrollContentSize();
  Vec3 GetItemPosByIndex(int index) const;
  int GetIndexByPanelPos() const;
  void CreateItemByIndex(int index);
  void Build();
  Task<> OnDelayCreateItem();
  void Refresh();

  Ref<Node> mScrollTrans;
  int mMaxLineCount = 1, mCurLineIndex = -1, mTableDataCount = 0, childCount = 0;
  std::vector<UIInfiniteTableItem> mItemList, mUnusedItemQueue;
  bool mIsInitEnd = false, isBuilding_ = false, isStale_ = false;
};

// An entry of the example list (UIList). It shows its number.
class UIListItem : public Component {
 public:
  Element<Text> mId{*this, "mId"};
  void Refresh(int index) { mId->SetText(std::to_string(index + 1)); }
};
class UIList : public Component {
 public:
  int mDataCount = 100;
  Ref<UIInfiniteTable> mInfiniteTable;
  std::vector<Ref<UIListItem>> mListItem;  // the row nodes, by their number
  void OnStart() override;
  void Refresh();
};
