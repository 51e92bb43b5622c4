#include "engine/effects.h"

#include <numbers>

#include "engine/time.h"

namespace {

// Returns a random value from 0 to 1 for one property of a particle (`which`). The same arguments always give the same
// value.
float Chance(int particle, int which) {
  std::uint32_t mixed = std::uint32_t(particle) * 2654435761u + std::uint32_t(which) * 40503u;
  mixed ^= mixed >> 15;
  mixed *= 2246822519u;
  return float((mixed ^ (mixed >> 13)) & 0xffff) / 65536;
}

constexpr float kTrail = 0.2f;  // length of a particle's trail, as a fraction of the particle's lifetime

template <class Call>
void WithBelow(ParticleSystem& system, Below below, Call call) {
  if (below == Below::Leave) return call(system);
  for (auto* each : system.node->GetAllBelow<ParticleSystem>()) call(*each);
}

}  // namespace

void ParticleSystem::Play(Below below) {
  WithBelow(*this, below, [](ParticleSystem& system) {
    if (system.state_ == State::Stopped) system.time_ = 0;
    system.state_ = State::Playing;
    system.stoppedAt_ = -1;
  });
}

void ParticleSystem::Pause(Below below) {
  WithBelow(*this, below, [](ParticleSystem& system) {
    if (system.state_ == State::Playing) system.state_ = State::Paused;
  });
}

void ParticleSystem::Stop(Below below) {
  WithBelow(*this, below, [](ParticleSystem& system) {
    if (std::exchange(system.state_, State::Stopped) != State::Stopped) system.stoppedAt_ = system.time_;
  });
}

void ParticleSystem::Clear(Below below) {
  WithBelow(*this, below, [](ParticleSystem& system) { system.time_ = 0, system.stoppedAt_ = -1; });
}

// Particles are numbered in the order in which they appear. Returns the first living one, and the one after the last.
std::pair<int, int> ParticleSystem::Living() const {
  if (state_ == State::Stopped && stoppedAt_ < 0) return {0, 0};
  const double end = state_ == State::Stopped ? stoppedAt_ : loop ? time_ : std::min(time_, double(duration));
  const int first = std::max(0, int(std::ceil((time_ - lifetime) * perSecond)));
  return {first, std::max(first, int(end * perSecond))};
}

int ParticleSystem::Count() const {
  auto [first, end] = Living();
  return end - first;
}

// Returns a falling particle. Each has its own depth: near particles are larger and fall faster.
ParticleSystem::Spark ParticleSystem::Drop(int number, float age) const {
  // There are only a few sizes and shapes, because each needs its own picture.
  constexpr int kDepths = 4, kSides = 5;
  const Rect room = node->LocalRect();
  const int depth = int(Chance(number, 2) * kDepths);
  const float high = size * (0.55F + 0.15F * float(depth)), way = room.height + 2 * size;
  const float fallen = std::pow(age, 1.2F) * (0.8F + 0.2F * float(depth) / (kDepths - 1)) * 1.25F;
  const float side =
      std::abs(std::cos((Chance(number, 3) + age * (2 + Chance(number, 4))) * std::numbers::pi_v<float>));
  const float wide = high * std::max(1.F, std::ceil(side * kSides)) / kSides;
  return {{room.Left() + room.width * Chance(number, 0), room.Top() + size - way * fallen}, {wide, high}, color};
}

void ParticleSystem::Sparks(std::vector<Spark>& out) const {
  auto [first, end] = Living();
  for (int i = first; i < end; ++i) {
    const float age = std::clamp(float(time_ - double(i) / perSecond) / lifetime, 0.0f, 1.0f);
    if (rains) {
      out.push_back(Drop(i, age));
      continue;
    }
    const float angle = Chance(i, 0) * 2 * std::numbers::pi_v<float>;
    const float far = reach * (0.4f + 0.6f * Chance(i, 1));
    const Vec2 way{std::cos(angle) * far, std::sin(angle) * far};
    out.push_back({way * age, Vec2{1, 1} * (size * (1 - age / 2)), color.WithAlpha(color.a * (1 - age)),
                   way * std::max(age - kTrail, 0.0f)});
  }
}

void ParticleSystem::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ParticleSystem&>(other);
  std::tie(duration, lifetime, perSecond, loop, playOnWake, realTime, trails, color, size, reach, rains, sprite) =
      std::tie(from.duration, from.lifetime, from.perSecond, from.loop, from.playOnWake, from.realTime, from.trails,
               from.color, from.size, from.reach, from.rains, from.sprite);
}

void ParticleSystem::OnEnable() {
  if (playOnWake) Play(Below::Leave);
}

void ParticleSystem::OnFrame() {
  if (state_ == State::Paused || (state_ == State::Stopped && stoppedAt_ < 0)) return;
  time_ += realTime || node->InRealTime() ? Time::RealDelta() : Time::Delta();
  if (state_ == State::Playing && !loop && time_ >= duration) {
    state_ = State::Stopped;
    stoppedAt_ = duration;
  }
  if (state_ == State::Stopped && time_ >= stoppedAt_ + lifetime) stoppedAt_ = -1;
}

void ParticleSystem::OnDisable() {
  state_ = State::Stopped;
  stoppedAt_ = -1;
}

void VideoPlayer::Prepare() { preparing_ = !prepared_; }
void VideoPlayer::Play() {
  Prepare();
  playing_ = true;
}
void VideoPlayer::Pause() { playing_ = false; }
void VideoPlayer::Stop() {
  playing_ = preparing_ = prepared_ = false;
  time_ = 0;
}
float VideoPlayer::Length() const { return clip && clip->length > 0 ? clip->length : length; }

void VideoPlayer::CopyFrom(const Component& other) {
  const auto& from = static_cast<const VideoPlayer&>(other);
  std::tie(clip, address, length, speed, loop, playOnWake) =
      std::tie(from.clip, from.address, from.length, from.speed, from.loop, from.playOnWake);
}

void VideoPlayer::OnEnable() {
  if (playOnWake) Play();
}
void VideoPlayer::OnDisable() { Stop(); }

void VideoPlayer::OnFrame() {
  if (std::exchange(preparing_, false)) {
    prepared_ = true;
    if (auto call = onPrepared) call();
    return;
  }
  if (!playing_) return;
  time_ += Time::RealDelta() * speed;
  if (time_ < Length()) return;
  playing_ = loop;
  time_ = loop ? std::fmod(time_, Length()) : Length();
  if (auto call = onEnd) call();
}
