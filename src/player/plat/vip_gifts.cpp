#include "player/plat/vip_gifts.h"

#include "api/plat_config.h"
#include "api/server_clock.h"
#include "api/service_locator.h"
#include "api/vip_model.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/vip.msg.h"

namespace {

Ref<IVipModel> Vips() { return Model<IVipModel>(); }

}  // namespace

namespace VipGifts {

State Weekly(int tier) {
  const auto vip = Vips()->VipInfo();
  if (!vip || vip->vipLv < tier) return State::Locked;
  const bool isDue = vip->weekMill == 0 || System<IServerClock>()->GetServerMillTime() > vip->weekMill;
  return vip->vipLv == tier && isDue ? State::Waits : State::Collected;
}

State Welcome(int tier) {
  const auto vip = Vips()->VipInfo();
  if (!vip || vip->vipLv < tier) return State::Locked;
  return Vips()->GetVipCollectStatus(tier) ? State::Collected : State::Waits;
}

int Waiting(int tier) {
  const auto cfg = Model<IPlatConfig>()->PlatCfg();
  if (!cfg || !Vips()->IsNewVip() || tier >= int(cfg->vipCfg.size())) return 0;
  const PlatEvent::VipCfg& gives = *cfg->vipCfg[std::size_t(tier)];
  return (!gives.weekAward.empty() && Weekly(tier) == State::Waits) +
         (!gives.lvUpReward.empty() && Welcome(tier) == State::Waits);
}

int Waiting() {
  const auto cfg = Model<IPlatConfig>()->PlatCfg();
  int waiting = 0;
  for (int tier = 0; cfg && tier < int(cfg->vipCfg.size()); ++tier) waiting += Waiting(tier);
  return waiting;
}

}  // namespace VipGifts
