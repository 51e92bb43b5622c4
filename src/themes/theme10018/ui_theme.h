#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/reel_windows.h"
#include "slot/machine/tall_wilds.h"
#include "themes/theme10018/define.h"
#include "themes/theme10018/doors.h"

class JackpotBar;

namespace Theme10018 {

class UITheme_10018 : public MachineView {
 public:
  Ref<Doors> doors;
  Ref<JackpotBar> jackpots;

  TallWilds& Wilds() { return *wilds_; }  // reels that tall wilds fill, in the free games of the open doors
  void LowerRows();                       // shrinks the free games' board to the height of the base game's
  Task<> OpenRows(bool isAtOnce);         // lets the free games' board grow to its full height
  void LightReel(int reel, int rule, bool isOn) override;
  // announces a pick game with jars or diamonds; `longer`: more seconds for the picture
  Task<> ShowTreasure(float longer = 0);
  // Moves the boards down, and everything above them up. With distances of 0, everything comes back.
  void Slide(float down, float up, float seconds);
  void ShakePhone();  // lets the phone vibrate, to announce a feature
  Task<> BigWinEffect() override;

 private:
  Elements<Node> places{*this, "Board{}", kBoards};
  Element<Node> jpNode{*this, "jpNode"}, doorsNode{*this, "Doors"}, lid{*this, "Lid"}, wildStrip{*this, "wildStrip"},
      treasure{*this, "treasureBonusEffect"};
  Elements<Node> rims{*this, "Scene{}/Rim", kBoards};
  Element<Skeleton> host{*this, "Scene0/Host"}, wildHost{*this, "Scene2/Host"};
  Ref<MachineState> base, free, wildGame, jars, diamonds;
  std::optional<TallWilds> wilds_;
  std::optional<ReelWindows> windows_;
  std::optional<Character> host_;
  using Homes = std::vector<std::pair<Ref<Node>, Vec2>>;
  Homes boardsHomes_, aboveHomes_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void Welcome() override;
  Task<> EndTurn(bool isReEnter) override;
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddWildGames(Node& on);
MachineState* AddJars(Node& on);
MachineState* AddDiamonds(Node& on);

void Play(const std::string& sound);

}  // namespace Theme10018
