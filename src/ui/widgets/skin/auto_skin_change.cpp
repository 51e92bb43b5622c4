#include "ui/widgets/skin/auto_skin_change.h"

#include "api/lobby.h"
#include "api/scene.h"
#include "api/slot.h"
#include "base/texts.h"
#include "engine/log.h"
#include "ui/widgets/text_2d_outline.h"

int AutoSkin::Skin() const {
  if (DftSkinType != EnumSkinType::Lobby && GetSystem<ISceneSystem>()->IsInGame())
    return GetModel<ISlotGameModel>()->Lounge;
  return GetSystem<ILobbySystem>()->GetUIStyle();
}

void AutoSkin::UpdateSkin(bool bForce) {
  const int skin = Skin();
  if (std::exchange(_curSkin, skin) != skin || bForce) Change(skin);
}

void AutoSkinChange::AddTo(Image& image, EnumSkinType type) {
  auto* const skin = image.node->GetOrAdd<AutoSkinChange>();
  // A new AutoSkinChange shows the picture for the lobby. If `type` is another place, chooses the picture again.
  skin->UpdateSkin(std::exchange(skin->DftSkinType, type) != type);
}

void AutoSkinChange::Change(int skin) {
  if (Image* const image = node->Get<Image>()) ChangeSkinSprite(skin, *image, DftSkinType);
}

void AutoSkinChange::ChangeSkinSprite(int skin, Image& image, EnumSkinType type) {
  constexpr const char* kNames[][2] = {{"lobby", "UISkinLobby"}, {"theme", "UISkinTheme"}, {"set", "UISkinSet"}};
  const auto& [part, atlasName] = kNames[std::clamp(int(type), 1, 3) - 1];
  if (!image.sprite) return;
  const std::string bundle = FormatText("common_sprites_async_abskin_{0}_{1}", skin, part), name = image.sprite->name;
  const auto atlas = mResLoader->LoadSync<SpriteAtlas>(bundle, atlasName);
  if (!atlas)
    return LogInfo("ChangeSkinSprite atlas not find in bundleName = " + bundle + ", assetName = " + atlasName);
  const AssetRef<Sprite> found = TakeSprite(*atlas, name);
  if (!found) return LogInfo("ChangeSkinSprite not find in bundleName = " + bundle + ", assetName = " + name);
  auto sprite = std::make_shared<Sprite>(*found);
  sprite->name = name;  // a copy with the same name, since the next change of skins finds the picture by this name
  image.SetSprite(sprite);
}

void AutoSkinTextChange::ChangeColor(int skin) {
  const auto of = [skin](const std::vector<Color>& colors) {
    return skin >= 0 && skin < int(colors.size()) ? &colors[skin] : nullptr;
  };
  if (const Color* const color = of(ArrNormalColor))
    if (Text* const label = node->Get<Text>()) label->SetColor(*color);
  if (const Color* const color = of(ArrOutlineColor))
    if (auto* const outline = node->Get<Text2DOutline>()) outline->OutlineColor = *color;
}

void AutoSkinChange::CopyFrom(const Component& other) {
  DftSkinType = static_cast<const AutoSkinChange&>(other).DftSkinType;
}
void AutoSkinTextChange::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AutoSkinTextChange&>(other);
  DftSkinType = from.DftSkinType, ArrNormalColor = from.ArrNormalColor, ArrOutlineColor = from.ArrOutlineColor;
}
