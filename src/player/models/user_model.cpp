#include "player/models/user_model.h"

#include "api/level.h"
#include "base/numbers.h"
#include "base/secrets.h"
#include "base/texts.h"
#include "engine/log.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/modules/gfw_user.h"

namespace {

// Why the balance changed. The coins of a level and of most rewards are shown later, by a screen of their own.
enum Why { kCollected = -2, kSpin = 1, kLevelUp = 2, kShownLater = 3 };

}  // namespace

void UserModel::OnInit() {
  mUser = &BaseModule::Module<GFW_User>();
  mDiamond_S0 = std::to_string(mDiamond);
  mUser->AddListenerEvent(GFW_User::EVENT_USER_INFO, [this](const auto& info) { OnUserInfo(info); });
  mUser->AddListenerEvent(GFW_User::EVENT_USER_CHG, [this](const auto& change) { OnUserChange(change); });
}

void UserModel::Gold(std::int64_t gold) { Take(gold, held_); }

void UserModel::Take(std::int64_t gold, std::int64_t held) {
  const std::int64_t last = std::exchange(mGold, gold), lastShown = last - held_;
  held_ = std::clamp<std::int64_t>(held, 0, std::max<std::int64_t>(gold, 0));
  mGold_S0 = GroupedText(mGold);
  const bool isSeen = ShownGold() != lastShown || mGold == last;
  SendEvent(CheckGoldSyncEvent{mGoldChangeType, last, mGold, mAddGold, mReasonGold, isSeen, false});
  if (isSeen) SendEvent(GoldChangeEvent{.OldGold = lastShown, .NewGold = ShownGold(), .Reason = mReasonGold});
}

void UserModel::Hold(std::int64_t coins) {
  const std::int64_t last = ShownGold();
  held_ = std::clamp<std::int64_t>(BoundedAdd(held_, coins), 0, std::max<std::int64_t>(mGold, 0));
  if (ShownGold() != last) SendEvent(GoldChangeEvent{.OldGold = last, .NewGold = ShownGold(), .Reason = kCollected});
}
void UserModel::LetGo(std::int64_t coins) { Hold(-coins); }

void UserModel::Diamond(std::int64_t diamond) {
  const std::int64_t last = std::exchange(mDiamond, diamond);
  mDiamond_S0 = std::to_string(mDiamond);
  SendEvent(DiamondChangeEvent{.OldDiamond = last, .NewDiamond = mDiamond});
}

void UserModel::Exp(std::int64_t exp) {
  if (exp == mExp) return;
  const std::int64_t last = std::exchange(mExp, exp);
  SendEvent(UpdateExEvent{.exp = mExp, .lastExp = last});
}

void UserModel::TakeBalances(std::int64_t held) {
  const auto game = mUser->UserGameInfo();
  Take(mUser->Bean(), held);
  Diamond(game ? *game->gameGd : 0);
  Exp(game ? *game->points : 0);
}

void UserModel::OnUserInfo(const msg::Sub<vexosdk::Ans_Pro_GetUserInfo>& info) {
  LogInfo("102 收到用户信息 " + MaskSecrets(msg::ToText(*info)));
  mAddGold = 0;
  mReasonGold = 0;
  mGoldChangeType = GoldChangeType::UPDATE;
  TakeBalances(held_);
  LogInfo(FormatText("EVENT_USER_INFO 金币:{0},钻石:{1},经验:{2}", mGold, mDiamond, mExp));
}

void UserModel::OnUserChange(const msg::Sub<vexosdk::Ans_UserInfoChg>& change) {
  LogInfo("126 收到用户信息 " + MaskSecrets(msg::ToText(*change)));
  mReasonGold = change->subreason;
  mGoldChangeType = GoldChangeType::CHANGE;
  mAddGold = change->chgcoin;
  const bool isShownLater = mAddGold > 0 && (mReasonGold == kShownLater || mReasonGold == kLevelUp);
  // With a new stake a turn begins: what nobody has shown until then comes with it.
  const bool isStake = mReasonGold == kSpin && mAddGold < 0;
  TakeBalances(isStake ? 0 : isShownLater ? BoundedAdd(held_, mAddGold) : held_);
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
