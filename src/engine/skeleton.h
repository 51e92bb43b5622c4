#pragma once
// Characters and symbols that move by named animations, several at once on tracks.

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
    Call onStart, onComplete, onEnd;  // onEnd: something else took its place, or the track was cleared
    std::function<void(const std::string&)> onEvent;
  };

  AssetRef<ClipSet> clips;
  std::string resting;  // plays while it has nothing else to do, from the beginning on
  float speed = 1;      // 0: frozen
  bool realTime = false;
  // Of all entries, after their own.
  Call onStart, onComplete;
  std::function<void(const std::string&)> onEvent;

  bool Has(std::string_view animation) const;
  float Length(std::string_view animation) const;  // 0 when it has no such animation

  // None, with a warning, when the skeleton has no such animation: what plays goes on.
  std::shared_ptr<Entry> Set(int track, std::string_view animation, bool loop);
  // After what plays and waits there; a loop is played to its end.
  std::shared_ptr<Entry> Queue(int track, std::string_view animation, bool loop);
  void Clear(int track);
  void ClearAll();
  std::shared_ptr<Entry> Current(int track = 0) const;  // none when the track is empty

  void SetSkin(std::string_view skin);
  const std::string& Skin() const { return skin_; }
  void SetupPose();  // as it is without any animation; what plays goes on from the next frame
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
