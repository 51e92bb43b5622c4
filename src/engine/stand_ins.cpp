#include "engine/stand_ins.h"

#include "engine/audio.h"
#include "engine/draw/art.h"
#include "engine/log.h"
#include "engine/material.h"
#include "engine/templates.h"

namespace {

template <class Picture>
std::shared_ptr<Asset> ReadArt(const AssetWanted& wanted, std::string bytes) {
  Bitmap pixels = ReadPicture(bytes);
  if (pixels.Empty()) {
    LogError("the picture " + wanted.name + " is damaged");
    return nullptr;
  }
  auto picture = std::make_shared<Picture>();
  picture->size = {float(pixels.width), float(pixels.height)};
  picture->art = ArtOfPicture(std::move(pixels));
  return picture;
}

template <class Picture>
std::shared_ptr<Asset> DrawArt(const AssetWanted& wanted) {
  const AssetRef<Sprite> drawn = StandInSprite(wanted.name);
  auto picture = std::make_shared<Picture>();
  picture->size = drawn->size;
  picture->art = drawn->art;
  return picture;
}

// Returns the last part of the path, which is the template's own name.
std::string NameOf(const AssetWanted& wanted) { return wanted.name.substr(wanted.name.rfind('/') + 1); }

template <class T>
void MakePlain() {
  SetStandInRule(kKindOf<T>, [](const AssetWanted&) { return std::make_shared<T>(); });
}

}  // namespace

void UseStandIns() {
  // Missing assets of these four kinds are replaced by empty ones.
  MakePlain<SpriteAtlas>();
  MakePlain<VideoClip>();
  MakePlain<Material>();
  MakePlain<Shader>();
  Audio::MakeMissingSounds();
  SetAssetReader(AssetKind::Sprite, ReadArt<Sprite>);
  SetAssetReader(AssetKind::Texture, ReadArt<Texture>);
  SetAssetReader(AssetKind::Template, [](const AssetWanted& wanted, std::string bytes) {
    return std::const_pointer_cast<Template>(ReadTemplate(NameOf(wanted), bytes));
  });
  SetStandInRule(AssetKind::Sprite, DrawArt<Sprite>);
  SetStandInRule(AssetKind::Texture, DrawArt<Texture>);
  SetStandInRule(AssetKind::Template, [](const AssetWanted& wanted) {
    return std::const_pointer_cast<Template>(Templates::StandIn(NameOf(wanted)));
  });
}
