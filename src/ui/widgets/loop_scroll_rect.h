#pragma once
// An endless picker. Its rows follow the finger. A row that leaves at the top comes back at the bottom, with the next
// entry.

#include "engine/node.h"

struct ILoopScrollRect {
  virtual void UpdateItemContent(int index, Node& item) = 0;  // shows the entry `index` in a row

 protected:
  ~ILoopScrollRect() = default;
};

class LoopScrollRect : public Component {
 public:
  Ref<Node> viewPort, content;
  Ref<Node> itemPrefab;  // the hidden original of all rows, which sets their height
  int extraCount = 2;    // number of rows outside the view

  virtual void InitScrollRect(int dataCount, Ref<ILoopScrollRect> scrollRectOperate = {});
  void InitScrollRectList(int offSet);          // creates the rows; `offSet`: the entry at the top
  int GetTargetIndex(Vec3 position) const;      // index of the entry at that height in the world
  void UpdateValue(int i, Vec2 deltaPosition);  // moves a row

  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  int Entry(int index) const { return (index % _dataCount + _dataCount) % _dataCount; }
  void Bind(int row, int index);
  void Drag(float step);
  void Align();

  std::vector<Ref<Node>> items;
  std::vector<int> itemsIndex;  // the entry that each row shows
  float _itemHeight = 1, _visibleHeight = 0, _totalHeight = 0;
  int _visibleCount = 0, _dataCount = 0;
  std::optional<Vec2> previousPosition;  // the finger's last position during a drag
  Ref<ILoopScrollRect> _scrollRectOperate;
};
