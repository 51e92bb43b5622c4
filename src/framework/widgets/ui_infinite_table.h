#pragma once
// A long list of which only the rows to be seen exist. It stands on a scroll view's content; its owner says how many
// entries there are and fills a row whenever that gets an entry:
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
  std::function<void(Node& go)> onGetItemComponent;  // once for each row that was made
  std::function<void()> onLoadEnd;                   // the first rows are there

  Layout mLayout = Layout::Horizontal;  // the way it scrolls
  int mColumns = 1;                     // entries in a line
  Vec2 mItemSize, mSpcaing;
  float mTopSpcaing = 0, mAddLength = 0;  // before the first line, after the last one
  Ref<Node> itemPrefab;
  bool mIsAnimation = true;  // the first rows come one a frame
  Ref<ScrollView> mScrollRect;

  int TableDataCount() const { return mTableDataCount; }
  void SetTableDataCount(int count);  // RefreshData follows it
  void RefreshData();                 // fills all rows anew
  void Reposition();
  int GetItemChildIndexByIndex(int index) const;  // the number of the row that shows this entry; -1: none does
  static Node* AddChild(Node* parent, const Node* prefab);

  int mTempDataCount = 0;  // for Reposition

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
  int EndOfShown(int line) const;  // the first entry behind the lines that are alive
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

// The least that owns such a table: numbered entries.
class UIListItem : public Component {
 public:
  Element<Text> mId{*this, "mId"};
  void Refresh(int index) { mId->SetText(std::to_string(index + 1)); }
};
class UIList : public Component {
 public:
  int mDataCount = 100;
  Ref<UIInfiniteTable> mInfiniteTable;
  std::vector<Ref<UIListItem>> mListItem;  // by the rows' numbers
  void OnStart() override;
  void Refresh();
};
