#pragma once
// A board of the bonus. Train cars stay where they land, and join into blocks. In the end each block shows its value.

#include "slot/board/cell_board.h"
#include "themes/theme10080/define.h"

namespace Theme10080 {

class CargoBoard : public AbstractMonoController {
 public:
  void Lay(SlotGame& board, Node& frame, int columns);
  void Begin(const Grid& board);  // shows the first board, on which all cars are separate
  void Show(const Grid& board);   // shows a board after re-entry, with adjacent cars joined
  Task<> Spin(Grid next);         // lands the next board; its new cars stay separate until `JoinCars`
  Task<> JoinCars(const Grid& board);
  void Clear();

  Node* At(Cell block) const;
  void Explode(Cell block);
  void Burst(Cell block);  // the block shakes for a while, and then explodes
  // Shows a block's win. `cars`: number of train cars that brought this win; 0: shows no number.
  void ShowWorth(Cell block, Cell size, std::int64_t coins, int cars = 0);

  Ref<SlotGame> board;
  Ref<Node> frame;

  static void AddLooks();
  static void AddBlocks(SlotGame& board);  // adds a symbol for each size of block

 private:
  bool IsHeld(Cell at) const { return held_.at(std::size_t(at.x)).at(std::size_t(at.y)) != 0; }
  static Grid Separated(Grid board);
  Vec3 MiddleOf(Cell block, Cell size) const;

  Ref<CellBoard> cells_;
  Grid held_;
  std::map<Cell, Cell> blocks_;  // sizes of the blocks, by their upper left cell
  std::map<Cell, Ref<Text>> worths_;
};

}  // namespace Theme10080
