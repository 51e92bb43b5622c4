#include "features/stamps/stamp_tool.h"

#include "api/level_model.h"
#include "api/plat_config.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "features/stamps/stamp_system.h"
#include "protocol/PlatData/config.msg.h"

void StampTips::Show() {
  constexpr double kFlightTime = 1;
  ThemeToolTips::Show();
  newList->SetActive(std::exchange(StampModel::Instance().SpinNew, false));
  GetSystem<ISoundSystem>()->PlaySound("stamps_fly");
  After(*this, kFlightTime, [this] {
    GetSystem<ISoundSystem>()->PlaySound("stamps_hit");
    PunchScale(*node, {0.15F, 0.15F, 0}, 0.3F);
  });
}

void ToolStamp::InitUI() {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  if (cfg && StampSystem::Instance().IsGuided() && GetModel<ILevelModel>()->PerformLevel() < cfg->stampUnlockLv)
    ChangeState(true);
}
void ToolStamp::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  if (auto* const tip = CreateToolTips<StampTips>("StampTips")) tip->Show();
}
