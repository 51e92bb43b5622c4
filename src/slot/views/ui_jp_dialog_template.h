#pragma once
// A jackpot was won: a dialog that a machine only has to bring effects for. It takes them by the jackpot's id from the
// machine's own bundle, and collects by itself when the player does nothing.

#include "protocol/message.h"
#include "ui/panels/abstract_view.h"

namespace Slot2 {
struct TJpWin;
}

enum class UIJPDialogType { NONE, START, MORE, COLLECT };  // only the last counts the coins up

struct UIJPDialog_Template1Data : UIPanelData {
  UIJPDialogType type = UIJPDialogType::START;
  msg::Sub<Slot2::TJpWin> extraMsg;
  UICloseBack closeBack;
};

class JackpotEffect;
class SlotCollectScore;

class UIJPDialog_Template1 : public AbstractView {
 protected:
  virtual int GetJPType();
  virtual void LoadUI();
  virtual void OpenUI();
  virtual void OnClickCollect();

  void OnInit() override;
  void OnOpen() override { OpenUI(); }

 private:
  void Leave();

  Ref<JackpotEffect> effect_;
  Ref<SlotCollectScore> score_;
};
