#pragma once
// A level on the map of the pass: its number, with the free rewards on the right and the plus rewards on the left.

#include "api/base_classes.h"
#include "features/machine_pass/custom_pass.h"
#include "ui/widgets/pass_side.h"

class PassEntityView : public AbstractMonoController {
 public:
  CustomPassEntity Entity;

  void SetData(std::function<void()> collectNormal, std::function<void()> collectPlus);
  void UpdateView(bool needUpdateGoods);
  // Shows the coins of the last level's reward. `due`: how often the player can collect this reward now.
  void SetTimes(int due);
  // counts the shown coins up, from those of one reward to those of `due` rewards
  void CountUp(int due);
  void ControlAlive();  // animates a level that the player has just reached
  void PlayUnLock();    // animates the unlocking of the plus rewards after the purchase

 private:
  PassSide& Free() { return *right->GetOrAdd<PassSide>(); }
  PassSide& Plus() { return *left->GetOrAdd<PassSide>(); }
  bool IsReached() const { return Entity.normalPassState != CustomPassCollectState::NoCollect; }

  Element<Node> left{*this, "left"}, right{*this, "right"}, progressMask{*this, "progressMask"}, isBig{*this, "isBig"},
      plate_{*this, "Level"};
  Element<Text> PassLv{*this, "Level/passNum"};
  // Coins that the last level's reward pays each time. The player can win this reward several times.
  std::int64_t single_ = 0;
};
