#include "engine/tween_impl.h"

using Impl = Tween::Impl;

namespace {

// All tweens that aren't steps of a sequence. Each is pinned: its memory isn't freed while it is in this list.
std::vector<Tween*> roots;
// Tweens that were killed while tasks wait for them. The tasks continue in the next frame, not within the call of Kill.
std::vector<Tween*> killed;
float timeScale = 1;
bool realTimeForNew = false;

bool IsRoot(Tween& tween) { return !tween.impl().over && !tween.impl().parent; }

bool Fits(Tween& tween, const TweenKey& key) {
  const Impl& impl = tween.impl();
  if (auto* object = std::get_if<const Object*>(&key); object && impl.target && impl.target->other == *object)
    return true;
  return key.index() != 0 && impl.id == key;
}

template <class Test>
int KillWhere(Ending ending, Test test) {
  int count = 0;
  for (std::size_t i = 0, end = roots.size(); i < end; ++i)
    if (Tween& tween = *roots[i]; IsRoot(tween) && test(tween)) {
      tween.Kill(ending);
      ++count;
    }
  return count;
}

}  // namespace

// --- The timeline ---

void Impl::Advance(double seconds) {
  if (paused) return;
  if (bornIn != clocks.frame) clock += seconds;
  if (clock + Clock::kExact < delay) return;
  Seek(clock - delay, true);
  if (completed) End(true);
}

bool Impl::Begin() {
  if (begun) return !over;
  begun = true;
  if (course) {
    course->Begin(relative);
    if (speedBased) duration = duration > 0 ? course->Distance() / duration : 0;
  }
  Tell(kStart);
  return !over;
}

// Jumps to `position`, in seconds since the tween's first loop began. If writing the value throws, the tween ends.
void Impl::Seek(double position, bool tell) try {
  if (!Begin()) return;
  const bool end = loops >= 0 && position >= Total() - Clock::kExact;
  const long last = end ? loops - 1 : duration > 0 ? long((position + Clock::kExact) / duration) : 0;
  while (turn != last && !over) {
    Show(turn < last ? duration : 0, tell);
    if (tell && !over) Tell(kStep);
    if (!over) TurnTo(turn < last ? turn + 1 : turn - 1);
  }
  if (over) return;
  if (!end) completed = false;
  Show(end ? duration : std::clamp(position - double(turn) * duration, 0., duration), tell);
  if (!tell || over) return;
  Tell(kUpdate);
  if (!end || over || std::exchange(completed, true)) return;
  Tell(kStep);
  if (!over) Tell(kComplete);
} catch (...) {
  LogException(std::current_exception(), "tween");
  End(false);
}

void Impl::Show(double inLoop, bool tell) {
  const bool back = loop == Loop::Yoyo && turn % 2;
  const double at = back ? duration - inLoop : inLoop;
  const double part = duration > 0 ? at / duration : back ? 0 : 1;
  if (course)
    course->Write(Curved(part) + base + (loop == Loop::Incremental ? float(turn) : 0));
  else
    Play(ease == Ease::Linear && !curve ? at : Curved(part) * duration, tell);
}

void Impl::Play(double to, bool tell) {
  const double from = std::exchange(played, to);
  const auto take = [&](Moment& moment) {
    if (moment.call) {
      const bool passed = to >= from ? moment.at > from && moment.at <= to : moment.at >= to && moment.at < from;
      if (tell && passed) Guarded("tween callback", moment.call);
    } else if (moment.tween) {
      Impl& step = moment.tween->impl();
      const double reached = std::clamp(to - moment.at, 0., step.delay + step.Total());
      if (step.inParent == reached || (step.inParent < 0 && to < moment.at)) return;
      step.inParent = reached;
      if (reached >= step.delay || step.begun) step.Seek(std::max(reached - step.delay, 0.), tell);
    }
  };
  // Loops by index, because a callback may end the sequence or add steps to it.
  if (to >= from) {
    for (std::size_t i = 0; i < moments.size() && moments[i]->at <= to && !over; ++i) take(*moments[i]);
  } else {
    for (std::size_t i = moments.size(); i-- > 0 && !over;)
      if (i < moments.size()) take(*moments[i]);
  }
}

void Impl::TurnTo(long next) {
  turn = next;
  if (course || loop == Loop::Yoyo) return;
  for (std::size_t i = moments.size(); i-- > 0;)
    if (Tween* step = moments[i]->tween) {
      step->impl().Rewind();
      if (loop == Loop::Incremental) step->impl().Shift(base + float(turn));
    }
  played = -1;
}

void Impl::Shift(float by) {
  base = loop == Loop::Incremental ? by * float(loops) : by;
  for (auto& moment : moments)
    if (moment->tween) moment->tween->impl().Shift(base);
}

// Puts the tween back to before its start, without calling callbacks. The start values aren't read again.
void Impl::Rewind() {
  if (begun && course) course->Write(Curved(0) + base);
  for (std::size_t i = moments.size(); i-- > 0;)
    if (Tween* step = moments[i]->tween) step->impl().Rewind();
  inParent = played = -1;
  turn = 0;
  completed = false;
}

void Impl::Tell(When when) {
  if (!calls[when]) return;
  Call call = std::exchange(calls[when], nullptr);  // moved out while it runs, since the callback may set another one
  Guarded("tween callback", call);
  if (!calls[when]) calls[when] = std::move(call);
}

void Impl::End(bool complete) {
  if (std::exchange(over, true)) return;
  for (std::size_t i = 0; i < moments.size(); ++i)
    if (Tween* step = moments[i]->tween) step->impl().End(complete);
  Tell(kKill);
  if (parent) parent->impl().Forget(self);
  target.reset();
  owner.reset();
  if (finished && !complete && !self.Destroyed()) {
    self.Pin();
    killed.push_back(&self);
    return;
  }
  if (finished) finished->Set(complete);
  self.Destroy();
}

// --- The steps of a sequence ---

void Impl::Add(double at, Tween* tween, Call call) {
  auto behind = std::ranges::upper_bound(moments, at, {}, [](auto& moment) { return moment->at; });
  moments.insert(behind, std::make_unique<Moment>(Moment{at, tween, std::move(call)}));
  if (tween) Adopt(*tween);
  lastAt = at;
  duration = std::max(duration, at + (tween ? tween->impl().delay + tween->impl().Total() : 0));
}

void Impl::Adopt(Tween& step) {
  Impl& impl = step.impl();
  impl.parent = &self;
  if (impl.loops < 0) {
    LogWarning("an endless tween in a sequence runs once");
    impl.loops = 1;
  }
  if (impl.speedBased) impl.Begin();
}

void Impl::Forget(Tween& step) {
  for (auto& moment : moments)
    if (moment->tween == &step) moment->tween = nullptr;
}

// --- Public functions ---

Tween::Tween() : impl_(std::make_unique<Impl>(*this)) {
  impl_->bornIn = clocks.frame;
  impl_->realTime = realTimeForNew;
  Pin();
  roots.push_back(this);
}
Tween::~Tween() = default;
void Tween::OnDestroy() { impl_->End(false); }

Tween* Tween::SetEase(Ease ease, float overshoot) {
  impl_->ease = ease;
  impl_->overshoot = overshoot;
  impl_->curve = nullptr;
  return this;
}
Tween* Tween::SetEase(std::function<float(float)> curve) { return impl_->curve = std::move(curve), this; }
Tween* Tween::SetDelay(float seconds) { return impl_->delay = std::max(seconds, 0.f), this; }
Tween* Tween::SetLoops(int times, Loop loop) {
  impl_->loops = times < 0 ? -1 : std::max(times, 1);
  impl_->loop = loop;
  return this;
}
Tween* Tween::SetId(TweenKey id) { return impl_->id = std::move(id), this; }
Tween* Tween::SetTarget(Object& target) {
  impl_->target.emplace(target, *this);
  auto* component = dynamic_cast<Component*>(&target);
  impl_->place = component ? component->node : dynamic_cast<Node*>(&target);
  if (impl_->place && impl_->place->InRealTime()) impl_->realTime = true;
  return this;
}
Tween* Tween::SetOwner(Object& owner) { return impl_->owner.emplace(owner, *this), this; }
Tween* Tween::SetRealTime(bool real) { return impl_->realTime = real, this; }
Tween* Tween::SetRelative() { return impl_->relative = true, this; }
Tween* Tween::SetSpeedBased() { return impl_->speedBased = true, this; }
Tween* Tween::From() {
  if (impl_->course) impl_->course->Swap(impl_->relative);
  return this;
}
Tween* Tween::OnStart(Call call) { return impl_->calls[Impl::kStart] = std::move(call), this; }
Tween* Tween::OnUpdate(Call call) { return impl_->calls[Impl::kUpdate] = std::move(call), this; }
Tween* Tween::OnStepComplete(Call call) { return impl_->calls[Impl::kStep] = std::move(call), this; }
Tween* Tween::OnComplete(Call call) { return impl_->calls[Impl::kComplete] = std::move(call), this; }
Tween* Tween::OnKill(Call call) { return impl_->calls[Impl::kKill] = std::move(call), this; }

Tween* Tween::Append(Tween* next) { return impl_->Add(impl_->duration, next), this; }
Tween* Tween::Join(Tween* beside) { return impl_->Add(impl_->lastAt, beside), this; }
Tween* Tween::Insert(float at, Tween* tween) { return impl_->Add(std::max(at, 0.f), tween), this; }
Tween* Tween::Prepend(Tween* tween) {
  const double length = tween->impl().delay + tween->impl().Total();
  for (auto& moment : impl_->moments) moment->at += length;
  impl_->duration += length;
  return impl_->Add(0, tween), this;
}
Tween* Tween::AppendInterval(float seconds) {
  impl_->lastAt = impl_->duration;
  impl_->duration += std::max(seconds, 0.f);
  return this;
}
Tween* Tween::AppendCallback(Call call) { return impl_->Add(impl_->duration, nullptr, std::move(call)), this; }
Tween* Tween::InsertCallback(float at, Call call) {
  return impl_->Add(std::max(at, 0.f), nullptr, std::move(call)), this;
}

Tween* Tween::Pause() { return impl_->paused = true, this; }
Tween* Tween::Play() { return impl_->paused = false, this; }
void Tween::Restart() {
  if (impl_->over) return;
  impl_->Rewind();
  impl_->clock = 0;
  impl_->bornIn = clocks.frame;
  impl_->paused = false;
}
void Tween::Goto(float seconds) {
  if (impl_->over) return;
  impl_->clock = impl_->delay + std::max(seconds, 0.f);
  impl_->Seek(std::max(seconds, 0.f), false);
}
void Tween::Complete() {
  Impl& impl = *impl_;
  if (impl.over || impl.parent) return;
  if (impl.loops < 0) return impl.End(false);
  impl.Seek(impl.Total(), false);
  if (impl.over) return;
  if (!std::exchange(impl.completed, true)) impl.Tell(Impl::kComplete);
  impl.End(true);
}
void Tween::Kill(Ending ending) {
  if (ending == Ending::Complete)
    Complete();
  else
    impl_->End(false);
}
bool Tween::Playing() const { return !impl_->over && !impl_->paused && !impl_->completed; }
bool Tween::Completed() const { return impl_->completed; }
float Tween::Elapsed() const { return float(std::clamp(impl_->clock - impl_->delay, 0., impl_->Total())); }
float Tween::Duration() const { return float(impl_->duration); }
Promised<bool>& Tween::Finished() {
  if (!impl_->finished) {
    impl_->finished.emplace(*this);
    if (impl_->over) impl_->finished->Set(impl_->completed);
  }
  return *impl_->finished;
}

Tween* Start(std::unique_ptr<Course> course, float seconds) {
  auto* tween = new Tween();
  tween->impl().course = std::move(course);
  tween->impl().duration = std::max(seconds, 0.f);
  return tween;
}

Tween* Sequence() { return (new Tween())->SetEase(Ease::Linear); }
Tween* Sequence(Object& target) { return Sequence()->SetTarget(target); }

// --- All tweens ---

void AdvanceTweens() {
  for (Tween* tween : std::exchange(killed, {})) {
    tween->Finished().Set(false);
    tween->Destroy();
    tween->Unpin();
  }
  const std::size_t count = roots.size();
  for (std::size_t i = 0; i < count; ++i)
    if (Tween& tween = *roots[i]; IsRoot(tween)) {
      const float seconds = tween.impl().realTime ? clocks.realDelta : clocks.delta;
      tween.impl().Advance(double(seconds) * timeScale);
    }
  std::erase_if(roots, [](Tween* tween) {
    if (IsRoot(*tween)) return false;
    tween->Unpin();
    return true;
  });
}

void EndTweens() {
  KillWhere(Ending::AsItStands, [](Tween&) { return true; });
  for (Tween* tween : std::exchange(roots, {})) tween->Unpin();
  for (Tween* tween : std::exchange(killed, {})) {
    tween->Destroy();
    tween->Unpin();
  }
  timeScale = 1;
  realTimeForNew = false;
}

void Node::SetRealTime(bool real) {
  realTime_ = real;
  for (Tween* tween : roots)
    if (Node* place = tween->impl().place; IsRoot(*tween) && place && (place == this || place->IsBelow(this)))
      tween->impl().realTime = real;
}

namespace Tweens {

int Kill(const TweenKey& idOrTarget, Ending ending) {
  return KillWhere(ending, [&](Tween& tween) { return Fits(tween, idOrTarget); });
}
int Kill(const Object& target, const TweenKey& id, Ending ending) {
  return KillWhere(ending, [&](Tween& tween) { return Fits(tween, &target) && tween.impl().id == id; });
}
int KillAll(std::span<const TweenKey> except, Ending ending) {
  return KillWhere(ending, [&](Tween& tween) {
    return std::ranges::none_of(except, [&](const TweenKey& key) { return Fits(tween, key); });
  });
}
bool IsTweening(const TweenKey& idOrTarget) {
  return std::ranges::any_of(roots, [&](Tween* tween) { return IsRoot(*tween) && Fits(*tween, idOrTarget); });
}
std::size_t Count() {
  return std::size_t(std::ranges::count_if(roots, [](Tween* tween) { return IsRoot(*tween); }));
}
void SetTimeScale(float scale) { timeScale = std::max(scale, 0.f); }
void SetRealTime(bool real) { realTimeForNew = real; }
void PauseAll() {
  for (Tween* tween : roots) tween->Pause();
}
void PlayAll() {
  for (Tween* tween : roots) tween->Play();
}

}  // namespace Tweens
