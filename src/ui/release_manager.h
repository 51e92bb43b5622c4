#pragma once
// Loads single assets by name. They stay loaded until the scene ends.
//
//   ReleaseManager::Instance().LoadJson("GoodsConfig", {}, [this](const AssetRef<TextAsset>& text) { ... });

#include <functional>

#include "engine/audio.h"
#include "engine/log.h"
#include "engine/ui.h"
#include "framework/res_loader.h"

class ReleaseManager : public Component {
 public:
  using Failed = std::function<void()>;
  template <class T>
  using Loaded = std::function<void(const AssetRef<T>& asset)>;

  static ReleaseManager& Instance();  // returns the current scene's instance, which ends with the scene

  const AssetRef<Shader>& Text2DOutlineShader();

  // Creates a copy of the template, and passes it to `callback` in the next frame.
  void LoadPrefab(std::string_view assetName, Node* parent = nullptr, std::string_view ownerBundleName = {},
                  std::function<void(Node* made)> callback = {}, const Failed& errCallback = {});
  // Loads a picture at once. The second form also puts it into an image, which takes the picture's size.
  void LoadSprite(std::string_view assetName, std::string_view ownerBundleName, const Loaded<Sprite>& callback,
                  const Failed& errCallback = {}, ResLoader* resLoader = nullptr);
  void LoadSprite(std::string_view assetName, Ref<Image> image, std::string_view ownerBundleName = {},
                  const Loaded<Sprite>& callback = {}, const Failed& errCallback = {}, ResLoader* resLoader = nullptr);
  // Loads a picture from a texture. This takes several frames.
  void LoadSpriteAsync(std::string_view assetName, std::string_view ownerBundleName, Loaded<Sprite> callback,
                       Failed errCallback = {});
  void LoadSpriteByTexture(std::string_view assetName, Ref<Image> image, std::string_view ownerBundleName = {},
                           Loaded<Sprite> callback = {});
  void LoadJson(std::string_view assetName, std::string_view ownerBundleName, const Loaded<TextAsset>& callback,
                const Failed& errCallback = {});
  void LoadMixer(std::string_view assetName, std::string_view ownerBundleName, Loaded<AudioMixer> callback,
                 const Failed& errCallback = {});
  void LoadShader(std::string_view assetName, std::string_view ownerBundleName, const Loaded<Shader>& callback,
                  const Failed& errCallback = {});

  template <class T>
  AssetRef<T> LoadSync(std::string_view assetName, std::string_view ownerBundleName = {},
                       ResLoader* resLoader = nullptr) {
    LogInfo("ReleaseManager LoadSync start " + std::string(assetName));
    auto asset = From(resLoader).LoadSync<T>(ownerBundleName, assetName);
    if (!asset) LogError("ReleaseManager LoadSync error " + std::string(assetName));
    return asset;
  }
  template <class T>
  // Returns null if the asset can't be loaded.
  AssetRef<T> LoadAsset(std::string_view assetName, std::string_view ownerBundleName = {}) {
    try {
      return mResLoader->LoadSync<T>(ownerBundleName, assetName);
    } catch (const std::exception&) {
      return {};
    }
  }
  template <class T>
  void LoadAsset(std::string_view assetName, std::string_view ownerBundleName, Loaded<T> callback,
                 const Failed& errCallback = {}) {  // calls one of the callbacks in the next frame
    if (assetName.empty()) return;
    auto asset = LoadAsset<T>(assetName, ownerBundleName);
    if (!asset) return Missing("LoadPrefab", assetName, errCallback);
    if (callback) NextFrame([asset, callback = std::move(callback)] { callback(asset); });
  }
  template <class T>
  void LoadAsync(std::string_view assetName, std::string_view ownerBundleName, Loaded<T> callback,
                 Failed errCallback = {}) {
    if (assetName.empty()) return;
    const std::string name(assetName);
    LogInfo("ReleaseManager LoadAsync start " + name);
    mResLoader->Add2Load<T>(ownerBundleName, name, [=](bool found, Res* res) {
      auto asset = found && res ? res->Asset<T>() : nullptr;
      if (!asset) return Missing("LoadAsync", name, errCallback);
      LogInfo("ReleaseManager LoadAsync end " + name);
      if (callback) callback(asset);
    });
    mResLoader->LoadAsync();
  }

  void Print() const { mResLoader->Dump(); }

 private:
  ResLoader& From(ResLoader* other) { return other ? *other : *mResLoader; }
  static void Missing(std::string_view operation, std::string_view assetName, const Failed& errCallback);
  static void NextFrame(std::function<void()> call);

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  AssetRef<Shader> _text2DOutlineShader;
};
