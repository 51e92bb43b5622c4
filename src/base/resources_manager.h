#pragma once
// Loads resources for the SDK, from bundles or from the app. In the app, a resource is found by its path without
// extension.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/engine_manager.h"
#include "engine/resources.h"

class ResourcesManager : public BaseEngineManager<ResourcesManager> {
 public:
  // --- Shipped resources. If there is none at this path, the result is null or empty. ---
  std::string LoadText(std::string_view path) const;
  AssetRef<AudioClip> LoadAudioClip(std::string_view path) const;
  AssetRef<Template> Load(std::string_view path) const { return Load<Template>(path); }
  AssetRef<Asset> Load(std::string_view path, AssetKind type) const { return Resources::Load(path, type); }
  template <class T>
  AssetRef<T> Load(std::string_view path) const {
    return Resources::Load<T>(path);
  }

  // --- Bundles. The callback is called in a later frame. It gets null if the asset is missing. ---
  using Asset = AssetRef<::Asset>;
  using Assets = std::vector<Asset>;
  void LoadAsset(std::string_view abName, const std::string& assetName, std::function<void(Asset)> bCompleted);
  // Loads several assets. The callback gets them in the order of `assetNames`. For an empty list, the callback isn't
  // called.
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

  // File name of a bundle: in lower case, with ".ab" at its end.
  static std::string GetRABName(std::string_view abName);

 private:
  friend TSingleton;
  ResourcesManager() = default;
};
