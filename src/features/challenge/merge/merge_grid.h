#pragma once

#include "api/bases.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/merge/merge_item.h"

// The merge board as it is seen. What stands where is the model's; the player's own steps are noted there at once.
class MergeGrid : public AbstractMonoController {
 public:
  using Places = std::vector<std::int32_t>;
  static constexpr float kFlies = 0.8F;
  std::function<void()> onTouch;               // something is taken up
  std::function<void(MergeItem* item)> onTap;  // none: an empty place
  std::function<void()> onMove;                // he has moved something, perhaps onto its like

  void Build();
  void Refresh(int level, const std::set<int>& wanted);  // all as the model has it
  Task<> Open(int area);                                 // the room of the next level
  void FlyIn(int cell, Vec3 from);                       // what has appeared there comes from that place
  void Select(int cell);                                 // -1: nothing
  MergeItem* At(int cell) const;
  Ref<MergeItem> Take(int cell);  // it leaves the board, and belongs to the caller

  void OnFrame() override;

 private:
  Vec2 PlaceOf(int cell) const;
  int CellAt(Vec2 position) const;  // the nearest one
  MergeItem& Make(int cell);
  MergeItem::State StateOf(int cell) const;
  bool CanMerge(const MergeItem& moved, int onto) const;
  void Drag(const MergeItem& item);
  void Drop(MergeItem& item);
  void EndHint();
  std::vector<Ref<MergeItem>> Pair() const;  // two that can merge; none: nothing can

  Prototype<Node> pbCell{*this, "pbCell"}, pbLock{*this, "pbLock"}, pbItem{*this, "pbItem"};
  Element<Node> Grid{*this, "Grid"}, LockArea{*this, "LockArea"}, Items{*this, "Items"};
  std::vector<Ref<Node>> covers_;
  std::vector<Ref<Node>> locks_;  // of the areas
  std::vector<Ref<MergeItem>> items_;
  std::vector<Ref<MergeItem>> hint_;
  Ref<MergeItem> glowing_;
  int level_ = 0;
  float searchTime = 0;  // since the last step; a hint comes when he does nothing
};
