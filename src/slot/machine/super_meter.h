#pragma once
// A row of lights. Each bonus lights one, if the bet is high enough. The last light brings a super bonus.

#include "engine/element.h"
#include "slot/machine/bet_lock.h"

class SuperMeter : public AbstractMonoController {
 public:
  // `lit`: returns the number of lights that are on. `tip`: sounds and times of the tip that explains the lights.
  SuperMeter(int lights, std::function<int()> lit, BetLock::Parts tip)
      : lights(*this, "Credit{}", lights), lit_(std::move(lit)), tip_(std::move(tip)) {}
  void Show();  // updates the lights, and animates a new one
  void Explain() { gate_->ShowTip(); }
  bool IsLocked() const { return gate_->IsLocked(); }

 protected:
  void OnInit() override;
  void OnListenEvent() override;

 private:
  Elements<Node> lights;
  Element<Node> lock{*this, "SuperLock"};
  Element<Button> button{*this, "SuperButton"};

  std::function<int()> lit_;
  BetLock::Parts tip_;
  std::optional<int> shown_;
  Ref<BetLock> gate_;
};
