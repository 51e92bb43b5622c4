#pragma once

#include "framework/res_loader.h"

// Loads pictures from atlases. Each atlas is loaded only once, and stays loaded until UnloadAtlas or ReleaseAll.
class SpriteAtlasManager : public Component {
 public:
  static SpriteAtlasManager& Instance();

  // Returns null if the atlas has no such picture.
  AssetRef<Sprite> GetSprite(const std::string& atlasName, const std::string& spriteName);
  void UnloadAtlas(const std::string& atlasName);
  void ReleaseAll();

 private:
  struct Atlas {
    AssetRef<SpriteAtlas> loaded;  // null if the atlas can't be loaded; the game doesn't try again
    std::map<std::string, AssetRef<Sprite>> sprites;
  };
  std::map<std::string, Atlas> _atlasCache;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
