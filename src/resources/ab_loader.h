#pragma once
// Loads bundles, together with the bundles that they need. A bundle is closed when its last user has unloaded it.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/async_request.h"
#include "base/singleton.h"
#include "base/slot_map.h"
#include "engine/bundle.h"
#include "engine/node.h"

class ABVersionEntry;

enum class LoaderSpace : std::int32_t { Streaming, Persistent };

struct ABLoadEntry {
  std::string ABName, ABPath;
  std::vector<std::string> ABDependNames;
  bool IsLoading = false, IsLoadCompleted = false;
  BundleRef CacheAsset;
  std::int32_t RefCount = 0;
};

class ABLoaderVersion : public TSingleton<ABLoaderVersion> {
 public:
  // Adds a bundle that can be loaded. Throws std::invalid_argument if there is a bundle with this name already.
  void AddEntry(LoaderSpace rLoaderSpace, const ABVersionEntry& rVersionEntry);
  static std::string GetABPath_With_Space(LoaderSpace rLoaderSpace, const std::string& rABName);
  ABLoadEntry* TryGetValue(const std::string& rABName);  // null if there is no such bundle

 private:
  friend TSingleton;
  ABLoaderVersion() = default;
  SlotMap<std::string, ABLoadEntry> Entries;
};

class ABLoader : public Component {
 public:
  struct LoaderRequest : AsyncRequest<LoaderRequest> {
    AssetRef<::Asset> Asset;
    std::vector<AssetRef<::Asset>> AllAssets;
    std::string Path, AssetName;
    bool IsScene = false, IsSimulate = false, IsLoadAllAssets = false;
    std::function<void(const LoaderRequest&)> Completed;
  };
  using Completed = std::function<void(const LoaderRequest&)>;
  using Loading = AsyncOperation<LoaderRequest>;

  static inline Ref<ABLoader> Instance;  // the loader that was made first

  // Load bundles or assets. `bCompleted` is called once, even if nothing was found.
  Loading LoadAssetbundle(const std::string& rAssetbundleName, bool bIsSimulate = false, Completed bCompleted = {});
  Loading LoadAsset(const std::string& rAssetbundleName, const std::string& rAssetName, bool bIsSimulate = false,
                    Completed bCompleted = {});
  Loading LoadAllAssets(const std::string& rAssetbundleName, bool bIsSimulate = false, Completed bCompleted = {});
  // Loads the bundle that contains a scene. After that, the scene can be loaded by its name.
  Loading LoadScene(const std::string& rAssetbundleName, const std::string& rScenePath, Completed bCompleted = {});

  // Decreases the bundle's reference count. Assets that were loaded from the bundle stay valid.
  void UnloadAsset(const std::string& rAssetbundleName);
  void UnloadAllLoadedAssetbundles();  // decreases the reference count of each loaded bundle

  void OnWake() override;

 private:
  Loading Start(std::shared_ptr<LoaderRequest> request);
  static Task<> Load(std::shared_ptr<LoaderRequest> request);

  std::vector<std::string> LoadedAssetbundles;
};
