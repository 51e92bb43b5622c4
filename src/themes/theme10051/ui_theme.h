#pragma once

#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10051/define.h"
#include "themes/theme10051/frogs.h"
#include "themes/theme10051/treats.h"

namespace Theme10051 {

class UITheme_10051 : public MachineView {
 public:
  Ref<Frogs> frogs;
  Ref<Treats> treats;
  Ref<Jackpots> jackpots;
  Ref<SmallWheel> smallWheel;

  // Lets the contents of the bubbles fly to frogs and jackpots. Returns the indices of these frogs and jackpots.
  Task<std::vector<int>> FlyTreats();
  Task<> Feed(Fed fed);                 // calls `FlyTreats`, then updates the frogs that have eaten
  FrogChoir::Frogs AllSingers() const;  // returns all frogs that take part in the current free games
  // Returns the frogs that sing now. A frog that was just won doesn't sing yet.
  FrogChoir::Frogs Singers() const;
  void ShowSinging(FrogChoir::Frogs singers, bool isAtOnce);
  // Shows a dialog with the frogs whose features are active. `pays`: as in FeatureDialog.
  Task<> ShowSingers(FeatureDialog::Kind kind, int spins, std::function<Task<>()> pays = {});
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> jpNode{*this, "jpNode"}, frogsNode{*this, "Frogs"}, flights{*this, "Flights"},
      wheelNode{*this, "SmallWheel"}, prepareRoot{*this, "prepareRoot"}, bigWinEffect{*this, "bigWinEffect"};
  Ref<MachineState> base, free, wheel;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddWheelGame(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10051
