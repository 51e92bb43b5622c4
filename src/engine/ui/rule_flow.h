#pragma once
// Finds positions for the elements of a screen that has no layout file.

#include "engine/ui/rule_items.h"

// Places a node. `x` and `y` are the distances of its upper left corner from the parent's.
void PutAt(Node& node, float x, float y, float width, float height);

// True if the item contains other elements. The text of a button doesn't count, since it has no position of its own.
bool HasInner(const RuleItem& item);

// Puts elements with related names into a card: "lPrice1" and "btnBuy1" into one, "lPrice2" and "btnBuy2" into the
// next.
void GroupFamilies(std::vector<RuleItem>& items, Node& frame);

class RuleFlow {
 public:
  // number of sizes for the elements; level 0 has the largest ones
  static constexpr int kLevels = 7;
  static constexpr float kPadding = 14;

  // `level`: how small the elements are, from 0 to kLevels - 1; `listMore`: extra height for scrolling lists
  explicit RuleFlow(int level, float listMore = 0);
  // What is being arranged: a whole screen, or a part of one, such as a row.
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
