#pragma once
// Lays a board out in groups of reels, behind one window for each reel or for each group. With one-cell reels this is a
// board whose cells spin on their own. Every change lays it out anew.

#include "api/bases.h"
#include "slot/board/slot_game.h"

class SlotSort : public AbstractMonoController {
 public:
  enum class ReelHorizontalType { ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT };
  enum class ReelVerticalType { UP_TO_DOWN, DOWN_TO_UP };
  enum class ReelMaskType { BY_REEL, BY_REEL_CELL };

  Ref<SlotGame> slotGame;               // the one on the same node when none is set
  std::vector<Ref<Node>> reelsParents;  // the windows
  std::vector<int> reelEveryCellCount;  // reels in each group

  void SetReelCount(int value);                      // all in one group
  void SetReelCellCount(int value);                  // groups of this size; the last one may be smaller
  void SetReelEveryCellCount(int index, int count);  // the first group gives or takes the difference
  void AddCell();                                    // a new group takes a reel of the first one ...
  void ReduceCell();                                 // ... and the last one gives it all back

  void SetRowCount(int value);
  void SetAddBelowCount(int value);
  void SetAddTopCount(int value);
  void SetSymbolSize(int value);
  void SetSymbolSpacingX(int value);
  void SetSymbolScaleX(int percent);
  void SetSymbolScaleY(int percent);

  // From centre to centre, between reels and between groups.
  void SetReelHorizontalSpace(int value) { Change(reelHorizontalSpace_, value); }
  void SetReelVerticalSpace(int value) { Change(reelVerticalSpace_, value); }
  void SetReelHorizontalType(ReelHorizontalType value) { Change(reelHorizontalType_, value); }
  void SetReelVerticalType(ReelVerticalType value) { Change(reelVerticalType_, value); }
  void SetReelMaskType(ReelMaskType value) { Change(reelMaskType_, value); }
  void SetArrangeByCol(bool value) { Change(arrangeByCol_, value); }  // groups are columns, not rows
  void SetReelParentOffset(int from, int to, Vec2 offset);            // of windows, from their place in the layout
  // A window that shows only so many of the lowest rows; 0: all.
  void SetWindowRows(int window, float rows);

  void OnWake() override;

 private:
  template <class T>
  void Change(T& field, T value) {
    field = value;
    Layout();
  }
  SlotGame& Board() const { return *slotGame; }
  float Width() const { return float(Board().SymbolSize + int(Board().SymbolSpacing.x)); }
  float Height() const { return float(Board().RowCount * Board().SymbolSize); }
  float Closed(std::size_t window) const;  // so much of it, from above
  void Rebuild();
  void Layout();
  void FitParents(std::size_t count);
  void PlaceWindow(std::size_t index, Vec2 place, Vec2 size);
  void PlaceReel(std::size_t reel, std::size_t window, Vec2 place);
  void LayoutReel(std::size_t group, std::size_t inGroup, std::size_t reel);
  void LayoutGroup(std::size_t group, std::size_t firstReel);

  std::vector<Vec2> reelsParentOffset_;
  std::map<std::size_t, float> windowRows_;
  int reelHorizontalSpace_ = 0, reelVerticalSpace_ = 0;
  ReelHorizontalType reelHorizontalType_{};
  ReelVerticalType reelVerticalType_{};
  ReelMaskType reelMaskType_{};
  bool arrangeByCol_ = false;
};
