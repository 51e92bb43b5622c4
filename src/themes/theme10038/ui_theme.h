#pragma once

#include "slot/machine/machine_view.h"
#include "themes/theme10019/houses.h"
#include "themes/theme10038/beavers.h"
#include "themes/theme10038/define.h"
#include "themes/theme10038/rooms.h"

class JackpotBar;

namespace Theme10038 {

class UITheme_10038 : public MachineView {
 public:
  Ref<Beavers> beavers;
  Ref<Rooms> rooms;
  Ref<Blower> blower;
  Ref<JackpotBar> jackpots;
  HouseBoard& Houses() const { return *houses_[std::size_t(Shown())]; }
  HouseBoard& HousesOn(int board) const { return *houses_[std::size_t(board)]; }
  // Shows or hides the mansion and the beavers above the reels.
  void ShowRoom(bool isShown);
  float Foot() const;   // height at which the bear stands
  Task<> Celebrate();   // celebrates a large prize now, instead of at the turn's end
  Task<> DropHammer();  // a hammer falls onto the reels, and the screen shakes
  Task<> DriveUp();     // moves the board with four rows up, until its fourth row is visible
  // Plays the sounds of the hats and houses that have landed on this reel. A reel can have both.
  void PlayLanding(int reel) const;
  // While `waiting` runs, the player can shorten the wait with STOP.
  Task<> AllowSkip(Task<> waiting);
  void Stopped() const {
    if (maySkip_) MachineState::SkipStep();
  }

  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", kBoards}, rims{*this, "Rim{}", kBoards};
  Element<Node> jpNode{*this, "jpNode"}, above{*this, "Above"}, mansion{*this, "Mansion"}, blowerNode{*this, "Blower"},
      wind{*this, "Wind"}, bigPrize{*this, "bigPrize"};
  Ref<MachineState> base, free;
  std::array<Ref<HouseBoard>, kBoards> houses_;
  bool hasCelebrated_ = false, maySkip_ = false;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void Welcome() override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10038
