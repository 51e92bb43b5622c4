#include "startup/base_config_manager.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/resources_manager.h"
#include "base/util.h"

void BaseConfigManager::OnInit() {
  if (std::exchange(_hasLoad, true)) return;
  const std::string text = ResourcesManager::Instance().LoadText("Config/BaseVexoSDK");
  if (text.empty()) return;
  try {
    const auto json = nlohmann::json::parse(text);
    if (const auto urls = json.find("url"); urls != json.end()) {
      urlCfg.emplace();
      for (const auto& [name, url] : urls->items()) urlCfg->emplace(name, SDK::Util::JsonText(url));
    }
    using SDK::Util;
    IsGameTrusteeResoure = Util::JsonData(json, "isGameTrusteeResoure", IsGameTrusteeResoure);
    RgType = Util::JsonData(json, "rgType", RgType);
    XzPath = Util::JsonData(json, "xzPath", XzPath);
    CheckType = Util::JsonData(json, "checkType", CheckType);
    IsCheckNetWork = Util::JsonData(json, "isCheckNetWork", IsCheckNetWork);
  } catch (const nlohmann::json::exception& failure) {
    Debuger::LogError(std::string("Config/BaseVexoSDK: ") + failure.what());
  }
}

std::string BaseConfigManager::GetUrl(const std::string& key) const {
  if (!urlCfg) return {};
  const auto found = urlCfg->find(key);
  return found == urlCfg->end() ? "" : found->second;
}

void BaseConfigManager::SetUrl(const std::string& key, const std::string& url) { urlCfg.value()[key] = url; }
