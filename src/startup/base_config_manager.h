#pragma once
// The base SDK's settings, from the shipped text "Config/BaseVexoSDK". Missing values keep their defaults.

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "base/singleton.h"

class BaseConfigManager : public TBaseSingleton<BaseConfigManager> {
 public:
  void OnInit();  // reads the settings, only once

  std::string GetUrl(const std::string& key) const;             // the pattern of an address; empty: no such key
  void SetUrl(const std::string& key, const std::string& url);  // throws if the text has no "url"

  bool IsGameTrusteeResoure = true;  // true: the game clears old downloads after an update, not the SDK
  std::int32_t RgType = 0;
  std::string XzPath;          // where resources are downloaded from
  std::int32_t CheckType = 0;  // 0: downloads are not verified; 2: by CRC-32
  bool IsCheckNetWork = false;
  static constexpr bool IsDevelope = false;

 private:
  friend TSingleton;
  BaseConfigManager() = default;
  std::optional<std::map<std::string, std::string>> urlCfg;
  bool _hasLoad = false;
};
