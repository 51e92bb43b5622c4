#pragma once
// Tweens change values over time. They belong to the engine and end when their target is destroyed; refer to them by
// Ref<Tween>. They use Ease::OutQuad by default, and read the start value when they start. An exception in a callback
// is logged; in a setter, it ends the tween.
//
//   MoveTo(*coin, meter->Position(), 0.5f)->SetEase(Ease::InQuad)->OnComplete([this] { Count(); });
//   Sequence(*this)->Append(ScaleTo(*node, 1.2f, 0.1f))->AppendInterval(1)->AppendCallback([this] { Close(); });
//   co_await FadeTo(*group, 0, 0.3f)->Finished();

#include <functional>
#include <span>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/math.h"
#include "engine/object.h"
#include "engine/waits.h"

class Node;

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InElastic,
  OutElastic,
  InOutElastic,
  InBack,
  OutBack,
  InOutBack,
  InBounce,
  OutBounce,
  InOutBounce
};
float Eased(Ease ease, float t, float overshoot = 1.70158f);

enum class Loop { Restart, Yoyo, Incremental };
enum class Ending { AsItStands, Complete };

// What tweens are found by: a number, a text, or an object.
using TweenKey = std::variant<std::monostate, std::int64_t, std::string, const Object*>;

class Tween : public Object {
 public:
  using Call = std::function<void()>;
  Tween* SetEase(Ease ease, float overshoot = 1.70158f);
  Tween* SetEase(std::function<float(float)> curve);
  Tween* SetDelay(float seconds);
  Tween* SetLoops(int times, Loop loop = Loop::Restart);  // -1: endless
  Tween* SetId(TweenKey id);
  Tween* SetTarget(Object& target);      // Kill finds the tween by it; its destruction ends the tween
  Tween* SetOwner(Object& owner);        // the object that it changes; its destruction ends the tween, too
  Tween* SetRealTime(bool real = true);  // runs while game time is stopped
  Tween* SetRelative();                  // `to` is added to the start value
  Tween* SetSpeedBased();                // `seconds` is a speed in units per second
  Tween* From();                         // swaps start and end
  Tween* OnStart(Call call);
  Tween* OnUpdate(Call call);
  Tween* OnStepComplete(Call call);  // at the end of each loop
  Tween* OnComplete(Call call);
  Tween* OnKill(Call call);  // also after completion

  // --- Sequences. If the target of a step is destroyed, its time stays empty. ---
  Tween* Append(Tween* next);
  Tween* Join(Tween* beside);  // starts together with the last appended step or interval
  Tween* Insert(float at, Tween* tween);
  Tween* Prepend(Tween* tween);
  Tween* AppendInterval(float seconds);
  Tween* AppendCallback(Call call);
  Tween* InsertCallback(float at, Call call);

  Tween* Pause();
  Tween* Play();
  void Restart();
  void Goto(float seconds);  // jumps there, without callbacks
  void Complete();           // jumps to the end, and calls only OnComplete and OnKill; an endless one just ends
  void Kill(Ending ending = Ending::AsItStands);
  bool Playing() const;
  bool Completed() const;
  float Elapsed() const;       // with all loops, without the delay
  float Duration() const;      // of one loop
  Promised<bool>& Finished();  // true: completed; false: killed. Await it.

  struct Impl;
  Tween();
  ~Tween() override;
  Impl& impl() { return *impl_; }

 protected:
  void OnDestroy() override;

 private:
  std::unique_ptr<Impl> impl_;
};

Tween* Sequence();
Tween* Sequence(Object& target);

// A tween of any value. It reads the start value with `get` when it starts, then calls `set` in every frame. `get`
// returns a float, double, Vec2, Vec3 or Color.
template <class T>
Tween* TweenValue(std::function<T()> get, std::function<void(T)> set, T to, float seconds);
template <class Get, class Set, class T = std::decay_t<std::invoke_result_t<Get&>>>
Tween* TweenTo(Get get, Set set, std::type_identity_t<T> to, float seconds) {
  return TweenValue<T>(std::move(get), std::move(set), to, seconds);
}
Tween* Delayed(float seconds, Tween::Call call);

Tween* MoveTo(Node& node, Vec3 world, float seconds);
Tween* LocalMoveTo(Node& node, Vec3 local, float seconds);
Tween* LocalMoveBy(Node& node, Vec3 way, float seconds);  // can be combined with other movements
Tween* AnchorMoveTo(Node& node, Vec2 anchored, float seconds);
Tween* ScaleTo(Node& node, float scale, float seconds);
Tween* ScaleTo(Node& node, Vec3 scale, float seconds);
Tween* RotateTo(Node& node, Vec3 degrees, float seconds);
Tween* SizeTo(Node& node, Vec2 sizeDelta, float seconds);
Tween* JumpTo(Node& node, Vec3 local, float height, int jumps, float seconds);
enum class Path { Linear, CatmullRom };
enum class Space { World, Local };
Tween* PathTo(Node& node, std::vector<Vec3> points, float seconds, Path path = Path::CatmullRom,
              Space space = Space::World, int resolution = 10);
Tween* PunchScale(Node& node, Vec3 by, float seconds, int vibrato = 10, float elasticity = 1);
Tween* ShakePosition(Node& node, float seconds, Vec3 strength, int vibrato = 10);
// Tweens of colours, opacities and fill amounts are in ui.h.

namespace Tweens {
int Kill(const TweenKey& idOrTarget, Ending ending = Ending::AsItStands);  // returns how many ended
int Kill(const Object& target, const TweenKey& id, Ending ending = Ending::AsItStands);
int KillAll(std::span<const TweenKey> except = {}, Ending ending = Ending::AsItStands);
bool IsTweening(const TweenKey& idOrTarget);
std::size_t Count();
void SetTimeScale(float scale);
void SetRealTime(bool real);  // default for new tweens
void PauseAll();
void PlayAll();
}  // namespace Tweens
