#pragma once
// A grid of places for items to pick, in rows or columns.

#include "api/base_classes.h"
#include "engine/assets.h"

class PutGame : public AbstractMonoController {
 public:
  //  AS_MANY: all rows have the same number of places
  //  FIRST_MORE: the first, third, fifth ... row has one more place
  //  SECOND_MORE: the second, fourth, sixth ... row has one more place
  enum class StaggeredMode { AS_MANY, FIRST_MORE, SECOND_MORE };

  const std::vector<Ref<Node>>& Slots() const { return slots_; }
  void SetTemplate(AssetRef<Template> slot);
  void SetTotalNum(int num);    // sets the number of places, and creates all of them again
  void SetArrangeNum(int num);  // number of places in the longest row or column
  void SetSpace(int row, int col);
  void SetOffset(int x, int y);
  void SetArrangeByCol(bool byCol);  // true: fills columns, not rows
  void SetStaggered(bool staggered, StaggeredMode mode);
  void RepositionSymbols();

 private:
  int LengthOf(int line) const;

  AssetRef<Template> template_;
  std::vector<Ref<Node>> slots_;
  int arrangeNum_ = 0, rowSpace_ = 0, colSpace_ = 0, xOffset_ = 0, yOffset_ = 0;
  bool isArrangeByCol_ = false, isStaggered_ = false;
  StaggeredMode staggeredMode_{};
};
