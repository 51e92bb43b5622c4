#pragma once
// Presses a dialog's button after some seconds, so that the game goes on even if the player does nothing.

#include "api/auto_spin.h"
#include "api/base_classes.h"
#include "engine/ui.h"

class ButtonAutoClick : public AbstractMonoController, public IButtonAutoClick {
 public:
  ButtonAutoClick();

  float waitTime = 10, waitTimeTostart = 1;  // seconds until the press, and until the countdown becomes visible
  Image::FillMethod fillMethod = Image::FillMethod::Horizontal;
  int fillOri = 0;
  bool needMask = true;
  // The countdown is a shade that covers the button.
  // - maskTarget: the node whose picture the shade copies; none: the button
  // - parent: the shade's parent; none: the button
  Ref<Node> maskTarget, parent;
  Vec3 offsetPos;
  bool needSocialPause = true;  // true: the countdown stops while all players at the table play a game together

  void DestroyMask();  // ends the countdown, and removes the shade

  void OnFrame() override;
  void OnDisable() override;
  void CopyFrom(const Component& other) override;

 private:
  enum class State { Waiting, Counting, Done };
  void Arm();

  Ref<Button> button_;
  Ref<Image> shade_;
  float time_ = 0;
  State state_ = State::Waiting;
  bool isUnscaled_;  // true: counts in real time, because a table-wide game has stopped game time
};
