#pragma once
// Red dots: small trees of counts, one for each feature. A node without children is set by its feature; all above it
// add up what is below them.

#include <memory>
#include <vector>

#include "api/kinds.h"

struct RedPoint {
  int uid = 0;  // its address in its tree: see GetUid
  int id = 0;   // its place among its siblings
  int deep = 0;
  int num = 0;
  bool state = false;  // the dot is on
  RedPoint* parent = nullptr;
  std::vector<std::unique_ptr<RedPoint>> child;
};

struct IRedPointModel {
  static constexpr int GetUid(int PIndex, int index, int deep) { return index + PIndex * 10 + deep * 1000; }
  virtual RedPoint* GetData(PointID id, int uid) = 0;  // none when the tree has no such node
  virtual int MaxDepth(PointID id) = 0;                // the level that ChangeState addresses
  virtual void AddNode(PointID id, int parentUID) = 0;

 protected:
  ~IRedPointModel() = default;
};

struct IRedPointSystem {
  // RedPointEvent tells all dots when one has changed. An unknown address changes nothing.
  virtual void ChangeState(PointID id, int parentIndex, int index, bool state) = 0;
  virtual void ChangeNum(PointID id, int parentIndex, int index, int num, int deep) = 0;

 protected:
  ~IRedPointSystem() = default;
};
