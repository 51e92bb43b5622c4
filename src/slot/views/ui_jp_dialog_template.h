#pragma once
// A jackpot's dialog that machines can share. Each machine adds its own effects.

#include "protocol/message.h"
#include "ui/panels/abstract_view.h"

namespace Slot2 {
struct TJpWin;
}

enum class UIJPDialogType { NONE, START, MORE, COLLECT };  // only COLLECT counts up the coins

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
