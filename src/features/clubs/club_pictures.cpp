#include "features/clubs/club_pictures.h"

#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/draw/figures.h"
#include "engine/draw/pen.h"

using namespace palette;

namespace {

constexpr const char* kCrests[] = {"🦁", "🐺", "🦅", "🐉", "🦈", "🐯", "🦄", "🐻", "🔥", "⚡", "🌙",
                                   "⚓", "🍀", "🎲", "♠️",  "♥️",  "👑", "💎", "🚀", "🏰", "🎸", "🌹",
                                   "🦉", "🐙", "⚔️",  "🏆", "🌋", "🪐", "🎭", "🐝", "🍒"};
constexpr const char* kFaces[] = {"😀", "😂", "😍", "😎", "😭", "😡", "👍", "👏", "🎉", "🍀", "💰", "❤️", "🙏", "😴"};
constexpr const char* kChests[] = {"🎁/green", "🎁/blue", "🎁/purple", "🎁/pink", "🎁/red", "🎁/gold"};
constexpr const char* kTierNames[] = {"BRONZE", "SILVER", "GOLD", "DIAMOND", "GRAND"};
const Tone kBronze{Rgb(0xf0b080), Rgb(0xb86a34), Rgb(0x6d3614)};
const Tone* const kTiers[] = {&kBronze, &kGrey, &kGold, &kTeal, &kPurple};

void Shield(Bitmap& into, const Tone& tone) {
  Pen pen(into, {100, 110});
  const auto shape = [&pen](float inset) -> Pen& {
    const float left = 6 + inset, right = 94 - inset, top = 8 + inset;
    return pen.Corners({{left, top + 8},
                        {50, top},
                        {right, top + 8},
                        {right, 58},
                        {right - 12, 84 - inset},
                        {50, 104 - inset},
                        {left + 12, 84 - inset},
                        {left, 58}});
  };
  shape(0).Body({tone.light, tone.dark}, kInk, 4);
  shape(9).Body({tone.base, tone.dark}, tone.light, 2);
}

void Badge(Bitmap& into, int number) {
  Shield(into, ToneOf(std::uint32_t(number * 3 + 1)));
  PutMiddle(into, DrawFigure(kCrests[number], float(into.width) * 0.56F),
            {float(into.width) / 2, float(into.height) * 0.48F});
}

void League(Bitmap& into, int tier) {
  Shield(into, *kTiers[tier]);
  Pen pen(into, {100, 110});
  constexpr float kStep = 15;
  for (int i = 0; i <= tier; ++i) {
    const float x = 50 + kStep * (float(i) - float(tier) / 2), y = 56 - 3 * float(tier % 2 == 0 && i == tier / 2);
    pen.Corners({{x, y - 13},
                 {x + 4, y - 4},
                 {x + 12, y - 3},
                 {x + 6, y + 3},
                 {x + 8, y + 12},
                 {x, y + 7},
                 {x - 8, y + 12},
                 {x - 6, y + 3},
                 {x - 12, y - 3},
                 {x - 4, y - 4}})
        .Body({Rgb(0xffffff), Rgb(0xfff0a0)}, kInk, 1.5F);
  }
}

void TierName(Bitmap& into, int tier) {
  const Vec2 room{float(into.width), float(into.height)};
  PutWords(into, kTierNames[tier], room * 0.5F, room * 0.94F, {.paint = {kTiers[tier]->light, kTiers[tier]->base}});
}

template <auto& figures>
void Figure(Bitmap& into, int number) {
  PutMiddle(into, DrawFigure(figures[number], float(std::min(into.width, into.height))),
            {float(into.width) / 2, float(into.height) / 2});
}

struct Kind {
  std::string_view name;
  int first, count;
  Vec2 size;
  void (*draw)(Bitmap& into, int number);
};
constexpr Kind kKinds[] = {
    {"club_icon_", 1, std::size(kCrests), {100, 110}, Badge},
    {"com_club_", 1, std::size(kTiers), {100, 110}, League},
    {"clubRankLvName_", 1, std::size(kTiers), {180, 44}, TierName},
    {"club_tan_img_", 57, std::size(kChests), {100, 100}, Figure<kChests>},
    {"biaoqing_icon_", 1, std::size(kFaces), {100, 100}, Figure<kFaces>},
};

AssetRef<Sprite> Picture(std::string_view name) {
  const std::string_view last = name.substr(name.rfind('/') + 1);
  for (const Kind& kind : kKinds) {
    if (!last.starts_with(kind.name)) continue;
    const auto number = ParseNumber<int>(last.substr(kind.name.size()));
    if (!number || *number < kind.first || *number >= kind.first + kind.count) return nullptr;
    return MakeSprite(std::string(last), kind.size,
                      ArtByRule([&kind, at = *number - kind.first](Bitmap& into, float) { kind.draw(into, at); }));
  }
  return nullptr;
}

}  // namespace

void AddClubPictures() { AddPictures(Picture); }
