#pragma once

inline namespace Ostrel {

// The levels of panels. A higher level is drawn over a lower one.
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
