#pragma once
// Positions for the elements of a screen without a layout file.

#include "engine/ui/rule_items.h"

// Places a node like a layout file does: `x` and `y` are from the parent's upper left corner.
void PutAt(Node& node, float x, float y, float width, float height);

// True if the item has elements of its own to be placed. A button's text doesn't count.
bool HasInner(const RuleItem& item);

// Puts elements into cards that belong together by name: "lPrice1" and "btnBuy1", "lPrice2" and "btnBuy2", or
// "sliderWin" and "btnWinOn", "sliderLose" and "btnLoseOn".
void GroupFamilies(std::vector<RuleItem>& items, Node& frame);

class RuleFlow {
 public:
  static constexpr int kLevels = 7;  // a higher level makes everything smaller
  static constexpr float kPadding = 14;

  explicit RuleFlow(int level, float listMore = 0);  // `listMore`: extra height for lists
  // A whole screen, or a part of one, which may be a single row.
  enum class Frame { Screen, Part };
  float Height(const std::vector<RuleItem>& items, float width, Frame frame) const;
  void Place(std::vector<RuleItem>& items, float left, float top, float width, Frame frame) const;

 private:
  struct Density;
  struct Cells {
    float width, height;
    int columns;
  };
  using Items = std::vector<const RuleItem*>;
  float Run(const std::vector<RuleItem>& items, float left, float top, float width, Frame frame, bool place) const;
  float Grid(RuleItem::Role role, const Items& items, float left, float top, float width, bool place) const;
  float Blocks(const Items& items, int columns, float left, float top, float width, bool place) const;
  bool Strip(const std::vector<RuleItem>& items, float left, float top, float width, float& bottom, bool place) const;
  Cells CellsFor(RuleItem::Role role, int count, float width) const;

  const Density& d_;
  const float listMore_;
};
