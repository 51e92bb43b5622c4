#pragma once
// A level on the pass's map. Its number stands between what all get there and what the pass adds.

#include "api/bases.h"
#include "features/machine_pass/custom_pass.h"
#include "ui/widgets/pass_side.h"

class PassEntityView : public AbstractMonoController {
 public:
  CustomPassEntity Entity;

  void SetData(std::function<void()> collectNormal, std::function<void()> collectPlus);
  void UpdateView(bool needUpdateGoods);
  // The last level's reward comes once for each time that it was reached since it was collected; 0: it waits for none.
  void SetTimes(int due);
  void CountUp(int due);  // its amount grows to that
  void ControlAlive();    // it has just been reached
  void PlayUnLock();      // the pass is his now

 private:
  PassSide& Free() { return *right->GetOrAdd<PassSide>(); }
  PassSide& Plus() { return *left->GetOrAdd<PassSide>(); }
  bool IsReached() const { return Entity.normalPassState != CustomPassCollectState::NoCollect; }

  Element<Node> left{*this, "left"}, right{*this, "right"}, progressMask{*this, "progressMask"}, isBig{*this, "isBig"},
      plate_{*this, "Level"};
  Element<Text> PassLv{*this, "Level/passNum"};
  std::int64_t single_ = 0;  // of the last level's reward
};
