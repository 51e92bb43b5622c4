#pragma once

#include "slot/board/sticky_cells.h"
#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/reel_windows.h"
#include "themes/theme10004/map.h"
#include "themes/theme10004/purse.h"

class JackpotBar;

namespace Theme10004 {

// A symbol that can turn dark, so that coins or new wilds stand out.
class DimmedSymbol : public AbstractSlotSymbol {
 public:
  static inline bool areDark = false;
  void OnShow(int value, SymbolType type) override;
};

class UITheme_10004 : public MachineView {
 public:
  Ref<Purse> purse;
  Ref<TigerMeter> meter;
  Ref<JackpotBar> jackpots;

  // Shows or removes the princess, a tall symbol on the first reel that pays all coins on the board.
  void ShowPrincess(bool isThere);
  void HideHost();  // hides the figure beside the reels, which returns when the princess leaves
  void Dim(bool isDark, bool isFramed = false) {
    shade->SetActive(isDark);
    wildsFrame->SetActive(isFramed);
  }
  StickyCells& FreeWilds() { return *freeWilds_; }          // wilds added in this free spin
  StickyCells& Wilds(int board) { return *wilds_[board]; }  // wilds on one of the three boards of a castle's free games
  Character& Host() { return *host_; }

 private:
  Elements<Node> places{*this, "Board{}", kAllBoards};
  // The figures beside the reels, one in each scene. The scene of the princess's free games has none.
  Elements<Skeleton> hosts{*this, "Scene{}/Rim/Host", PrincessBoard};
  Element<Node> jpNode{*this, "JpNode"}, bag{*this, "Purse"}, meterNode{*this, "Meter"}, shade{*this, "shade"},
      spinButtonMask{*this, "spinButtonMask"}, wildsFrame{*this, "WildsFrame"}, lid{*this, "lid"};
  Ref<MachineState> base_, free_, map_, bonus_;
  std::optional<Character> host_;
  std::optional<StickyCells> princess_[kAllBoards];
  std::optional<StickyCells> freeWilds_, wilds_[kBoards];
  std::optional<ReelWindows> windows_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  void ReturnHost();
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddMapGames(Node& on);
MachineState* AddBonus(Node& on);
void CloseWheel();  // call it while a transition covers the wheel

}  // namespace Theme10004
