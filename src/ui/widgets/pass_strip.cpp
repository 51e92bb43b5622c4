#include "ui/widgets/pass_strip.h"

#include "api/goods_ids.h"
#include "engine/tween.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "ui/widgets/goods_cell.h"

using namespace PlatEvent;
using msg::Sub;

void PassShowAllReward::Sort(std::vector<Sub<GoodsCfg>>& goods) {
  const auto rank = [](const Sub<GoodsCfg>& thing) {
    const auto stamps =
        thing->type == Define::C_Common::GoodsCfgType::STAMP ? msg::Parse<StampPackage>(*thing->param) : nullptr;
    return std::tuple(int(*thing->type), -std::int64_t(*thing->num), stamps ? -*stamps->type : 0,
                      stamps ? -*stamps->star : 0);
  };
  std::ranges::stable_sort(goods, {}, rank);
}

void PassShowAllReward::Show(const std::vector<Sub<GoodsCfg>>& goods) {
  rewardPrefab.Original()->SetActive(false);
  const auto fit = std::size_t(showReward->node->Size().x / rewardPrefab.Original()->Size().x);
  for (const auto& thing : goods) rewardPrefab.Make(rewards_.Get())->GetOrAdd<GoodsCell>()->Show(*thing);
  isLong_ = goods.size() > fit;
  showReward->vertical = false;
  showReward->horizontal = isLong_;
  showReward->content = rewards_.Get();
  if (isLong_) {
    auto* const fitter = rewards_->GetOrAdd<ContentFitter>();
    fitter->width = true;
    fitter->height = false;
  }
  left->Show(false);
  right->Show(isLong_);
}

void PassShowAllReward::OnListenButton() {
  left->Click([this] { Move(-1); });
  right->Click([this] { Move(1); });
  showReward->onChange.Add(*this, [this](Vec2) { ShowArrows(); });
}

// Scrolls the row of rewards by one page. `way`: -1 to the left, 1 to the right. No effect while the row still moves.
void PassShowAllReward::Move(float way) {
  constexpr float kMoveTime = 0.5F;
  if (move_ && move_->Playing()) return;
  const float room = rewards_->Size().x - showReward->node->Size().x;
  if (room <= 0) return;
  const float to = std::clamp(showReward->HorizontalPosition() + way * showReward->node->Size().x / room, 0.F, 1.F);
  showReward->Stop();
  move_ = TweenTo([this] { return showReward->HorizontalPosition(); },
                  [this](float x) { showReward->SetHorizontalPosition(x); }, to, kMoveTime)
              ->SetOwner(*this);
}
void PassShowAllReward::ShowArrows() {
  constexpr float kAtEnd = 0.01F;
  left->Show(isLong_ && showReward->HorizontalPosition() > kAtEnd);
  right->Show(isLong_ && showReward->HorizontalPosition() < 1 - kAtEnd);
}
