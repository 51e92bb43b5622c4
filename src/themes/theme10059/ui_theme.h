#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10059/define.h"
#include "themes/theme10059/drums.h"

namespace Slot2 {
struct TPosition;
}

class JackpotBar;

namespace Theme10059 {

class UITheme_10059 : public MachineView {
 public:
  Drums& TheDrums() const { return *drums; }
  JackpotBar& Jackpots() const { return *jackpots; }
  Task<> BigWinEffect() override;
  Task<> SwellDrums();                        // enlarges the drums that have won the bonus
  Task<> KeepBaseMusic(E_FEATURE_GAME from);  // keeps the base game's music playing in a bonus
  // Lets each winning wild grow over its whole reel, one after the other. On re-entry, without animation.
  Task<> GrowWilds(std::vector<msg::Sub<Slot2::TPosition>> winning, bool isReEnter);
  void Strike(Vec3 place);  // shows lightning at this place
  void Shake();

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> collectNode{*this, "CollectNode"}, jpNode{*this, "JpNode"}, wildStrip{*this, "WildStrip"},
      flights{*this, "BonusFlights"}, lightning{*this, "Lightning"};
  Ref<Drums> drums;
  Ref<JackpotBar> jackpots;
  Ref<MachineState> base, free, bonus, pick;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  Task<> SlideWilds(Cell from);
};

std::int64_t GoldDrumPrize();  // what each golden drum pays in the current free games

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddDrumBonus(Node& on);
MachineState* AddPick(Node& on);

}  // namespace Theme10059
