#pragma once
// The resource kit: where bundles are, and the table of loaded resources. Load them through a ResLoader.

#include <deque>

#include "engine/node.h"
#include "framework/res.h"

namespace ResKit {
void Init();  // reads the configuration of the bundles; a second call does nothing
}

namespace AssetBundlePathHelper {
inline bool mIsUseAAB = false;  // bundles also come from the store's install-time asset pack
std::string PersistentDataPath();
std::string StreamingAssetsPath();
std::string GetPlatformName();
}  // namespace AssetBundlePathHelper

namespace AssetBundleSettings {
constexpr std::string_view AssetBundlesOutputPath = "AssetBundles";

// The configuration, made by the factory at first use, and further ones that are searched after it.
ResDatas& AssetBundleConfigFile();
inline std::function<std::unique_ptr<ResDatas>()> AssetBundleConfigFactory = [] {
  return std::make_unique<ResDatas>();
};
inline std::vector<std::unique_ptr<ResDatas>> SubProjectAssetBundleConfigFiles;
// The entry of an asset or a scene in all these configurations; null if there is none.
const AssetData* GetAssetData(const ResSearchKeys& keys);

// The path of a bundle's file: an updated copy if there is one, else the shipped one. Empty: it is in the asset pack.
std::string AssetBundleName2Url(std::string_view name);
std::string AssetBundleUrl2Name(std::string_view url);

bool LoadAssetResFromStreamingAssetsPath();  // saved on the device, but not used by the kit
void SetLoadAssetResFromStreamingAssetsPath(bool load);
}  // namespace AssetBundleSettings

class ResMgr : public Component {
 public:
  static ResMgr& Instance();
  static ResMgr* Existing();

  std::shared_ptr<Res> GetRes(const ResSearchKeys& keys, bool createNew = false);
  void PushIEnumeratorTask(std::shared_ptr<Res> res);  // loads it as soon as fewer than 8 resources are being loaded
  std::optional<PackPlace> PlaceInPack(const std::string& bundle) const;
  int Count() const;  // number of resources that are loaded or being loaded

  bool mIsResMapDirty = false;             // true after a release: the next frame unloads unused resources
  static inline bool bShowRefLog = false;  // logs each reference that a loader takes or releases

  void OnWake() override;
  void OnFrame() override;

 private:
  static constexpr int kMaxCoroutineCount = 8;
  void TryStartNextIEnumeratorTask();
  Task<> Run(std::shared_ptr<Res> res);
  Task<> OpenAssetPack();
  void RemoveUnusedRes();

  std::unordered_map<std::string, std::vector<std::shared_ptr<Res>>> mTable;  // by name
  std::deque<std::shared_ptr<Res>> mIEnumeratorTaskStack;
  int mCurrentCoroutineCount = 0;
  std::shared_ptr<AssetPack> mRootAssetPack;
};
