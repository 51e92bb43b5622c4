#pragma once

#include "engine/skeleton.h"
#include "slot/board/cell_board.h"
#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10005/map.h"

class JackpotBar;

namespace Theme10005 {

class UITheme_10005 : public MachineView {
 public:
  Ref<WitchMeter> meter;
  Ref<JackpotBar> jackpots;
  // True if the last spin's orbs (coin symbols) haven't flown into the meter yet. EndTurn then makes them fly.
  bool areOrbsPending = false;
  // Shows above each column how many spins it has left. Returns the columns that have just filled up.
  std::vector<int> ShowColumns(const std::array<Column, kReels>& columns, bool isNew);
  void BeginSpin(const std::array<Column, kReels>& columns);
  // Lights the last open cell of each column that still spins. Returns false if there is no such cell.
  bool LightLast(const CellBoard& cells, const Grid& grid, const std::array<Column, kReels>& columns);
  void HostConjures();

 private:
  bool IsLocked(int column) const;  // true if the bet is too low for the column's jackpot
  Elements<Node> places{*this, "Board{}", kBoards}, closed{*this, "Closed{}", kReels}, full{*this, "Full{}", kReels},
      last{*this, "Last{}", kReels}, locked{*this, "Locked{}", kReels};
  // the figure in each scene; the link bonus has none
  Elements<Skeleton> hosts{*this, "Scene{}/Rim/Host", LinkBoard};
  Elements<Text> spins{*this, "Spins{}", kReels};
  Element<Node> jpNode{*this, "JpNode"}, meterNode{*this, "Meter"};
  Ref<MachineState> base_, free_, bonus_;
  std::vector<Character> hosts_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override { meterNode->SetActive(board == BaseBoard); }
  Task<> BigWinEffect() override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddBonus(Node& on, SlotGame& board);

}  // namespace Theme10005
