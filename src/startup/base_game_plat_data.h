#pragma once
// The SDK's data: the player's, each game's, and what all games share.

#include <cstdint>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "base/slot_map.h"
#include "startup/sdk/module_data_manager.h"
#include "startup/sdk_plat_cfg.h"

// The player's data, from the reply to the platform's login.
struct UserInfo {
  std::int64_t userId = 0;
  std::int32_t gender = 0;  // 0: female; others: male
  std::int32_t headIndex = 0;
  std::string nickName;
  std::string language;
  std::string picUrl;  // address of the player's picture; "1": none
  float platBean = 0;
  std::string openId;
  std::int64_t timeExpire = 0;
  std::string deviceToken;
  std::shared_ptr<nlohmann::ordered_json> info;  // the whole reply as JSON; null before the first login
};

struct BaseGamePlatData : IModuleData {
  std::string AppId = "0";
  std::int32_t GameId = 0;
  std::string GameVersion = "0";
  std::string BaseUrl, RealBaseUrl;
  std::shared_ptr<SDKPlatCfg> Cfg;

  void Dispose() override { Cfg = nullptr; }
};

// A way to log in, such as by an account of a social network.
struct PLAT_LOGIN_TYPE {
  std::string type;    // name of the way to log in: "default", "guest_88"
  std::string methon;  // how the native layer is called: "login", or "action88" for action 88
  std::string param;   // text that is passed to the action
};

class BaseGamePlatShareData {
 public:
  std::string Channel;
  UserInfo PlatUserInfo;
  SlotMap<std::string, PLAT_LOGIN_TYPE> LoginTypes = {{"default", {"default", "login", ""}}};
  std::vector<std::string> domains;
  std::size_t domainNum = 0;  // index of the current domain in `domains`
  bool HasSession = false;

  const std::string& Domain();  // the domain of the web services; chosen by the first call, and then always the same

  // These values can be set only once. Later calls of their setters do nothing.
  const std::string& PlatName() const { return _platName; }
  const std::string& Token() const { return _token; }
  std::int32_t Time() const { return _time; }
  void SetPlatName(const std::string& name) { SetOnce(_platName, name); }
  void SetToken(const std::string& token) { SetOnce(_token, token); }
  void SetTime(std::int32_t time) { SetOnce(_time, time); }

 private:
  template <class T>
  static void SetOnce(T& kept, const T& value) {
    if (kept == T()) kept = value;
  }
  std::string _domain, _platName, _token;
  std::int32_t _time = 0;
};
