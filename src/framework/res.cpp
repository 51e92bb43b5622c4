#include "framework/res.h"

#include <filesystem>
#include <fstream>

#include "base/files/file_io.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/web.h"
#include "framework/res_kit.h"

namespace {

class AssetBundleRes final : public Res {
 public:
  explicit AssetBundleRes(const ResSearchKeys& keys) : Res(keys) {
    mDependResList = AssetBundleSettings::AssetBundleConfigFile().GetAllDependenciesByUrl(mAssetName);
  }

 private:
  Loaded Load() override {
    const std::string url = AssetBundleSettings::AssetBundleName2Url(mAssetName);
    BundleRef bundle;
    if (!url.empty())
      bundle = Bundle::FromFile(url);
    else if (const auto place = ResMgr::Instance().PlaceInPack(mAssetName))
      bundle = Bundle::FromMemory(mAssetName, Read(*place));
    else
      bundle = StandIn();
    if (bundle) return bundle;
    LogError("Failed Load AssetBundle:" + mAssetName);
    return {};
  }

  // Loads the bundle. A missing bundle counts as loaded, so that loading its assets fails at once instead of waiting
  // forever.
  Task<Loaded> LoadLater() override {
    const std::string url = AssetBundleSettings::AssetBundleName2Url(mAssetName);
    if (!url.empty()) co_return co_await LoadBundleAsync(url);
    const auto place = ResMgr::Instance().PlaceInPack(mAssetName);
    if (!place) {
      co_await NextFrame();
      const BundleRef bundle = StandIn();
      if (!bundle) LogError("Couldn't load bundle " + mAssetName);
      co_return bundle;
    }
    LogInfo("LoadAsync asset assetBundleName:" + mAssetName + ",path:" + place->file);
    co_return co_await LoadBundleAsync(mAssetName, Read(*place));
  }

  void Unload() override {
    if (const BundleRef bundle = Asset<Bundle>()) bundle->Close();
  }

  BundleRef StandIn() const {
    return std::dynamic_pointer_cast<const Bundle>(MakeStandIn({AssetKind::Bundle, mAssetName, {}}));
  }
  static std::string Read(const PackPlace& place) {
    std::ifstream file(place.file, std::ios::binary);
    std::string bytes(std::size_t(place.size), '\0');
    file.seekg(place.offset);
    return file.read(bytes.data(), place.size) ? bytes : std::string();
  }
};

class AssetRes : public Res {
 public:
  AssetRes(const ResSearchKeys& keys, const AssetData& data)
      : Res(keys), name_(data.mAssetName), kind_(keys.AssetType) {
    if (!kind_) kind_ = KindOf(data.mAssetObjectTypeCode);
    if (data.mOwnerBundleName.empty())
      LogError("Not Find AssetBundle In Config:" + std::to_string(data.mAbIndex) + keys.OwnerBundle);
    else
      mDependResList = {LowerText(data.mOwnerBundleName)};
  }

 protected:
  // Returns the bundle that contains the asset. If the bundle is missing, logs an error and returns null.
  BundleRef OwnerBundle() const {
    if (mDependResList.empty()) return nullptr;
    const std::string& name = mDependResList[0];
    const auto owner = ResMgr::Instance().GetRes({name, {}, AssetKind::Bundle});
    if (owner) owner->LoadSync();
    BundleRef bundle = owner ? owner->Asset<Bundle>() : nullptr;
    if (!bundle) LogError("Failed to Load Asset, Not Find AssetBundleImage:" + name + ", AssetName:" + mAssetName);
    return bundle;
  }

 private:
  Loaded Load() override {
    const BundleRef bundle = OwnerBundle();
    if (!bundle) return {};
    if (AssetRef<::Asset> asset = bundle->Load(name_, kind_)) return asset;
    LogError("Failed Load Asset:" + mAssetName + ":" + std::string(kind_ ? NameOf(*kind_) : "") + ":" +
             mDependResList[0]);
    return {};
  }

  Task<Loaded> LoadLater() override {
    const BundleRef bundle = OwnerBundle();
    if (!bundle) co_return Loaded();
    // Keeps the bundle open until the asset is loaded.
    const auto owner = ResMgr::Instance().GetRes({mDependResList[0], {}, AssetKind::Bundle});
    owner->Retain();
    AssetRef<::Asset> asset = co_await LoadAssetAsync(bundle, name_, kind_);
    owner->Release();
    if (asset) co_return asset;
    LogError("Failed Load Asset:" + mAssetName);
    co_return Loaded();
  }

  std::string name_;  // the asset's name in its original case
  std::optional<AssetKind> kind_;
};

// A scene. Only its bundle is loaded here; the caller opens the scene.
class AssetBundleSceneRes final : public AssetRes {
  using AssetRes::AssetRes;
  Loaded Load() override { return OwnerBundle() ? Loaded(nullptr) : Loaded(); }
  Task<Loaded> LoadLater() override { co_return Load(); }
};

class ResourcesRes final : public Res {
 public:
  static std::optional<std::string_view> PathOf(const ResSearchKeys& keys) {
    for (std::string_view prefix : {"resources://", "resources/"})
      if (keys.AssetName.starts_with(prefix)) return std::string_view(keys.OriginalAssetName).substr(prefix.size());
    return {};
  }
  ResourcesRes(const ResSearchKeys& keys, std::string_view path) : Res(keys), path_(path) {}

 private:
  Loaded Load() override {
    if (AssetRef<::Asset> asset = Resources::Load(path_, mAssetType.value_or(AssetKind::Template))) return asset;
    LogError("Failed to Load Asset From Resources:" + path_);
    return {};
  }
  Task<Loaded> LoadLater() override {
    co_await NextFrame();
    co_return Load();
  }
  std::string path_;
};

// A picture that is in no bundle. Its name is "netimage:ADDRESS" for a picture from the web, or "localimage:PATH" for a
// file.
class ImageRes final : public Res {
 public:
  static constexpr std::string_view kWeb = "netimage:", kFile = "localimage:";
  static bool Matches(const ResSearchKeys& keys) {
    return keys.AssetName.starts_with(kWeb) || keys.AssetName.starts_with(kFile);
  }
  explicit ImageRes(const ResSearchKeys& keys)
      : Res(keys), address_(keys.OriginalAssetName.substr(keys.OriginalAssetName.find(':') + 1)) {}

 private:
  // Loads a file at once. Fails for a picture from the web, because the game must not stop until the web replies.
  Loaded Load() override {
    return Read(mAssetName.starts_with(kFile) && std::filesystem::is_regular_file(address_) ? Files::Read(address_)
                                                                                            : std::string());
  }
  Task<Loaded> LoadLater() override {
    const WebRequestRef request = Web::Get(address_);
    co_await *request;
    co_return Read(request->Failed() ? std::string() : request->Body());
  }
  Loaded Read(std::string bytes) const {
    if (!bytes.empty())
      if (auto picture = ReadAsset({mAssetType.value_or(AssetKind::Sprite), address_, {}}, std::move(bytes)))
        return picture;
    LogError("Failed to Load Image:" + address_);
    return {};
  }
  std::string address_;
};

}  // namespace

std::shared_ptr<Res> Res::Create(const ResSearchKeys& keys) {
  if (const auto path = ResourcesRes::PathOf(keys)) return std::make_shared<ResourcesRes>(keys, *path);
  if (keys.AssetType == AssetKind::Bundle) return std::make_shared<AssetBundleRes>(keys);
  if (const AssetData* data = AssetBundleSettings::GetAssetData(keys)) {
    if (data->mAssetType == ResLoadType::Internal) return std::make_shared<ResourcesRes>(keys, data->mAssetName);
    if (data->mAssetType == ResLoadType::ABScene) return std::make_shared<AssetBundleSceneRes>(keys, *data);
    return std::make_shared<AssetRes>(keys, *data);
  }
  if (ImageRes::Matches(keys)) return std::make_shared<ImageRes>(keys);
  LogError("Failed to Create Res. Not Find By ResSearchKeys:" + keys.ToString());
  return nullptr;
}

Res::Res(const ResSearchKeys& keys)
    : mAssetName(keys.AssetName), mOwnerBundleName(keys.OwnerBundle), mAssetType(keys.AssetType) {}

bool Res::Matches(const ResSearchKeys& keys) const {
  return mAssetName == keys.AssetName && (!keys.AssetType || keys.AssetType == mAssetType) &&
         (keys.OwnerBundle.empty() || keys.OwnerBundle == mOwnerBundleName);
}

void Res::RegisteOnResLoadDoneEvent(const std::shared_ptr<Listener>& listener) {
  mOnResLoadDoneEvent.push_back(listener);
}

void Res::Finish(Loaded loaded) {
  const bool success = loaded.has_value();
  mResState = success ? ResState::Ready : ResState::Waiting;
  mAsset = success ? std::move(*loaded) : nullptr;
  const std::shared_ptr<Res> self = shared_from_this();
  for (const auto& each : std::exchange(mOnResLoadDoneEvent, {}))
    if (const std::shared_ptr<Listener> listener = each.lock())
      Guarded("loaded asset", [&, call = std::exchange(*listener, nullptr)] { call(success, this); });
}

void Res::LoadSync() {
  if (mResState == ResState::Ready) return;
  const bool alreadyBegun = std::exchange(mResState, ResState::Loading) == ResState::Loading;
  Loaded loaded = Load();
  // Calls the listeners. If this attempt has failed, but LoadAsync is still running, LoadAsync calls them later.
  if (loaded || !alreadyBegun) Finish(std::move(loaded));
}

void Res::LoadAsync() {
  if (mResState != ResState::Waiting) return;
  mResState = ResState::Loading;
  ResMgr::Instance().PushIEnumeratorTask(shared_from_this());
}

Task<> Res::DoLoadAsync() {
  if (mResState != ResState::Loading) co_return;
  Loaded loaded;
  try {
    if (mRefCount > 0) loaded = co_await LoadLater();
  } catch (...) {
    LogException(std::current_exception(), "Load of " + mAssetName);
  }
  if (mResState == ResState::Loading) Finish(std::move(loaded));  // LoadSync may have finished the resource already
}

void Res::Release() {
  if (--mRefCount == 0 && mResState == ResState::Ready) GiveBack();
}

bool Res::ReleaseRes() {
  if (mResState == ResState::Loading) return false;
  if (mResState == ResState::Ready) GiveBack();
  return true;
}

void Res::GiveBack() {
  Unload();
  mAsset = nullptr;
  mResState = ResState::Waiting;
  mOnResLoadDoneEvent.clear();
}

// True if all bundles that this resource needs are loaded, including those that its own bundle needs.
bool Res::IsDependResLoadFinish() const {
  return std::ranges::all_of(mDependResList, [this](const std::string& name) {
    const auto bundle = ResMgr::Instance().GetRes({name, {}, AssetKind::Bundle});
    const bool isThere = bundle && bundle->State() == ResState::Ready;
    return isThere && (mAssetType == AssetKind::Bundle || bundle->IsDependResLoadFinish());
  });
}
