#include "framework/res_kit.h"

#include <filesystem>

#include "base/texts.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/preferences.h"

namespace fs = std::filesystem;

namespace {

Ref<ResMgr> manager;
std::unique_ptr<ResDatas> config;
constexpr std::string_view kFromStreamingAssets = "LoadResFromStreamingAssetsPath";

std::string BundleFolder(const std::string& under) {
  return under + std::string(AssetBundleSettings::AssetBundlesOutputPath) + "/";
}

std::vector<std::string> ConfigurationsBelow(const std::string& folder) {
  std::vector<std::string> found;
  std::error_code error;
  for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error))
    if (at->path().filename().native().ends_with(ResDatas::kFileName)) found.push_back(at->path());
  // The file system returns the files in any order; sorted, they are read in the same order on every device.
  std::ranges::sort(found);
  return found;
}

}  // namespace

std::string AssetBundlePathHelper::PersistentDataPath() { return Folders::Persistent() + "/"; }
std::string AssetBundlePathHelper::StreamingAssetsPath() { return Folders::Shipped() + "/"; }
std::string AssetBundlePathHelper::GetPlatformName() { return "Android"; }

ResDatas& AssetBundleSettings::AssetBundleConfigFile() {
  if (!config) config = AssetBundleConfigFactory();
  return *config;
}

const AssetData* AssetBundleSettings::GetAssetData(const ResSearchKeys& keys) {
  const auto usable = [](const AssetData* data) { return data && data->mAssetType != ResLoadType::AssetBundle; };
  if (const AssetData* data = AssetBundleConfigFile().GetAssetData(keys); usable(data)) return data;
  for (const auto& further : SubProjectAssetBundleConfigFiles)
    if (const AssetData* data = further->GetAssetData(keys); usable(data)) return data;
  return nullptr;
}

std::string AssetBundleSettings::AssetBundleName2Url(std::string_view name) {
  const std::string below = AssetBundlePathHelper::GetPlatformName() + "/" + std::string(name);
  std::string updated = BundleFolder(AssetBundlePathHelper::PersistentDataPath()) + below;
  if (fs::exists(updated)) return updated;
  std::string shipped = BundleFolder(AssetBundlePathHelper::StreamingAssetsPath()) + below;
  return AssetBundlePathHelper::mIsUseAAB && !fs::exists(shipped) ? "" : shipped;
}

std::string AssetBundleSettings::AssetBundleUrl2Name(std::string_view url) {
  std::string name(url);
  for (const std::string& path :
       {AssetBundlePathHelper::StreamingAssetsPath(), AssetBundlePathHelper::PersistentDataPath()})
    name = ReplaceAll(name, BundleFolder(path) + AssetBundlePathHelper::GetPlatformName() + "/", "");
  return name;
}

bool AssetBundleSettings::LoadAssetResFromStreamingAssetsPath() {
  return Preferences::GetInt(kFromStreamingAssets, 1) == 1;
}
void AssetBundleSettings::SetLoadAssetResFromStreamingAssetsPath(bool load) {
  Preferences::SetInt(kFromStreamingAssets, load ? 1 : 0);
}

void ResKit::Init() {
  if (manager) return;
  ResMgr::Instance();
  LogInfo("InitResMgr SimulationMode : False");
  ResDatas& datas = AssetBundleSettings::AssetBundleConfigFile();
  datas.Reset();
  std::vector<std::string> files = ConfigurationsBelow(BundleFolder(AssetBundlePathHelper::PersistentDataPath()));
  if (files.empty()) files = ConfigurationsBelow(AssetBundlePathHelper::StreamingAssetsPath());
  for (const std::string& file : files) datas.LoadFromFile(file);
}

ResMgr& ResMgr::Instance() {
  if (!manager) {
    Node* node = Node::Create("ResMgr");
    node->KeepAcrossScenes();
    manager = node->Add<ResMgr>();
  }
  return *manager;
}
ResMgr* ResMgr::Existing() { return manager.Get(); }

void ResMgr::OnWake() {
  if (AssetBundlePathHelper::mIsUseAAB) StartRoutine(OpenAssetPack());
}

Task<> ResMgr::OpenAssetPack() {
  mRootAssetPack = AssetPack::Request("install");
  LogInfo("LoadingSceneState111");
  co_await *mRootAssetPack;
  if (mRootAssetPack->Error().empty())
    LogInfo("All discrete asset packs loaded");
  else
    LogInfo("Couldn't load pack install : " + mRootAssetPack->Error());
}

std::optional<PackPlace> ResMgr::PlaceInPack(const std::string& bundle) const {
  return mRootAssetPack ? mRootAssetPack->Find(bundle) : std::nullopt;
}

std::shared_ptr<Res> ResMgr::GetRes(const ResSearchKeys& keys, bool createNew) {
  if (const auto sameName = mTable.find(keys.AssetName); sameName != mTable.end())
    for (const auto& res : sameName->second)
      if (res->Matches(keys)) return res;
  if (!createNew) {
    LogInfo("createNew:False");
    return nullptr;
  }
  std::shared_ptr<Res> made = Res::Create(keys);
  if (made) mTable[keys.AssetName].push_back(made);
  return made;
}

void ResMgr::PushIEnumeratorTask(std::shared_ptr<Res> res) {
  mIEnumeratorTaskStack.push_back(std::move(res));
  TryStartNextIEnumeratorTask();
}

void ResMgr::TryStartNextIEnumeratorTask() {
  if (mIEnumeratorTaskStack.empty() || mCurrentCoroutineCount >= kMaxCoroutineCount) return;
  std::shared_ptr<Res> next = std::move(mIEnumeratorTaskStack.front());
  mIEnumeratorTaskStack.pop_front();
  ++mCurrentCoroutineCount;
  StartRoutine(Run(std::move(next)));
}

Task<> ResMgr::Run(std::shared_ptr<Res> res) {
  co_await res->DoLoadAsync();
  --mCurrentCoroutineCount;
  TryStartNextIEnumeratorTask();
}

int ResMgr::Count() const {
  int count = 0;
  for (const auto& [name, sameName] : mTable) count += int(sameName.size());
  return count;
}

void ResMgr::OnFrame() {
  if (std::exchange(mIsResMapDirty, false)) RemoveUnusedRes();
}

void ResMgr::RemoveUnusedRes() {
  for (auto entry = mTable.begin(); entry != mTable.end();) {
    std::erase_if(entry->second, [](const auto& res) { return res->RefCount() == 0 && res->ReleaseRes(); });
    entry = entry->second.empty() ? mTable.erase(entry) : std::next(entry);
  }
}
