#pragma once
// Particles and videos. They are drawn in a simple way, but last exactly as long as their settings say.

#include <functional>
#include <vector>

#include "engine/node.h"
#include "engine/resources.h"

enum class Below { Leave, Include };

class ParticleSystem : public Component {
 public:
  float duration = 1;  // seconds in which particles appear; each lives for `lifetime`
  float lifetime = 1;
  int perSecond = 10;
  bool loop = true;
  bool playOnWake = true;
  bool realTime = false;  // true if the effect continues while the game's time is stopped
  bool trails = false;
  Color color{1, 0.9f, 0.5f, 1};
  float size = 12;    // size of a particle, in units of the interface
  float reach = 120;  // how far a particle flies, in units of the interface
  // True: particles whirl down over the whole node, instead of flying apart. Without a sprite, they glow.
  bool rains = false;
  AssetRef<Sprite> sprite;

  void Play(Below below = Below::Include);
  void Pause(Below below = Below::Include);
  void Stop(Below below = Below::Include);           // makes no new particles; living ones end by themselves
  void Clear(Below below = Below::Include);          // removes all particles at once
  void SetTime(double seconds) { time_ = seconds; }  // continues as if it had played for this time
  bool Playing() const { return state_ == State::Playing; }
  bool Alive() const { return state_ != State::Stopped || stoppedAt_ >= 0; }
  double Time() const { return time_; }
  int Count() const;

  // A visible particle. Positions are relative to the node's pivot.
  struct Spark {
    Vec2 at, size;
    Color color;
    Vec2 trail;  // the end of the particle's trail
  };
  void Sparks(std::vector<Spark>& out) const;

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  enum class State { Stopped, Playing, Paused };
  Spark Drop(int number, float age) const;  // a falling particle; `age`: 0 to 1
  std::pair<int, int> Living() const;       // number of the first living particle, and of the next one that will appear
  State state_ = State::Stopped;
  double time_ = 0;        // a double, because some effects play for days
  double stoppedAt_ = -1;  // time from which no new particles appear; -1 if the effect isn't ending
};

class VideoPlayer : public Component {
 public:
  AssetRef<VideoClip> clip;
  std::string address;  // a file or web address, instead of a clip
  float length = 3;     // length in seconds, for a video without a known length
  float speed = 1;
  bool loop = false;
  bool playOnWake = true;
  std::function<void()> onPrepared;  // called one frame after Prepare or the first Play
  std::function<void()> onEnd;       // called each time the video ends

  void Prepare();
  void Play();
  void Pause();
  void Stop();  // stops the video, and returns to its start
  bool Prepared() const { return prepared_; }
  bool Playing() const { return playing_; }
  float Time() const { return time_; }
  void SetTime(float seconds) { time_ = seconds; }
  float Length() const;

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  bool preparing_ = false, prepared_ = false, playing_ = false;
  float time_ = 0;
};
