#pragma once
// Animated characters and symbols. They can play several animations at the same time, on tracks.

#include <functional>
#include <memory>
#include <string_view>

#include "engine/animation.h"
#include "engine/ui/graphic.h"

class Skeleton : public Image {
 public:
  using Call = std::function<void()>;
  struct Entry {
    Playback motion;
    float speed = 1;
    // onEnd: called when another animation replaces this one, or when the track is cleared
    Call onStart, onComplete, onEnd;
    std::function<void(const std::string&)> onEvent;
  };

  AssetRef<ClipSet> clips;
  std::string resting;  // name of the animation that plays while all tracks are empty
  float speed = 1;      // factor for all animations; 0: they stand still
  bool realTime = false;
  // Called for every animation, after the callbacks of its Entry.
  Call onStart, onComplete;
  std::function<void(const std::string&)> onEvent;

  bool Has(std::string_view animation) const;
  float Length(std::string_view animation) const;  // 0 if there is no such animation

  // Plays an animation instead of the current one. Returns null if there is no such animation.
  std::shared_ptr<Entry> Set(int track, std::string_view animation, bool loop);
  // Plays an animation after all others on the track. A looping animation first finishes its current round.
  std::shared_ptr<Entry> Queue(int track, std::string_view animation, bool loop);
  void Clear(int track);
  void ClearAll();
  std::shared_ptr<Entry> Current(int track = 0) const;  // null if the track is empty

  void SetSkin(std::string_view skin);
  const std::string& Skin() const { return skin_; }
  void SetupPose();  // puts all parts into their first pose; running animations move them again in the next frame
  void Stop();       // clears the first track, and resets the pose and the colour

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnAnimate() override;

 private:
  struct Track {
    std::shared_ptr<Entry> current;
    std::vector<std::shared_ptr<Entry>> next;
  };
  std::shared_ptr<Entry> Make(std::string_view animation, bool loop) const;
  void Rest();
  void Begin(int track, std::shared_ptr<Entry> entry);
  void AdvanceTrack(int track, float seconds);

  std::vector<Track> tracks_;
  std::string skin_ = "default";
};
