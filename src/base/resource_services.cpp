#include "base/resource_services.h"

#include "engine/time.h"

namespace {

class NoDownloads : public ResourceServices {
 public:
  void AddDefaultHotMgr() override {}
  Task<> ChechUpdate(std::int32_t) override { co_await FrameEnd(); }
  void CheckExtractResource(std::function<void()> action) override {
    if (action) action();
  }
  void LoadAsset(const std::string&, const std::string&, Completed bCompleted) override { Answer(bCompleted).Detach(); }
  void LoadAllAssets(const std::string&, Completed bCompleted) override { Answer(bCompleted).Detach(); }
  void LoadScene(const std::string&, const std::string&, Completed bCompleted) override { Answer(bCompleted).Detach(); }
  void UnloadAllLoadedAssetbundles() override {}

 private:
  static Task<> Answer(Completed bCompleted) {
    co_await NextFrame();
    if (bCompleted) bCompleted({});
  }
};

std::unique_ptr<ResourceServices>& Current() {
  static std::unique_ptr<ResourceServices> services = std::make_unique<NoDownloads>();
  return services;
}

}  // namespace

ResourceServices& GetResourceServices() { return *Current(); }
void UseResourceServices(std::unique_ptr<ResourceServices> services) { Current() = std::move(services); }
