#include "features/lobby/user_head.h"

#include "api/account.h"
#include "api/level.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "ui/widgets/fit_picture.h"

void UserHead::ChangeHead(const std::string& picUrl, const std::string& picUrl2) {
  GetSystem<IUtilSystem>()->ShowUserHeadImg(picUrl, picUrl2, spHead.Get(), KeepSize(*spHead));
}

void UserHead::ChangeHeadFrame(int frameIdx, bool bNeedEffect) {
  GetSystem<IUtilSystem>()->ShowUserHeadFrameImg(frameIdx, spFrame.Get(), KeepSize(*spFrame), bNeedEffect);
}

void UserHead::ChangeUserHead(const std::string& picUrl, const std::string& picUrl2, int frameIdx, bool bSelf) {
  if (bSelf) return InitSelf();
  isSelf_ = false;
  ChangeHead(picUrl, picUrl2);
  ChangeHeadFrame(frameIdx, true);
}

void UserHead::InitSelf() {
  const Ref<IAccountModel> user = GetModel<IAccountModel>();
  ChangeHead(user->PicUrl(), user->PicUrl2());
  ChangeHeadFrame(GetModel<IProfileModel>()->HeadFrame(), true);
  if (std::exchange(isSelf_, true)) return;
  Listen<ChooseHeadRealEvent>([this](const ChooseHeadRealEvent& event) {
    if (isSelf_) ChangeHead(std::to_string(event.ChooseIndex), "");
  });
  Listen<ChooseFrameRealEvent>([this](const ChooseFrameRealEvent& event) {
    if (isSelf_) ChangeHeadFrame(event.ChooseIndex, true);
  });
  // Shows the player's chosen frame again, because the server's reply may be older than the choice.
  Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent&) {
    if (isSelf_) ChangeHeadFrame(GetModel<IProfileModel>()->HeadFrame(), true);
  });
}
