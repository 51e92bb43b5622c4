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
  float Darkness() const;
  void GiveWay();

  Ref<Animator> animator;
  Element<Image> mask{*this, "mask"};
  double shownAt_ = 0;     // real time at which the backdrop began to fade in
  double stoodUntil_ = 0;  // real time of the last frame before its panel began to close
  float stood_ = 0;        // its darkness in that frame
};
