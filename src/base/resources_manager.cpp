#include "base/resources_manager.h"

#include "base/resource_services.h"
#include "startup/base_config_manager.h"

std::string ResourcesManager::LoadText(std::string_view path) const {
  const auto text = Load<TextAsset>(path);
  return text ? text->text : "";
}

AssetRef<AudioClip> ResourcesManager::LoadAudioClip(std::string_view path) const { return Load<AudioClip>(path); }

void ResourcesManager::LoadAsset(std::string_view abName, const std::string& assetName,
                                 std::function<void(Asset)> bCompleted) {
  GetResourceServices().LoadAsset(GetRABName(abName), assetName,
                                  [bCompleted](const ResourceServices::Request& request) {
                                    if (bCompleted) bCompleted(request.Asset);
                                  });
}

void ResourcesManager::LoadAsset(std::string_view abName, const std::vector<std::string>& assetNames,
                                 std::function<void(const Assets&)> bCompleted) {
  struct Answers {
    Assets assets;
    std::size_t missing;
  };
  const auto answers = std::make_shared<Answers>(Assets(assetNames.size()), assetNames.size());
  for (std::size_t i = 0; i < assetNames.size(); ++i)
    LoadAsset(abName, assetNames[i], [=](const Asset& asset) {
      answers->assets[i] = asset;
      if (--answers->missing == 0 && bCompleted) bCompleted(answers->assets);
    });
}

void ResourcesManager::LoadAllAssets(std::string_view abName, std::function<void(const Assets&)> func) {
  GetResourceServices().LoadAllAssets(GetRABName(abName), [func](const ResourceServices::Request& request) {
    if (func) func(request.AllAssets);
  });
}

void ResourcesManager::LoadScene(std::string_view abName, const std::string& sceneName,
                                 std::function<void(Asset)> bCompleted) {
  if (BaseConfigManager::IsDevelope) {
    if (bCompleted) bCompleted(nullptr);
    return;
  }
  GetResourceServices().LoadScene(GetRABName(abName), sceneName,
                                  [bCompleted](const ResourceServices::Request& request) {
                                    if (bCompleted) bCompleted(request.Asset);
                                  });
}

void ResourcesManager::UnloadunusedAssets() { GetResourceServices().UnloadAllLoadedAssetbundles(); }

std::string ResourcesManager::GetRABName(std::string_view abName) {
  std::string name(abName);
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return c < 128 ? std::tolower(c) : c; });
  return name.ends_with(".ab") ? name : name + ".ab";
}
