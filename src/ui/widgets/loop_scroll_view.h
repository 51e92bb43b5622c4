#pragma once
// A list of equal rows of any length. Only the rows in view exist; its owner makes them and fills them anew as the list
// moves.

#include "engine/ui/scroll_view.h"

struct LoopScrollItem {
  Ref<Node> _gameObject;
  const Ref<Node>& RectTransform() const { return _gameObject; }
};

struct ILoopScrollView {
  virtual void UpdateItemContent(int index, const LoopScrollItem& item) = 0;  // shows the entry of that number
  virtual Node* InitScrollViewList(int index) = 0;                            // makes a row
  virtual Node* InitOneItem() = 0;                                            // makes one more
  virtual void DeleteOneItem(Node& item) = 0;                                 // a row is no longer needed
  virtual void OtherItemAfterDeleteOne(const LoopScrollItem&) {}              // each that stays after an entry has gone

 protected:
  ~ILoopScrollView() = default;
};

class LoopScrollView : public Component {
 public:
  Ref<ScrollView> scrollRect;  // without one: that on its node
  int offSetY = 0;             // above the first row

  virtual void InitScrollView(float itemHeight, Ref<ILoopScrollView> scrollViewOperate);
  virtual void InitScrollViewList(int sourceListCount);  // all entries are new; the old rows belong to the owner
  virtual void MoveIndexToTop(int index);
  virtual void MoveIndexToBottom(int index);
  virtual void MoveToBottomIfNeeded(int index);
  virtual void AddOneItem();     // at the end
  virtual void DeleteOneItem();  // the last one
  virtual int ResizeContent();   // how many rows it needs
  virtual void RefreshGestureScrollView();
  void Refresh() { RefreshGestureScrollView(); }
  void ChangeRefreshState(bool bCan) { _bCanRefresh = bCan; }  // false: the rows keep what they show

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
