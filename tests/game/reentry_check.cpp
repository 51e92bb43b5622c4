#include "reentry_check.h"

#include "slot/machine/saved_progress.h"

static constexpr const char* kKeys[] = {"ReSpinIndex", "ReSpinByTheme", "ReSpin", "ReSpinCount", "ReSpinRing"};
static constexpr const char* kTaps = "Picks";
static constexpr int kFrames = 3;
// Number of recorded pictures of the screen:
//   - kLooksBefore: before a step of the bonus begins
//   - kLooksAfter: after the step has begun
static constexpr std::size_t kLooksBefore = 50, kLooksAfter = 10;

ReentryCheck::Places ReentryCheck::Kept() {
  Places places{.taps = SavedProgress<std::vector<int>>(kTaps).Get()};
  std::ranges::transform(kKeys, places.steps.begin(), [](const char* key) { return SavedProgress<>(key).Get(); });
  return places;
}
bool ReentryCheck::Places::IsBefore(const Places& next) const {
  return next.taps.size() > taps.size() || !std::ranges::equal(next.steps, steps, std::less_equal());
}

ReentryCheck::Picture ReentryCheck::Now() const {
  MachineSnapshot sight(ending_, MachineSnapshot::Reels::OnlyHeld);
  sight.Look();
  return sight.Last();
}

void ReentryCheck::Await() {
  looks_ = Looks::Before, since_ = 0;
  places_ = Kept();
  left_.clear();
}

bool ReentryCheck::HasBegun() {
  if (since_ < int(kLooksAfter)) return false;
  for (std::size_t i = 0; i < places_.steps.size(); ++i) SavedProgress<>(kKeys[i]).Set(places_.steps[i]);
  SavedProgress<std::vector<int>>(kTaps).Set(places_.taps);
  looks_ = Looks::After;
  differences_ = {"nothing was seen"};
  return true;
}

void ReentryCheck::Look() {
  if (looks_ == Looks::Away || ++frames_ % kFrames != 0) return;
  const Picture now = Now();
  if (looks_ == Looks::Before) {
    left_.push_back(now);
    Places places = Kept();
    if (since_ > 0 || places_.IsBefore(places)) return void(++since_);
    places_ = std::move(places);
    if (left_.size() > kLooksBefore) left_.pop_front();
    return;
  }
  for (const Picture& before : left_) {
    Picture differences;
    std::ranges::set_symmetric_difference(before, now, std::back_inserter(differences));
    if (differences_.front().starts_with("nothing") || differences.size() < differences_.size())
      differences_ = std::move(differences);
    if (differences_.empty()) return void(looks_ = Looks::Away);
  }
}

std::string ReentryCheck::Missing() const {
  std::string missing;
  for (const std::string& part : differences_) missing += part + "\n";
  return missing;
}
