#pragma once
// Loads assets. They stay loaded until the loader is recycled or the loader's owner is destroyed.
//
//   Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
//   icon->SetSprite(mResLoader->LoadSync<Sprite>("icon_gold"));
//   mResLoader->Instantiate<UserHead>("UserHead", node);
//   mResLoader->Add2Load("UITheme_10003");
//   mResLoader->LoadAsync([this] { Start(); });

#include <functional>
#include <span>

#include "engine/scenes.h"
#include "framework/res.h"

inline namespace Ostrel {

class ResLoader : public Object {
 public:
  enum class Order { Last, First };
  using Listener = Res::Listener;  // called with false and null if there is no such asset

  static Ref<ResLoader> Allocate(Object& owner);
  static Ref<ResLoader> Allocate();  // a loader without an owner, which has to be recycled by its user
  void Recycle2Cache() { Destroy(); }

  // --- Synchronous. A missing asset is logged and gives null. Without a bundle's name, all bundles are searched. ---
  template <class T>
  AssetRef<T> LoadSync(std::string_view assetName) {
    return LoadSync<T>({}, assetName);
  }
  template <class T>
  AssetRef<T> LoadSync(std::string_view ownerBundle, std::string_view assetName) {
    return std::dynamic_pointer_cast<const T>(LoadAssetSync({assetName, ownerBundle, kKindOf<T>}));
  }
  // Makes a node from the template and returns its component T, which is added if the template has none.
  template <class T = Node>
  Ref<T> Instantiate(std::string_view assetName, Node* parent = nullptr, std::string_view ownerBundle = {}) {
    const AssetRef<Template> made = LoadSync<Template>(ownerBundle, assetName);
    Node* const node = made ? made->Instantiate(parent) : nullptr;
    if constexpr (std::is_same_v<T, Node>)
      return node;
    else
      return node ? node->GetOrAdd<T>() : nullptr;
  }
  AssetRef<Asset> LoadAssetSync(const ResSearchKeys& keys);
  Res* LoadResSync(const ResSearchKeys& keys);

  // --- Asynchronous. Add2Load adds an asset to a queue, and LoadAsync loads all assets in the queue. ---
  void Add2Load(const ResSearchKeys& keys, Listener listener = {}, Order order = Order::Last);
  void Add2Load(std::string_view assetName, Listener listener = {}, Order order = Order::Last) {
    Add2Load(ResSearchKeys(assetName), std::move(listener), order);
  }
  void Add2Load(std::string_view ownerBundle, std::string_view assetName, Listener listener = {},
                Order order = Order::Last) {
    Add2Load(ResSearchKeys(assetName, ownerBundle), std::move(listener), order);
  }
  template <class T>
  void Add2Load(std::string_view assetName, Listener listener = {}, Order order = Order::Last) {
    Add2Load(ResSearchKeys(assetName, {}, kKindOf<T>), std::move(listener), order);
  }
  template <class T>
  void Add2Load(std::string_view ownerBundle, std::string_view assetName, Listener listener = {},
                Order order = Order::Last) {
    Add2Load(ResSearchKeys(assetName, ownerBundle, kKindOf<T>), std::move(listener), order);
  }
  // `listener` is called once, when all queued assets are loaded or have failed.
  void LoadAsync(std::function<void()> listener = {});
  float Progress() const;  // 0 to 1

  // --- Scenes in bundles ---
  void LoadSceneSync(const ResSearchKeys& keys, SceneMode mode = SceneMode::Single);
  // LoadSceneAsync calls both listeners when loading begins. After that, `load` tells the progress.
  using SceneListener = std::function<void(const std::shared_ptr<SceneLoad>& load)>;
  void LoadSceneAsync(const ResSearchKeys& keys, SceneMode mode = SceneMode::Single, SceneListener onStartLoading = {},
                      SceneListener onLoading = {});

  // --- Releasing ---
  void ReleaseRes(std::string_view assetName);
  void ReleaseRes(std::span<const std::string> assetNames);
  void ReleaseAllRes();
  void AddObjectForDestroyWhenRecycle2Cache(Node& object);
  void Dump() const;  // logs all resources that this loader keeps loaded

 private:
  struct Held {
    std::shared_ptr<Res> res;
    // The loader's own callback while LoadAsync loads this resource; null at other times.
    std::shared_ptr<Listener> loading;
  };
  struct EndWithOwner;
  ResLoader() = default;
  void OnDestroy() override;
  void Drop(const Held& held);
  void Listen(const std::shared_ptr<Res>& res, Listener listener);
  void DoLoadAsync();
  void OnResLoadFinish(const Res* res);
  int PendingCount() const;

  std::vector<Held> mResList;
  // Queued resources, whose loading hasn't started; they are also in mResList.
  std::vector<std::shared_ptr<Res>> mWaitLoadList;
  std::vector<std::shared_ptr<Listener>> mCallbackRecordList;
  std::vector<std::function<void()>> mListeners;
  std::vector<Ref<Node>> mObject2Unload;
  std::unique_ptr<EndWithOwner> mOwner;
};

}  // namespace Ostrel
