#include "app/config/sprite_atlas_manager.h"

#include "framework/ui_root.h"

SpriteAtlasManager& SpriteAtlasManager::Instance() {
  static Ref<SpriteAtlasManager> current;
  if (!current) {
    Node* carrier = Node::Create("#SpriteAtlasManager#", UIRoot::Instance().GetTransform(UILevel::Bg));
    current = carrier->Add<SpriteAtlasManager>();
  }
  return *current;
}

AssetRef<Sprite> SpriteAtlasManager::GetSprite(const std::string& atlasName, const std::string& spriteName) {
  auto [at, isNew] = _atlasCache.try_emplace(atlasName);
  Atlas& atlas = at->second;
  if (isNew) atlas.loaded = mResLoader->LoadSync<SpriteAtlas>(atlasName);
  if (!atlas.loaded) return {};
  if (const auto known = atlas.sprites.find(spriteName); known != atlas.sprites.end()) return known->second;
  const auto found = atlas.loaded->sprites.find(spriteName);
  if (found == atlas.loaded->sprites.end()) return {};
  // A copy of its own, so that an atlas that is loaded again gives new ones.
  return atlas.sprites[spriteName] = std::make_shared<Sprite>(*found->second);
}

void SpriteAtlasManager::UnloadAtlas(const std::string& atlasName) {
  if (_atlasCache.erase(atlasName)) mResLoader->ReleaseRes(atlasName);
}

void SpriteAtlasManager::ReleaseAll() {
  while (!_atlasCache.empty()) UnloadAtlas(std::string(_atlasCache.begin()->first));
}
