#pragma once
// A list with any number of equal rows. Only the visible rows exist. The list's owner creates them, and fills them with
// new entries as the list moves.

#include "engine/ui/scroll_view.h"

struct LoopScrollItem {
  Ref<Node> _gameObject;
  const Ref<Node>& RectTransform() const { return _gameObject; }
};

struct ILoopScrollView {
  virtual void UpdateItemContent(int index, const LoopScrollItem& item) = 0;  // shows the entry `index` in a row
  virtual Node* InitScrollViewList(int index) = 0;                            // creates a row
  virtual Node* InitOneItem() = 0;                                            // creates one more row
  virtual void DeleteOneItem(Node& item) = 0;                     // removes a row that isn't needed any more
  virtual void OtherItemAfterDeleteOne(const LoopScrollItem&) {}  // called for each remaining row after a removal

 protected:
  ~ILoopScrollView() = default;
};

class LoopScrollView : public Component {
 public:
  Ref<ScrollView> scrollRect;  // null: the one on this node
  int offSetY = 0;             // space above the first row

  virtual void InitScrollView(float itemHeight, Ref<ILoopScrollView> scrollViewOperate);
  virtual void InitScrollViewList(int sourceListCount);  // shows new entries; the owner removes the old rows
  virtual void MoveIndexToTop(int index);
  virtual void MoveIndexToBottom(int index);
  virtual void MoveToBottomIfNeeded(int index);
  virtual void AddOneItem();     // adds a row at the end
  virtual void DeleteOneItem();  // removes the last row
  virtual int ResizeContent();   // returns the number of rows that are needed
  virtual void RefreshGestureScrollView();
  void Refresh() { RefreshGestureScrollView(); }
  void ChangeRefreshState(bool bCan) { _bCanRefresh = bCan; }  // false: rows aren't filled with new entries

  void CopyFrom(const Component& other) override;

 private:
  void MoveTo(float y);
  void PlaceRow(Node& row, int index);

  std::vector<LoopScrollItem> _items;
  float _itemHeight = 1, _visibleHeight = 0;
  int _visibleCount = 0, _sourceListCount = 0;
  Ref<ILoopScrollView> _scrollViewOperate;
  bool _bCanRefresh = true, listening_ = false;
};
