#pragma once
// The SDK's bridge to the phone's native layer. It logs in, pays, runs actions (plat_action_id.h), and stores data of
// the app and the player. gamePlatEvent publishes the native layer's replies. Main thread only.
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

  // Returns the only object. The first call's `listingName` is the node that receives the native layer's replies.
  static BaseGamePlat& GetInstance(const std::string& listingName);
  static const std::string& ListingName() { return _listingName; }
  static void RegisterListing(const std::string& objectName) { _listingName = objectName; }

  virtual void Init(std::shared_ptr<SDKPlatCfg> cfg);

  // --- Calls. Their results are published by gamePlatEvent. ---
  // `loginType` is one of GetLoginTypes; empty: logs in as a guest.
  virtual void Login(const std::string& loginType = {});
  virtual void QhAccount();  // lets the player change to another account
  virtual void Pay(const std::string& zfInfo);
  // Runs an action of the native layer, by its number, and returns the reply.
  virtual std::string DoAction(std::int32_t id, const std::string& str = {});
  void accountLogin(const std::string& username, const std::string& password);  // no platform supports this login
  void phoneLogin(const std::string& phoneNumber, const std::string& code);
  void phoneSshLogin(const std::string& phoneNumber, const std::string& pc_lastKey, const std::string& pc_lastTime,
                     const std::string& pc_lastUserId, const std::string& pc_lastUserName);

  // --- Replies ---
  // Publishes each reply: its method, a code and its data.
  //  "login", "pay": the code 1 means success
  //  "action": the code is the number of the action (plat_action_id.h)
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
  // Null if the login's reply has no such key.
  const nlohmann::ordered_json* GetPlayerInfoByKey(const std::string& key);
  std::vector<std::string> GetLoginTypes() const;

  // --- Addresses of the web services ---
  // BaseUrl and RealBaseUrl aren't addresses, but the query text after the "?" of a web request.
  const std::string& BaseUrl();
  const std::string& RealBaseUrl();
  void SetBaseUrl();  // builds BaseUrl and RealBaseUrl again, after one of their values has changed
  void GetDomain();   // asks the native layer for other domains of the web services
  std::string GetUrl(const std::string& key);
  std::string UserService();  // address of the server for logins with a phone number
  std::string GetBaseConfigUrl(const std::string& key);
  std::string GetUrlByBaseInfo(const std::string& key, const std::string& param = {});
  std::string GetRealUrlByBaseInfo(const std::string& key, const std::string& param = {});

  // --- For developers. With PlatType 1 in debug mode, a login succeeds at once, as the player DefaultUserId. ---
  std::int32_t PlatType = 102;
  std::string DefaultUserId = "436643";

 protected:
  BaseGamePlat();
  virtual std::string NativeAction(std::int32_t id, const std::string& str = {});
  // Returns the default type if the type is unknown.
  const PLAT_LOGIN_TYPE& GetLoginType(const std::string& type) const;
  BaseGamePlatShareData _shareDataModel;
  std::string _curRegionZone;  // code of the player's region, such as "US"; empty: unknown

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
  // data of the current game; null until the first use
  std::shared_ptr<BaseGamePlatData> _dataModel;
};
