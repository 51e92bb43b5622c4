#include "features/machine_pass/pass_node.h"

#include "api/asset_names.h"
#include "api/mission.h"
#include "api/sound.h"
#include "engine/tween.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/coins/coins.h"

using enum CustomPassCollectState;
namespace Sounds = Define::NewSlotsPass::C_Audio;

// A level has a free side and a plus side. A press on a side collects its reward, or opens the purchase of the plus
// track.
void PassEntityView::SetData(std::function<void()> collectNormal, std::function<void()> collectPlus) {
  Free().Click([this, collectNormal = std::move(collectNormal)](int) {
    if (Entity.normalPassState == CanCollect) collectNormal();
  });
  Plus().Click([this, collectPlus = std::move(collectPlus)](int) {
    if (Entity.plusPassState == CanCollect || Entity.plusLockState == CustomPassLockState::Lock) collectPlus();
  });
}

void PassEntityView::UpdateView(bool needUpdateGoods) {
  PassLv->SetText(std::to_string(Entity.level) + (Entity.infi ? "+" : ""));
  isBig->SetActive(Entity.infi);
  progressMask->SetActive(IsReached());
  if (needUpdateGoods || Entity.infi) {
    Free().Show(Entity.Goods(kFreeTrack));
    Plus().Show(Entity.Goods(kPlusTrack));
  }
  const bool isLocked = Entity.plusLockState == CustomPassLockState::Lock;
  Free().Mark({.isReady = Entity.normalPassState == CanCollect, .isDone = Entity.normalPassState == Collected});
  Plus().Mark({.isReady = !isLocked && Entity.plusPassState == CanCollect,
               .isLocked = isLocked,
               .isDone = Entity.plusPassState == Collected});
}

void PassEntityView::SetTimes(int due) {
  Entity.plusPassState = due > 0 ? CanCollect : NoCollect;
  if (const auto goods = Entity.Goods(kPlusTrack); !goods.empty()) {
    single_ = *goods.front()->num;
    goods.front()->num = single_ * std::max(due, 1);
  }
}
void PassEntityView::CountUp(int due) {
  if (auto* const amount = Plus().Gift(0)->Find("Info"); amount && single_ > 0)
    Coins::ShowCoinAnimation(*amount->Get<Text>(), single_, single_ * due);
}

void PassEntityView::ControlAlive() {
  constexpr float kPunchTime = 0.5F;
  GetSystem<ISoundSystem>()->PlaySound(Sounds::PassShow);
  progressMask->SetActive(true);
  for (Node* const part : {plate_.Get(), left.Get(), right.Get()}) PunchScale(*part, {0.2F, 0.2F, 0}, kPunchTime);
}
void PassEntityView::PlayUnLock() {
  constexpr float kPunchTime = 0.6F;
  PunchScale(*left, {0.15F, 0.15F, 0}, kPunchTime);
}
