// Draws the symbols on the reels: figures with a text, letters on cards or discs, and empty fields.

#include "looks/drawings.h"

namespace {

constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);
const Lettering kCaption{{Rgb(0xfff3b0), Rgb(0xf9b320)}, 0.11f};

bool IsLetter(std::string_view text) { return !text.empty() && text[0] >= ' ' && text[0] < 'a'; }

Shape GroundOf(std::string_view on, Vec2 middle, float half) {
  if (on == "disc") return CircleAt(middle, half);
  if (on == "gem")
    return [=](Vec2 at) { return (std::abs(at.x - middle.x) + std::abs(at.y - middle.y)) * 0.74f - half * 0.8f; };
  if (on == "six")
    return [=](Vec2 at) {
      const float dx = std::abs(at.x - middle.x), dy = std::abs(at.y - middle.y);
      return std::max(dy, dx * 0.87f + dy * 0.5f) - half * 0.93f;
    };
  const float radius = half * (on == "card" ? 0.22f : 0.43f), straight = half - radius;
  return [=](Vec2 at) {
    const float dx = std::abs(at.x - middle.x) - straight, dy = std::abs(at.y - middle.y) - straight;
    return std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) + std::min(std::max(dx, dy), 0.f) - radius;
  };
}

void DrawLetter(Bitmap& into, const MachineLook& look, std::string_view text, Color color) {
  const float size = float(std::min(into.width, into.height));
  const Vec2 middle{float(into.width) / 2, float(into.height) / 2};
  if (look.letterOn == "bare")
    return PutWords(into, text, middle, {size * 0.86f, size * 0.74f},
                    {{Lerp(color, kWhite, 0.4f), color}, 0.09f, look.face});
  const bool isLong = text.size() > 2, isCard = look.letterOn == "card";
  const float half = size * 0.46f;
  const Shape ground = GroundOf(look.letterOn, middle, half);
  const Box box{middle.x - half, middle.y - half, 2 * half, 2 * half};
  const auto fill = [&](float smaller, Box part, Gradient paint) {
    FillShape(into, part, [&](Vec2 at) { return std::max(ground(at) + smaller, at.y - part.y - part.height); }, paint);
  };
  fill(0, box, kInk);
  fill(size * 0.035f, box,
       isCard ? Gradient{kWhite, Rgb(0xdfe3ee)} : Gradient{Lerp(color, kWhite, 0.3f), Lerp(color, kInk, 0.25f)});
  if (!isCard) fill(size * 0.075f, {box.x, box.y, box.width, half}, kWhite.WithAlpha(0.16f));
  const Vec2 room{size * (isLong ? 0.82f : 0.62f), size * (isLong ? 0.36f : 0.46f)};
  const Lettering white{.edge = 0.06f, .face = look.face};
  PutWords(into, text, middle, room, isCard ? Lettering{{color, Lerp(color, kInk, 0.3f)}, 0.02f, look.face} : white);
}

std::string_view ColorOfJackpot(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> kColors[] = {
      {"MINI", "green"},  {"MINOR", "blue"}, {"MAJOR", "purple"}, {"GRAND", "red"},
      {"MAXI", "orange"}, {"MEGA", "pink"},  {"SUPER", "teal"},   {"SUPER GRAND", "pink"},
      {"RED", "red"},     {"BLUE", "blue"},  {"GREEN", "green"},  {"PURPLE", "purple"}};
  const auto* const found = std::ranges::find(kColors, name, [](const auto& color) { return color.first; });
  return found == std::end(kColors) ? "" : found->second;
}

// Some symbols are letters. Returns the letter's index among them, which decides the letter's colour.
std::size_t TurnOf(const MachineLook& look, const std::string& letter) {
  std::size_t turn = 0;
  for (const auto& [number, text] : look.symbols) {
    if (&text == &letter) break;
    turn += IsLetter(text);
  }
  return turn;
}

// Draws a symbol that is several cells high, with its text below the figure.
void DrawTall(Bitmap& into, const std::string& figure, std::string_view words) {
  constexpr float kWords = 0.42F, kLetter = 0.28F, kMaxStretch = 1.35F, kMargin = 0.96F;
  const auto width = float(into.width), height = float(into.height);
  const float room = height - kWords * width;
  Bitmap picture = DrawFigure(figure, room * kMargin);
  if (float(picture.width) > width * kMargin)
    picture = DrawFigure(figure, room * kMargin * width * kMargin / float(picture.width));
  const float rest = height - float(picture.height) - width * 0.1F, letters = float(words.size());
  if (!words.empty() && rest >= letters * kLetter * width) {
    PutMiddle(into, picture, {width / 2, width * 0.04F + float(picture.height) / 2});
    const float each = rest / letters;
    for (std::size_t i = 0; i < words.size(); ++i)
      PutWords(into, words.substr(i, 1), {width / 2, height - width * 0.05F - each * (letters - float(i) - 0.5F)},
               {width * 0.8F, each * 0.94F}, kCaption);
    return;
  }
  const float high = std::min(room * kMargin, float(picture.height) * kMaxStretch);
  picture = Resized(picture, picture.width, int(high));
  PutMiddle(into, picture, {width / 2, room / 2 + width * 0.02F});
  PutWords(into, words, {width / 2, height - width * 0.24F}, {width * 0.96F, width * kWords}, kCaption);
}

void DrawWithWords(Bitmap& into, std::string figure, std::string_view words) {
  const bool isTall = into.height * 2 > into.width * 3;
  if (isTall && words != "#") return DrawTall(into, figure, words);
  const float size = float(std::min(into.width, into.height));
  const Vec2 middle{float(into.width) / 2, float(into.height) / 2};
  if (figure == "coin")
    if (const std::string_view color = ColorOfJackpot(words); !color.empty()) figure += "/" + std::string(color);
  PutMiddle(into, DrawFigure(figure, size * 0.94f), {middle.x, middle.y - (words.empty() ? 0 : size * 0.03f)});
  if (words != "#") PutWords(into, words, {middle.x, middle.y + size * 0.32f}, {size * 0.98f, size * 0.3f}, kCaption);
}

}  // namespace

void DrawSymbol(Bitmap& into, const MachineLook& look, int number) {
  const std::string& text = look.Symbol(number);
  if (text.empty()) return;
  const std::size_t gap = text.find(' ');
  const std::string figure = text.substr(0, gap);
  const std::string_view words = gap == text.npos ? std::string_view() : std::string_view(text).substr(gap + 1);
  if (!IsLetter(figure)) return DrawWithWords(into, figure, words);
  const std::size_t dye = figure.find('/');
  const auto& colors = look.letterColors;
  const Color* const own = dye == figure.npos ? nullptr : DyeOf(std::string_view(figure).substr(dye + 1));
  const Color turn = colors.empty() ? palette::kPurple.base : colors[TurnOf(look, text) % colors.size()];
  DrawLetter(into, look, std::string_view(figure).substr(0, dye), own ? *own : turn);
  const float size = float(std::min(into.width, into.height));
  if (!words.empty() && words != "#")
    PutWords(into, words, {float(into.width) / 2, float(into.height) / 2 + size * 0.32f}, {size * 0.9f, size * 0.3f},
             kCaption);
}

void DrawCoin(Bitmap& into, std::string_view jackpot) { DrawWithWords(into, "coin", jackpot); }
