#pragma once
// The base SDK's bridge to the phone's native layer: makes the calls, receives the replies, and has the app's data. The
// SDK has its own bridge on top of it, base_game_plat.h. Main thread only.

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
    std::optional<std::int32_t> errorCode;  // 1: success; for an action, its number
    template <class T>
    using Members = MemberTable<&T::methodName, &T::data, &T::errorCode>;

    // Reads a reply. None, with an error line: damaged, or without a code.
    static std::optional<JsonData> Read(const std::string& msg);
  };
  // Publishes a reply: its method, its code, its data.
  using Answer = SharedNotice<const std::string&, std::int32_t, const std::string&>;

  // The only object, created at the first call. That call's `listingName` names the node that gets the replies.
  static BaseVexoGamePlat& GetInstance(const std::string& listingName = {});
  void RegisterListing(const std::string& objectName) { _listingName = objectName; }
  static const std::string& ListingName() { return _listingName; }

  void Init(const SDKPlatCfg& cfg);

  void Login();
  void QhAccount();  // switches the account
  void Pay(const std::string& zfInfo);
  // Runs a numbered action (plat_action_id.h) and returns the immediate reply; empty: the call failed.
  std::string DoAction(std::int32_t id, const std::string& str = {});

  void OnCallBack(const std::string& msg);
  void OnEventBack(std::int32_t code, const std::string& data);
  Answer baseVexoCamePlatEvent;  // only replies of actions

  bool IsOverseas() const { return NativeQuestions::IsOverseas(_curRegionZone); }
  std::string UserIdInBaseUrl(const std::string& otherwise) const;  // the number after BaseUrl's "userId="

  std::string AppId, GameVersion;
  std::int32_t GameId = 0;
  std::string Channel, Domain;
  std::string PlatName;
  std::string BaseUrl;  // the query text that the web services expect

 private:
  BaseVexoGamePlat() = default;

  static inline std::string _listingName = "BaseVexoSDK";
  std::string _curRegionZone;
};
