#pragma once
// Bundles with the bundles that they need, loaded once and counted: one reference for each load, until as many unloads
// have come. Only what ABLoaderVersion knows can be loaded.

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
  // Throws std::invalid_argument for a name that is there already.
  void AddEntry(LoaderSpace rLoaderSpace, const ABVersionEntry& rVersionEntry);
  static std::string GetABPath_With_Space(LoaderSpace rLoaderSpace, const std::string& rABName);
  ABLoadEntry* TryGetValue(const std::string& rABName);  // none when it is not known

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

  static inline Ref<ABLoader> Instance;  // the first one

  // `bCompleted` is called once, also when the bundle or the asset is missing. A simulated load reads nothing.
  Loading LoadAssetbundle(const std::string& rAssetbundleName, bool bIsSimulate = false, Completed bCompleted = {});
  Loading LoadAsset(const std::string& rAssetbundleName, const std::string& rAssetName, bool bIsSimulate = false,
                    Completed bCompleted = {});
  Loading LoadAllAssets(const std::string& rAssetbundleName, bool bIsSimulate = false, Completed bCompleted = {});
  // Makes the scene known; the caller loads it by its name.
  Loading LoadScene(const std::string& rAssetbundleName, const std::string& rScenePath, Completed bCompleted = {});

  // What was taken out of a bundle lives on.
  void UnloadAsset(const std::string& rAssetbundleName);
  void UnloadAllLoadedAssetbundles();  // one reference of each that was ever asked for

  void OnWake() override;

 private:
  Loading Start(std::shared_ptr<LoaderRequest> request);
  static Task<> Load(std::shared_ptr<LoaderRequest> request);

  std::vector<std::string> LoadedAssetbundles;
};
