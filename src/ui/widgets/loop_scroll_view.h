#pragma once
// A list for any number of entries, with rows of equal height. Only the visible rows exist.

#include "engine/ui/scroll_view.h"

struct LoopScrollItem {
  Ref<Node> _gameObject;
  const Ref<Node>& RectTransform() const { return _gameObject; }
};

struct ILoopScrollView {
  // fills a row with the entry that has this index
  virtual void UpdateItemContent(int index, const LoopScrollItem& item) = 0;
  virtual Node* InitScrollViewList(int index) = 0;                // creates the row for the entry with this index
  virtual Node* InitOneItem() = 0;                                // creates a further row, after an entry was added
  virtual void DeleteOneItem(Node& item) = 0;                     // removes a row that isn't needed any more
  virtual void OtherItemAfterDeleteOne(const LoopScrollItem&) {}  // called for each remaining row after a removal

 protected:
  ~ILoopScrollView() = default;
};

class LoopScrollView : public Component {
 public:
  Ref<ScrollView> scrollRect;  // if null, the scroll view on this node is used
  int offSetY = 0;             // free space above the first row, in units

  virtual void InitScrollView(float itemHeight, Ref<ILoopScrollView> scrollViewOperate);
  // shows another list of entries; the owner must remove the old rows
  virtual void InitScrollViewList(int sourceListCount);
  virtual void MoveIndexToTop(int index);
  virtual void MoveIndexToBottom(int index);
  virtual void MoveToBottomIfNeeded(int index);
  virtual void AddOneItem();     // adds an entry at the end
  virtual void DeleteOneItem();  // removes the last entry
  virtual int ResizeContent();   // makes the content as high as all entries; returns the number of rows that are needed
  virtual void RefreshGestureScrollView();
  void Refresh() { RefreshGestureScrollView(); }
  // If `bCan` is false, `Refresh` has no effect.
  void ChangeRefreshState(bool bCan) { _bCanRefresh = bCan; }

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
