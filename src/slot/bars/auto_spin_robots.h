#pragma once
// Buttons that start and stop automatic play: either two robots, of which the second one shows the remaining spins, or
// two plain buttons.

#include "api/base_classes.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/skeleton.h"

class UIThemeAutoSpinEntry : public AbstractMonoController {
 public:
  enum class RobotAnimState { Sleep, Idle, Start, Auto, Back };
  void ChangeAutoSpinState(RobotAnimState state, bool isLoop);

 protected:
  void OnInit() override;

 private:
  Element<Skeleton> robot{*this, "robot"};
  Element<Animator> animator{*this};
};

class UIThemeAutoSpinStop : public AbstractMonoController {
 public:
  enum class RobotAnimState { Start, Loop, End };
  void ChangeAutoSpinState(RobotAnimState state, bool isLoop);
  void ControlTimesState(bool bUnLimit);
  void ChangeLeftTime(int iTimes);

 protected:
  void OnListenEvent() override;

 private:
  Element<Skeleton> robot{*this, "robot"};
  Element<Animator> animator{*this};
  Element<Node> spUnLimit{*this, "spUnLimit"};
  Element<Text> lLeftTime{*this, "lLeftTime"};
};

// Two buttons: one opens the settings of automatic play, the other one stops it.
class UIThemeAutoSpinEnter : public AbstractMonoController {
 protected:
  void OnListenButton() override;
  void OnListenEvent() override;

 private:
  Element<Button> BtnAutoSpin{*this, "BtnAutoSpin"}, BtnStop{*this, "BtnStop"};
};
