#pragma once
// The base SDK's own settings, from the shipped text "Config/BaseVexoSDK". What that lacks keeps its default.

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "base/singleton.h"

class BaseConfigManager : public TBaseSingleton<BaseConfigManager> {
 public:
  void OnInit();  // reads them, the first time only

  std::string GetUrl(const std::string& key) const;             // a pattern; empty when there is none
  void SetUrl(const std::string& key, const std::string& url);  // throws when the text had no "url"

  bool IsGameTrusteeResoure = true;  // the game itself clears its downloads after an update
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
