#pragma once

#include "engine/node.h"
#include "engine/tween.h"
#include "ui/widgets/effect3d/effect3d_define.h"

// Builds the animation for a large win (a "3D show").
class Effect3DShow {
 public:
  struct Stage {
    Ref<Node> score;  // the display that counts up the win
    // coins that spray out twice during the show; only the type JinLong has them
    Ref<Node> coins[2];
    std::function<void(const Effect3DData&)> play;
  };
  Effect3DShow(Object& owner, Stage stage, EnumEffect3DType type, int bet, std::int64_t totalScore);

  Tween* Timeline() const { return main_; }

 private:
  using Step = std::function<void(IThreeScoreMove& score)>;
  // Indices of steps. kScore counts up the win. kEntrance opens the animation. kPlay sprays coins twice.
  enum Entry { kScore, kEntrance, kPlay };

  void Bowl(const Effect3DData& entry, int index);
  void Toad(const Effect3DData& entry, int index);
  void Dragon(const Effect3DData& entry, int index);

  // Plays a step's effect. From the second step on, the win is counted up.
  void Play(const Effect3DData& entry);
  void Count(Tween& timeline, float seconds);
  void CountTimes(Tween& timeline);
  void Coins(Tween& timeline, int which, bool shown);
  void Do(Tween& timeline, Step step) const;
  std::int64_t NextBurst();

  Object& owner_;
  Stage stage_;
  Tween* main_;
  std::int64_t left_;  // the part of the win that hasn't been counted up yet
  std::int64_t burst_;
  int bursts_, times_ = 0, played_ = 0;
  float coinStart_ = 0;
};
