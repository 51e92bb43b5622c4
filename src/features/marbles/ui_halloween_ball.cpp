#include "features/marbles/ui_halloween_ball.h"

#include "api/sound.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "features/marbles/marble_events.h"

// --- The ball ---

void UIHalloweenBall::PlayBall(const std::vector<std::vector<int>>& points) {
  for (const auto& point : points)
    if (point.size() == 3)
      trajectory.push_back({HalloweenBallEffectType(point[0]), {float(point[1]), float(point[2])}});
  replay = true;
}

void UIHalloweenBall::OnFrame() {
  if (!replay) return;
  if (currentPointIndex + 1 >= trajectory.size()) {
    replay = false;
    return LogInfo("the ball rests at point " + std::to_string(currentPointIndex) + " of " +
                   std::to_string(trajectory.size()));
  }
  node->SetLocalPosition({trajectory[currentPointIndex].p / 10, 1});
  const HalloweenBallEffectType type = trajectory[++currentPointIndex].t;
  if (type != HalloweenBallEffectType::None) GetArchitecture().SendEvent(ShowHalloweenEffectEvent{type});
}

// --- The doubling points ---

void UIHalloweenDoublePoint::OnInit() {
  constexpr float kBurst = 0.25F;
  progress->fillMethod = Image::FillMethod::Vertical;
  progress->SetFill(doubleProgress);
  for (const auto* const effect : {&half_, &full_}) {
    for (ParticleSystem* const each : (*effect)->GetAllBelow<ParticleSystem>(Inactive::Include)) {
      each->loop = each->playOnWake = false;
      each->duration = kBurst;
    }
    (*effect)->SetActive(false);
  }
}

void UIHalloweenDoublePoint::ShowEffect() {
  constexpr double kShowTime = 0.1;
  half_->SetActive(true);
  full_->SetActive(true);
  doubleProgress += 0.5F;
  const bool isFull = doubleProgress >= 1;
  PlayParticle((isFull ? full_ : half_)->GetAllBelow<ParticleSystem>(Inactive::Include));
  GetSystem<ISoundSystem>()->PlaySound(isFull ? "halloween_ball_reward_hit2" : "halloween_ball_reward_hit1");
  progress->SetFill(doubleProgress);
  After(*this, kShowTime, [this] {
    if (doubleProgress < 1) return;
    Revert();
    GetArchitecture().SendEvent(HalloweenDoubleMultEvent{});
  });
}

void UIHalloweenDoublePoint::Revert() {
  constexpr float kEmptyTime = 0.5F;
  doubleProgress = 0;
  FillTo(*progress, 0, kEmptyTime);
}

void UIHalloweenDoublePoint::PlayParticle(const std::vector<ParticleSystem*>& particles) {
  for (ParticleSystem* const each : particles) {
    each->Stop(Below::Leave);
    each->Clear(Below::Leave);
    each->Play(Below::Leave);
  }
}
