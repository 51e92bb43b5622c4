#pragma once
// A row of lights, one for each bonus that was won from a certain bet on. The last one makes it a super bonus, and then
// they begin anew. The screen has "Credit0" and so on, "SuperLock", "SuperButton" and perhaps "SuperTip".

#include "engine/element.h"
#include "slot/machine/bet_lock.h"

class SuperMeter : public AbstractMonoController {
 public:
  // `tip`: how it sounds, comes and goes; its nodes are found here.
  SuperMeter(int lights, std::function<int()> lit, BetLock::Parts tip)
      : lights(*this, "Credit{}", lights), lit_(std::move(lit)), tip_(std::move(tip)) {}
  void Show();  // as the server says; a new light catches the eye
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
