#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10019/define.h"
#include "themes/theme10019/houses.h"
#include "themes/theme10019/wolf.h"

namespace Slot2 {
struct TCbResult;
}

namespace Theme10019 {

class Wheels;

// A symbol on the reels, which can be shown in grey.
class WolfSymbol : public AbstractSlotSymbol {
 public:
  void Dull(bool isDull);

 private:
  void OnShow(int value, SymbolType type) override;
};

class UITheme_10019 : public MachineView {
 public:
  Ref<Wolf> wolf;
  Ref<Blower> blower;
  Ref<Wheels> wheels;
  HouseBoard& Houses() const { return *houses_[std::size_t(Shown())]; }
  HouseBoard& HousesOn(int board) const { return *houses_[std::size_t(board)]; }
  void ShowRoom(bool isShown);     // fades the wheels and everything around them in or out
  void DullSymbols(bool areDull);  // shows all symbols but the hats in grey, also those that roll by
  bool AreSymbolsDull() const { return areSymbolsDull_; }
  // `isShown` is false while the wolf stands in the jackpots' place.
  void ShowJackpots(bool isShown);

  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", kBoards}, rims{*this, "Rim{}", kBoards};
  Element<Node> jpNode{*this, "jpNode"}, room{*this, "Room"}, blowerNode{*this, "Blower"}, wind{*this, "Wind"},
      bigPrize{*this, "bigPrize"}, seatBoard{*this, "SeatBoard"};
  Ref<MachineState> base, free, bonus;
  std::array<Ref<HouseBoard>, kBoards> houses_;
  bool areSymbolsDull_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void LightReel(int reel, int rule, bool isOn) override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddWheelBonus(Node& on);

// Shows the table-wide game. Returns false if the player has closed a replay.
Task<bool> ShowWolfGame(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
void CloseWolfGame();

void Play(const std::string& sound);

}  // namespace Theme10019
