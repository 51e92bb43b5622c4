#include "framework/kit_adapters.h"

#include "engine/log.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"

namespace {

// Loads a panel's template with a ResLoader. The template stays loaded until the panel closes.
class ResKitPanelLoader final : public IPanelLoader {
 public:
  ~ResKitPanelLoader() override {
    if (mResLoader) mResLoader->Recycle2Cache();
  }

  AssetRef<Template> LoadPanelPrefab(const PanelInfo& panel) override {
    return mResLoader->LoadSync<Template>(panel.AssetBundleName, NameOf(panel));
  }

  Task<AssetRef<Template>> LoadPanelPrefabAsync(PanelInfo panel) override {
    auto loaded = std::make_shared<Promised<AssetRef<Template>>>(*mResLoader);
    mResLoader->Add2Load<Template>(panel.AssetBundleName, NameOf(panel), [loaded](bool success, Res* res) {
      loaded->Set(success ? res->Asset<Template>() : nullptr);
    });
    mResLoader->LoadAsync();
    co_return co_await *loaded;
  }

 private:
  static std::string NameOf(const PanelInfo& panel) {
    return panel.GameObjName.empty() && panel.PanelType ? panel.PanelType->Name() : panel.GameObjName;
  }
  Ref<ResLoader> mResLoader = ResLoader::Allocate();
};

Ref<ResLoader> clips;

}  // namespace

void UIKitWithResKitInit::Init() {
  UIKit::SetPanelLoader([] { return std::make_unique<ResKitPanelLoader>(); });
}

void AudioKitWithResKitInit::Init() {
  AudioKit::SetClipLoader([](const std::string& name) {
    AssetRef<AudioClip> clip = GetResLoader()->LoadSync<AudioClip>(name);
    if (!clip) LogError("LoadClip Error: " + name);
    return clip;
  });
}

Ref<ResLoader> AudioKitWithResKitInit::GetResLoader() {
  if (!clips) clips = ResLoader::Allocate();
  return clips;
}

void AudioKitWithResKitInit::UnloadAll() {
  if (clips) clips->Recycle2Cache();
}
