#pragma once

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10028/frames.h"

class JackpotBar;

namespace Theme10028 {

// The framed cells that the server saves for each bet.
struct BetFrames {
  int spins = 0;  // number of spins with these frames; after `kSpinsToWild` spins, the framed cells turn wild
  std::vector<Cell> cells;
};
BetFrames FramesAt(const ISlotGameModel& slot, std::int64_t bet);
std::vector<Cell> CellsOf(const std::vector<msg::Sub<Slot2::TPosition>>& list);

class UITheme_10028 : public MachineView {
 public:
  Ref<Frames> frames;
  Ref<JackpotBar> jackpots;

  // Frames mark cells that will turn wild. Each bet has its own frames. `pops`: new frames appear with an animation.
  void ShowFrames(std::int64_t bet, bool pops);
  void ShowSpinCount(int spins);
  // Draws each turkey, a symbol of up to four cells, as one picture.
  void ShowTurkeys();
  void RemoveTurkeys(int board);
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", LowerCells + 1};
  Elements<Node> lamps{*this, "Lamp{}", kSpinsToWild};
  Element<Node> jpNode{*this, "JpNode"};
  Ref<MachineState> base, free, respin;
  std::map<int, StickyCells> turkeys_;  // pictures of the tall turkey symbols, by board

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddRespin(MachineView& view);  // the view's boards must exist already

inline const Transition kBoardTransition = {.effect = "Effect_Theme10028_zhuanchang",
                                            .sound = "th10028_freegame_transition",
                                            .coverTime = 1.8F,
                                            .exitTime = 1.9F};

}  // namespace Theme10028
