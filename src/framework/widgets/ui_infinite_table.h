#pragma once
// A long list that has nodes only for its visible entries. It is on a scroll view's content. Its owner sets the number
// of entries, and fills a row each time the row gets another entry:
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
  std::function<void(Node& go)> onGetItemComponent;  // called once for each row that was made
  std::function<void()> onLoadEnd;                   // called when the first rows have been made

  Layout mLayout = Layout::Horizontal;  // scrolling direction
  int mColumns = 1;                     // entries per line
  Vec2 mItemSize, mSpcaing;
  float mTopSpcaing = 0, mAddLength = 0;  // space before the first line, after the last one
  Ref<Node> itemPrefab;
  bool mIsAnimation = true;  // makes the first rows one per frame
  Ref<ScrollView> mScrollRect;

  int TableDataCount() const { return mTableDataCount; }
  void SetTableDataCount(int count);  // call RefreshData afterwards
  void RefreshData();                 // fills all rows again
  void Reposition();
  int GetItemChildIndexByIndex(int index) const;  // the row that shows this entry; -1: none
  static Node* AddChild(Node* parent, const Node* prefab);

  int mTempDataCount = 0;  // number of entries after Reposition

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
  int EndOfShown(int line) const;  // the first entry after the lines that have rows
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

// The simplest list: numbered entries.
class UIListItem : public Component {
 public:
  Element<Text> mId{*this, "mId"};
  void Refresh(int index) { mId->SetText(std::to_string(index + 1)); }
};
class UIList : public Component {
 public:
  int mDataCount = 100;
  Ref<UIInfiniteTable> mInfiniteTable;
  std::vector<Ref<UIListItem>> mListItem;  // by row number
  void OnStart() override;
  void Refresh();
};
