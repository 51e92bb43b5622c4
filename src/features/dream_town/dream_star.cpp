#include "features/dream_town/dream_star.h"

#include "engine/tween.h"

UIBuildDreamStar& UIBuildDreamStar::On(Node& holder, ResLoader& resLoader) {
  if (holder.ChildCount() == 0) resLoader.Instantiate("UIBuildDreamStar", &holder);
  return *holder.Child(0)->GetOrAdd<UIBuildDreamStar>();
}

void UIBuildDreamStar::UpdateStar(int star, int type) {
  static constexpr const char* kUnlit[] = {"dream_unlit_1", "dream_unlit_2", "dream_unlit_3"};
  const int kind = std::clamp(type, 0, int(std::size(kUnlit)) - 1);
  for (int i = 0; i < kStars; ++i)
    spStars_[i]->SetSprite(mResLoader->LoadSync<Sprite>(i < star ? "star" : kUnlit[kind]));
}

void UIBuildDreamStar::ShowStarAnim(int star, int type) {
  constexpr float kGrowTime = 0.5F;
  if (star < 1 || star > kStars) return;
  const Node& last = *spStars_[star - 1]->node;
  Node* const growing = last.Copy(node->Parent());
  growing->SetPosition(last.Position());
  growing->Get<Image>()->SetSprite(mResLoader->LoadSync<Sprite>("star"));
  growing->scale = {0, 0, 0};
  ScaleTo(*growing, last.scale, kGrowTime)->OnComplete([self = Ref(this), growing = Ref(growing), star, type] {
    if (self) self->UpdateStar(star, type);
    if (growing) growing->DestroyLater();
  });
}
