#include "ui/widgets/post/particles.h"

#include "engine/time.h"
#include "engine/twin.h"

void EffectVisibilityController::OnWake() {
  if (!selfRect) selfRect = node;
}

void EffectVisibilityController::OnStart() {
  for (ParticleSystem* effect : node->GetAllBelow<ParticleSystem>(Inactive::Include)) effects.push_back(effect);
}

void EffectVisibilityController::StartCheck(Node* viewport) {
  StopRoutine(check_);
  check_ = StartRoutine(Check(viewport));
}

Task<> EffectVisibilityController::Check(Ref<Node> viewport) {
  for (;;) {
    co_await Seconds(checkInterval);
    if (!viewport || !selfRect) co_return;
    const Rect view = viewport->WorldRect(), self = selfRect->WorldRect();
    const bool seen = self.Right() >= view.Left() && self.Left() <= view.Right() && self.Top() >= view.Bottom() &&
                      self.Bottom() <= view.Top();
    for (const Ref<ParticleSystem>& effect : effects) {
      if (!effect || effect->Playing() == seen) continue;
      seen ? effect->Play() : effect->Stop();
    }
  }
}

void EffectVisibilityController::CopyFrom(const Component& other) {
  const auto& from = static_cast<const EffectVisibilityController&>(other);
  selfRect = TwinOf(from.selfRect, from, *this), checkInterval = from.checkInterval;
}

void ParticleSync::OnWake() {
  if (!myParticleSystem) myParticleSystem = node->Get<ParticleSystem>();
}

void ParticleSync::OnEnable() {
  if (!referenceParticleSystem || !myParticleSystem) return;
  myParticleSystem->SetTime(referenceParticleSystem->Time());
  myParticleSystem->Play();
}

void ParticleSync::CopyFrom(const Component& other) {
  const auto& from = static_cast<const ParticleSync&>(other);
  referenceParticleSystem = TwinOf(from.referenceParticleSystem, from, *this);
  myParticleSystem = TwinOf(from.myParticleSystem, from, *this);
}
