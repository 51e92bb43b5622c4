#pragma once

#include "api/base_classes.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/merge/merge_item.h"

// The merge board on the screen. BLevelModel has the items' places, and the player's moves change them there at once.
class MergeGrid : public AbstractMonoController {
 public:
  using Places = std::vector<std::int32_t>;
  static constexpr float kFlightTime = 0.8F;
  std::function<void()> onTouch;               // an item is touched
  std::function<void(MergeItem* item)> onTap;  // null: an empty cell
  std::function<void()> onMove;                // the player has moved or merged an item

  void Build();
  void Refresh(int level, const std::set<int>& wanted);  // shows the board as it is in the model
  Task<> Open(int area);                                 // unlocks the next level's area
  void FlyIn(int cell, Vec3 from);                       // animates a new item's flight from `from` to its cell
  void Select(int cell);                                 // -1: none
  MergeItem* At(int cell) const;
  Ref<MergeItem> RemoveItem(int cell);  // removes the item from the board; the caller destroys it

  void OnFrame() override;

 private:
  Vec2 PlaceOf(int cell) const;
  int CellAt(Vec2 position) const;  // the nearest cell
  MergeItem& Make(int cell);
  MergeItem::State StateOf(int cell) const;
  bool CanMerge(const MergeItem& moved, int onto) const;
  void Drag(const MergeItem& item);
  void Drop(MergeItem& item);
  void EndHint();
  std::vector<Ref<MergeItem>> Pair() const;  // two items that can merge; empty: none can

  Prototype<Node> pbCell{*this, "pbCell"}, pbLock{*this, "pbLock"}, pbItem{*this, "pbItem"};
  Element<Node> Grid{*this, "Grid"}, LockArea{*this, "LockArea"}, Items{*this, "Items"};
  std::vector<Ref<Node>> covers_;
  std::vector<Ref<Node>> locks_;  // one for each area
  std::vector<Ref<MergeItem>> items_;
  std::vector<Ref<MergeItem>> hint_;
  Ref<MergeItem> glowing_;
  int level_ = 0;
  float searchTime = 0;  // seconds since the last move; after 2, a hint is shown
};
