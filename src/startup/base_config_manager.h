#pragma once
// The base SDK's settings. They are read from the shipped text "Config/BaseVexoSDK". Missing values keep their
// defaults.

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "base/singleton.h"

class BaseConfigManager : public TBaseSingleton<BaseConfigManager> {
 public:
  void OnInit();  // reads the settings; a second call does nothing

  std::string GetUrl(const std::string& key) const;  // the pattern of a web address; empty if the key is unknown
  // Sets the pattern for this key; throws if the settings have no "url" part.
  void SetUrl(const std::string& key, const std::string& url);

  bool IsGameTrusteeResoure = true;  // true: after an update, the game clears old downloads; false: the base SDK does
  std::int32_t RgType = 0;
  std::string XzPath;          // web address from which resources are downloaded
  std::int32_t CheckType = 0;  // 0: downloads aren't verified; 2: downloads are verified by CRC-32
  bool IsCheckNetWork = false;
  static constexpr bool IsDevelope = false;

 private:
  friend TSingleton;
  BaseConfigManager() = default;
  std::optional<std::map<std::string, std::string>> urlCfg;
  bool _hasLoad = false;
};
