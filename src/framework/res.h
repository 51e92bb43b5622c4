#pragma once
// A resource: a bundle, an asset or a scene. It is unloaded when no loader uses it any more.

#include <memory>
#include <string>
#include <vector>

#include "engine/bundle.h"
#include "framework/res_config.h"

enum class ResState { Waiting, Loading, Ready };

class Res : public std::enable_shared_from_this<Res> {
 public:
  // Makes the object for a resource. Logs an error and returns null if there is no such resource.
  static std::shared_ptr<Res> Create(const ResSearchKeys& keys);
  virtual ~Res() = default;

  const std::string& AssetName() const { return mAssetName; }  // in lower case
  const std::string& OwnerBundleName() const { return mOwnerBundleName; }
  std::optional<AssetKind> AssetType() const { return mAssetType; }
  ResState State() const { return mResState; }
  float Progress() const { return mResState == ResState::Ready ? 1.0f : 0.0f; }
  int RefCount() const { return mRefCount; }
  template <class T>
  AssetRef<T> Asset() const {
    return std::dynamic_pointer_cast<const T>(mAsset);
  }
  bool Matches(const ResSearchKeys& keys) const;

  // --- Functions for ResLoader and ResMgr ---
  using Listener = std::function<void(bool loaded, Res* res)>;
  // Calls `listener` once when loading has ended. The caller must keep the listener alive until then.
  void RegisteOnResLoadDoneEvent(const std::shared_ptr<Listener>& listener);

  void Retain() { ++mRefCount; }
  void Release();
  void LoadSync();  // works even while LoadAsync is loading the resource
  void LoadAsync();
  bool ReleaseRes();  // unloads the resource; if it is still loading, does nothing and returns false
  Task<> DoLoadAsync();

  // Bundles that have to be loaded before this resource.
  const std::vector<std::string>& GetDependResList() const { return mDependResList; }
  bool IsDependResLoadFinish() const;

 protected:
  explicit Res(const ResSearchKeys& keys);

  // The loaded asset, or null for scenes. Has no value if loading has failed.
  using Loaded = std::optional<AssetRef<::Asset>>;
  virtual Loaded Load() = 0;
  virtual Task<Loaded> LoadLater() = 0;
  virtual void Unload() {}

  std::string mAssetName, mOwnerBundleName;
  std::optional<AssetKind> mAssetType;
  std::vector<std::string> mDependResList;
  AssetRef<::Asset> mAsset;

 private:
  void Finish(Loaded loaded);
  void GiveBack();
  ResState mResState = ResState::Waiting;
  int mRefCount = 0;
  std::vector<std::weak_ptr<Listener>> mOnResLoadDoneEvent;
};
