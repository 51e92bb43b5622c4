#include "engine/animation.h"

#include "engine/motion.h"
#include "engine/time.h"
#include "engine/ui/canvas.h"

namespace {

Vec3 ValueAt(const std::vector<AnimationClip::Key>& keys, float time, bool steps) {
  const auto next = std::ranges::upper_bound(keys, time, {}, &AnimationClip::Key::at);
  if (next == keys.begin()) return next->value;
  const AnimationClip::Key& last = next[-1];
  if (next == keys.end() || steps) return last.value;
  return Lerp(last.value, next->value, (time - last.at) / (next->at - last.at));
}

void Put(Node& node, AnimationClip::What what, Vec3 value) {
  switch (what) {
    case AnimationClip::What::Position:
      node.anchoredPosition = value;
      break;
    case AnimationClip::What::Scale:
      node.scale = value;
      break;
    case AnimationClip::What::Rotation:
      node.rotation = value;
      break;
    case AnimationClip::What::Opacity:
      node.GetOrAdd<CanvasGroup>()->alpha = value.x;
      break;
    case AnimationClip::What::Active:
      node.SetActive(value.x >= 0.5f);
      break;
  }
}

}  // namespace

void AnimationClip::Pose(Node& node, float time) const {
  for (const Track& track : tracks) {
    Node* moved = track.path.empty() ? &node : node.Find(track.path);
    if (moved && !track.keys.empty()) Put(*moved, track.what, ValueAt(track.keys, time, track.what == What::Active));
  }
}

const AnimationClip* ClipSet::Find(std::string_view clip) const {
  const auto found = std::ranges::find(clips, clip, &AnimationClip::name);
  return found == clips.end() ? nullptr : &*found;
}

// --- Playback ---

Playback::Playback(AssetRef<ClipSet> clips, std::string name, bool loop)
    : clips_(std::move(clips)), clip_(clips_ ? clips_->Find(name) : nullptr), name_(std::move(name)), loop_(loop) {
  if (!clip_) family_ = FamilyOf(name_);
}

float Playback::InLoop() const {
  const float length = Length();
  if (length <= 0) return 0;
  return loop_ ? std::fmod(time_, length) : std::min(time_, length);
}

int Playback::Advance(Node& node, float seconds, const std::function<void(const std::string&)>& event) {
  // Large floats are inexact, so whole rounds are subtracted from a large `time_`.
  constexpr float kRounds = 210;  // a multiple of 3 and 7, since idle movements repeat after 3 or 7 seconds
  const float length = Length();
  if (time_ >= 2 * kRounds * length) time_ -= kRounds * length;
  const float before = time_;
  time_ += seconds;
  Show(node);
  const auto turns = [&](float time) { return length > 0 ? std::floor((time + 1e-5f) / length) : 1.f; };
  const int ends =
      loop_ ? int(turns(time_) - turns(before)) : int(std::min(turns(time_), 1.f) - std::min(turns(before), 1.f));
  if (!clip_ || !event) return ends;
  const float first = loop_ && length > 0 ? std::floor(before / length) * length : 0;
  const Playback now = *this;  // a copy, because an event may start another clip
  for (int turn = 0; turn <= (now.loop_ ? ends : 0); ++turn)
    for (const AnimationClip::Event& passed : now.clip_->events)
      if (const float at = first + float(turn) * length + passed.at; at >= before && at < now.time_) event(passed.name);
  return ends;
}

void Playback::Show(Node& node) const {
  if (Empty()) return;
  if (clip_)
    clip_->Pose(node, InLoop());
  else
    node.sway = SwayOf(family_, node.Size(), time_, InLoop() / Length());
}

// --- Players ---

float AnimationPlayer::Length(std::string_view clip) const {
  if (!clips) return 1;
  const AnimationClip* found = clips->Find(clip);
  return found ? found->length : 0;
}

float AnimationPlayer::Step() const {
  return speed * (realTime || node->InRealTime() ? Time::RealDelta() : Time::Delta());
}

void AnimationPlayer::CopyFrom(const Component& other) {
  auto& from = static_cast<const AnimationPlayer&>(other);
  clips = from.clips;
  speed = from.speed;
  realTime = from.realTime;
}

bool ClipPlayer::Play(std::string_view name) {
  if (name.empty()) name = clip;
  if (!Has(name)) return false;
  const AnimationClip* found = clips ? clips->Find(name) : nullptr;
  current_ = Playback(clips, std::string(name), found && found->loop);
  return playing_ = true;
}

bool ClipPlayer::HoldAtEnd(std::string_view name) {
  if (!Play(name)) return false;
  current_.SetTime(current_.Length());
  current_.Show(*node);
  playing_ = false;
  return true;
}

void ClipPlayer::Stop() {
  playing_ = false;
  node->sway = {};
}

void ClipPlayer::CopyFrom(const Component& other) {
  AnimationPlayer::CopyFrom(other);
  auto& from = static_cast<const ClipPlayer&>(other);
  clip = from.clip;
  playOnEnable = from.playOnEnable;
}

void ClipPlayer::OnEnable() {
  if (playOnEnable && (clips || !clip.empty())) Play();
}

void ClipPlayer::OnAnimate() {
  if (!playing_ || !current_.Advance(*node, Step(), onEvent)) return;
  if (current_.AtEnd()) playing_ = false;
  if (const auto call = onEnd) call();
}
