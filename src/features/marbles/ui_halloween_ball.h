#pragma once
// The moving parts of the marble table.

#include "api/base_classes.h"
#include "engine/effects.h"
#include "engine/element.h"
#include "features/marbles/marble_path.h"

// Sent when the ball reaches a point of its path that has an effect.
struct ShowHalloweenEffectEvent {
  HalloweenBallEffectType type = HalloweenBallEffectType::None;
};

// The ball. It follows a recorded path, one point in each frame.
class UIHalloweenBall : public AbstractMonoController {
 public:
  void PlayBall(const std::vector<std::vector<int>>& points);  // each point: type, x, y
  void OnFrame() override;

 private:
  std::vector<HalloweenBallPointInfo> trajectory;
  std::size_t currentPointIndex = 0;
  bool replay = false;
};

// A target on the marble table. Every second hit by the ball opens another hole.
class UIHalloweenDoublePoint : public AbstractMonoController {
 public:
  void ShowEffect();
  void Revert();

 private:
  void OnInit() override;
  static void PlayParticle(const std::vector<ParticleSystem*>& particles);

  Element<Image> progress{*this, "double/progress"};
  Element<Node> half_{*this, "Effect_Halloween_danzhu_bao_yuan_1"}, full_{*this, "Effect_Halloween_danzhu_bao_yuan_2"};
  float doubleProgress = 0;
};
