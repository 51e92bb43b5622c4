#include "features/lobby/bonus/egg_shells.h"

#include "engine/draw/art.h"
#include "engine/draw/named_pictures.h"

namespace {

enum class Piece { Top, Low, Crack };

// The distance from the egg's top to the jagged crack, at the pixel column `x`.
float CrackAt(const Bitmap& egg, int x) {
  constexpr float kTeeth = 7, kCrackHeight = 0.5F, kCrackDepth = 0.05F;
  const float tooth = std::fmod(float(x) / float(egg.width) * kTeeth, 1.F);
  return float(egg.height) * (kCrackHeight + kCrackDepth * (std::abs(tooth * 4 - 2) - 1));
}

void DrawPiece(Bitmap& into, float scale, const char* whole, Piece piece) {
  const Bitmap egg = StandInSprite(whole)->art->Draw(into.width, into.height, scale);
  const float wide = std::max(1.F, float(egg.height) * 0.011F);
  for (int y = 0; y < egg.height; ++y)
    for (int x = 0; x < egg.width; ++x) {
      const float below = float(y) - CrackAt(egg, x);
      const float seen = piece == Piece::Top ? -below : piece == Piece::Low ? below : wide - std::abs(below);
      const Pixel pixel = egg.Row(y)[x];
      into.Row(y)[x] =
          Scaled(piece == Piece::Crack ? pixel & 0xff000000 : pixel, int(std::clamp(seen + 0.5F, 0.F, 1.F) * 255));
    }
}

template <const char* kEgg, Piece kPiece>
void Draw(Bitmap& into, float scale) {
  DrawPiece(into, scale, kEgg, kPiece);
}
constexpr char kGold[] = "egg_gold", kGrey[] = "egg_grey", kPig[] = "piggy_pink", kGoldenPig[] = "piggy_gold";
constexpr NamedPicture kPictures[] = {{"shelltop_gold", {110, 110}, Draw<kGold, Piece::Top>},
                                      {"shelltop_grey", {110, 110}, Draw<kGrey, Piece::Top>},
                                      {"shelllow_gold", {110, 110}, Draw<kGold, Piece::Low>},
                                      {"shelllow_grey", {110, 110}, Draw<kGrey, Piece::Low>},
                                      {"crack_gold", {110, 110}, Draw<kGold, Piece::Crack>},
                                      {"crack_grey", {110, 110}, Draw<kGrey, Piece::Crack>},
                                      {"shelltop_piggy_pink", {96, 96}, Draw<kPig, Piece::Top>},
                                      {"shelltop_piggy_gold", {96, 96}, Draw<kGoldenPig, Piece::Top>},
                                      {"shelllow_piggy_pink", {96, 96}, Draw<kPig, Piece::Low>},
                                      {"shelllow_piggy_gold", {96, 96}, Draw<kGoldenPig, Piece::Low>},
                                      {"crack_piggy_pink", {96, 96}, Draw<kPig, Piece::Crack>},
                                      {"crack_piggy_gold", {96, 96}, Draw<kGoldenPig, Piece::Crack>}};

}  // namespace

void AddEggShells() { AddPictures(kPictures); }
