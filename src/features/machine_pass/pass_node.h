#pragma once
// A level on the pass's map: its number, with free rewards on one side and plus rewards on the other.

#include "api/base_classes.h"
#include "features/machine_pass/custom_pass.h"
#include "ui/widgets/pass_side.h"

class PassEntityView : public AbstractMonoController {
 public:
  CustomPassEntity Entity;

  void SetData(std::function<void()> collectNormal, std::function<void()> collectPlus);
  void UpdateView(bool needUpdateGoods);
  // Sets how many times the last level's reward is due; 0: none.
  void SetTimes(int due);
  void CountUp(int due);  // counts the amount up to the total
  void ControlAlive();    // animates a level that was just reached
  void PlayUnLock();      // animates the purchase of the pass

 private:
  PassSide& Free() { return *right->GetOrAdd<PassSide>(); }
  PassSide& Plus() { return *left->GetOrAdd<PassSide>(); }
  bool IsReached() const { return Entity.normalPassState != CustomPassCollectState::NoCollect; }

  Element<Node> left{*this, "left"}, right{*this, "right"}, progressMask{*this, "progressMask"}, isBig{*this, "isBig"},
      plate_{*this, "Level"};
  Element<Text> PassLv{*this, "Level/passNum"};
  std::int64_t single_ = 0;  // amount that the last level's reward brings each time
};
