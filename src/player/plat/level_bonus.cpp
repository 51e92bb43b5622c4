#include "player/plat/level_bonus.h"

#include <cmath>

#include "api/level_model.h"
#include "api/service_locator.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/vip.msg.h"

LevelBonus LevelBonus::Own() {
  const Ref<IVipModel> vips = GameApp::Interface().GetModel<IVipModel>();
  const auto level = GameApp::Interface().GetModel<ILevelModel>()->Mult();
  const auto vip = vips->VipInfo();
  const auto tier = vips->GetVipInfo(vip ? *vip->vipLv : 0);
  return {.ofLevel = level && level->lvMult > 0 ? float(level->lvMult) : 1,
          .ofTier = tier && tier->coinMult > 0 ? float(tier->coinMult) : 1};
}

std::string LevelBonus::Total() const {
  const float all = ofLevel * ofTier;
  return all == std::floor(all) ? TextOf(all) : FixedText(all, 1);
}
