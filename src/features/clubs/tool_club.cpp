#include "features/clubs/tool_club.h"

#include "api/lobby.h"
#include "api/plat.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/widgets/fit_picture.h"

void ToolClub::InitUI() {
  const auto vipInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserVipInfo>();
  const int tier = vipInfo ? *vipInfo->vipLv : 0;
  GetSystem<IUtilSystem>()->ShowUserVipImg(tier, spVip.Get(), 1, KeepSize(*spVip));
  const auto vip = GetModel<IVipModel>()->GetVipInfo(tier);
  lVipAdd->SetText("x" + TextOf(vip ? *vip->clubPtMult : 1));
  ChangeState(GetSystem<ILobbySystem>()->GetIsLock(type));
}

void ToolClub::ChangeState(bool locked) {
  constexpr float kLockedAlpha = 0.55F;
  ThemeToolItem::ChangeState(locked);
  for (Node* const part : {spVip->node, lVipAdd->node})
    part->GetOrAdd<CanvasGroup>()->alpha = locked ? kLockedAlpha : 1;
}

// Besides the usual animation, shows a tip about the points that a spin has brought.
void ToolClub::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  if (auto* const tip = CreateToolTips<ThemeToolTips>("ClubTips")) tip->Show();
}
