#pragma once
// Presses its button by itself after a while, so that a dialog collects also when the player does nothing. Meanwhile a
// shade fills the button from left to right.

#include "api/auto_spin.h"
#include "api/bases.h"
#include "engine/ui.h"

class ButtonAutoClick : public AbstractMonoController, public IButtonAutoClick {
 public:
  ButtonAutoClick();

  float waitTime = 10, waitTimeTostart = 1;  // seconds until the press, and until the shade shows
  Image::FillMethod fillMethod = Image::FillMethod::Horizontal;
  int fillOri = 0;
  bool needMask = true;
  Ref<Node> maskTarget, parent;  // whose look the shade has, and where it lies; without them the button
  Vec3 offsetPos;
  bool needSocialPause = true;  // a table-wide game stops the countdown

  void DestroyMask();  // ends the countdown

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
  bool isUnscaled_;  // made amid a table-wide game, which stops the game's time
};
