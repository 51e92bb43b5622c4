#include "framework/res_loader.h"

#include "base/texts.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "framework/res_kit.h"

namespace {

void ShowRef(const Res& res) {
  if (ResMgr::bShowRefLog)
    LogInfo(FormatText("From:{0}\t OwnerBundleName:{1}\t AssetName:{2}\t RefCount:{3}", "ResLoader",
                       res.OwnerBundleName(), res.AssetName(), res.RefCount()));
}

}  // namespace

struct ResLoader::EndWithOwner final : Follower {
  ResLoader& loader;
  EndWithOwner(Object& owner, ResLoader& loader) : Follower(owner), loader(loader) {}
  void OwnerDestroyed() override { loader.Destroy(); }
};

Ref<ResLoader> ResLoader::Allocate(Object& owner) {
  auto* loader = new ResLoader;
  loader->mOwner = std::make_unique<EndWithOwner>(owner, *loader);
  return loader;
}
Ref<ResLoader> ResLoader::Allocate() { return Allocate(ResMgr::Instance()); }

void ResLoader::OnDestroy() {
  for (const Ref<Node>& object : std::exchange(mObject2Unload, {})) {
    if (!object) continue;
    LogInfo("Recycle2Cache " + object->name);
    object->DestroyLater();
  }
  ReleaseAllRes();
}

void ResLoader::AddObjectForDestroyWhenRecycle2Cache(Node& object) { mObject2Unload.push_back(&object); }

void ResLoader::Listen(const std::shared_ptr<Res>& res, Listener listener) {
  if (!listener) return;
  if (res->State() == ResState::Ready) {
    listener(true, res.get());
    return;
  }
  std::erase_if(mCallbackRecordList, [](const auto& called) { return !*called; });
  mCallbackRecordList.push_back(std::make_shared<Listener>(std::move(listener)));
  res->RegisteOnResLoadDoneEvent(mCallbackRecordList.back());
}

void ResLoader::Add2Load(const ResSearchKeys& keys, Listener listener, Order order) {
  if (const auto held = std::ranges::find_if(mResList, [&](const Held& each) { return each.res->Matches(keys); });
      held != mResList.end()) {
    const std::shared_ptr<Res> res = held->res;
    const bool hasFailed = res->State() == ResState::Waiting && std::ranges::count(mWaitLoadList, res) == 0;
    // Loads the resource again, because the last attempt failed.
    if (listener && hasFailed) mWaitLoadList.push_back(res);
    return Listen(res, std::move(listener));
  }
  const std::shared_ptr<Res> res = ResMgr::Instance().GetRes(keys, true);
  if (!res) {
    if (listener) listener(false, nullptr);
    return;
  }
  mResList.push_back({res, nullptr});
  res->Retain();
  ShowRef(*res);
  for (const std::string& bundle : res->GetDependResList()) Add2Load({bundle, {}, AssetKind::Bundle});
  if (res->State() != ResState::Ready)
    mWaitLoadList.insert(order == Order::Last ? mWaitLoadList.end() : mWaitLoadList.begin(), res);
  Listen(res, std::move(listener));
}

void ResLoader::Drop(const Held& held) {
  held.res->Release();
  ShowRef(*held.res);
  if (ResMgr* manager = ResMgr::Existing()) manager->mIsResMapDirty = true;
}

AssetRef<Asset> ResLoader::LoadAssetSync(const ResSearchKeys& keys) {
  Res* const res = LoadResSync(keys);
  return res ? res->Asset<Asset>() : nullptr;
}

Res* ResLoader::LoadResSync(const ResSearchKeys& keys) {
  Add2Load(keys);
  while (!mWaitLoadList.empty()) {
    const std::shared_ptr<Res> next = mWaitLoadList.front();
    mWaitLoadList.erase(mWaitLoadList.begin());
    next->LoadSync();
  }
  for (const Held& held : mResList) {
    if (!held.res->Matches(keys)) continue;
    const std::shared_ptr<Res> res = held.res;
    res->LoadSync();  // loads the resource at once, unless it is loaded already
    return res.get();
  }
  LogError("Failed to Load Res:" + keys.ToString());
  return nullptr;
}

void ResLoader::LoadAsync(std::function<void()> listener) {
  if (listener) mListeners.push_back(std::move(listener));
  DoLoadAsync();
}

void ResLoader::DoLoadAsync() {
  // Starts all resources that can be loaded now. This may change the list, so each round searches it from the start.
  for (;;) {
    auto next = std::ranges::find_if(mWaitLoadList, &Res::IsDependResLoadFinish);
    const bool isLoading = PendingCount() > int(mWaitLoadList.size());
    // Resources wait for the bundles that they need. Once nothing is loading any more, the first resource starts
    // anyway.
    if (next == mWaitLoadList.end() && !isLoading) next = mWaitLoadList.begin();
    if (next == mWaitLoadList.end()) break;
    const std::shared_ptr<Res> res = *next;
    mWaitLoadList.erase(next);
    LogInfo("DoLoadAsync Finish " + res->AssetName() +
            " ,assetType : " + std::string(res->AssetType() ? NameOf(*res->AssetType()) : ""));
    if (res->State() == ResState::Ready) continue;
    const auto held = std::ranges::find(mResList, res, &Held::res);
    held->loading = std::make_shared<Listener>([this](bool, Res* ended) { OnResLoadFinish(ended); });
    res->RegisteOnResLoadDoneEvent(held->loading);
    res->LoadAsync();
  }
  if (PendingCount() > 0) return;
  for (const auto& listener : std::exchange(mListeners, {})) Guarded("loaded assets", listener);
}

void ResLoader::OnResLoadFinish(const Res* res) {
  const auto held = std::ranges::find(mResList, res, [](const Held& each) { return each.res.get(); });
  held->loading = nullptr;
  DoLoadAsync();
}

int ResLoader::PendingCount() const {
  return int(mWaitLoadList.size() +
             std::ranges::count_if(mResList, [](const Held& held) { return held.loading != nullptr; }));
}

float ResLoader::Progress() const {
  const int pending = PendingCount();
  return pending == 0 ? 1.0f : float(int(mResList.size()) - pending) / float(mResList.size());
}

void ResLoader::ReleaseRes(std::string_view assetName) {
  const std::string name = LowerText(assetName);
  const bool wasPending = PendingCount() > 0;
  std::erase_if(mWaitLoadList, [&](const auto& res) { return res->AssetName() == name; });
  std::erase_if(mResList, [&](const Held& held) {
    if (held.res->AssetName() != name) return false;
    Drop(held);
    return true;
  });
  if (wasPending && PendingCount() == 0) mListeners.clear();
}

void ResLoader::ReleaseRes(std::span<const std::string> assetNames) {
  for (const std::string& name : assetNames) ReleaseRes(name);
}

void ResLoader::ReleaseAllRes() {
  mListeners.clear();
  mWaitLoadList.clear();
  mCallbackRecordList.clear();
  std::vector<Held> held = std::exchange(mResList, {});
  for (; !held.empty(); held.pop_back()) Drop(held.back());
}

void ResLoader::Dump() const {
  for (const Held& held : mResList)
    LogInfo(FormatText("{0} OwnerBundleName:{1} RefCount:{2}", held.res->AssetName(), held.res->OwnerBundleName(),
                       held.res->RefCount()));
}

void ResLoader::LoadSceneSync(const ResSearchKeys& keys, SceneMode mode) {
  const AssetData* data = AssetBundleSettings::GetAssetData(keys);
  if (!data || data->mAssetType != ResLoadType::ABScene) {
    LogError("资源名称错误！请检查资源名称是否正确或是否被标记！AssetName:" + keys.OriginalAssetName);
    return;
  }
  LoadResSync(keys);
  Scenes::Load(keys.OriginalAssetName, mode);
}

void ResLoader::LoadSceneAsync(const ResSearchKeys& keys, SceneMode mode, SceneListener onStartLoading,
                               SceneListener onLoading) {
  const AssetData* data = AssetBundleSettings::GetAssetData(keys);
  if (!data || data->mAssetType != ResLoadType::ABScene) {
    LogError("场景名称错误！请检查名称是否正确或资源是否被标记！AssetName:" + keys.OriginalAssetName);
    return;
  }
  Add2Load(keys, [=, name = keys.OriginalAssetName](bool, Res*) {
    const std::shared_ptr<SceneLoad> load = Scenes::LoadAsync(name, mode);
    if (!load) return;
    if (onStartLoading) onStartLoading(load);
    if (onLoading) onLoading(load);
  });
  LoadAsync();
}
