#include "features/lobby/profile/avatars.h"

#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/draw/palette.h"
#include "looks/look.h"

namespace {

constexpr const char* kFaces[] = {"🦊", "🐼", "🦁", "🐸", "🐯",    "🐰", "🐻",    "🐨", "🐮",    "🐵",    "🐺",    "🐱",
                                  "🐶",    "🐷", "🐔",    "🐧", "🦄", "🐲", "🤠", "👸", "🤴", "🧙", "🤖", "👽"};
constexpr int kPlaces[] = {10000, 10058, 10024, 10039, 10006, 10032, 10019, 10045, 10013, 10054, 10004, 10028};

// A face before a colour of its own.
void DrawHead(Bitmap& into, float scale, int number) {
  const auto& tone = palette::ToneOf(std::uint32_t(number));
  const float width = float(into.width), height = float(into.height);
  FillRound(into, {0, 0, width, height}, std::min(width, height) * 0.16F, {tone.light, tone.dark});
  const int side = int(std::min(width, height) * 0.82F);
  const Bitmap face = StandInSprite(kFaces[number % std::size(kFaces)])->art->Draw(side, side, scale);
  into.Put(face, (into.width - side) / 2, (into.height - side) / 2);
}

// What is to be seen of a machine's place above its reels.
void DrawPlace(Bitmap& into, float scale, int number) {
  constexpr float kHorizon = 0.4F;
  const AssetRef<Sprite> place =
      StandInSprite("theme" + std::to_string(kPlaces[number % std::size(kPlaces)]) + "/stage");
  const int height = std::max(into.height, int(float(into.width) * place->size.y / place->size.x));
  const Bitmap whole = place->art->Draw(into.width, height, scale);
  const int top = std::clamp(int(kHorizon * float(height)) - into.height, 0, height - into.height);
  into.Put(whole, 0, -top);
}

AssetRef<Sprite> Avatar(std::string_view name) {
  const std::string_view last = name.substr(name.rfind('/') + 1);
  const bool isHead = last.starts_with("head_"), isPlace = last.starts_with("theme_");
  const auto number = isHead || isPlace ? ParseNumber<int>(last.substr(last.find('_') + 1)) : std::nullopt;
  if (!number || *number < 0) return nullptr;
  const auto draw = isHead ? DrawHead : DrawPlace;
  return MakeSprite(std::string(last), isHead ? Vec2{110, 110} : Vec2{276, 164},
                    ArtByRule([draw, number = *number](Bitmap& into, float scale) { draw(into, scale, number); }));
}

}  // namespace

void AddAvatars() { AddPictures(Avatar); }
