#pragma once

#include "framework/res_loader.h"

// Pictures of atlases. Each atlas is loaded once. A panel that used an atlas unloads it when it closes.
class SpriteAtlasManager : public Component {
 public:
  static SpriteAtlasManager& Instance();

  AssetRef<Sprite> GetSprite(const std::string& atlasName, const std::string& spriteName);  // none: no such sprite
  void UnloadAtlas(const std::string& atlasName);
  void ReleaseAll();

 private:
  struct Atlas {
    AssetRef<SpriteAtlas> loaded;  // none: loading has failed, and isn't tried again
    std::map<std::string, AssetRef<Sprite>> sprites;
  };
  std::map<std::string, Atlas> _atlasCache;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
