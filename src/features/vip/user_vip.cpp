#include "features/vip/user_vip.h"

#include "api/vip_model.h"
#include "protocol/PlatData/vip.msg.h"

void UserVip::ChangeUserVip(int vipLv, float scale, bool) {
  GetSystem<IUtilSystem>()->ShowUserVipImg(vipLv, spVip.Get(), scale);
}

void UserVip::InitSelf(float scale) {
  const auto vip = GetModel<IVipModel>()->VipInfo();
  ChangeUserVip(vip ? *vip->vipLv : 0, scale, true);
}
