#pragma once
// The five jackpots above the reels, and the dialog of one that was won.

#include "app/panels/abstract_view.h"
#include "slot/systems/jackpot_score.h"
#include "themes/theme10000/define.h"

namespace Theme10000 {

class UIJPProgress_10000 : public AbstractMonoController {
 public:
  // A bonus game that is pending freezes them: what they show then is what can be won.
  void PlayControlJpAnim(bool play);

 protected:
  void OnInit() override;
  void OnListenEvent() override;

 private:
  Elements<Text> textJp{*this, "textJp{}", JP_NUM};
  Elements<Image> buttonUnLock{*this, "buttonUnLock{}", JP_NUM};
  Elements<Node> jpLockMask{*this, "jpLockMask{}", JP_NUM};

  void DealBetChange(std::int64_t bet, std::int64_t maxBet);
  void StartScoreAnimation();

  std::vector<Ref<SlotJPScoreChange>> jpList_;
  std::vector<bool> isLocked_;
  int indentLevel_ = 0;
};

struct UIJpDialog_10000Data : UIPanelData {
  int jpId = 0;
  std::function<void()> closeBack;
  std::int64_t win = 0;
};
void OpenJpDialog(UIJpDialog_10000Data data);

}  // namespace Theme10000
