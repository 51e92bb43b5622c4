#pragma once

inline namespace Ostrel {

// The levels on which panels stand; a higher one is drawn over a lower one.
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
