#pragma once
// The SDK's loader: what is shipped inside the app, by its path without extension, and what lies in bundles.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/engine_manager.h"
#include "engine/resources.h"

class ResourcesManager : public BaseEngineManager<ResourcesManager> {
 public:
  // --- Shipped resources: none when there is none ---
  std::string LoadText(std::string_view path) const;
  AssetRef<AudioClip> LoadAudioClip(std::string_view path) const;
  AssetRef<Template> Load(std::string_view path) const { return Load<Template>(path); }
  AssetRef<Asset> Load(std::string_view path, AssetKind type) const { return Resources::Load(path, type); }
  template <class T>
  AssetRef<T> Load(std::string_view path) const {
    return Resources::Load<T>(path);
  }

  // --- Bundles: the call comes in a later frame, with none for what is not there ---
  using Asset = AssetRef<::Asset>;
  using Assets = std::vector<Asset>;
  void LoadAsset(std::string_view abName, const std::string& assetName, std::function<void(Asset)> bCompleted);
  // In the order of the names. Without names nothing is called.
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
