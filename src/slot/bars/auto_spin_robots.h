#pragma once
// Ways into automatic play and out of it: two robots, of which one sleeps, waits or sets off and the other counts the
// spins that are left, or two plain buttons.

#include "api/bases.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/skeleton.h"

class UIThemeAutoSpinEntry : public AbstractMonoController {
 public:
  enum class RobotAnimState { Sleep, Idle, Start, Auto, Back };
  void ChangeAutoSpinState(RobotAnimState state, bool isLoop);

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

// Opens the player's rules for automatic play; while it runs, also its end. For machines that place it themselves.
class UIThemeAutoSpinEnter : public AbstractMonoController {
 protected:
  void OnListenButton() override;
  void OnListenEvent() override;

 private:
  Element<Button> BtnAutoSpin{*this, "BtnAutoSpin"}, BtnStop{*this, "BtnStop"};
};
