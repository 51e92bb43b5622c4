#pragma once

#include "engine/animator.h"
#include "engine/element.h"

// The dark backdrop behind a panel, which makes it and takes it along when it goes. Its template may bring an animator
// with motions for "IntState" 1 and 3, and the picture "mask"; what it lacks is made here.
class UIMask : public Component {
 public:
  void ShowStartAnim();
  void ShowEndAnim() { animator->SetInteger("IntState", 3); }
  void ControlOpactiy(float opacity);  // stays like that: no motion changes it any more
  void DOFade(float end, float time);

  void OnWake() override;
  void OnLateFrame() override;

 private:
  Ref<Animator> animator;
  Element<Image> mask{*this, "mask"};
};
