#pragma once
// Lays out a board's reels in groups, such as columns of single cells. Every change of a setting updates the layout.

#include "api/base_classes.h"
#include "slot/board/slot_game.h"

class SlotSort : public AbstractMonoController {
 public:
  enum class ReelHorizontalType { ALIGN_LEFT, ALIGN_CENTER, ALIGN_RIGHT };
  enum class ReelVerticalType { UP_TO_DOWN, DOWN_TO_UP };
  enum class ReelMaskType { BY_REEL, BY_REEL_CELL };

  Ref<SlotGame> slotGame;               // default: the board on the same node
  std::vector<Ref<Node>> reelsParents;  // parent nodes of the reels; each hides what is outside its own area
  // number of reels in each group
  std::vector<int> reelEveryCellCount;

  void SetReelCount(int value);      // changes the number of reels, and puts all reels into one group
  void SetReelCellCount(int value);  // puts the reels into groups of this size; the last group may be smaller
  // Sets the number of reels in a group. The first group gets or loses the difference.
  void SetReelEveryCellCount(int index, int count);
  // Moves one reel from the first group into a new group. In this class, "Cell" means a group of reels.
  void AddCell();
  void ReduceCell();  // removes the last group, and moves its reels into the first one

  void SetRowCount(int value);
  void SetAddBelowCount(int value);
  void SetAddTopCount(int value);
  void SetSymbolSize(int value);
  void SetSymbolSpacingX(int value);
  void SetSymbolScaleX(int percent);
  void SetSymbolScaleY(int percent);

  // Distances between reels or groups, from centre to centre.
  void SetReelHorizontalSpace(int value) { Change(reelHorizontalSpace_, value); }
  void SetReelVerticalSpace(int value) { Change(reelVerticalSpace_, value); }
  void SetReelHorizontalType(ReelHorizontalType value) { Change(reelHorizontalType_, value); }
  void SetReelVerticalType(ReelVerticalType value) { Change(reelVerticalType_, value); }
  void SetReelMaskType(ReelMaskType value) { Change(reelMaskType_, value); }
  void SetArrangeByCol(bool value) { Change(arrangeByCol_, value); }  // true: groups are columns, not rows
  // Moves the windows `from` to `to`. A window is the parent node of reels, and hides the symbols outside its area.
  void SetReelParentOffset(int from, int to, Vec2 offset);
  // Shows only the lowest `rows` rows of a window; 0: all rows.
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
  float Closed(std::size_t window) const;  // height of the rows that are hidden at the top of this window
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
