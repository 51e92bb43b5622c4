#pragma once
// Where the elements of a screen stand when nobody has said it.

#include "engine/ui/rule_items.h"

// Places children like a layout file does: from the parent's upper left corner on.
void PutAt(Node& node, float x, float y, float width, float height);

// What has elements of its own to be placed; a button with nothing but its text has not.
bool HasInner(const RuleItem& item);

// Elements that come in the same sets become cards: "lPrice1", "btnBuy1", "lPrice2", "btnBuy2", or
// "sliderWin", "btnWinOn", "sliderLose", "btnLoseOn".
void GroupFamilies(std::vector<RuleItem>& items, Node& frame);

class RuleFlow {
 public:
  static constexpr int kLevels = 7;  // the higher, the smaller is everything
  static constexpr float kPadding = 14;

  explicit RuleFlow(int level, float listMore = 0);  // `listMore`: what lists may take beyond their usual height
  // The frame of a whole screen, or of a part, which may be a mere strip.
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
