#pragma once

#include <vector>

#include "engine/math.h"

// A gradient: colours and opacities at positions from 0 to 1, sorted by position.
struct ColorGradient {
  struct Key {
    float at;
    Color color;  // in `alphas`, only the colour's opacity `a` is used
  };
  std::vector<Key> colors, alphas;  // if `alphas` is empty, the whole gradient is opaque

  static ColorGradient Between(Color from, Color to) { return {{{0, from}, {1, to}}, {{0, from}, {1, to}}}; }
  Color At(float t) const {
    const Color color = colors.empty() ? Color{} : Among(colors, t);
    return color.WithAlpha(alphas.empty() ? 1 : Among(alphas, t).a);
  }

 private:
  static Color Among(const std::vector<Key>& keys, float t) {
    const auto next = std::ranges::find_if(keys, [t](const Key& key) { return key.at >= t; });
    if (next == keys.begin()) return keys.front().color;
    if (next == keys.end()) return keys.back().color;
    const Key& before = *std::prev(next);
    return Lerp(before.color, next->color, (t - before.at) / (next->at - before.at));
  }
};
