#include "engine/ui/house.h"

#include "engine/draw/art.h"
#include "engine/draw/shapes.h"
#include "engine/ui/names.h"

namespace house {

using namespace palette;

namespace {

using Draw = void (*)(Bitmap&, float);

// Returns the sprite with this name. The sprite is drawn at its first use, and then shared by all elements.
AssetRef<Sprite> Shared(const char* name, Vec2 size, std::function<void(Bitmap&, float)> draw) {
  static std::map<std::string, AssetRef<Sprite>> all;
  auto& sprite = all[name];
  if (!sprite) sprite = MakeSprite(name, size, ArtOfHouse(std::move(draw)));
  return sprite;
}

std::string Key(const char* kind, const Tone& tone) { return kind + std::to_string(PixelOf(tone.base)); }

struct Sign {
  std::initializer_list<std::string_view> words;  // the button gets this sign if one of these words is its whole name
  const Tone& tone;
  void (*draw)(Bitmap&, Color);
};
template <shapes::Way way>
void ArrowTo(Bitmap& into, Color color) {
  shapes::Arrow(into, way, color);
}
const Sign kSigns[] = {
    {{"close", "exit", "cross", "x"}, kRed, shapes::Cross},
    {{"left", "prev", "previous", "last", "back", "return"}, kBlue, ArrowTo<shapes::Way::Left>},
    {{"right", "next"}, kBlue, ArrowTo<shapes::Way::Right>},
    {{"up"}, kBlue, ArrowTo<shapes::Way::Up>},
    {{"down"}, kBlue, ArrowTo<shapes::Way::Down>},
    {{"help", "info", "rule", "rules", "question"}, kBlue, shapes::Question},
    {{"add", "plus"}, kGreen, shapes::Plus},
    {{"check", "tick"}, kGreen, shapes::Check},
    {{"set", "setting", "settings"}, kPurple, shapes::Gear},
    {{"mail", "email", "inbox"}, kPurple, shapes::Letter},
};

struct ButtonColor {
  const Tone& tone;
  std::initializer_list<std::string_view> words;  // the button gets this colour if its name contains one of these words
};
const ButtonColor kButtonColors[] = {
    {kRed, {"close", "cancel", "delete", "exit", "quit", "logout", "no", "refuse", "leave"}},
    {kGreen,
     {"collect", "claim", "buy", "pay", "ok", "confirm", "yes", "get", "accept", "receive", "login", "join", "save",
      "sure"}},
    {kGold, {"play", "spin", "start", "go", "max", "shop", "store", "gold", "vip", "free", "bonus"}},
    {kPurple, {"share", "invite", "friend", "club", "gift", "send"}},
};

}  // namespace

const Tone& ToneFor(std::string_view name) {
  const auto words = WordsOf(name);
  for (const ButtonColor& row : kButtonColors)
    for (const std::string& word : words)
      if (std::ranges::find(row.words, std::string_view(word)) != row.words.end()) return row.tone;
  return kBlue;
}

AssetRef<Sprite> Button(const Tone& tone) {
  return Shared(Key("button", tone).c_str(), {240, 92}, [tone](Bitmap& b, float s) { shapes::Pill(b, s, tone); });
}

AssetRef<Sprite> IconButton(std::string_view name) {
  const auto words = WordsOf(name);
  if (words.empty() || words.size() > 2) return {};
  for (const Sign& sign : kSigns)
    if (std::ranges::find(sign.words, std::string_view(words.front())) != sign.words.end() &&
        (words.size() == 1 || std::isdigit(static_cast<unsigned char>(words[1][0]))))
      return Shared(("sign " + words.front()).c_str(), {76, 76}, [&sign](Bitmap& b, float s) {
        shapes::Knob(b, s, sign.tone);
        sign.draw(b, kText);
      });
  return {};
}

AssetRef<Sprite> Panel() { return Shared("panel", {600, 400}, shapes::Panel); }
AssetRef<Sprite> Plate() { return Shared("plate", {300, 70}, shapes::Plate); }
AssetRef<Sprite> Well() { return Shared("well", {300, 70}, shapes::Well); }
AssetRef<Sprite> Ribbon() { return Shared("ribbon", {420, 84}, shapes::Ribbon); }
AssetRef<Sprite> Backdrop() {
  return Shared("backdrop", {720, 1560}, [](Bitmap& b, float) { shapes::Backdrop(b); });
}
AssetRef<Sprite> Bar(const Tone& tone) {
  return Shared(Key("bar", tone).c_str(), {300, 32}, [tone](Bitmap& b, float s) { shapes::Bar(b, s, tone); });
}
AssetRef<Sprite> Knob(const Tone& tone) {
  return Shared(Key("knob", tone).c_str(), {48, 48}, [tone](Bitmap& b, float s) { shapes::Knob(b, s, tone); });
}
AssetRef<Sprite> Check() {
  return Shared("check", {48, 48}, [](Bitmap& b, float s) {
    shapes::Knob(b, s, kGreen);
    shapes::Check(b, kText);
  });
}

}  // namespace house
