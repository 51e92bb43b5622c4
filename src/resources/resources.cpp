#include "resources/resources.h"

#include "base/resource_services.h"
#include "resources/ab_loader.h"
#include "resources/ab_util.h"
#include "resources/lua_r_manager.h"
#include "startup/sdk/sdk_parts.h"

namespace {

class Services : public ResourceServices {
 public:
  void AddDefaultHotMgr() override { AssetManager::Instance().AddDefaultHotMgr(LuaRManager::Instance()); }
  Task<> ChechUpdate(std::int32_t gameId) override { return AssetManager::Instance().ChechUpdate(gameId); }
  void CheckExtractResource(std::function<void()> action) override {
    ABExtractResource::Instance().CheckExtractResource(std::move(action));
  }

  void LoadAsset(const std::string& rAssetbundleName, const std::string& rAssetName, Completed bCompleted) override {
    (void)ABLoader::Instance->LoadAsset(rAssetbundleName, rAssetName, false, Answer(std::move(bCompleted)));
  }
  void LoadAllAssets(const std::string& rAssetbundleName, Completed bCompleted) override {
    (void)ABLoader::Instance->LoadAllAssets(rAssetbundleName, false, Answer(std::move(bCompleted)));
  }
  void LoadScene(const std::string& rAssetbundleName, const std::string& rScenePath, Completed bCompleted) override {
    (void)ABLoader::Instance->LoadScene(rAssetbundleName, rScenePath, Answer(std::move(bCompleted)));
  }
  void UnloadAllLoadedAssetbundles() override { ABLoader::Instance->UnloadAllLoadedAssetbundles(); }

 private:
  static ABLoader::Completed Answer(Completed bCompleted) {
    return [bCompleted = std::move(bCompleted)](const ABLoader::LoaderRequest& request) {
      if (bCompleted) bCompleted({request.Asset, request.AllAssets});
    };
  }
};

}  // namespace

void UseResources() {
  UseResourceServices(std::make_unique<Services>());
  sdkParts.addBundleLoader = [](Node& root) { root.Add<ABLoader>(); };
}
