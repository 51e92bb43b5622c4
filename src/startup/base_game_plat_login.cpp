// Handles the native layer's replies, mainly those to a login.
#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/secrets.h"
#include "base/util.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "startup/base_game_plat.h"
#include "startup/base_game_sdk.h"
#include "startup/sdk/sdk_parts.h"

using nlohmann::ordered_json;
using SDK::Util;

void BaseGamePlat::OnCallBack(const std::string& msg) {
  const auto answer = BaseVexoGamePlat::JsonData::Read(msg);
  if (!answer) return;
  if (answer->methodName == "login" || answer->methodName == "switchAccount")
    OnLoginBack(*answer->errorCode, answer->data);
  else if (answer->methodName == "pay")
    OnZfBack(*answer->errorCode, answer->data);
  else if (answer->methodName == "action")
    OnEventBack(*answer->errorCode, answer->data);
}

void BaseGamePlat::OnZfBack(std::int32_t code, const std::string& data) { gamePlatEvent("pay", code, data); }

void BaseGamePlat::OnEventBack(std::int32_t code, const std::string& data) {
  if (code != platActionID::eventPlatLoginBy && code != platActionID::event_BindFSB)
    return gamePlatEvent("action", code, data);

  // The remaining two actions report a login. Their data contains the same reply as a normal login.
  std::int32_t result = 0;
  std::string msg;
  const ordered_json inner = ForeignJson(data);
  if (inner.is_object()) {
    result = Util::JsonData(inner, "code", 0);
    msg = Util::JsonData(inner, "msg", "");
    Debuger::Log(" result: " + TextOf(result));
  } else {
    Debuger::LogError("parse " + TextOf(code) + " error:no JSON object");
  }
  if (code == platActionID::eventPlatLoginBy) return OnLoginBack(result, msg);
  if (result == 1) ParseLoginMsg(msg);
  gamePlatEvent("action", code, data);
}

void BaseGamePlat::OnLoginBack(std::int32_t code, const std::string& data) {
  if (code == 1) {
    if (ParseLoginMsg(data))
      SetHasLogin(true);
    else
      code = 0;
  }
  ReadChannel();
  SetBaseUrl();
  Debuger::LogDebug("[SDK]:[Platform] -> login back " + TextOf(code));
  if (HasLogin()) {
    const std::string game = GameName();
    Debuger::LogDebug("[SDK]:[Platform] -> setUserId " + TextOf(UserID()));
    BaseGameSDK::Instance().onLoginBack(code, data);
    Preferences::SetText(game.empty() ? "gsdk_userid" : game + "_gsdk_userid", TextOf(UserID()));
    Preferences::Save();
  }
  gamePlatEvent("login", code, data);
}

bool BaseGamePlat::ParseLoginMsg(const std::string& loginMsg) {
  try {
    const ordered_json login = ForeignJson(loginMsg);
    if (!login.is_object()) return false;
    if (const std::int32_t ret = Util::JsonData(login, "ret", -1); ret != 1) {
      Debuger::LogDebug("[SDK]:[Platform] -> login plat faild ret = " + TextOf(ret));
      return false;
    }
    ReadUser(login);
    return true;
  } catch (const std::exception& failure) {
    LogError(std::string("Login  ParseLoginMsg Error: ") + failure.what() + "  loginMsg  " + MaskSecrets(loginMsg));
    return false;
  }
}

void BaseGamePlat::ReadUser(const ordered_json& login) {
  const auto text = [&](const char* key) { return Util::JsonData(login, key, ""); };
  UserInfo& user = PlatUserInfo();
  user.userId = Util::string2long(text("userId"));
  const std::string id = TextOf(user.userId);
  Preferences::SetText("localUserId", id);
  user.timeExpire = Util::string2long(text("time"));
  user.gender = text("gender") == "F" ? 0 : 1;
  user.nickName = text("nickName");
  if (user.nickName.empty()) user.nickName = text("accountName");
  if (user.nickName.empty()) user.nickName = "玩家" + id.substr(id.size() - std::min<std::size_t>(id.size(), 5));
  user.headIndex = Util::JsonData(login, "icon", 0);
  user.picUrl = text("iconUrl");
  if (user.picUrl.empty()) user.picUrl = "1";
  user.deviceToken = text("deviceToken");
  user.platBean = 0;
  _shareDataModel.SetToken(text("token"));
  _shareDataModel.SetTime(Util::JsonData(login, "time", 0));
  user.info = std::make_shared<ordered_json>(login);
}

const ordered_json* BaseGamePlat::GetPlayerInfoByKey(const std::string& key) {
  const auto& info = PlatUserInfo().info;
  if (!info) return nullptr;
  if (const auto found = info->find(key); found != info->end()) return &*found;
  Debuger::Log("[SDK]:[Platform] -> playinfo is not exist " + key);
  return nullptr;
}

// --- Login with a phone number, at a web service ---

void BaseGamePlat::phoneLogin(const std::string& phoneNumber, const std::string& code) {
  if (phoneNumber.empty() || code.empty()) return OnLoginBack(0, {});
  PhoneLogin(phoneNumber, code, "vercode", {});
}

void BaseGamePlat::phoneSshLogin(const std::string& phoneNumber, const std::string& pc_lastKey,
                                 const std::string& pc_lastTime, const std::string& pc_lastUserId,
                                 const std::string& pc_lastUserName) {
  if (pc_lastKey.empty() || pc_lastTime.empty() || pc_lastUserId.empty() || pc_lastUserName.empty())
    return OnLoginBack(0, {});
  PhoneLogin(
      phoneNumber, {}, "token",
      FormatText("&key={0}&time={1}&userId={2}&username={3}", pc_lastKey, pc_lastTime, pc_lastUserId, pc_lastUserName));
}

void BaseGamePlat::PhoneLogin(const std::string& phoneNumber, const std::string& code, const std::string& action,
                              const std::string& more) {
  const std::string query = FormatText(
      "encType=0&mobile={0}&vercode={1}&action={2}&ms={3}&gameVersion={4}&channel={5}&gameId={6}&appName={7}"
      "&apkVersion={4}&appId={8}&chargeGameId={6}&appType=pc",
      phoneNumber, code, action, SDK::Timer::GetTimeStamp(true), GameVersion(), Channel(), GameId(), GameName(),
      AppId());
  const std::string address = "http://" + UserService() + "/v3/uroute/login/mobile";
  Debuger::Log("[SDK]:[Platform] -> platform phone login sUrl=" + address);
  sdkParts.request({.url = address + "?" + query + more,
                    .webCallBack = [this](const BaseHttpClient::WebData& data) { LoginBack(data); },
                    .isEncrypt = true});
}

std::string BaseGamePlat::UserService() {
  const std::string host = GetUrl("userService");
  return host.empty() ? Domain() : host;
}

void BaseGamePlat::LoginBack(const BaseHttpClient::WebData& data) {
  Debuger::LogDebug("[SDK]:[Platform] -> login back = " + TextOf(data.isSuccess) + MaskSecrets(data.msg));
  SetBaseUrl();
  OnLoginBack(data.isSuccess ? 1 : 0, data.msg);
}
