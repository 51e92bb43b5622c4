#pragma once
// Motions by name: clips, and the components that play them. Where the art gives no clips, every name is known, lasts a
// second and moves the node as motion.h says, so that all that waits for a motion goes on.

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
    Vec3 value;  // opacity, and activity from 0.5 on: x
  };
  struct Track {
    What what;
    std::vector<Key> keys;  // in the order of time; even ways between them
    std::string path;       // of the node, from the animated one on; empty: that itself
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
  const AnimationClip* Find(std::string_view clip) const;  // none when it has no such clip
};

// A motion on its way.
class Playback {
 public:
  Playback() = default;
  Playback(AssetRef<ClipSet> clips, std::string name, bool loop);  // of a clip that the set has, or any without a set

  bool Empty() const { return name_.empty(); }
  const std::string& Name() const { return name_; }
  float Length() const { return clip_ ? clip_->length : 1; }
  bool Loops() const { return loop_; }
  float Time() const { return time_; }  // since it began, with all loops
  float InLoop() const;
  void SetTime(float time) { time_ = time; }
  bool AtEnd() const { return !loop_ && time_ >= Length(); }

  // Goes on and shows itself. How many times it came to its end on the way; calls `event` for what it passed.
  int Advance(Node& node, float seconds, const std::function<void(const std::string&)>& event);
  void Show(Node& node) const;

 private:
  AssetRef<ClipSet> clips_;
  const AnimationClip* clip_ = nullptr;  // none: a motion of the family
  MotionFamily family_{};
  std::string name_;
  float time_ = 0;
  bool loop_ = false;
};

// What the players have in common.
class AnimationPlayer : public Component {
 public:
  AssetRef<ClipSet> clips;
  float speed = 1;
  bool realTime = false;
  std::function<void(const std::string& name)> onEvent;

  bool Has(std::string_view clip) const { return !clips || clips->Find(clip); }
  float Length(std::string_view clip) const;  // 0 when it has no such clip
  void CopyFrom(const Component& other) override;

 protected:
  float Step() const;  // of this frame
};

// Plays one clip after the other, as told.
class ClipPlayer : public AnimationPlayer {
 public:
  std::string clip;  // plays by itself when enabled, and when no other is named
  bool playOnEnable = true;
  std::function<void()> onEnd;

  bool Play(std::string_view name = {});  // false when it has no such clip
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
