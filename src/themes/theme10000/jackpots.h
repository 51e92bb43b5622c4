#pragma once
// The five jackpots above the reels, and the dialog of one that was won.

#include "engine/element.h"
#include "protocol/message.h"
#include "slot/machine/jackpot_bar.h"
#include "themes/theme10000/define.h"

namespace Theme10000 {

class UIJPProgress_10000 : public AbstractMonoController {
 public:
  // A bonus game that is pending freezes them: what they show then is what can be won.
  void PlayControlJpAnim(bool play);

 protected:
  void OnInit() override;

 private:
  Elements<Text> textJp{*this, "textJp{}", JP_NUM};
  Elements<Button> buttonUnLock{*this, "buttonUnLock{}", JP_NUM};
  Elements<Node> jpLockMask{*this, "jpLockMask{}", JP_NUM};

  Ref<JackpotBar> bar_;
};

Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win);  // until he has collected it; it begins anew

}  // namespace Theme10000
