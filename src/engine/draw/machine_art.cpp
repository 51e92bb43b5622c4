#include "engine/draw/machine_art.h"

#include <charconv>

#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"

using namespace palette;

namespace {

struct Motif {
  std::string_view name;
  void (*draw)(Bitmap&, const Tone&);
  const Tone &own, &ground;       // of the figure, and of what lies behind it
  const Motif* beside = nullptr;  // the smaller figures, when they are others
};
// The figure on a sign that its machine draws.
template <int machine>
void Own(Bitmap& into, const Tone&) {
  if (const NamedPicture* const own = FindPicture("sign_" + std::to_string(machine))) own->draw(into, 1);
}

const Motif kMotifs[] = {
    {"STARS", shapes::Star, kGold, kBlue},
    {"HEARTS", shapes::Heart, kRed, kPurple},
    {"CROWNS", shapes::Crown, kGold, kRed},
    {"GIFTS", shapes::Gift, kPink, kTeal},
    {"GEMS", shapes::Gem, kPink, kPurple},
    {"COINS", [](Bitmap& into, const Tone&) { shapes::Coin(into); }, kGold, kGreen},
};
// Their number has no divisor in common with that of the motifs, so that neighbours differ in both.
constexpr std::string_view kManners[] = {"LUCKY",   "WILD",   "GOLDEN", "MAGIC", "NEON",   "SUPER",
                                         "ANCIENT", "COSMIC", "SUNNY",  "HAPPY", "FROZEN", "FIERY",
                                         "ROYAL",   "GRAND",  "SWEET",  "LUNAR", "TURBO"};

struct OwnSign {
  std::uint32_t number;
  std::string_view manner;
  Motif motif;
};
const OwnSign kOwnSigns[] = {{1001, "LUCKY", {"PIGGY", Own<1001>, kPink, kTeal, &kMotifs[5]}}};

const OwnSign* OwnSignOf(std::uint32_t number) {
  const auto* const found = std::ranges::find(kOwnSigns, number, &OwnSign::number);
  return found == std::end(kOwnSigns) ? nullptr : found;
}

std::string_view MannerOf(std::uint32_t number) {
  const OwnSign* const own = OwnSignOf(number);
  return own ? own->manner : kManners[number % std::size(kManners)];
}
const Motif& MotifOf(std::uint32_t number) {
  const OwnSign* const own = OwnSignOf(number);
  return own ? own->motif : kMotifs[number % std::size(kMotifs)];
}

// Rays of light from one point, inside the card.
void Rays(Bitmap& into, Box card, float radius, Vec2 from) {
  constexpr int kRays = 14;
  const Vec2 middle = card.Center(), half{card.width / 2 - radius, card.height / 2 - radius};
  FillShape(
      into, card,
      [=](Vec2 at) {
        const Vec2 away{std::max(0.f, std::abs(at.x - middle.x) - half.x),
                        std::max(0.f, std::abs(at.y - middle.y) - half.y)};
        const Vec2 ray = at - from;
        const float turn = std::atan2(ray.y, ray.x) * kRays / (2 * std::numbers::pi_v<float>);
        const float aside = (std::abs(turn - std::floor(turn) - 0.5f) - 0.25f) * ray.Length() * 6 / kRays;
        return std::max(aside, away.Length() - radius);
      },
      Color{1, 1, 1, 0.13f});
}

void Card(Bitmap& into, float scale, const Tone& tone, Vec2 light) {
  const float radius = 26 * scale, edge = 4 * scale;
  const Box all{0, 0, float(into.width), float(into.height)};
  FillRound(into, all, radius, {kGold.light, kGold.dark});
  const Box card = all.Inset(edge);
  FillRound(into, card, radius - edge, {Lerp(tone.base, tone.light, 0.25f), Darker(tone.dark, 0.35f)});
  Rays(into, card, radius - edge, {light.x * all.width, light.y * all.height});
}

void PutFigure(Bitmap& into, const Motif& motif, Vec2 middle, float side) {
  Bitmap figure(std::max(1, int(side)), std::max(1, int(side)));
  motif.draw(figure, motif.own);
  into.Put(figure, int(middle.x - side / 2), int(middle.y - side / 2));
}

// A large one with a smaller one on each side.
void PutFigures(Bitmap& into, const Motif& motif, Vec2 middle, float side) {
  const float aside = side * 0.62f, below = side * 0.1f, small = side * 0.62f;
  for (const float x : {middle.x - aside, middle.x + aside})
    PutFigure(into, motif.beside ? *motif.beside : motif, {x, middle.y + below}, small);
  PutFigure(into, motif, middle, side);
}

// All but the words. Machines share it, since it takes most of the time.
struct Place {  // of the figures, in parts of the card
  float x, y, size;
};
const Bitmap& Sign(const Motif& motif, int width, int height, float scale, Place figures) {
  static std::map<std::tuple<const Motif*, int, int>, Bitmap> drawn;
  constexpr std::size_t kMost = 20;
  if (drawn.size() > kMost) drawn.clear();
  Bitmap& sign = drawn[{&motif, width, height}];
  if (!sign.Empty()) return sign;
  sign = Bitmap(width, height);
  const float w = float(width), h = float(height);
  Card(sign, scale, motif.ground, {figures.x, figures.y});
  PutFigures(sign, motif, {w * figures.x, h * figures.y}, h * figures.size);
  return sign;
}

void PutWords(Bitmap& into, std::string_view words, Box room, Color color) {
  Bitmap drawn(std::max(1, int(room.width)), std::max(1, int(room.height)));
  shapes::Letters(drawn, words, 1, color);
  into.Put(drawn, int(room.x), int(room.y));
}

}  // namespace

MachineArt::MachineArt(std::uint32_t number) : first(MannerOf(number)), second(MotifOf(number).name), number(number) {}

// Below the words there is room for the machine's jackpot.
void MachineArt::DrawBig(Bitmap& into, float scale) const {
  const float w = float(into.width), h = float(into.height);
  into = Sign(MotifOf(number), into.width, into.height, scale, {0.285f, 0.48f, 0.72f});
  PutWords(into, first, {w * 0.54f, h * 0.1f, w * 0.42f, h * 0.26f}, kText);
  PutWords(into, second, {w * 0.54f, h * 0.34f, w * 0.42f, h * 0.34f}, kTitle);
}

void MachineArt::DrawSmall(Bitmap& into, float scale) const {
  const float w = float(into.width), h = float(into.height);
  into = Sign(MotifOf(number), into.width, into.height, scale, {0.5f, 0.28f, 0.44f});
  PutWords(into, first, {w * 0.12f, h * 0.49f, w * 0.76f, h * 0.14f}, kText);
  PutWords(into, second, {w * 0.08f, h * 0.61f, w * 0.84f, h * 0.2f}, kTitle);
}

std::optional<std::uint32_t> MachineOfFolder(std::string_view folder) {
  constexpr std::string_view kIcons = "abthemeicon_";
  const std::size_t at = folder.rfind(kIcons);
  if (at == folder.npos) return {};
  std::uint32_t number = 0;
  std::from_chars(folder.data() + at + kIcons.size(), folder.data() + folder.size(), number);
  return number;
}
