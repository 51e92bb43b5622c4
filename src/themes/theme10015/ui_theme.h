#pragma once

#include "slot/board/cell_board.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10015/frames.h"
#include "ui/delay_manager.h"

class JackpotBar;

namespace Theme10015 {

class UITheme_10015 : public MachineView {
 public:
  Ref<Frames> frames;
  Ref<JackpotBar> jackpots;
  std::array<Ref<CellBoard>, kBoards> small;

  std::vector<int> Open() const;  // numbers of the small boards that have won respins, by the server's last reply
  // Returns how many cannon shots have hit each small board at this bet. Enough shots start the board's respins.
  Frames::Shots ShotsAt(std::int64_t bet) const;
  void SpinSmallBoards();  // spins the small boards together with the reels; they land after the reply
  void LandSmallBoards(bool isAtOnce);
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 1 + kBoards};
  Element<Node> spinButtonMask{*this, "spinButtonMask"}, jpNode{*this, "JpNode"}, tips{*this, "Tips"},
      respinScene{*this, "RespinScene"}, preview{*this, "preview"}, bigPrize{*this, "bigPrize"};
  Elements<Node> shells{*this, "Shell{}", 8};
  Ref<MachineState> base, respin;
  bool hasReply_ = true;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
  Task<> Rain();
  Grid SmallBoard(int board) const;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddRespin(Node& on);

inline void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10015_" + sound); }

}  // namespace Theme10015
