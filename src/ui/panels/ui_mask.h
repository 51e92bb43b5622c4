#pragma once

#include "engine/animator.h"
#include "engine/element.h"

// The dark backdrop behind a panel.
class UIMask : public Component {
 public:
  void ShowStartAnim();
  void ShowEndAnim() { animator->SetInteger("IntState", 3); }
  void ControlOpactiy(float opacity);  // sets the opacity, and stops a running animation
  void DOFade(float end, float time);

  void OnWake() override;
  void OnLateFrame() override;

 private:
  Ref<Animator> animator;
  Element<Image> mask{*this, "mask"};
};
