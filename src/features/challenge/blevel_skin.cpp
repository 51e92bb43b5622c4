#include "features/challenge/blevel_skin.h"

#include "engine/draw/art.h"
#include "features/challenge/blevel_system.h"
#include "protocol/PlatData/goods.msg.h"
#include "ui/widgets/goods_cell.h"

namespace {

using Names = std::span<const std::pair<std::string_view, std::string_view>>;
struct Skin {
  Names pictures, words;
  std::span<const std::pair<Color, Color>> colors;
};

constexpr std::pair<std::string_view, std::string_view> kPicturesOfPipes[] = {
    // Parts of panels. pipe/pipe_art.cpp draws them.
    {"backdrop", "pipes_wall"},
    {"panel", "pipes_panel"},
    {"ribbon", "pipes_ribbon"},
    {"meter_purple", "pipes_meter"},
    {"meter_gold", "pipes_own"},
    {"reelbed_3", "pipes_reels"},
    {"btn_purple", "pipes_button"},
    // Pictures of tokens and boosts.
    {"🏅", "pipes_token"},
    {"🏅/blue", "pipes_more"},
    {"🎁", "🌟"},
    {"🃏", "🎨"},
    // The pipe game shows toolboxes instead of chests.
    {"chest_closed", "🧰"},
    {"chest_open", "🧰^💰"},
    {"chest_1", "🧰/white"},
    {"chest_2", "🧰/blue"},
    {"chest_3", "🧰/gold"},
};
constexpr std::pair<std::string_view, std::string_view> kWordsOfPipes[] = {
    {"Tavern Coin", "token"},  // this and the next one also occur within longer texts
    {"Merge Game", "Pipe Connect"}, {"MORE TAVERN COINS", "MORE TOKENS"},
    {"MORE GIFTS", "WILD REELS"},   {"JOKERS", "CHOOSE THE PIPE"},
};
constexpr std::pair<Color, Color> kColorsOfPipes[] = {
    {Rgb(0xd9c9ff), Rgb(0xbfe8ff)},  // secondary text
    {Rgb(0x23104a), Rgb(0x06243a)},  // text outlines
    {Rgb(0x1b0b38), Rgb(0x0a2b42)},  // bars at the screen's edges
    {Rgb(0xf9b320), Rgb(0xe58f55)},  // rims of the bars at the screen's edges
    {Rgb(0x0a031a), Rgb(0x020f19)},  // shade behind an open dialog
};
constexpr Skin kSkins[] = {{}, {kPicturesOfPipes, kWordsOfPipes, kColorsOfPipes}};  // indexed by BLevelSystem::Game

const Skin& CurrentSkin() {
  return kSkins[std::clamp(BLevelSystem::Instance().GetBLevelType(), 0, int(std::size(kSkins)) - 1)];
}

// Replaces a colour of the merge game with the skin's colour, and keeps its opacity.
void Change(Color& color, const Skin& skin) {
  for (const auto& [from, to] : skin.colors)
    if (color.WithAlpha(1) == from) return void(color = to.WithAlpha(color.a));
}
const std::string_view* Find(Names names, std::string_view name) {
  const auto found = std::ranges::find(names, name, [](const auto& row) { return row.first; });
  return found == names.end() ? nullptr : &found->second;
}
AssetRef<Sprite> Of(const AssetRef<Sprite>& picture, const Skin& skin) {
  const std::string_view* const other = picture ? Find(skin.pictures, picture->name) : nullptr;
  return other ? StandInSprite(*other) : picture;
}

}  // namespace

AssetRef<Sprite> BLevelSkin::Of(const AssetRef<Sprite>& picture) { return ::Of(picture, CurrentSkin()); }

void BLevelSkin::Change(const Node& place) {
  const Skin& skin = CurrentSkin();
  for (Image* const image : place.GetAllBelow<Image>(Inactive::Include)) {
    image->SetSprite(::Of(image->sprite, skin));
    ::Change(image->color, skin);
  }
  for (Text* const text : place.GetAllBelow<Text>(Inactive::Include)) {
    ::Change(text->color, skin);
    ::Change(text->outline, skin);
    std::string words = text->GetText();
    for (const auto& [from, to] : skin.words)
      if (const auto at = words.find(from); at != words.npos) text->SetText(words.replace(at, from.size(), to));
  }
}

void BLevelSkin::ShowStamps(GoodsCell& cell, const PlatEvent::GoodsCfg& stamps) {
  const int multi = BLevelSystem::Instance().Multi();
  cell.Show(stamps);
  Text& times = *cell.node->Find("Info")->Get<Text>();
  times.Show(multi > 1);
  times.SetText("x" + std::to_string(multi));
}
