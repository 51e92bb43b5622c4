#pragma once

#include "slot/machine/character.h"
#include "slot/machine/machine_view.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10008/define.h"
#include "themes/theme10008/meters.h"

class JackpotBar;
namespace Slot2 {
struct TJpWin;
}

namespace Theme10008 {

class UITheme_10008 : public MachineView {
 public:
  Ref<JackpotBar> jackpots;
  Meters& TheMeters() const { return *meters; }
  void Dance();  // lets the ape beside the reels dance
  // the bars above and below the reels
  enum class Bars { Both, Top, Bottom };
  void ShakeWhileReelsTurn();  // shakes the board until EndShake
  void EndShake();
  void MoveBars(bool areHidden);  // slides both bars off the screen, or back
  void FadeBars(bool areHidden, float seconds = 0.25F, Bars which = Bars::Both);

 private:
  Elements<Node> places{*this, "Board{}", 3}, hosts{*this, "Scene{}", 3};
  Element<Node> jpNode{*this, "JpNode"}, collectNode{*this, "CollectNode"}, spinButtonMask{*this, "spinButtonMask"};
  Ref<Meters> meters;
  Ref<ScreenShaker> shaker_;
  std::vector<Character> apes;  // one ape for each scene
  Ref<MachineState> base, free, respins, match;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
  void PlayVoice(const char* sound, float after);
  Task<> EndTurn(bool isReEnter) override;
};

Task<> TellJackpot(msg::Sub<Slot2::TJpWin> won);  // shows a jackpot until the player collects it

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on, SlotGame& board);
MachineState* AddRespins(Node& on, SlotGame& board);
MachineState* AddMatch(Node& on);

}  // namespace Theme10008
