#pragma once

#include "protocol/Theme1030.msg.h"
#include "rules/theme10030/small_slots.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10030/define.h"

class JackpotBar;

namespace Theme10030 {

void Play(const std::string& sound);

class UITheme_10030 : public MachineView {
 public:
  void ShowMoving(bool (*isIt)(int symbol));  // animates the symbols for which `isIt` is true, until the next spin
  void ShowLamps(int count, bool isNew);
  // Shows what the small slot machines pay at this bet; 0: hides the table.
  void ShowSmallPays(std::int64_t bet);
  Task<> MarkSmallWin(SmallWin win);
  void MarkRapid(int jackpot);  // marks this jackpot above the reels; -1: removes the mark
  void LoadFreeReels();

 private:
  Elements<Node> places{*this, "Board{}", 3}, lamps{*this, "Lamp{}", kLamps},
      smallPays{*this, "SmallPay{}", kSmallPays}, rapidMarks{*this, "RapidMark{}", kJackpots};
  Element<Node> jpNode{*this, "JpNode"}, jpBonus{*this, "JpBonus"}, bank{*this, "Bank"}, bankGrey{*this, "BankGrey"},
      bankTip{*this, "BankTip"}, needle{*this, "Needle"}, preview{*this, "preview"};
  Elements<Text> textSmallPays{*this, "TextSmallPay{}", kSmallPays},
      smallJackpots{*this, "textJp{}", kJackpots, kJackpots};
  Element<Node> smallTable{*this, "SmallTable"};
  Element<Button> bankButton{*this, "BankButton"};
  Ref<MachineState> base, free, slots;
  Ref<JackpotBar> jackpots_;
  Ref<BetLock> lock_;

  void OnInit() override;
  std::vector<Ref<SlotGame>> MakeBoards() override;
  MachineState* StateOf(E_FEATURE_GAME feature) override;
  void OnBoardShown(int board) override;
  void PreviewEffect() override;
  Task<> BigWinEffect() override;
  void Welcome() override { lock_->ShowTip(); }
};

MachineState* AddBaseSpins(Node& on);
MachineState* AddFreeSpins(Node& on);
MachineState* AddSmallSlots(Node& on, SlotGame& board);

}  // namespace Theme10030
