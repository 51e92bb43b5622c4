#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10070/define.h"

namespace Theme10070 {

class UITheme_10070 : public MachineView {
 private:
  Elements<Node> places{*this, "Board{}", 3};
  Element<Node> cover{*this, "Cover"}, camp{*this, "Camp"};
  Ref<MachineState> base, free;
  bool hasPlayed_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> EndTurn(bool isReEnter) override;
  void Welcome() override { GoBack(); }  // a player without free games leaves at once, as there is nothing else to play
  void GoBack();
};

MachineState* AddFreeGames(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10070
