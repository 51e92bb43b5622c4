#pragma once

#include "api/base_classes.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/merge/merge_item.h"

// Shows the merge board, and lets the player move items. Moves take effect at once, before the server replies.
class MergeGrid : public AbstractMonoController {
 public:
  using Places = std::vector<std::int32_t>;
  static constexpr float kFlightTime = 0.8F;
  std::function<void()> onTouch;               // called when the player touches an item
  std::function<void(MergeItem* item)> onTap;  // called when the player taps a cell; null: the cell is empty
  std::function<void()> onMove;                // called when the player has moved or merged an item

  void Build();
  // Shows the items of BLevelModel; `wanted`: IDs of the items that orders need.
  void Refresh(int level, const std::set<int>& wanted);
  Task<> Open(int area);            // shows how a part of the board unlocks; each new level unlocks one
  void FlyIn(int cell, Vec3 from);  // animates a new item's flight from `from` to its cell
  void Select(int cell);            // highlights the item in this cell; -1: none
  MergeItem* At(int cell) const;
  Ref<MergeItem> RemoveItem(int cell);  // removes the item from the board; the caller destroys it
  // The board shows a hint when it has changed, but at least 2 seconds after the last merge, filled order or new level.
  void RequestHint() { needSearch = true; }
  void DelayHint() { searchTime = 0; }

  void OnFrame() override;

 private:
  Vec2 PlaceOf(int cell) const;
  int CellAt(Vec2 position) const;  // returns the cell that is nearest to the position
  MergeItem& Make(int cell);
  MergeItem::State StateOf(int cell) const;
  bool CanMerge(const MergeItem& moved, int onto) const;
  void Drag(const MergeItem& item);
  void Drop(MergeItem& item);
  void PulseHint(bool pulses);
  void EndHint();
  std::vector<Ref<MergeItem>> Pair() const;  // returns two items that can merge; empty: there are none

  Prototype<Node> pbCell{*this, "pbCell"}, pbLock{*this, "pbLock"}, pbItem{*this, "pbItem"};
  Element<Node> Grid{*this, "Grid"}, LockArea{*this, "LockArea"}, Items{*this, "Items"};
  std::vector<Ref<Node>> covers_;
  std::vector<Ref<Node>> locks_;  // locks over the parts of the board that later levels open
  std::vector<Ref<MergeItem>> items_;
  std::vector<Ref<MergeItem>> hint_;
  Ref<MergeItem> glowing_;
  int level_ = 0;
  bool needSearch = false;  // true: the board has changed since the last hint
  float searchTime = 0;     // seconds during which a hint was requested, since the last DelayHint()
};
