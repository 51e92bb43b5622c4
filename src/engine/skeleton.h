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
    Call onStart, onComplete, onEnd;  // onEnd: it was replaced, or the track was cleared
    std::function<void(const std::string&)> onEvent;
  };

  AssetRef<ClipSet> clips;
  std::string resting;  // animation that plays while there is no other
  float speed = 1;      // 0: frozen
  bool realTime = false;
  // For all entries, called after an entry's own callbacks.
  Call onStart, onComplete;
  std::function<void(const std::string&)> onEvent;

  bool Has(std::string_view animation) const;
  float Length(std::string_view animation) const;  // 0 if there is no such animation

  // Plays an animation. Null, with a warning, if the skeleton has none of that name: the current one goes on.
  std::shared_ptr<Entry> Set(int track, std::string_view animation, bool loop);
  // Plays an animation after those on the track. A looping one before it first finishes its round.
  std::shared_ptr<Entry> Queue(int track, std::string_view animation, bool loop);
  void Clear(int track);
  void ClearAll();
  std::shared_ptr<Entry> Current(int track = 0) const;  // null if the track is empty

  void SetSkin(std::string_view skin);
  const std::string& Skin() const { return skin_; }
  void SetupPose();  // shows the pose without animations; those that play go on in the next frame
  void Stop();       // clears the first track, takes the setup pose and becomes white again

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
