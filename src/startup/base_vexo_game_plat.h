#pragma once
// The bridge to the phone's native layer while the app starts. The running game uses BaseGamePlat. Main thread only.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "base/shared_notice.h"
#include "startup/native_questions.h"
#include "startup/sdk_plat_cfg.h"

class BaseVexoGamePlat {
 public:
  // A reply of the native layer.
  struct JsonData {
    std::string methodName;  // "login", "switchAccount", "pay", "action"
    std::string data;
    // The meaning depends on methodName:
    //  - "action": the number of the action that the reply belongs to
    //  - all others: 1 means success
    std::optional<std::int32_t> errorCode;
    template <class T>
    using Members = MemberTable<&T::methodName, &T::data, &T::errorCode>;

    // Reads a reply. If the text is damaged or has no code, logs an error and returns none.
    static std::optional<JsonData> Read(const std::string& msg);
  };
  // Publishes a reply. The arguments are the reply's method, code and data.
  using Answer = SharedNotice<const std::string&, std::int32_t, const std::string&>;

  // Returns the only object. The first call's `listingName` is the node that receives the native layer's replies.
  static BaseVexoGamePlat& GetInstance(const std::string& listingName = {});
  void RegisterListing(const std::string& objectName) { _listingName = objectName; }
  static const std::string& ListingName() { return _listingName; }

  void Init(const SDKPlatCfg& cfg);

  void Login();
  void QhAccount();  // lets the player change to another account
  void Pay(const std::string& zfInfo);
  // Runs an action of the native layer, by its number (plat_action_id.h). Returns the immediate reply; empty if the
  // call failed.
  std::string DoAction(std::int32_t id, const std::string& str = {});

  void OnCallBack(const std::string& msg);
  void OnEventBack(std::int32_t code, const std::string& data);
  Answer baseVexoCamePlatEvent;  // published for replies to actions, not for logins and payments

  bool IsOverseas() const { return NativeQuestions::IsOverseas(_curRegionZone); }
  // Returns the player's ID from BaseUrl, a text such as "userId=123&gameId=5". Without an ID, returns `otherwise`.
  std::string UserIdInBaseUrl(const std::string& otherwise) const;

  std::string AppId, GameVersion;
  std::int32_t GameId = 0;
  std::string Channel, Domain;
  std::string PlatName;
  // despite its name, the text after "?" in all requests to web services
  std::string BaseUrl;

 private:
  BaseVexoGamePlat() = default;

  static inline std::string _listingName = "BaseVexoSDK";
  std::string _curRegionZone;
};
