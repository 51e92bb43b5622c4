#pragma once
// The cells of the luck game's mine: eight floors, one above the other, of which he sees the three that are open. Each
// cell is a reel of its own.

#include "api/bases.h"
#include "engine/element.h"
#include "rules/theme10021/luck_mine.h"
#include "slot/board/slot_game.h"
#include "slot/machine/symbol_looks.h"

namespace Theme10021 {

std::vector<SymbolLook> MineLooks();  // of what comes to the cells

class MineBoard : public AbstractMonoController {
 public:
  void Build();
  void ScrollTo(int floor, float seconds);
  void ShowOpen(const LuckMine::Mine& mine, bool isLucky);  // where the next spin may go; the others are behind rocks
  Task<> Spin(std::vector<int> cells);
  void ShowTimes(int cell, int times);  // what it pays, for a while
  void Await(int cell);                 // all eyes are on it until it stops
  void Flash(int cell);
  void Explode(int bomb);  // the bomb in that cell hits its whole floor
  // What they have brought flies there: a cell's spin, a floor's heap of gold; the highest one's is that on top.
  void FlySpin(int cell, const Node& to);
  void Rob(int floor, const Node& to);

  std::function<void(int cell, int lands)> onLanded;  // on something

 private:
  Element<Node> shaft{*this, "Shaft"}, beds{*this, "Beds"}, reels{*this, "MineReels"}, fronts{*this, "Fronts"},
      miner{*this, "Miner"}, topGold{*this, "TopGold"};
  Prototype<Node> pbFloor{*this, "pbFloor"}, pbBed{*this, "pbBed"}, pbFront{*this, "pbFront"};
  Ref<SlotGame> board_;
  std::vector<Ref<Node>> floors_, fronts_;
  std::vector<int> cells_;  // of the present spin

  void BuildReels();
  bool IsRowEmpty(int cell) const;  // nothing has landed beside it either
  void Stopped(int cell);
};

}  // namespace Theme10021
