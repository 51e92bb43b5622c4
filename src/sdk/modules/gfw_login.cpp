#include "sdk/modules/gfw_login.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/secrets.h"
#include "base/util.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_error_msg.h"
#include "sdk/modules/gfw_report.h"
#include "sdk/net/http_client.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"
#include "startup/sdk/sdk_parts.h"

using namespace vexosdk;
using nlohmann::ordered_json;
using SDK::Util;

namespace {

constexpr std::int32_t kCertificateExpired = -101003;
constexpr std::int32_t kNotConnected = -9998;
constexpr std::int32_t kConnectionLost = -9999;
constexpr std::int32_t kProtocolVersion = 120000;

std::int64_t Now() { return SDK::Timer::GetTimeStamp(false); }
std::int64_t NowMillis() { return SDK::Timer::GetTimeStamp(true); }
GFW_Report& Report() { return BaseModule::Module<GFW_Report>(); }

// The device's ID. If the phone has no valid one, uses the ID in `info`, or else the player's ID.
std::string DeviceId(BaseGamePlat& plat, const ordered_json& info) {
  const std::string id = plat.deviceId();
  if (!id.empty() && id != "1" && id != plat.LocalUserId()) return id;
  return Util::JsonData(info, "deviceId", TextOf(plat.UserID()));
}

}  // namespace

// Ends the login when the connection breaks, unless a new connection has begun meanwhile.
GFW_LoginData::GFW_LoginData() : net_(GameSDK::Net()) {
  onDisConnect_ = net_.disConnectEventBefore.Add([this] {
    if (!net_.IsClosed()) return;
    Debuger::LogDebug("[SDK]:GFW_LoginData Login Fail");
    isLogin = false;
  });
}
void GFW_LoginData::Dispose() { net_.disConnectEventBefore.Remove(onDisConnect_); }

void GFW_Login::OnInit() {
  sdkParts.serverTime = [this] { return GetServerTime(); };
  SetHasLogin(false);
  Module<GFW_ErrorMsg>().AddListenerErrorMsg(
      CMD_ID_LOGIN, [this](std::int32_t errorCode, const std::string&) { OnErrorMessageRecv(errorCode); });
  NetWork& net = GameSDK::Net();
  net.disConnectEvent.Add(*this, [this, &net] {
    if (net.IsClosed()) OnLoginFinish(false, false, "connect disConnect", kConnectionLost);
  });
  net.connectEvent.Add(*this, [this](bool ret) {
    if (!ret) OnLoginFinish(false, false, "connect faild", kNotConnected);
  });
}

void GFW_Login::RegisterNetProcess() {
  SystemDicProcess = {{CMD_ID_LOGIN, Handler(&GFW_Login::OnLoginServerBack)},
                      {CMD_ID_PLATEXIT, Handler(&GFW_Login::OnPlatExit)}};
}

// ---- The platform ----

void GFW_Login::Login(LoginFunc cb, const LoginWay& way) {
  Log->LogDebug("[SDK]:[Login] -> start login");
  _lastLoginType = way.loginType;
  _isGameIntExtra = way.isGameIntExtra;
  if (!way.countryAreaCode.empty()) curCountryAreaCode = way.countryAreaCode;
  DataModel().loginBack = std::move(cb);
  if (!GameSDK::GamePlat().HasLogin()) return LoginWeb();
  Log->LogDebug("[SDK]:[Login] -> skip web login");
  LoginWebBack(true, {});
}

void GFW_Login::ReLogin(LoginFunc cb) {
  SetHasLogin(false);
  Login(std::move(cb));
}

void GFW_Login::LoginWeb() {
  Report().SendLoginStep(SDK_LOGIN_STEP::req_login_plat);
  GameSDK::GamePlat().Login(_lastLoginType);
}

void GFW_Login::OnPlatEventLoginBack(std::int32_t code, const std::string& data) {
  DispatchEvent(EVENT_LOGIN_PLATLOGIN, data);
  if (!GameSDK::GamePlat().HasLogin() || !ConfigManager::Instance().IsHallModel) LoginWebBack(code == 1, data);
}

void GFW_Login::LoginWebBack(bool success, const std::string& dataStr) {
  Report().SendLoginStep(SDK_LOGIN_STEP::login_plat_ret, {success ? 0 : -1, NowMillis()});
  if (success) return StartLoginServer();
  const ordered_json answer = ForeignJson(dataStr);
  if (!answer.is_object()) Log->LogError("login -> parse msg error:no JSON object");
  OnLoginFinish(false, false, dataStr, Util::JsonData(answer, "ret", -1));
}

void GFW_Login::onLoginToPhone(const std::string& phoneNumber, const std::string& code) {
  Log->Log("[SDK]:[Login] -> phone Login " + phoneNumber);
  GameSDK::GamePlat().phoneLogin(phoneNumber, code);
}

void GFW_Login::onLoginSShToPhone(const std::string& phoneNumber, const std::string& pc_lastKey,
                                  const std::string& pc_lastTime, const std::string& pc_lastUserId,
                                  const std::string& pc_lastUserName) {
  Log->Log("[SDK]:[Login] -> phone Login ");
  GameSDK::GamePlat().phoneSshLogin(phoneNumber, pc_lastKey, pc_lastTime, pc_lastUserId, pc_lastUserName);
}

void GFW_Login::onLoginToPCAccount(const std::string& accountName, const std::string& password) {
  Log->Log("[SDK]:[Login] -> account Login " + accountName);
  GameSDK::GamePlat().accountLogin(accountName, password);
}

void GFW_Login::getLoginCode(const std::string& pc_phoneNumber, CodeCallBack codeCallBack) {
  BaseGamePlat& plat = GameSDK::GamePlat();
  const auto read = [this, codeCallBack = std::move(codeCallBack)](const HttpClient::WebData& data) {
    if (!data.isSuccess) Log->Log("[SDK]:[Login] -> 获取验证码失败");
    const ordered_json answer = ForeignJson(data.isSuccess ? data.msg : "");
    if (codeCallBack) codeCallBack(Util::JsonData(answer, "ret", 0) == 1, Util::JsonData(answer, "msg", ""));
  };
  HttpClient::Request({.url = "http://" + plat.UserService() + "/v3/wap/user/getCode?encType=0",
                       .param = FormatText("mobile={0}&gameId={1}&channel={2}&action=LOGIN", pc_phoneNumber,
                                           plat.GameId(), plat.Channel()),
                       .webCallBack = read,
                       .type = "POST",
                       .isEncrypt = true});
}

// ---- The gateway ----

void GFW_Login::StartLoginServer() {
  if (HasLogin() && GameSDK::Net().GetCurConnectStatue()) return OnLoginFinish(true, false, {}, 0);
  LoginServer();
  Report().SendLoginStep(SDK_LOGIN_STEP::req_login_server);
}

void GFW_Login::LoginServer() {
  SetHasLogin(false);
  BaseGamePlat& plat = GameSDK::GamePlat();
  const UserInfo& user = plat.PlatUserInfo();
  ordered_json info = user.info ? *user.info : ordered_json::object();

  Req_Login request;
  request.userID = user.userId;
  request.expireTime = std::int32_t(user.timeExpire);  // the message has only a 32-bit field for this time
  request.certStr = Util::JsonData(info, "key", "");
  request.isNewUser = Util::JsonData(info, "isNewUser", false);
  request.nickName = user.nickName;
  request.picUrl = TextOf(user.headIndex);
  request.pf = "1";
  request.sex = user.gender;
  request.gameID = plat.GameId();
  request.deviceId = DeviceId(plat, info);
  request.channel = plat.Channel();
  request.ver = plat.GameVersion();
  request.lang = user.language;
  request.network = Util::JsonData(info, "network", "0");
  request.cer = 0;
  request.procver = kProtocolVersion;
  request.picUrl2 = user.picUrl.empty() ? "1" : user.picUrl;
  request.deviceToken = user.deviceToken;
  request.thirdIntExtra = Util::JsonData(info, "thirdIntExtra", 0);
  request.openID = user.openId;
  request.platType = Util::JsonData(info, "platType", 0);
  request.merchantName = "";
  request.appID = plat.AppId();
  request.countryAreaCode = curCountryAreaCode;
  if (info.contains("gamePassthrough")) request.gamePassthrough = info["gamePassthrough"].dump();
  if (_isGameIntExtra) request.gameIntExtra = 1;

  for (const char* secret : {"key", "password", "token"}) info.erase(secret);
  Log->Log("用户登录信息" + MaskSecrets(info.dump()));
  Log->LogDebugFormat("[SDK]:[Login] -> req login server ,userId = {0}", {user.userId});
  SendMsg(CMD_ID_LOGIN, request);
}

void GFW_Login::OnLoginServerBack(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Ans_Login>(bytes);
  if (!answer) return;
  const bool loggedIn = answer->ret == 0;
  GFW_LoginData& data = DataModel();
  data.isLogin = loggedIn;
  data.serverTime = answer->time;
  data.localTime = Now();
  Report().SendLoginStep(SDK_LOGIN_STEP::login_server_ret, {loggedIn ? 0 : -1, Now()});
  OnLoginFinish(loggedIn, answer->isGameing == 1, answer->retMsg, answer->ret);
}

void GFW_Login::OnErrorMessageRecv(std::int32_t errorCode) {
  Log->LogDebugFormat("[SDK]:[Login] -> OnErrorMessage   code  {0}", {errorCode});
  if (errorCode != kCertificateExpired) return;
  if (_timeOutRetryCount < 1) {
    ++_timeOutRetryCount;
    GameSDK::GamePlat().SetHasLogin(false);
    return LoginWeb();
  }
  Report().SendLoginStep(SDK_LOGIN_STEP::login_server_ret, {-1, Now()});
  OnLoginFinish(false, false, "login code time out", kCertificateExpired);
}

void GFW_Login::OnPlatExit(std::string_view) {
  GameSDK::GamePlat().SetHasLogin(false);
  SetHasLogin(false);
}

void GFW_Login::OnLoginFinish(bool ret, bool isGaming, const std::string& msg, std::int32_t code) {
  Log->LogDebugFormat("[SDK]:[Login] -> login server result {0}", {ret});
  if (ret) _timeOutRetryCount = 0;
  if (const LoginFunc call = std::exchange(DataModel().loginBack, nullptr))
    call(ret, GameSDK::GamePlat().PlatUserInfo(), isGaming, msg, code);
}

// ---- The server's time ----

std::int64_t GFW_Login::GetServerTime() { return GetSetServerTime(Now()); }
std::int64_t GFW_Login::GetSetServerTime(std::int64_t curTimeStamp) {
  return curTimeStamp + DataModel().serverTime - DataModel().localTime;
}
