#include "features/vip/user_vip.h"

#include "api/lobby.h"
#include "api/vip_model.h"
#include "player/plat/vip_gifts.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/vip.msg.h"

void UserVip::ChangeUserVip(int vipLv, float scale, bool) {
  GetSystem<IUtilSystem>()->ShowUserVipImg(vipLv, spVip.Get(), scale);
}

void UserVip::InitSelf(float scale) {
  const auto vip = GetModel<IVipModel>()->VipInfo();
  ChangeUserVip(vip ? *vip->vipLv : 0, scale, true);
}

void UserVip::SetEntry() {
  node->GetOrAdd<Button>()->Click([this] { GetSystem<ILobbySystem>()->OpenVipInfo(); });
  AddRedPoint(*node, [] { return VipGifts::Waiting(); }, {80, 65}, RedPointTips::PointType::NoNum, 3.1F);
}
