#pragma once
// Counts a number up or down on the screen, such as an amount of coins. Only whole numbers are shown.
//
//   DecimalPlugin::To([this] { return shown_; }, [this](DecimalPlugin::Decimal coins) { Show(coins); }, coins, 1.5F);

#include <functional>

#include "base/numbers.h"
#include "engine/tween.h"

struct DecimalPlugin {
  using Decimal = __int128;
  static Tween* To(std::function<Decimal()> getter, const std::function<void(Decimal)>& setter, Decimal to,
                   float duration) {
    return TweenTo([getter = std::move(getter)] { return double(getter()); },
                   [setter](double value) { setter(Decimal(RoundEven(value))); }, double(to), duration);
  }
};
