#pragma once
// Groups of equal symbols that light up, burst and vanish.

#include "engine/node.h"
#include "protocol/Theme1029.msg.h"
#include "rules/cells.h"

namespace Theme10029 {

struct Removal {
  std::vector<std::vector<Cell>> groups;
  std::vector<int> symbols;  // symbol of each group
  std::set<Cell> All() const;
};
Removal RemovalIn(const Slot2::TChristmasFreeGame& game, int step);

// Draws the effects for groups of winning symbols that vanish. `layer` must have the same middle as the board.
class RemovalShow {
 public:
  RemovalShow(Node& layer, Cell board, float cell) : layer_(&layer), board_(board), cell_(cell) {}
  void Dim(const Removal& removal);  // darkens all symbols that don't vanish
  void Outline(const Removal& removal);
  void Light(const Removal& removal);
  // Lets the symbols of this group burst, and removes the group's outline.
  void Burst(const Removal& removal, std::size_t group);
  void Clear();
  Vec2 PlaceOf(Cell at) const { return At({2 * at.x + 1, 2 * at.y + 1}); }

 private:
  Vec2 At(Cell half) const;  // position of a point that is given in half cells
  Node& Mark(std::size_t group, const char* sprite, Vec2 place, Vec2 size);

  Ref<Node> layer_;
  Cell board_;
  float cell_;
  std::vector<std::vector<Ref<Node>>> marks_;  // for each group, the marks around its cells
  std::vector<Ref<Node>> shades_;
};

}  // namespace Theme10029
