#include "features/lobby/profile/avatars.h"

#include "api/constants.h"
#include "api/goods_ids.h"
#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/draw/palette.h"

using namespace Define::C_Common;

namespace {

constexpr const char* kFaces[] = {"🦊", "🐼", "🦁", "🐸", "🐯", "🐰", "🐻", "🐨", "🐮", "🐵", "🐺", "🐱",
                                  "🐶", "🐷", "🐔", "🐧", "🦄", "🐲", "🤠", "👸", "🤴", "🧙", "🤖", "👽"};
// Faces of the profile pictures that players can win. The last face is the prize of the Marble Fest.
constexpr const char* kFacesToWin[] = {"🧛", "🧞", "🧜", "🧚", "🥷", "🦸", "🧝", "🎅", "🦹",
                                       "🤡", "👻", "👹", "🐙", "🦖", "🦚", "🦩", "🎪"};

const char* FaceOf(int number) {
  const int won = number - NewPassHeadID_MIN;
  return won >= 0 && won < int(std::size(kFacesToWin)) ? kFacesToWin[won] : kFaces[number % std::size(kFaces)];
}

// A face on a coloured background.
void DrawHead(Bitmap& into, float scale, int number) {
  const auto& tone = palette::ToneOf(std::uint32_t(number));
  const float width = float(into.width), height = float(into.height);
  FillRound(into, {0, 0, width, height}, std::min(width, height) * 0.16F, {tone.light, tone.dark});
  const int side = int(std::min(width, height) * 0.82F);
  const Bitmap face = StandInSprite(FaceOf(number))->art->Draw(side, side, scale);
  into.Put(face, (into.width - side) / 2, (into.height - side) / 2);
}

// Draws the small picture of a lobby theme: a piece of the theme's background.
void DrawWall(Bitmap& into, float scale, int number) {
  const AssetRef<Sprite> wall = StandInSprite(number == GoodsID::HalloweenTheme ? "lobby_wall_fest" : "lobby_wall");
  const int height = int(float(into.width) * wall->size.y / wall->size.x);
  into.Put(wall->art->Draw(into.width, height, scale), 0, -(height - into.height) / 4);
}

AssetRef<Sprite> Avatar(std::string_view name) {
  const std::string_view last = name.substr(name.rfind('/') + 1);
  const bool isHead = last.starts_with("head_"), isWall = last.starts_with("theme_");
  const auto number = isHead || isWall ? ParseNumber<int>(last.substr(last.find('_') + 1)) : std::nullopt;
  if (!number || *number < 0) return nullptr;
  const auto draw = isHead ? DrawHead : DrawWall;
  return MakeSprite(std::string(last), isHead ? Vec2{110, 110} : Vec2{276, 164},
                    ArtByRule([draw, number = *number](Bitmap& into, float scale) { draw(into, scale, number); }));
}

}  // namespace

void AddAvatars() { AddPictures(Avatar); }
