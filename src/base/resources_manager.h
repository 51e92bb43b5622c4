#pragma once
// The SDK's loader: resources shipped in the app, by path without extension, and assets in bundles.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/engine_manager.h"
#include "engine/resources.h"

class ResourcesManager : public BaseEngineManager<ResourcesManager> {
 public:
  // --- Shipped resources; null or empty if there is none ---
  std::string LoadText(std::string_view path) const;
  AssetRef<AudioClip> LoadAudioClip(std::string_view path) const;
  AssetRef<Template> Load(std::string_view path) const { return Load<Template>(path); }
  AssetRef<Asset> Load(std::string_view path, AssetKind type) const { return Resources::Load(path, type); }
  template <class T>
  AssetRef<T> Load(std::string_view path) const {
    return Resources::Load<T>(path);
  }

  // --- Bundles. The callback comes in a later frame, with null for a missing asset. ---
  using Asset = AssetRef<::Asset>;
  using Assets = std::vector<Asset>;
  void LoadAsset(std::string_view abName, const std::string& assetName, std::function<void(Asset)> bCompleted);
  // Loads several assets, and passes them in the order of the names. Without names, the callback isn't called.
  void LoadAsset(std::string_view abName, const std::vector<std::string>& assetNames,
                 std::function<void(const Assets&)> bCompleted);
  template <class Names, class Call>
  void LoadAssetPrefab(std::string_view abName, const Names& names, Call bCompleted) {
    LoadAsset(abName, names, std::move(bCompleted));
  }
  void LoadJson(std::string_view abName, const std::string& assetName, std::function<void(Asset)> bCompleted) {
    LoadAsset(abName, assetName, std::move(bCompleted));
  }
  void LoadAllAssets(std::string_view abName, std::function<void(const Assets&)> func);
  void LoadScene(std::string_view abName, const std::string& sceneName, std::function<void(Asset)> bCompleted);
  void UnloadAsset(Asset& o) { o = nullptr; }
  void UnloadunusedAssets();

  static std::string GetRABName(std::string_view abName);  // in lower case, with ".ab" at its end

 private:
  friend TSingleton;
  ResourcesManager() = default;
};
