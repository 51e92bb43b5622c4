#pragma once
// What moves on the marble table.

#include "api/bases.h"
#include "engine/effects.h"
#include "engine/element.h"
#include "features/marbles/marble_path.h"

// The ball has come to a point of its way at which something happens.
struct ShowHalloweenEffectEvent {
  HalloweenBallEffectType type = HalloweenBallEffectType::None;
};

// Goes the way that another ball took, a point a frame.
class UIHalloweenBall : public AbstractMonoController {
 public:
  void PlayBall(const std::vector<std::vector<int>>& points);  // of type, x and y each
  void OnFrame() override;

 private:
  std::vector<HalloweenBallPointInfo> trajectory;
  std::size_t currentPointIndex = 0;
  bool replay = false;
};

// Every second hit opens another hole.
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
