#pragma once
// A board of the bonus. Cars stay where they land, and join into blocks; then each block shows what it is worth.

#include "slot/board/cell_board.h"
#include "themes/theme10080/define.h"

namespace Theme10080 {

class CargoBoard : public AbstractMonoController {
 public:
  void Lay(SlotGame& board, Node& frame, int columns);
  void Begin(const Grid& board);  // cars that stand alone
  void Show(const Grid& board);   // and as they have joined, after a return
  Task<> Spin(Grid next);         // its new cars stand alone
  Task<> Join(const Grid& board);
  void Clear();

  Node* At(Cell block) const;
  void Explode(Cell block);
  // What it is worth, and from how many cars: above it, or where it has been.
  void Tell(Cell block, Cell size, std::int64_t coins, int cars = 0);

  Ref<SlotGame> board;
  Ref<Node> frame;

  static void AddLooks();
  static void AddBlocks(SlotGame& board);  // the rows of its table that name them

 private:
  bool Holds(Cell at) const { return held_.at(std::size_t(at.x)).at(std::size_t(at.y)) != 0; }
  static Grid Alone(Grid board);
  Vec3 MiddleOf(Cell block, Cell size) const;

  Ref<CellBoard> cells_;
  Grid held_;
  std::map<Cell, Cell> blocks_;  // their sizes
  std::map<Cell, Ref<Text>> worths_;
};

}  // namespace Theme10080
