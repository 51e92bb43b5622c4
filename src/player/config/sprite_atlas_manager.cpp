#include "player/config/sprite_atlas_manager.h"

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
  const auto sprite = TakeSprite(*atlas.loaded, spriteName);
  if (sprite) atlas.sprites[spriteName] = sprite;
  return sprite;
}

void SpriteAtlasManager::UnloadAtlas(const std::string& atlasName) {
  if (_atlasCache.erase(atlasName)) mResLoader->ReleaseRes(atlasName);
}

void SpriteAtlasManager::ReleaseAll() {
  while (!_atlasCache.empty()) UnloadAtlas(std::string(_atlasCache.begin()->first));
}
