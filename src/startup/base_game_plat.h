#pragma once
// The SDK's bridge to the phone's native layer: login, payment, numbered actions, and the data of app and player.
// gamePlatEvent publishes the native layer's replies. Main thread only.
//
//   GameSDK::GamePlat().DoAction(platActionID::actionShockPhone, "1");
//   GameSDK::GamePlat().gamePlatEvent.Add(*this, [](const std::string& method, int code, const std::string& msg) { ...
//   });

#include "startup/base_game_plat_data.h"
#include "startup/base_http_client.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/plat_action_id.h"

class BaseGamePlat {
 public:
  virtual ~BaseGamePlat() = default;

  // The only object, created at the first call. That call's `listingName` names the node that gets the replies.
  static BaseGamePlat& GetInstance(const std::string& listingName);
  static const std::string& ListingName() { return _listingName; }
  static void RegisterListing(const std::string& objectName) { _listingName = objectName; }

  virtual void Init(std::shared_ptr<SDKPlatCfg> cfg);

  // --- Calls. gamePlatEvent publishes their results. ---
  // `loginType`: one of GetLoginTypes; empty: as a guest.
  virtual void Login(const std::string& loginType = {});
  virtual void QhAccount();  // switches the account
  virtual void Pay(const std::string& zfInfo);
  // Runs a numbered action and returns the immediate reply. Action 59, the web services' query text, is answered here.
  virtual std::string DoAction(std::int32_t id, const std::string& str = {});
  void accountLogin(const std::string& username, const std::string& password);  // not supported by any platform
  void phoneLogin(const std::string& phoneNumber, const std::string& code);
  void phoneSshLogin(const std::string& phoneNumber, const std::string& pc_lastKey, const std::string& pc_lastTime,
                     const std::string& pc_lastUserId, const std::string& pc_lastUserName);

  // --- Replies. Their method is "login" (also after a switch of account), "pay" or "action". Code 1 is success; for an
  // action, the code is the action's number (plat_action_id.h). ---
  BaseVexoGamePlat::Answer gamePlatEvent;
  void OnCallBack(const std::string& msg);
  void OnLoginBack(std::int32_t code, const std::string& data);
  void OnZfBack(std::int32_t code, const std::string& data);
  void OnEventBack(std::int32_t code, const std::string& data);

  // --- The app ---
  const std::string& AppId() { return Data().AppId; }
  std::int32_t GameId() { return Data().GameId; }
  const std::string& GameVersion() { return Data().GameVersion; }
  void SetGameVersion(const std::string& version) { Data().GameVersion = version; }
  const std::string& Channel() const { return _shareDataModel.Channel; }
  void SetChannel(const std::string& channel) { _shareDataModel.Channel = channel; }
  const std::string& PlatName() const { return _shareDataModel.PlatName(); }
  const std::string& Domain() { return _shareDataModel.Domain(); }
  std::string deviceId();
  bool IsOverseas() const { return NativeQuestions::IsOverseas(_curRegionZone); }
  nlohmann::ordered_json GetGameInfo();

  // --- The player ---
  bool HasLogin() const { return _shareDataModel.HasSession; }
  void SetHasLogin(bool has) { _shareDataModel.HasSession = has; }
  UserInfo& PlatUserInfo() { return _shareDataModel.PlatUserInfo; }
  std::int64_t UserID() const { return _shareDataModel.PlatUserInfo.userId; }  // 0 before the first login
  const std::string& Token() const { return _shareDataModel.Token(); }
  std::int32_t Time() const { return _shareDataModel.Time(); }
  std::string LocalUserId();
  const nlohmann::ordered_json* GetPlayerInfoByKey(const std::string& key);  // none: not in the login's reply
  std::vector<std::string> GetLoginTypes() const;

  // --- Addresses of the web services ---
  const std::string& BaseUrl();      // the query text that all requests have, made by the game
  const std::string& RealBaseUrl();  // the same text, made by the native layer
  void SetBaseUrl();                 // makes both texts again
  void GetDomain();                  // asks the native layer for more domains
  std::string GetUrl(const std::string& key);
  std::string UserService();  // the host for logins by phone number
  std::string GetBaseConfigUrl(const std::string& key);
  std::string GetUrlByBaseInfo(const std::string& key, const std::string& param = {});
  std::string GetRealUrlByBaseInfo(const std::string& key, const std::string& param = {});

  // --- For developers. PlatType 1 in debug mode: a login succeeds at once, as DefaultUserId. ---
  std::int32_t PlatType = 102;
  std::string DefaultUserId = "436643";

 protected:
  BaseGamePlat();
  virtual std::string NativeAction(std::int32_t id, const std::string& str = {});
  const PLAT_LOGIN_TYPE& GetLoginType(const std::string& type) const;  // unknown type: the default
  BaseGamePlatShareData _shareDataModel;
  std::string _curRegionZone;  // empty: unknown

 private:
  BaseGamePlatData& Data();
  std::string GameName() { return Data().Cfg ? Data().Cfg->gameName : std::string(); }
  void ReadLoginTypes();
  void ReadChannel();
  bool ParseLoginMsg(const std::string& loginMsg);
  void ReadUser(const nlohmann::ordered_json& login);
  void PhoneLogin(const std::string& phoneNumber, const std::string& code, const std::string& action,
                  const std::string& more);
  void LoginBack(const BaseHttpClient::WebData& data);

  static inline std::string _listingName;
  std::shared_ptr<BaseGamePlatData> _dataModel;  // none until the first use in the current domain
};
