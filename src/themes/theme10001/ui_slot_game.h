#pragma once
// The machine's nine boards, of which one is shown. It gives them their reels, and lands them on the server's results.

#include "slot/board/slot_game.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

class UISlotGame_10001 : public AbstractMonoController {
 public:
  std::vector<Ref<SlotGame>> SlotGames;  // by SpinBoardType; made from the places "Board0" to "Board8" below it

  void InitUI();  // when the machine's view has been set up
  void ChangeSpinBoard(SpinBoardType type);
  void HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter);
  SlotGame& Slot() const { return *slot_; }  // the one that is shown; also SlotGame::instance
  SpinBoardType Shown() const { return shown_; }

 protected:
  void OnListenEvent() override;

 private:
  void InitSymbolList(SlotGame& board);
  void UpdateReelList(SlotGame& board, int wheelId);
  std::vector<SlotStopSpinCfg> GetStopSpinConfig(E_FEATURE_GAME eState);

  Ref<SlotGame> slot_;
  SpinBoardType shown_ = SpinBoardType::None;
  bool bInitUI = false;
  float DelayStopTime = 0;  // seconds that the reels of this spin wait longer, because something may come together
};

}  // namespace Theme10001
