#include "sdk/modules/gfw_user.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/numbers.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/log.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_normal_msg.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using namespace vexosdk;
using SDK::Util;
using Json = GFW_User::Json;

namespace {

constexpr std::int32_t kInfoChanged = 2038;  // the native layer's code for replies to a change of the player's data
constexpr double kServerTimeOut = 5;

std::int32_t GenderOf(const std::string& letter) { return letter == "F" ? 0 : 1; }

// These functions check a new value. If it is invalid, they log this and return false.
bool IsGiven(const std::string& text, const char* otherwise) {
  if (text.empty()) Debuger::LogDebug(otherwise);
  return !text.empty();
}
bool IsGender(std::int32_t gender) {
  const bool known = gender == 0 || gender == 1;
  if (!known) Debuger::LogDebug("数据异常!");
  return known;
}
const char* LetterOf(std::int32_t gender) { return gender == 1 ? "M" : "F"; }

// Passes the new values in `change` to the functions `name`, `icon` and `gender`. A function isn't called if its value
// is empty.
template <class Name, class Icon, class Gender>
void Apply(const Json& change, Name name, Icon icon, Gender gender) {
  const auto text = [&](const char* key) { return Util::JsonData(change, key, ""); };
  if (const std::string value = text("NickName"); !value.empty()) name(value);
  if (const std::string value = text("Icon"); !value.empty()) icon(value);
  if (const std::string value = text("Gender"); !value.empty()) gender(GenderOf(value));
}

}  // namespace

// ---- Messages from the server ----

msg::Sub<Ans_GameInfo> GFW_User::UserGameInfo() { return UserInfo() ? UserInfo()->gameInfo : nullptr; }
msg::Sub<Ans_BaseInfo> GFW_User::UserBaseInfo() { return UserInfo() ? UserInfo()->baseInfo : nullptr; }
std::int64_t GFW_User::Bean() {
  const auto info = UserGameInfo();
  return info ? *info->bean : 0;
}
std::string GFW_User::Ipinfo() {
  const auto info = UserBaseInfo();
  return info ? *info->ipInfo : "";
}

void GFW_User::RegisterNetProcess() {
  SystemDicProcess = {{CMD_ID_USER_INFO, Handler(&GFW_User::OnUserInfo)},
                      {CMD_ID_USER_CHG, Handler(&GFW_User::OnUserInfoCHG)},
                      {CMD_ID_USER_UPDATEUSERINFO, Handler(&GFW_User::OnUpdateUserInfo)}};
}

void GFW_User::OnUserInfo(std::string_view bytes) {
  const Info info = DataModel().userInfo = NetMsgDeserialize<Ans_Pro_GetUserInfo>(bytes);
  DispatchEvent(EVENT_USER_INFO, info);
}

// Throws if the message is malformed or comes before the first user information. The caller logs the exception.
void GFW_User::OnUserInfoCHG(std::string_view bytes) {
  const auto notice = NetMsgDeserialize<Ans_UserInfoChg>(bytes);
  const auto held = UserGameInfo();
  const Ans_UserInfoChg& change = *notice;
  Ans_GameInfo& info = *held;
  info.bean = change.coin;
  info.points = change.points;
  info.curActiveVal = change.activeVal;
  if (change.fingerCoin != 0) info.fingerCoin = change.fingerCoin;
  for (const auto& goods : change.goods) {
    bool known = false;
    for (const auto& mine : info.goods) {
      if (mine->goodsType != goods->goodsType) continue;
      mine->nowNum = goods->nowNum;
      known = true;
    }
    if (!known) info.goods.push_back(UGoodsInfo{.goodsType = goods->goodsType, .nowNum = goods->nowNum});
  }
  DispatchEvent(EVENT_USER_CHG, notice);
}

// ---- Changes ----

void GFW_User::ReqModifyNickName(const std::string& nickName, ChangeCallback cb) {
  if (IsGiven(nickName, "昵称为空!")) ModifyUserInfo({{"NickName", nickName}}, std::move(cb));
}
void GFW_User::ReqGameModifyNickName(const std::string& nickName, ChangeCallback cb) {
  if (IsGiven(nickName, "昵称为空!")) ModifyGameUserInfo({{"NickName", nickName}}, std::move(cb));
}
void GFW_User::ReqModifyGender(std::int32_t gender, ChangeCallback cb) {
  if (IsGender(gender)) ModifyUserInfo({{"Gender", LetterOf(gender)}}, std::move(cb));
}
void GFW_User::ReqGameModifyGender(std::int32_t gender, ChangeCallback cb) {
  if (IsGender(gender)) ModifyGameUserInfo({{"Gender", LetterOf(gender)}}, std::move(cb));
}
void GFW_User::ReqModifyHeadIndex(const std::string& headUrl, ChangeCallback cb) {
  if (IsGiven(headUrl, "输入为空!")) ModifyUserInfo({{"Icon", headUrl}}, std::move(cb));
}
void GFW_User::ReqGameModifyHeadIndex(const std::string& headUrl, ChangeCallback cb) {
  if (IsGiven(headUrl, "输入为空!")) ModifyGameUserInfo({{"Icon", headUrl}}, std::move(cb));
}

void GFW_User::ModifyUserInfo(const Json& userInfo, ChangeCallback cb) { Modify(userInfo, std::move(cb), false); }
void GFW_User::ModifyGameUserInfo(const Json& userInfo, ChangeCallback cb) { Modify(userInfo, std::move(cb), true); }

void GFW_User::Modify(const Json& userInfo, ChangeCallback cb, bool isGame) {
  isChangeGame = isGame;
  _modifyUserInfoCb = std::move(cb);
  _changeUserInfo = std::make_shared<Json>(userInfo);
  GameSDK::GamePlat().DoAction(platActionID::actionChangeUserInfo, userInfo.dump());
}

void GFW_User::OnPlatEventActionBack(std::int32_t code, const std::string& data) {
  if (code != kInfoChanged) return;
  Log->LogDebug("修改用户信息结果 " + MaskSecrets(data));
  const Json answer = Json::parse(data, nullptr, false);
  const bool success = Util::JsonData(answer, "ret", 0) == 1;
  const auto change = std::exchange(_changeUserInfo, nullptr);
  const ChangeCallback call = std::exchange(_modifyUserInfoCb, nullptr);

  if (success && change) {
    ::UserInfo& user = GameSDK::GamePlat().PlatUserInfo();
    Apply(
        *change, [&](const std::string& name) { user.nickName = name; },
        [&](const std::string& icon) {
          user.headIndex = NumberOr<std::int32_t>(icon);
          user.picUrl = icon;
        },
        [&](std::int32_t gender) { user.gender = gender; });
  }
  if (success && isChangeGame) {
    LogInfo("走的是游戏");
    return UpdateGameUserInfo(change ? *change : Json(), call);
  }
  if (success) LogInfo("没有走游戏");
  if (call) call(success, answer);
}

void GFW_User::UpdateGameUserInfo(const Json& userInfo, ChangeCallback cb) {
  if (!userInfo.is_object()) return Log->LogError("sdk -> update userinfo ,but data is undefined");
  changeOnServer_ = std::make_shared<Json>(userInfo);
  if (cb) userInfoChangeCb = std::move(cb);

  Req_UpdateUserInfo request;
  if (userInfo.contains("NickName")) request.nickName = Util::JsonData(userInfo, "NickName", "");
  if (userInfo.contains("Icon")) request.picUrl = Util::JsonData(userInfo, "Icon", "");
  if (userInfo.contains("Gender")) request.sex = GenderOf(Util::JsonData(userInfo, "Gender", ""));
  Cancel(timeouthandle);
  timeouthandle = After(*this, kServerTimeOut, [this] { OnTimeOut(); });
  Log->LogDebug(" req changeUserInfo " + userInfo.dump());
  SendMsg(CMD_ID_USER_UPDATEUSERINFO, request);
}

// Tells the caller that the change has failed. After that, a late reply must not apply the change any more.
void GFW_User::OnTimeOut() {
  const ChangeCallback call = std::exchange(userInfoChangeCb, nullptr);
  if (!call) return;
  changeOnServer_ = nullptr;
  call(false, {{"ret", -1}, {"msg", "网络错误，请稍后重试"}});
}

void GFW_User::OnUpdateUserInfo(std::string_view bytes) {
  const auto decoded = Module<GFW_NormalMsg>().Decode(bytes);
  const Ans_NormalReturn& answer = *decoded;
  Cancel(timeouthandle);
  const bool success = answer.retCode == 1;
  const auto change = std::exchange(changeOnServer_, nullptr);
  if (const auto info = UserBaseInfo(); success && change && info)
    Apply(
        *change, [&](const std::string& name) { info->nikeName = name; },
        [&](const std::string& icon) { info->picUrl = icon; }, [&](std::int32_t gender) { info->sex = gender; });
  if (const ChangeCallback call = std::exchange(userInfoChangeCb, nullptr))
    call(success, {{"ret", *answer.retCode}, {"msg", *answer.retMsg}});
  DispatchEvent(EVENT_USER_UPDATEUSERINFO, UserInfo());
}
