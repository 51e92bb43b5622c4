#include "player/plat/vip_gifts.h"

#include "api/parts.h"
#include "api/plat.h"
#include "api/red_point.h"
#include "api/sdk_system.h"
#include "protocol/PlatData.msg.h"

namespace {

Ref<IPlatModel> Plat() { return GameApp::Interface().GetModel<IPlatModel>(); }

}  // namespace

namespace VipGifts {

State Weekly(int tier) {
  const auto vip = Plat()->VipInfo();
  if (!vip || vip->vipLv < tier) return State::Locked;
  const bool isDue = vip->weekMill == 0 || System<ISDKSystem>()->GetServerMillTime() > vip->weekMill;
  return vip->vipLv == tier && isDue ? State::Waits : State::Collected;
}

State Welcome(int tier) {
  const auto vip = Plat()->VipInfo();
  if (!vip || vip->vipLv < tier) return State::Locked;
  return Plat()->GetVipCollectStatus(tier) ? State::Collected : State::Waits;
}

void UpdateRedPoints() {
  const auto cfg = Plat()->PlatCfg();
  if (!cfg || !Plat()->IsNewVip()) return;
  for (int tier = 0; tier < int(cfg->vipCfg.size()); ++tier) {
    const PlatEvent::VipCfg& gives = *cfg->vipCfg[std::size_t(tier)];
    const int waiting = (!gives.weekAward.empty() && Weekly(tier) == State::Waits) +
                        (!gives.lvUpReward.empty() && Welcome(tier) == State::Waits);
    System<IRedPointSystem>()->ChangeNum(PointID::VIP, 0, tier, waiting, 1);
  }
}

}  // namespace VipGifts
