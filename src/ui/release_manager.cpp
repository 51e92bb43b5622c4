#include "ui/release_manager.h"

#include "api/game_app.h"
#include "api/util.h"
#include "framework/ui_root.h"
#include "ui/delay_manager.h"

namespace {

Ref<ReleaseManager> current;

std::string_view Or(std::string_view bundle, std::string_view otherwise) { return bundle.empty() ? otherwise : bundle; }

}  // namespace

ReleaseManager& ReleaseManager::Instance() {
  if (!current)
    current = Node::Create("#ReleaseUtil#", UIRoot::Instance().GetTransform(UILevel::Bg))->Add<ReleaseManager>();
  return *current;
}

void ReleaseManager::Missing(std::string_view operation, std::string_view assetName, const Failed& errCallback) {
  LogError("ReleaseManager " + std::string(operation) + " error " + std::string(assetName));
  if (errCallback) errCallback();
}

void ReleaseManager::NextFrame(std::function<void()> call) { DelayManager::WaitNextFrame(std::move(call)); }

const AssetRef<Shader>& ReleaseManager::Text2DOutlineShader() {
  if (!_text2DOutlineShader) _text2DOutlineShader = LoadSync<Shader>("Text2DOutline", "common_shaders");
  return _text2DOutlineShader;
}

void ReleaseManager::LoadPrefab(std::string_view assetName, Node* parent, std::string_view ownerBundleName,
                                std::function<void(Node*)> callback, const Failed& errCallback) {
  if (assetName.empty()) return;
  const auto prefab = mResLoader->LoadSync<Template>(ownerBundleName, assetName);
  if (!prefab) return Missing("LoadPrefab", assetName, errCallback);
  Node* made = prefab->Instantiate(parent);
  GameApp::Interface().GetSystem<IUtilSystem>()->ChangeToUnscaled(*made);
  made->scale = {1, 1, 1};
  if (callback)
    NextFrame([made = Ref<Node>(made), callback = std::move(callback)] {
      if (made) callback(made.Get());
    });
}

void ReleaseManager::LoadSprite(std::string_view assetName, std::string_view ownerBundleName,
                                const Loaded<Sprite>& callback, const Failed& errCallback, ResLoader* resLoader) {
  if (assetName.empty()) return;
  const auto sprite = From(resLoader).LoadSync<Sprite>(ownerBundleName, assetName);
  if (!sprite) return Missing("LoadSprite", assetName, errCallback);
  if (callback) callback(sprite);
}

void ReleaseManager::LoadSprite(std::string_view assetName, Ref<Image> image, std::string_view ownerBundleName,
                                const Loaded<Sprite>& callback, const Failed& errCallback, ResLoader* resLoader) {
  LoadSprite(
      assetName, ownerBundleName,
      [&](const AssetRef<Sprite>& sprite) {
        if (image) {
          image->SetSprite(sprite);
          image->SetNativeSize();
        }
        if (callback) callback(sprite);
      },
      errCallback, resLoader);
}

void ReleaseManager::LoadSpriteAsync(std::string_view assetName, std::string_view ownerBundleName,
                                     Loaded<Sprite> callback, Failed errCallback) {
  const std::string name(assetName);
  LoadAsync<Texture>(
      assetName, ownerBundleName,
      [=](const AssetRef<Texture>& texture) {
        if (callback) callback(SpriteOf(*texture));
      },
      [=] { Missing("LoadSprite", name, errCallback); });
}

void ReleaseManager::LoadSpriteByTexture(std::string_view assetName, Ref<Image> image, std::string_view ownerBundleName,
                                         Loaded<Sprite> callback) {
  LoadSpriteAsync(assetName, ownerBundleName, [=](const AssetRef<Sprite>& sprite) {
    if (image) {
      image->SetSprite(sprite);
      image->SetNativeSize();
    }
    if (callback) callback(sprite);
  });
}

void ReleaseManager::LoadJson(std::string_view assetName, std::string_view ownerBundleName,
                              const Loaded<TextAsset>& callback, const Failed& errCallback) {
  if (assetName.empty()) return;
  const std::string name(assetName), bundle(Or(ownerBundleName, "configs_json_abjson"));
  try {
    LogInfo("ReleaseManager LoadJson  " + name + "  " + bundle);
    const auto text = mResLoader->LoadSync<TextAsset>(bundle, name);
    if (!text) return Missing("LoadJson", name, errCallback);
    LogInfo("ReleaseManager LoadJson success " + name);
    if (callback) callback(text);
  } catch (const std::exception& error) {
    LogError(std::string("ReleaseManager LoadJson error ") + error.what());
  }
}

void ReleaseManager::LoadMixer(std::string_view assetName, std::string_view ownerBundleName,
                               Loaded<AudioMixer> callback, const Failed& errCallback) {
  LoadAsset<AudioMixer>(assetName, Or(ownerBundleName, "common_mainmixer"), std::move(callback), errCallback);
}

void ReleaseManager::LoadShader(std::string_view assetName, std::string_view ownerBundleName,
                                const Loaded<Shader>& callback, const Failed& errCallback) {
  if (assetName.empty()) return;
  const auto shader = mResLoader->LoadSync<Shader>(Or(ownerBundleName, "common_shaders"), assetName);
  if (!shader) return Missing("LoadPrefab", assetName, errCallback);
  if (callback) callback(shader);
}
