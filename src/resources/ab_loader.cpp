#include "resources/ab_loader.h"

#include "base/texts.h"
#include "engine/log.h"
#include "engine/time.h"
#include "resources/ab_platform.h"
#include "resources/ab_version.h"

namespace {

ABLoadEntry* Known(const std::string& name) {
  ABLoadEntry* entry = ABLoaderVersion::Instance().TryGetValue(name);
  if (!entry) LogError("Can not find assetbundle: -- " + name);
  return entry;
}

// Adds the bundle to the list, after all bundles that it needs. Adds each bundle only once.
void Collect(const std::string& name, std::vector<ABLoadEntry*>& bundles, std::set<std::string>& seen) {
  if (!seen.insert(name).second) return;
  ABLoadEntry* entry = Known(name);
  if (!entry) return;
  for (auto needed = entry->ABDependNames.rbegin(); needed != entry->ABDependNames.rend(); ++needed)
    Collect(*needed, bundles, seen);
  bundles.push_back(entry);
}
std::vector<ABLoadEntry*> WithDependencies(const std::string& name) {
  std::vector<ABLoadEntry*> bundles;
  std::set<std::string> seen;
  Collect(name, bundles, seen);
  return bundles;
}

void CloseUnused(ABLoadEntry& entry) {
  if (entry.RefCount > 0 || !entry.IsLoadCompleted) return;
  LogInfo("-- Real unload assetbundle: " + entry.ABName);
  std::exchange(entry.CacheAsset, nullptr)->Close();
  entry.IsLoadCompleted = false;
}

Task<> LoadFile(ABLoadEntry& entry) {
  while (entry.IsLoading) co_await FrameEnd();
  if (entry.IsLoadCompleted) co_return;
  struct Loading {
    bool& is;
    ~Loading() { is = false; }  // a destructor, so that it also runs when the request is stopped
  };
  {
    const Loading loading{entry.IsLoading = true};
    entry.CacheAsset = co_await LoadBundleAsync(entry.ABPath);
  }
  LogInfo("---Real Load ab: " + entry.ABPath);
  entry.IsLoadCompleted = entry.CacheAsset != nullptr;
  CloseUnused(entry);  // closes the bundle again if all users have released it while it was loading
}

}  // namespace

void ABLoaderVersion::AddEntry(LoaderSpace rLoaderSpace, const ABVersionEntry& rVersionEntry) {
  ABLoadEntry entry{.ABName = rVersionEntry.N,
                    .ABPath = GetABPath_With_Space(rLoaderSpace, rVersionEntry.N),
                    .ABDependNames = rVersionEntry.D.value_or(std::vector<std::string>())};
  if (!Entries.Add(rVersionEntry.N, std::move(entry)))
    throw std::invalid_argument("The bundle is known already: " + rVersionEntry.N);
}

std::string ABLoaderVersion::GetABPath_With_Space(LoaderSpace rLoaderSpace, const std::string& rABName) {
  const ABPlatform& platform = ABPlatform::Instance();
  return rLoaderSpace == LoaderSpace::Persistent ? platform.GetPersistentFile_CurPlatform(rABName)
                                                 : platform.GetStreamingFile_CurPlatform(rABName);
}

ABLoadEntry* ABLoaderVersion::TryGetValue(const std::string& rABName) { return Entries.Find(rABName); }

void ABLoader::OnWake() {
  if (!Instance) Instance = this;
}

ABLoader::Loading ABLoader::LoadAssetbundle(const std::string& rAssetbundleName, bool bIsSimulate,
                                            Completed bCompleted) {
  return LoadAsset(rAssetbundleName, "", bIsSimulate, std::move(bCompleted));
}

ABLoader::Loading ABLoader::LoadAsset(const std::string& rAssetbundleName, const std::string& rAssetName,
                                      bool bIsSimulate, Completed bCompleted) {
  auto request = std::make_shared<LoaderRequest>();
  request->Path = rAssetbundleName;
  request->AssetName = rAssetName;
  request->IsSimulate = bIsSimulate;
  request->Completed = std::move(bCompleted);
  return Start(std::move(request));
}

ABLoader::Loading ABLoader::LoadAllAssets(const std::string& rAssetbundleName, bool bIsSimulate, Completed bCompleted) {
  auto request = std::make_shared<LoaderRequest>();
  request->Path = rAssetbundleName;
  request->AssetName = "AllAssets";
  request->IsLoadAllAssets = true;
  request->IsSimulate = bIsSimulate;
  request->Completed = std::move(bCompleted);
  return Start(std::move(request));
}

ABLoader::Loading ABLoader::LoadScene(const std::string& rAssetbundleName, const std::string& rScenePath,
                                      Completed bCompleted) {
  auto request = std::make_shared<LoaderRequest>();
  request->Path = rAssetbundleName;
  request->AssetName = rScenePath;
  request->IsScene = true;
  request->Completed = std::move(bCompleted);
  return Start(std::move(request));
}

ABLoader::Loading ABLoader::Start(std::shared_ptr<LoaderRequest> request) {
  if (std::ranges::find(LoadedAssetbundles, request->Path) == LoadedAssetbundles.end())
    LoadedAssetbundles.push_back(request->Path);
  return request->AsyncRequest::Start([=] { return Load(request); });
}

Task<> ABLoader::Load(std::shared_ptr<LoaderRequest> request) {
  const std::vector<ABLoadEntry*> bundles = WithDependencies(request->Path);
  for (ABLoadEntry* bundle : bundles) ++bundle->RefCount;
  if (ABLoadEntry* entry = ABLoaderVersion::Instance().TryGetValue(request->Path)) {
    if (request->IsSimulate) {
      LogInfo("---Simulate Load ab: " + entry->ABPath);
    } else {
      for (ABLoadEntry* bundle : bundles) co_await LoadFile(*bundle);
      const BundleRef bundle = entry->CacheAsset;
      if (bundle && request->IsLoadAllAssets)
        request->AllAssets = bundle->LoadAll();
      else if (bundle && !request->IsScene && !request->AssetName.empty())
        request->Asset = co_await LoadAssetAsync(bundle, request->AssetName, {});
    }
  }
  const Completed completed = std::exchange(request->Completed, {});
  request->SetResult(request);
  if (completed) completed(*request);
}

void ABLoader::UnloadAsset(const std::string& rAssetbundleName) {
  const ABLoadEntry* entry = Known(rAssetbundleName);
  if (!entry || entry->RefCount == 0) return;
  for (ABLoadEntry* bundle : WithDependencies(rAssetbundleName)) {
    bundle->RefCount = std::max(0, bundle->RefCount - 1);
    CloseUnused(*bundle);
  }
}

void ABLoader::UnloadAllLoadedAssetbundles() {
  for (const std::string& name : std::exchange(LoadedAssetbundles, {})) UnloadAsset(name);
  Resources::UnloadUnused();
}
