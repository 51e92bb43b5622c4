#include "slot/views/pop_motion.h"

#include "engine/tween.h"

namespace {

constexpr float kPopInTime = 0.45F;  // seconds in which a dialog appears
// The animator's "IntState" has this many values that close the dialog.
constexpr int kClosingStates = 10;

using Keys = std::vector<AnimationClip::Key>;
using What = AnimationClip::What;

constexpr Vec3 Same(float value) { return {value, value, 1}; }

AnimationClip Clip(std::string name, float length, Keys scale, Keys opacity) {
  return {.name = std::move(name),
          .length = length,
          .tracks = {{What::Scale, std::move(scale), {}}, {What::Opacity, std::move(opacity), {}}}};
}

AssetRef<AnimatorController> PopMotion(int firstClosing) {
  auto motion = std::make_shared<AnimatorController>();
  motion->clips = {
      Clip("in", kPopInTime,
           {{0, Same(0.7F)}, {kPopInTime * 0.5F, Same(1.06F)}, {kPopInTime * 0.8F, Same(0.98F)}, {kPopInTime, Same(1)}},
           {{0, {0, 0, 0}}, {kPopInTime * 0.4F, {1, 0, 0}}}),
      Clip("out", kPopOutTime, {{0, Same(1)}, {kPopOutTime * 0.35F, Same(1.08F)}, {kPopOutTime, Same(0.2F)}},
           {{kPopOutTime * 0.6F, {1, 0, 0}}, {kPopOutTime, {0, 0, 0}}})};
  motion->start = "in";
  for (int i = 0; i < kClosingStates; ++i) motion->rules.push_back({"IntState", float(firstClosing + i), "out", {}});
  return motion;
}

}  // namespace

void GivePopMotion(Animator& root, int firstClosing) {
  if (root.clips) return;
  root.SetController(PopMotion(firstClosing));
  root.OnAnimate();  // applies the first state at once; otherwise the dialog would be seen at full size for a frame
}

void Breathe(Node& button, bool breathes) {
  static const std::string kId = "breathes";
  constexpr float kSwellScale = 1.06F, kBreath = 0.7F;
  const auto stretch = [&button](float to) { button.sway.stretch = {to, to}; };
  Tweens::Kill(button, kId);
  stretch(1);
  if (!breathes) return;
  TweenTo([&button] { return button.sway.stretch.x; }, stretch, kSwellScale, kBreath)
      ->SetTarget(button)
      ->SetId(kId)
      ->SetEase(Ease::InOutSine)
      ->SetLoops(-1, Loop::Yoyo);
}
