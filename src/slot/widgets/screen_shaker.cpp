#include "slot/widgets/screen_shaker.h"

#include "engine/random.h"

ScreenShaker& ScreenShaker::On(Node& target, float time, std::function<void()> callback) {
  // If another shaker is moving the object, takes the original position from that shaker.
  const ScreenShaker* const other = target.Get<ScreenShaker>();
  const Vec3 home = other ? other->home_ : target.LocalPosition();
  auto* const shaker = target.Add<ScreenShaker>();
  shaker->home_ = home;
  shaker->totalTime_ = time;
  shaker->callback_ = std::move(callback);
  return *shaker;
}

ScreenShaker& ScreenShaker::setMaxAmplitude(float diffMax) {
  diffMax_ = diffMax == 0 ? 8 : diffMax;
  return *this;
}
ScreenShaker& ScreenShaker::setShakerDirection(Direction direction) {
  direction_ = direction;
  return *this;
}
ScreenShaker& ScreenShaker::setMaxTime(float diffTime) {
  diffTime_ = diffTime;
  return *this;
}

void ScreenShaker::run() {
  timer_ = ::Every(*this, diffTime_, [this] { Shake(); });
}

void ScreenShaker::Shake() {
  if (time_ >= totalTime_) return Stop();
  // Pauses between steps don't count, so the shaking may take longer than totalTime_.
  time_ += Time::Delta();
  const auto offset = [this](Direction without) {
    return direction_ == without ? 0 : Random::Float(-diffMax_, diffMax_) * Random::Float(0, 1);
  };
  node->SetLocalPosition(home_ + Vec3{offset(Direction::UpAndDown), offset(Direction::Across), 0});
}

void ScreenShaker::Stop() {
  Cancel(timer_);
  node->SetLocalPosition(home_);
  const auto call = std::exchange(callback_, nullptr);
  Destroy();
  if (call) call();
}
