#pragma once
// The resource kit: finds the files of bundles, and stores the loaded resources. To load a resource, use a ResLoader.

#include <deque>

#include "engine/node.h"
#include "framework/res.h"

namespace ResKit {
void Init();  // reads the configuration of the bundles; a second call does nothing
}

namespace AssetBundlePathHelper {
// If true, bundles are also searched in the asset pack that the store installs with the app.
inline bool mIsUseAAB = false;
std::string PersistentDataPath();
std::string StreamingAssetsPath();
std::string GetPlatformName();
}  // namespace AssetBundlePathHelper

namespace AssetBundleSettings {
constexpr std::string_view AssetBundlesOutputPath = "AssetBundles";

// The configuration of the bundles. The first call makes it with AssetBundleConfigFactory.
ResDatas& AssetBundleConfigFile();
inline std::function<std::unique_ptr<ResDatas>()> AssetBundleConfigFactory = [] {
  return std::make_unique<ResDatas>();
};
inline std::vector<std::unique_ptr<ResDatas>> SubProjectAssetBundleConfigFiles;
// Searches AssetBundleConfigFile, and then SubProjectAssetBundleConfigFiles. Returns null if nothing is found.
const AssetData* GetAssetData(const ResSearchKeys& keys);

// Returns the path of a bundle's updated file, or else of the shipped one. Returns an empty text if the bundle is in
// the store's asset pack.
std::string AssetBundleName2Url(std::string_view name);
std::string AssetBundleUrl2Name(std::string_view url);

// Has no effect: bundles are always found by AssetBundleName2Url.
bool LoadAssetResFromStreamingAssetsPath();
void SetLoadAssetResFromStreamingAssetsPath(bool load);
}  // namespace AssetBundleSettings

class ResMgr : public Component {
 public:
  static ResMgr& Instance();
  static ResMgr* Existing();

  std::shared_ptr<Res> GetRes(const ResSearchKeys& keys, bool createNew = false);
  // Loads a resource later, when fewer than 8 resources are loading.
  void PushIEnumeratorTask(std::shared_ptr<Res> res);
  std::optional<PackPlace> PlaceInPack(const std::string& bundle) const;
  int Count() const;  // number of resources that are loaded or loading

  // Set when a loader releases a resource: unused resources are then unloaded in the next frame.
  bool mIsResMapDirty = false;
  // If true, writes to the log each time that a loader takes or releases a resource.
  static inline bool bShowRefLog = false;

  void OnWake() override;
  void OnFrame() override;

 private:
  static constexpr int kMaxCoroutineCount = 8;
  void TryStartNextIEnumeratorTask();
  Task<> Run(std::shared_ptr<Res> res);
  Task<> OpenAssetPack();
  void RemoveUnusedRes();

  std::unordered_map<std::string, std::vector<std::shared_ptr<Res>>> mTable;  // all resources, by their name
  std::deque<std::shared_ptr<Res>> mIEnumeratorTaskStack;
  int mCurrentCoroutineCount = 0;
  std::shared_ptr<AssetPack> mRootAssetPack;
};
