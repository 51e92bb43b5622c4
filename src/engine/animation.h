#pragma once
// Animation clips, and the components that play them by name. Without a clip, a simple motion of one second is played.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets.h"
#include "engine/motion.h"
#include "engine/node.h"

struct AnimationClip {
  enum class What { Position, Scale, Rotation, Opacity, Active };
  struct Key {
    float at;    // seconds
    Vec3 value;  // for Opacity, only x is used; for Active, the node is active if x is at least 0.5
  };
  struct Track {
    What what;
    std::vector<Key> keys;  // in order of time, with linear interpolation
    std::string path;       // path of the moved node, below the animated one; empty: the animated node itself
  };
  struct Event {
    float at;
    std::string name;
  };

  std::string name;
  float length = 1;
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Event> events;

  void Pose(Node& node, float time) const;
};

struct ClipSet : Asset {
  std::vector<AnimationClip> clips;
  std::vector<std::string> skins;
  const AnimationClip* Find(std::string_view clip) const;  // null if there is no such clip
};

// A clip that is playing, with its time.
class Playback {
 public:
  Playback() = default;
  // if `clips` is null, a simple default motion is played for any name
  Playback(AssetRef<ClipSet> clips, std::string name, bool loop);

  bool Empty() const { return name_.empty(); }
  const std::string& Name() const { return name_; }
  float Length() const { return clip_ ? clip_->length : 1; }
  bool Loops() const { return loop_; }
  float Time() const { return time_; }  // seconds since the start, over all repetitions of the clip
  float InLoop() const;
  void SetTime(float time) { time_ = time; }
  bool AtEnd() const { return !loop_ && time_ >= Length(); }

  // Advances the clip, and returns how often its end was reached. Calls `event` for each event that was passed.
  int Advance(Node& node, float seconds, const std::function<void(const std::string&)>& event);
  void Show(Node& node) const;

 private:
  AssetRef<ClipSet> clips_;
  const AnimationClip* clip_ = nullptr;  // if null, a default movement of the kind `family_` is played (motion.h)
  MotionFamily family_{};
  std::string name_;
  float time_ = 0;
  bool loop_ = false;
};

// Base class of the components that play clips.
class AnimationPlayer : public Component {
 public:
  AssetRef<ClipSet> clips;
  float speed = 1;
  bool realTime = false;
  std::function<void(const std::string& name)> onEvent;

  bool Has(std::string_view clip) const { return !clips || clips->Find(clip); }
  float Length(std::string_view clip) const;  // 0 if there is no such clip
  void CopyFrom(const Component& other) override;

 protected:
  float Step() const;  // seconds to advance in this frame
};

// Plays single clips on request.
class ClipPlayer : public AnimationPlayer {
 public:
  std::string clip;  // name of the clip that Play starts by default; also played when the component is enabled
  bool playOnEnable = true;
  std::function<void()> onEnd;

  bool Play(std::string_view name = {});  // false if there is no such clip
  bool HoldAtEnd(std::string_view name = {});
  void Stop();
  bool Playing() const { return playing_; }
  const Playback& Current() const { return current_; }
  void SetTime(float time) { current_.SetTime(time); }

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnAnimate() override;

 private:
  Playback current_;
  bool playing_ = false;
};
