#include "player/models/account_model.h"

#include "protocol/SDK_User.msg.h"
#include "sdk/modules/gfw_user.h"

static GFW_User& User() { return BaseModule::Module<GFW_User>(); }

std::string AccountModel::NickName() const {
  const auto base = User().UserBaseInfo();
  return base ? *base->nikeName : "";
}
std::string AccountModel::PicUrl() const {
  const auto base = User().UserBaseInfo();
  return base ? *base->picUrl : "";
}
void AccountModel::PicUrl(const std::string& url) {
  if (const auto base = User().UserBaseInfo()) base->picUrl = url;
}
std::string AccountModel::PicUrl2() const {
  const auto base = User().UserBaseInfo();
  return base ? *base->picUrl2 : "";
}
std::int64_t AccountModel::UserID() const {
  const auto info = User().UserInfo();
  return info ? std::int64_t(*info->userID) : -1;
}
std::int64_t AccountModel::CreateTime() const {
  const auto game = User().UserGameInfo();
  return game ? std::int64_t(*game->createTime) : 0;
}
