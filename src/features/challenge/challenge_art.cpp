// Makes the pictures of tokens and boosts, which panels with awards show. "goods_6_20001_1" is for the goods 20001 in
// game 1.

#include "engine/draw/art.h"
#include "engine/draw/named_pictures.h"
#include "features/challenge/challenge_panels.h"

namespace {

template <const char* kFigure>
void Draw(Bitmap& into, float scale) {
  into = StandInSprite(kFigure)->art->Draw(into.width, into.height, scale);
}
constexpr char kToken[] = "🏅", kMore[] = "🏅/blue", kPipesToken[] = "pipes_token", kPipesMore[] = "pipes_more",
               kGift[] = "🎁", kJoker[] = "🃏", kWild[] = "🌟", kColors[] = "🎨";
constexpr Vec2 kSize{110, 110};
constexpr NamedPicture kPictures[] = {
    {"goods_6_20001_0", kSize, Draw<kToken>}, {"goods_6_20001_1", kSize, Draw<kPipesToken>},
    {"goods_6_20002_0", kSize, Draw<kMore>},  {"goods_6_20002_1", kSize, Draw<kPipesMore>},
    {"goods_6_20003_0", kSize, Draw<kGift>},  {"goods_6_20003_1", kSize, Draw<kWild>},
    {"goods_6_20004_0", kSize, Draw<kJoker>}, {"goods_6_20004_1", kSize, Draw<kColors>}};

}  // namespace

void AddChallengeArt() { AddPictures(kPictures); }
