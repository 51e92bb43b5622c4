#include "player/models/user_model.h"

#include "api/level.h"
#include "base/secrets.h"
#include "base/texts.h"
#include "engine/log.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/modules/gfw_user.h"

namespace {

// Why the server changed a balance: what a spin costs and wins is shown by the machine itself.
constexpr int kTellChanges = 1, kHoldChanges = 3;

}  // namespace

void UserModel::OnInit() {
  mUser = &BaseModule::Module<GFW_User>();
  mDiamond_S0 = std::to_string(mDiamond);
  mUser->AddListenerEvent(GFW_User::EVENT_USER_INFO, [this](const auto& info) { OnUserInfo(info); });
  mUser->AddListenerEvent(GFW_User::EVENT_USER_CHG, [this](const auto& change) { OnUserChange(change); });
}

void UserModel::Gold(std::int64_t gold) {
  mLastGold = std::exchange(mGold, gold);
  mGold_S0 = GroupedText(mGold);
  SendEvent(CheckGoldSyncEvent{mGoldChangeType, mLastGold, mGold, mAddGold, mReasonGold, needSyncValue, false});
  if (!needSyncValue) return;
  SendEvent(GoldChangeEvent{.OldGold = mLastGold, .NewGold = mGold, .Reason = mReasonGold});
  mLastGold = mGold;  // all have shown it by now, also for those that open while changes are held back
}

void UserModel::Diamond(std::int64_t diamond) {
  mLastDiamond = std::exchange(mDiamond, diamond);
  mDiamond_S0 = std::to_string(mDiamond);
  if (!needSyncValue) return;
  SendEvent(DiamondChangeEvent{.OldDiamond = mLastDiamond, .NewDiamond = mDiamond});
  mLastDiamond = mDiamond;
}

void UserModel::Exp(std::int64_t exp) {
  if (exp == mExp) return;
  const std::int64_t last = std::exchange(mExp, exp);
  SendEvent(UpdateExEvent{.exp = mExp, .lastExp = last});
}

void UserModel::TakeBalances() {
  const auto game = mUser->UserGameInfo();
  Gold(mUser->Bean());
  Diamond(game ? *game->gameGd : 0);
  Exp(game ? *game->points : 0);
}

void UserModel::OnUserInfo(const msg::Sub<vexosdk::Ans_Pro_GetUserInfo>& info) {
  LogInfo("102 收到用户信息 " + MaskSecrets(msg::ToText(*info)));
  mAddGold = 0;
  mReasonGold = 0;
  mGoldChangeType = GoldChangeType::UPDATE;
  needSyncValue = true;
  TakeBalances();
  LogInfo(FormatText("EVENT_USER_INFO 金币:{0},钻石:{1},经验:{2}", mGold, mDiamond, mExp));
}

void UserModel::OnUserChange(const msg::Sub<vexosdk::Ans_UserInfoChg>& change) {
  LogInfo("126 收到用户信息 " + MaskSecrets(msg::ToText(*change)));
  mReasonGold = change->subreason;
  mGoldChangeType = GoldChangeType::CHANGE;
  mAddGold = change->chgcoin;
  if (mReasonGold == kTellChanges) needSyncValue = true;
  if (mReasonGold == kHoldChanges) needSyncValue = false;
  TakeBalances();
  LogInfo(FormatText("EVENT_USER_CHG 金币:{0},钻石:{1},经验:{2},来源:{3}", mGold, mDiamond, mExp, mReasonGold));
}

std::string UserModel::NickName() const {
  const auto base = mUser->UserBaseInfo();
  return base ? *base->nikeName : "";
}
std::string UserModel::PicUrl() const {
  const auto base = mUser->UserBaseInfo();
  return base ? *base->picUrl : "";
}
void UserModel::PicUrl(const std::string& url) {
  if (const auto base = mUser->UserBaseInfo()) base->picUrl = url;
}
std::string UserModel::PicUrl2() const {
  const auto base = mUser->UserBaseInfo();
  return base ? *base->picUrl2 : "";
}
std::int64_t UserModel::UserID() const {
  const auto info = mUser->UserInfo();
  return info ? std::int64_t(*info->userID) : -1;
}
std::int64_t UserModel::CreateTime() const {
  const auto game = mUser->UserGameInfo();
  return game ? std::int64_t(*game->createTime) : 0;
}
