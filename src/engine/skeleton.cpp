#include "engine/skeleton.h"

#include "engine/log.h"
#include "engine/time.h"

namespace {

// Calls copies of both callbacks, because a callback may replace itself or destroy the component.
void Tell(const Skeleton::Call& own, const Skeleton::Call& all) {
  for (const Skeleton::Call& call : {own, all})
    if (call) call();
}

}  // namespace

bool Skeleton::Has(std::string_view animation) const { return !clips || clips->Find(animation); }

float Skeleton::Length(std::string_view animation) const {
  const AnimationClip* clip = clips ? clips->Find(animation) : nullptr;
  return clip ? clip->length : clips ? 0 : 1;
}

std::shared_ptr<Skeleton::Entry> Skeleton::Make(std::string_view animation, bool loop) const {
  if (!Has(animation)) {
    LogWarning(node->name + " has no animation " + std::string(animation));
    return nullptr;
  }
  auto entry = std::make_shared<Entry>();
  entry->motion = Playback(clips, std::string(animation), loop);
  return entry;
}

std::shared_ptr<Skeleton::Entry> Skeleton::Set(int track, std::string_view animation, bool loop) {
  auto entry = Make(animation, loop);
  if (!entry) return nullptr;
  if (std::size_t(track) >= tracks_.size()) tracks_.resize(std::size_t(track) + 1);
  tracks_[track].next.clear();
  Begin(track, entry);
  return entry;
}

std::shared_ptr<Skeleton::Entry> Skeleton::Queue(int track, std::string_view animation, bool loop) {
  if (!Current(track)) return Set(track, animation, loop);
  auto entry = Make(animation, loop);
  if (entry) tracks_[track].next.push_back(entry);
  return entry;
}

void Skeleton::Begin(int track, std::shared_ptr<Entry> entry) {
  const auto before = std::exchange(tracks_[track].current, entry);
  if (before) Tell(before->onEnd, {});
  Tell(entry->onStart, onStart);
}

void Skeleton::Clear(int track) {
  if (!Current(track)) return;
  tracks_[track].next.clear();
  const auto before = std::exchange(tracks_[track].current, nullptr);
  Tell(before->onEnd, {});
}

void Skeleton::ClearAll() {
  for (int track = 0; track < int(tracks_.size()); ++track) Clear(track);
}

std::shared_ptr<Skeleton::Entry> Skeleton::Current(int track) const {
  return track >= 0 && track < int(tracks_.size()) ? tracks_[track].current : nullptr;
}

void Skeleton::SetSkin(std::string_view skin) {
  skin_ = skin;
  MarkChanged();
}

// Puts all parts into the pose in which the clips begin.
void Skeleton::SetupPose() {
  node->sway = {};
  if (!clips) return;
  for (const AnimationClip& clip : clips->clips) clip.Pose(*node, 0);
}

void Skeleton::Stop() {
  Clear(0);
  SetupPose();
  color = {1, 1, 1, 1};
}

void Skeleton::CopyFrom(const Component& other) {
  Image::CopyFrom(other);
  auto& from = static_cast<const Skeleton&>(other);
  clips = from.clips;
  resting = from.resting;
  speed = from.speed;
  realTime = from.realTime;
  skin_ = from.skin_;
}

void Skeleton::OnEnable() {
  if (!Current()) Rest();
}

void Skeleton::Rest() {
  if (resting.empty()) return;
  const AnimationClip* clip = clips ? clips->Find(resting) : nullptr;
  Set(0, resting, !clip || clip->loop);
}

void Skeleton::OnAnimate() {
  const float seconds = speed * (realTime || node->InRealTime() ? Time::RealDelta() : Time::Delta());
  for (int track = 0; track < int(tracks_.size()) && !Destroyed(); ++track)
    if (tracks_[track].current) AdvanceTrack(track, seconds);
}

void Skeleton::AdvanceTrack(int track, float seconds) {
  const std::shared_ptr<Entry> entry = tracks_[track].current;
  const int ends = entry->motion.Advance(*node, seconds * entry->speed, entry->onEvent ? entry->onEvent : onEvent);
  for (int i = 0; i < ends && tracks_[track].current == entry; ++i) Tell(entry->onComplete, onComplete);

  std::vector<std::shared_ptr<Entry>>& waiting = tracks_[track].next;
  if (tracks_[track].current != entry || (ends == 0 && !entry->motion.AtEnd())) return;
  if (waiting.empty()) {
    if (track == 0 && entry->motion.AtEnd() && entry->motion.Name() != resting) Rest();
    return;
  }
  const auto next = waiting.front();
  waiting.erase(waiting.begin());
  Begin(track, next);
}
