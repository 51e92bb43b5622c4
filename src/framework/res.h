#pragma once
// One loaded thing: a bundle, an asset, a scene. All loaders that hold it share it; what nobody holds is given back.

#include <memory>
#include <string>
#include <vector>

#include "engine/bundle.h"
#include "framework/res_config.h"

enum class ResState { Waiting, Loading, Ready };

class Res : public std::enable_shared_from_this<Res> {
 public:
  // None, with a log line, when no bundle has such a thing.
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

  // --- For loaders and the manager ---
  using Listener = std::function<void(bool loaded, Res* res)>;
  // Called once, after the load, and emptied by that; not at all when whoever listens has let go of the listener.
  void RegisteOnResLoadDoneEvent(const std::shared_ptr<Listener>& listener);

  void Retain() { ++mRefCount; }
  void Release();
  void LoadSync();  // also what is being loaded already
  void LoadAsync();
  bool ReleaseRes();  // false while it is being loaded
  Task<> DoLoadAsync();

  const std::vector<std::string>& GetDependResList() const { return mDependResList; }  // bundles that it needs first
  bool IsDependResLoadFinish() const;

 protected:
  explicit Res(const ResSearchKeys& keys);

  // No result: it failed, and a log line says why. A result may be empty.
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
