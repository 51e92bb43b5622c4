#pragma once
// The road to the phone's native layer. It makes the four calls, takes the answers in, and knows what the layer says of
// the app. The SDK proper has its own bridge on top: base_game_plat.h. Main thread only.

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
  // One answer of the native layer.
  struct JsonData {
    std::string methodName;  // "login", "switchAccount", "pay", "action"
    std::string data;
    std::optional<std::int32_t> errorCode;  // 1 is success; of an action, which one it is
    template <class T>
    using Members = MemberTable<&T::methodName, &T::data, &T::errorCode>;

    // None, with an error line, for a damaged text and for one without a code.
    static std::optional<JsonData> Read(const std::string& msg);
  };
  // What an answer's listeners get: its method, its code, its data.
  using Answer = SharedNotice<const std::string&, std::int32_t, const std::string&>;

  // The only one. A name becomes that of the node that gets the answers, but only when this makes the object.
  static BaseVexoGamePlat& GetInstance(const std::string& listingName = {});
  void RegisterListing(const std::string& objectName) { _listingName = objectName; }
  static const std::string& ListingName() { return _listingName; }

  void Init(const SDKPlatCfg& cfg);

  void Login();
  void QhAccount();  // another account
  void Pay(const std::string& zfInfo);
  // A numbered action (plat_action_id.h). What the layer says at once; empty when the call fails.
  std::string DoAction(std::int32_t id, const std::string& str = {});

  void OnCallBack(const std::string& msg);
  void OnEventBack(std::int32_t code, const std::string& data);
  Answer baseVexoCamePlatEvent;  // answers of "action" only

  bool IsOverseas() const { return NativeQuestions::IsOverseas(_curRegionZone); }
  std::string UserIdInBaseUrl(const std::string& otherwise) const;  // the digits after its "userId="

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
