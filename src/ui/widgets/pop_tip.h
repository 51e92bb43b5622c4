#pragma once

#include "engine/tween.h"
#include "engine/ui.h"

// Shows a tip for some seconds. The tip grows when it appears, and shrinks when it disappears.
inline Tween* PopTip(Node& tip, float seconds) {
  constexpr float kGrowTime = 0.5F;
  tip.SetActive(true);
  tip.scale = {0, 0, 1};
  return Sequence(tip)
      ->Append(ScaleTo(tip, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(seconds)
      ->Append(ScaleTo(tip, 0, kGrowTime)->SetEase(Ease::InBack))
      ->OnComplete([&tip] { tip.SetActive(false); });
}
