#pragma once
// A list without an end, from which the player picks an entry.

#include "engine/node.h"

struct ILoopScrollRect {
  virtual void UpdateItemContent(int index, Node& item) = 0;  // fills the row `item` with an entry

 protected:
  ~ILoopScrollRect() = default;
};

class LoopScrollRect : public Component {
 public:
  Ref<Node> viewPort, content;
  Ref<Node> itemPrefab;  // hidden node that is copied for each row; each row is as high as this node
  int extraCount = 2;    // number of rows that are outside of the view

  virtual void InitScrollRect(int dataCount, Ref<ILoopScrollRect> scrollRectOperate = {});
  void InitScrollRectList(int offSet);      // creates the rows; `offSet`: index of the entry that is at the top
  int GetTargetIndex(Vec3 position) const;  // index of the entry whose row is at this height; `position`: in the world
  // Moves a row. If the row leaves the view, it comes back at the other end, and shows another entry.
  void UpdateValue(int i, Vec2 deltaPosition);

  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  int Entry(int index) const { return (index % _dataCount + _dataCount) % _dataCount; }
  void Bind(int row, int index);
  void Drag(float step);
  void Align();

  std::vector<Ref<Node>> items;
  std::vector<int> itemsIndex;  // for each row: index of the entry that it shows
  float _itemHeight = 1, _visibleHeight = 0, _totalHeight = 0;
  int _visibleCount = 0, _dataCount = 0;
  std::optional<Vec2> previousPosition;  // last position of the finger; none: the list isn't being dragged
  Ref<ILoopScrollRect> _scrollRectOperate;
};
