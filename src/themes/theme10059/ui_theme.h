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
  Task<> SwellDrums();                    // whose bonus was won
  Task<> Accompany(E_FEATURE_GAME from);  // a bonus has no music of its own, and free games' bell ends the machine's
  // Those that win slide over their whole reels, one after the other; for who comes back they have done so.
  Task<> GrowWilds(std::vector<msg::Sub<Slot2::TPosition>> winning, bool isReEnter);
  void Strike(Vec3 place);  // lightning

 private:
  Elements<Node> places{*this, "Board{}", 2};
  Element<Node> collectNode{*this, "CollectNode"}, jpNode{*this, "JpNode"}, bigPrize{*this, "bigPrize"},
      wildStrip{*this, "WildStrip"}, flights{*this, "BonusFlights"}, lightning{*this, "Lightning"};
  Ref<Drums> drums;
  Ref<JackpotBar> jackpots;
  Ref<MachineState> base, free, bonus, pick;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void BoardShown(int board) override;
  Task<> SlideWilds(Cell from);
};

std::int64_t GoldDrumPrize();  // of the free games that go on

// The states, each in a file of its own.
MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddDrumBonus(Node& on);
MachineState* AddPick(Node& on);

}  // namespace Theme10059
