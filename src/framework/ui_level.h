#pragma once

inline namespace Ostrel {

// The levels of panels. A higher level is drawn over a lower one, if both have a layer of their own in
// UIRootBase::GetTransform. `Effect` is drawn with `EffectUIUp`, and levels without a layer are drawn over all others.
enum class UILevel {
  AlwayBottom = -3,
  Bg,
  AnimationUnderPage,
  Common,
  AnimationOnPage,
  EffectUIDown,
  PopUI,
  EffectUIUp,
  Guide,
  Const,
  System,
  SocialUI,
  SocialEffectUI,
  Toast,
  Forward,
  AlwayTop,
  Effect,
  CanvasPanel = 100
};

}  // namespace Ostrel
