#pragma once
// The mine: eight floors, three of which are visible. Each cell is a reel of its own.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/theme10021/luck_mine.h"
#include "slot/board/slot_game.h"
#include "slot/machine/symbol_looks.h"

namespace Theme10021 {

std::vector<SymbolLook> MineLooks();  // pictures of all symbols that can land in a cell

class MineBoard : public AbstractMonoController {
 public:
  void Build();
  void ScrollTo(int floor, float seconds);
  // puts rocks on all cells that don't take part in the next spin
  void ShowOpen(const LuckMine::Mine& mine, bool isLucky);
  Task<> Spin(std::vector<int> cells);
  void ShowTimes(int cell, int times);  // shows the cell's multiplier for a moment
  void Await(int cell);                 // highlights the cell while its reel turns longer
  void Flash(int cell);
  void Explode(int bomb);  // animates a bomb, which hits its whole row; `bomb`: the bomb's cell
  // Lets the extra spin in this cell fly to the counter `to`.
  void FlySpin(int cell, const Node& to);
  // Takes the gold from a floor of the mine, and lets it fly to the counter `to`.
  void Rob(int floor, const Node& to);

  // Called when something has landed in a cell. `lands`: a player's number, 1 to 30, or a value of LuckMine::Lands.
  std::function<void(int cell, int lands)> onLanded;

 private:
  Element<Node> shaft{*this, "Shaft"}, beds{*this, "Beds"}, reels{*this, "MineReels"}, fronts{*this, "Fronts"},
      miner{*this, "Miner"}, topGold{*this, "TopGold"};
  Prototype<Node> pbFloor{*this, "pbFloor"}, pbBed{*this, "pbBed"}, pbFront{*this, "pbFront"};
  Ref<SlotGame> board_;
  std::vector<Ref<Node>> floors_, fronts_;
  std::vector<int> cells_;  // result of the current spin

  void BuildReels();
  bool IsRowEmpty(int cell) const;  // true if nothing has landed in the cell's row
  void Stopped(int cell);
};

}  // namespace Theme10021
