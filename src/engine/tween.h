#pragma once
// Tweens change values over time. They end when their target is destroyed, and use Ease::OutQuad by default.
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

// A key by which tweens can be found and killed: a number, a text, or an object.
using TweenKey = std::variant<std::monostate, std::int64_t, std::string, const Object*>;

class Tween : public Object {
 public:
  using Call = std::function<void()>;
  Tween* SetEase(Ease ease, float overshoot = 1.70158f);
  Tween* SetEase(std::function<float(float)> curve);
  Tween* SetDelay(float seconds);
  Tween* SetLoops(int times, Loop loop = Loop::Restart);  // `times`: -1 for an endless loop
  Tween* SetId(TweenKey id);
  // the tween ends when `target` is destroyed, or when Kill is called with `target`
  Tween* SetTarget(Object& target);
  Tween* SetOwner(Object& owner);        // the tween ends when `owner` is destroyed
  Tween* SetRealTime(bool real = true);  // lets the tween continue while the game's time is stopped
  Tween* SetRelative();                  // the end value is a distance from the start value
  Tween* SetSpeedBased();                // the tween's `seconds` then mean a speed, in units per second
  Tween* From();                         // runs backwards: from the end value to the current value
  Tween* OnStart(Call call);
  Tween* OnUpdate(Call call);
  Tween* OnStepComplete(Call call);  // called at the end of each loop
  Tween* OnComplete(Call call);
  Tween* OnKill(Call call);  // called when the tween ends, whether it was killed or has completed

  // --- Sequences. If the target of a step is destroyed, nothing happens during that step's time. ---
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
  void Goto(float seconds);  // jumps to this time, without calling callbacks
  void Complete();  // jumps to the end, and calls only OnComplete and OnKill; an endless tween ends where it is
  void Kill(Ending ending = Ending::AsItStands);
  bool Playing() const;
  bool Completed() const;
  float Elapsed() const;   // seconds since the start, with all loops, but without the delay
  float Duration() const;  // length of one loop, in seconds
  // can be awaited; the result is true if the tween has completed, and false if it was killed
  Promised<bool>& Finished();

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
// moves by a distance; several such tweens can run at the same time
Tween* LocalMoveBy(Node& node, Vec3 way, float seconds);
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
int Kill(const TweenKey& idOrTarget, Ending ending = Ending::AsItStands);  // returns how many tweens it has ended
int Kill(const Object& target, const TweenKey& id, Ending ending = Ending::AsItStands);
int KillAll(std::span<const TweenKey> except = {}, Ending ending = Ending::AsItStands);
bool IsTweening(const TweenKey& idOrTarget);
std::size_t Count();
void SetTimeScale(float scale);
void SetRealTime(bool real);  // sets whether new tweens follow real time by default
void PauseAll();
void PlayAll();
}  // namespace Tweens
