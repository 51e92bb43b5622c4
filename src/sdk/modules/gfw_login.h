#pragma once
// Logs the player in, first on the phone's platform, then at the gateway. Also provides the server's time.

#include "sdk/modules/base_module.h"

class NetWork;
struct UserInfo;

// Called with the result of a login. `isGameing`: the player has a game in progress at a machine. `code`:
// - 0: success
// - -9998: no connection
// - -9999: disconnected
// - -101003: the platform's login has expired
// - others: codes of the platform or the server
using LoginFunc =
    std::function<void(bool ret, const UserInfo& userInfo, bool isGameing, const std::string& msg, std::int32_t code)>;

struct GFW_LoginData : BaseModuleData {
  GFW_LoginData();
  void Dispose() override;

  LoginFunc loginBack;  // callback of the login in progress; empty if there is none
  bool isLogin = false;
  // Time of the last login reply in Unix seconds: by the server's clock, and by the device's clock.
  std::int64_t serverTime = 0, localTime = 0;

 private:
  NetWork& net_;
  int onDisConnect_ = 0;
};

struct LoginWay {
  std::string loginType;        // one of BaseGamePlat::GetLoginTypes; empty: logs in as a guest
  std::string countryAreaCode;  // the player's country, sent with the login; empty: as at the last login
  bool isGameIntExtra = false;
};

class GFW_Login : public BaseTModule<GFW_LoginData> {
 public:
  // Published when the platform has replied to a login.
  static constexpr ModuleEvent<std::string> EVENT_LOGIN_PLATLOGIN{"EVENT_LOGIN_PLATLOGIN"};

  // Logs in and calls `cb` once. If another login begins before the result, `cb` isn't called.
  void Login(LoginFunc cb, const LoginWay& way = {});
  void ReLogin(LoginFunc cb);  // logs in again, only at the gateway

  bool HasLogin() { return DataModel().isLogin; }  // true if the player is logged in at the gateway
  void SetHasLogin(bool has) { DataModel().isLogin = has; }

  std::int64_t GetServerTime();  // in Unix seconds; before the first login, this is the device's time
  // Converts a time on the device's clock into the server's time.
  std::int64_t GetSetServerTime(std::int64_t curTimeStamp);

  // Other ways to log in on the platform. If they succeed, the player is then logged in at the gateway, as with Login.
  void onLoginToPhone(const std::string& phoneNumber, const std::string& code);
  void onLoginSShToPhone(const std::string& phoneNumber, const std::string& pc_lastKey, const std::string& pc_lastTime,
                         const std::string& pc_lastUserId, const std::string& pc_lastUserName);
  void onLoginToPCAccount(const std::string& accountName, const std::string& password);
  using CodeCallBack = std::function<void(bool ret, const std::string& dataStr)>;
  // Has a login code sent to this phone by text message.
  void getLoginCode(const std::string& pc_phoneNumber, CodeCallBack codeCallBack);

 private:
  void OnInit() override;
  void RegisterNetProcess() override;
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void LoginWeb();
  void LoginWebBack(bool success, const std::string& dataStr);
  void StartLoginServer();
  void LoginServer();
  void OnLoginServerBack(std::string_view bytes);
  void OnPlatExit(std::string_view bytes);
  void OnErrorMessageRecv(std::int32_t errorCode);
  void OnLoginFinish(bool ret, bool isGaming, const std::string& msg, std::int32_t code);

  std::string curCountryAreaCode = "zh-cn";
  bool _isGameIntExtra = false;
  std::int32_t _timeOutRetryCount = 0;
  std::string _lastLoginType;
};
