#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "slot/board/object_pool.h"
#include "themes/theme10013/ui_theme.h"

namespace Theme10013 {

void Shatter(Node& layer, Vec3 at) {
  constexpr int kPieces = 6;
  constexpr float kFlies = 0.6F, kWay = 110, kSize = 46;
  static const AssetRef<Template> piece = MakeTemplate("Effect_Theme10013_Broken_Low", [=](Node& root) {
    root.SetSize({kSize, kSize});
    auto* const picture = root.Add<Image>();
    picture->sprite = Resources::Load<Sprite>("🧊");
    picture->rayTarget = false;
  });
  BEObjectPool::AddPoolItem(piece, kPieces * 4);
  for (int i = 0; i < kPieces; ++i) {
    Node* const flying = BEObjectPool::Spawn(piece, &layer);
    flying->scale = {1, 1, 1};
    flying->SetPosition(at);
    const double angle = 2 * std::numbers::pi * (i + double(Random::Int(0, 100)) / 100) / kPieces;
    const Vec3 way{kWay * float(std::cos(angle)), kWay * float(std::sin(angle)), 0};
    Sequence(*flying)
        ->Append(LocalMoveBy(*flying, way, kFlies))
        ->Join(ScaleTo(*flying, 0.1F, kFlies)->SetEase(Ease::InQuad))
        ->AppendCallback([flying] { BEObjectPool::Unspawn(flying); });
  }
}

}  // namespace Theme10013
