#pragma once
// Functions that load resource lists and bundles. The game sets them, because this library can't include their code.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets.h"
#include "engine/task.h"

class ResourceServices {
 public:
  struct Request {
    AssetRef<::Asset> Asset;
    std::vector<AssetRef<::Asset>> AllAssets;
  };
  using Completed = std::function<void(const Request&)>;

  virtual ~ResourceServices() = default;

  // --- Versions ---
  virtual void AddDefaultHotMgr() = 0;
  virtual Task<> ChechUpdate(std::int32_t gameId) = 0;  // reads the lists of resources; throws if that fails
  virtual void CheckExtractResource(std::function<void()> action) = 0;

  // --- Bundle loader. `bCompleted` is called once, even if the bundle is missing. ---
  virtual void LoadAsset(const std::string& rAssetbundleName, const std::string& rAssetName, Completed bCompleted) = 0;
  virtual void LoadAllAssets(const std::string& rAssetbundleName, Completed bCompleted) = 0;
  virtual void LoadScene(const std::string& rAssetbundleName, const std::string& rScenePath, Completed bCompleted) = 0;
  virtual void UnloadAllLoadedAssetbundles() = 0;
};

ResourceServices& GetResourceServices();
void UseResourceServices(std::unique_ptr<ResourceServices> services);
