#pragma once
// Values that move over time. Tweens belong to the engine and end with their target; hold a Ref<Tween>. They are eased
// out-quad and begin with the value that is there when their turn comes. A failing callback is logged and skipped, a
// failing setter ends its tween.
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

// By what tweens are found again: a number, a text, or an object.
using TweenKey = std::variant<std::monostate, std::int64_t, std::string, const Object*>;

class Tween : public Object {
 public:
  using Call = std::function<void()>;
  Tween* SetEase(Ease ease, float overshoot = 1.70158f);
  Tween* SetEase(std::function<float(float)> curve);
  Tween* SetDelay(float seconds);
  Tween* SetLoops(int times, Loop loop = Loop::Restart);  // -1: endless
  Tween* SetId(TweenKey id);
  Tween* SetTarget(Object& target);      // is found by it, and ends when it is destroyed
  Tween* SetOwner(Object& owner);        // whose value it writes: ends when that is destroyed, whatever the target
  Tween* SetRealTime(bool real = true);  // runs on while game time stands still
  Tween* SetRelative();                  // `to` is added to the start value
  Tween* SetSpeedBased();                // the duration is a speed in units a second
  Tween* From();                         // swaps start and end
  Tween* OnStart(Call call);
  Tween* OnUpdate(Call call);
  Tween* OnStepComplete(Call call);  // at the end of each loop
  Tween* OnComplete(Call call);
  Tween* OnKill(Call call);  // also after completion

  // --- Of a sequence: steps belong to it, and one whose target is destroyed leaves its time empty ---
  Tween* Append(Tween* next);
  Tween* Join(Tween* beside);  // starts with what was appended last, also a pause
  Tween* Insert(float at, Tween* tween);
  Tween* Prepend(Tween* tween);
  Tween* AppendInterval(float seconds);
  Tween* AppendCallback(Call call);
  Tween* InsertCallback(float at, Call call);

  Tween* Pause();
  Tween* Play();
  void Restart();
  void Goto(float seconds);  // without callbacks
  void Complete();           // to the end, of all callbacks only OnComplete; an endless one only ends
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

// The general form: reads the start value when it begins, then writes every frame.
// The value is a float, double, Vec2, Vec3 or Color: what `get` returns.
template <class T>
Tween* TweenValue(std::function<T()> get, std::function<void(T)> set, T to, float seconds);
template <class Get, class Set, class T = std::decay_t<std::invoke_result_t<Get&>>>
Tween* TweenTo(Get get, Set set, std::type_identity_t<T> to, float seconds) {
  return TweenValue<T>(std::move(get), std::move(set), to, seconds);
}
Tween* Delayed(float seconds, Tween::Call call);

Tween* MoveTo(Node& node, Vec3 world, float seconds);
Tween* LocalMoveTo(Node& node, Vec3 local, float seconds);
Tween* LocalMoveBy(Node& node, Vec3 way, float seconds);  // adds to whatever else moves it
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
// Tweens of colours, opacities and fill amounts stand with the interface elements (ui.h).

namespace Tweens {
int Kill(const TweenKey& idOrTarget, Ending ending = Ending::AsItStands);  // how many ended
int Kill(const Object& target, const TweenKey& id, Ending ending = Ending::AsItStands);
int KillAll(std::span<const TweenKey> except = {}, Ending ending = Ending::AsItStands);
bool IsTweening(const TweenKey& idOrTarget);
std::size_t Count();
void SetTimeScale(float scale);
void SetRealTime(bool real);  // of tweens that begin from now on, unless they are told otherwise
void PauseAll();
void PlayAll();
}  // namespace Tweens
