#pragma once
// Logs the player in: first on the phone's platform, then at the gateway. Also keeps the server's clock.

#include "sdk/modules/base_module.h"

class NetWork;
struct UserInfo;

// Success, the player, whether a machine is still under way for him, a message, a code: 0 for success, -9998 when there
// is no connection, -9999 when it broke, -101003 when the platform's login has expired again, others from platform and
// server.
using LoginFunc =
    std::function<void(bool ret, const UserInfo& userInfo, bool isGameing, const std::string& msg, std::int32_t code)>;

struct GFW_LoginData : BaseModuleData {
  GFW_LoginData();
  void Dispose() override;

  LoginFunc loginBack;  // none when no login is under way
  bool isLogin = false;
  // Unix seconds of the last answer to a login: the server's and the device's.
  std::int64_t serverTime = 0, localTime = 0;

 private:
  NetWork& net_;
  int onDisConnect_ = 0;
};

struct LoginWay {
  std::string loginType;        // of the platform; empty: the guest's
  std::string countryAreaCode;  // empty: as before
  bool isGameIntExtra = false;
};

class GFW_Login : public BaseTModule<GFW_LoginData> {
 public:
  static constexpr ModuleEvent<std::string> EVENT_LOGIN_PLATLOGIN{"EVENT_LOGIN_PLATLOGIN"};  // the platform's answer

  // Calls back once, but never when another login begins before. Skips the platform when the player is logged in there.
  void Login(LoginFunc cb, const LoginWay& way = {});
  void ReLogin(LoginFunc cb);  // also when he is logged in

  bool HasLogin() { return DataModel().isLogin; }  // at the gateway
  void SetHasLogin(bool has) { DataModel().isLogin = has; }

  std::int64_t GetServerTime();                              // Unix seconds; the device's before the first login
  std::int64_t GetSetServerTime(std::int64_t curTimeStamp);  // the same for a moment of the device's clock

  // Other ways to log in on the platform. The gateway follows as after Login.
  void onLoginToPhone(const std::string& phoneNumber, const std::string& code);
  void onLoginSShToPhone(const std::string& phoneNumber, const std::string& pc_lastKey, const std::string& pc_lastTime,
                         const std::string& pc_lastUserId, const std::string& pc_lastUserName);
  void onLoginToPCAccount(const std::string& accountName, const std::string& password);
  using CodeCallBack = std::function<void(bool ret, const std::string& dataStr)>;
  void getLoginCode(const std::string& pc_phoneNumber, CodeCallBack codeCallBack);  // by text message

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
