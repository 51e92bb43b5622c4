#pragma once
// The machine's nine boards, of which one is shown. It gives them their reels, and lands them on the server's results.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

class UISlotGame_10001 : public AbstractMonoController {
 public:
  std::vector<Ref<SlotGame>> SlotGames;  // by SpinBoardType

  void InitUI();  // the machine's view calls it at the end of its own OnInit: the pools of all its parts are known then
  void ChangeSpinBoard(SpinBoardType type);
  void HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter);
  SlotGame& Slot() const { return *slot_; }  // the one that is shown; also SlotGame::instance
  SpinBoardType Shown() const { return shown_; }

 protected:
  void OnListenEvent() override;

 private:
  void ShowBaseReels();
  std::vector<SlotStopSpinCfg> GetStopSpinConfig(E_FEATURE_GAME eState) const;

  Elements<Node> boards{*this, "Board{}", int(std::size(kBoards))};
  Ref<SlotGame> slot_;
  SpinBoardType shown_ = SpinBoardType::None;
};

}  // namespace Theme10001
