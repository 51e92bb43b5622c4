#include "engine/draw/art.h"

#include "engine/draw/figures.h"
#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"
#include "engine/ui/names.h"

namespace {

std::uint64_t NextNumber() {
  // numbers up to 100 are reserved for pictures that aren't drawn from art, such as plain colours
  static std::uint64_t count = 100;
  return ++count;
}

struct PictureArt : SpriteArt {
  Bitmap picture;
  explicit PictureArt(Bitmap picture) : picture(std::move(picture)) {}
  Bitmap Draw(int width, int height, float) const override { return Resized(picture, width, height); }
};

struct RuleArt : SpriteArt {
  std::function<void(Bitmap&, float)> draw;
  explicit RuleArt(std::function<void(Bitmap&, float)> draw) : draw(std::move(draw)) {}
  Bitmap Draw(int width, int height, float scale) const override {
    Bitmap picture(width, height);
    draw(picture, scale);
    return picture;
  }
};

struct HouseArt : RuleArt {
  using RuleArt::RuleArt;
  std::uint64_t Number() const override { return number | palette::HouseNumber() << 40; }
};

}  // namespace

SpriteArt::SpriteArt() : number(NextNumber()) {}

std::shared_ptr<const SpriteArt> ArtOfPicture(Bitmap picture) {
  return std::make_shared<PictureArt>(std::move(picture));
}

std::shared_ptr<const SpriteArt> ArtByRule(std::function<void(Bitmap& into, float scale)> draw) {
  return std::make_shared<RuleArt>(std::move(draw));
}

std::shared_ptr<const SpriteArt> ArtOfHouse(std::function<void(Bitmap& into, float scale)> draw) {
  return std::make_shared<HouseArt>(std::move(draw));
}

AssetRef<Sprite> MakeSprite(std::string name, Vec2 size, std::shared_ptr<const SpriteArt> art) {
  auto sprite = std::make_shared<Sprite>();
  sprite->name = std::move(name), sprite->size = size, sprite->art = std::move(art);
  return sprite;
}

// --- Stand-ins ---

namespace {

using palette::Tone;

struct Wanted {
  std::string name;     // in lower case
  std::string letters;  // the letters on a tile: the number in the name, or the name's first letters
  std::uint32_t number;
  const Tone& tone;
};
using Draw = void (*)(Bitmap&, float, const Wanted&);

struct Rule {
  std::initializer_list<std::string_view> words;  // the rule applies to names that contain one of these words
  Vec2 size;
  Draw draw;
  bool isOfHouse = false;
};

void Disc(Bitmap& into, float scale, const Tone& tone, void (*sign)(Bitmap&, Color)) {
  shapes::Knob(into, scale, tone);
  sign(into, palette::kText);
}
template <shapes::Way way>
void ArrowSign(Bitmap& into, Color color) {
  shapes::Arrow(into, way, color);
}

// How missing pictures are drawn. The first rule that fits the picture's name is used.
const Rule kRules[] = {
    {{"stage_"}, {720, 1560}, [](Bitmap& b, float, const Wanted&) { shapes::Stage(b); }},
    {{"strip_top"}, {720, 110}, [](Bitmap& b, float s, const Wanted&) { shapes::Strip(b, s, true); }, true},
    {{"strip_low"}, {720, 420}, [](Bitmap& b, float s, const Wanted&) { shapes::Strip(b, s, false); }, true},
    {{"bezel"}, {712, 500}, [](Bitmap& b, float s, const Wanted&) { shapes::Bezel(b, s); }},
    {{"reelbed"}, {660, 440}, [](Bitmap& b, float s, const Wanted& w) { shapes::ReelBed(b, s, int(w.number)); }},
    {{"meter_"}, {300, 70}, [](Bitmap& b, float s, const Wanted& w) { shapes::Meter(b, s, w.tone); }, true},
    {{"pill_"}, {240, 92}, [](Bitmap& b, float s, const Wanted& w) { shapes::Pill(b, s, w.tone); }},
    {{"winframe"}, {132, 144}, [](Bitmap& b, float s, const Wanted&) { shapes::WinFrame(b, s); }},
    {{"dial_"}, {240, 240}, [](Bitmap& b, float, const Wanted& w) { shapes::Dial(b, w.tone); }},
    {{"socket"}, {64, 64}, [](Bitmap& b, float, const Wanted&) { shapes::Socket(b); }},
    {{"rays_"}, {900, 900}, [](Bitmap& b, float, const Wanted& w) { shapes::Rays(b, w.tone); }},
    {{"chevrons"},
     {72, 72},
     [](Bitmap& b, float, const Wanted& w) { shapes::Chevrons(b, int(std::min(w.number, 4U)), palette::kText); }},
    {{"robot_asleep"}, {96, 96}, [](Bitmap& b, float, const Wanted& w) { shapes::Robot(b, w.tone, false); }},
    {{"robot"}, {96, 96}, [](Bitmap& b, float, const Wanted& w) { shapes::Robot(b, w.tone, true); }},
    {{"piggy"}, {96, 96}, [](Bitmap& b, float, const Wanted&) { shapes::Pig(b, palette::kPink); }},
    {{"egg_"}, {110, 110}, [](Bitmap& b, float, const Wanted& w) { shapes::Egg(b, w.tone); }},
    {{"sectors_"}, {600, 600}, [](Bitmap& b, float, const Wanted& w) { shapes::Wheel(b, int(w.number)); }},
    {{"close", "exit", "quit"},
     {72, 72},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kRed, shapes::Cross); }},
    {{"loading", "background", "_bg", "bg_", "backdrop"},
     {720, 1560},
     [](Bitmap& b, float, const Wanted& w) { shapes::Backdrop(b, &w.tone); },
     true},
    {{"arrowleft", "btnleft", "btn_left", "_left", "last", "prev"},
     {72, 72},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kBlue, ArrowSign<shapes::Way::Left>); }},
    {{"arrowright", "btnright", "btn_right", "_right", "next", "arrow"},
     {72, 72},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kBlue, ArrowSign<shapes::Way::Right>); }},
    // the sprite "jd2", which shows a download's progress, is larger than other coins
    {{"jd2"}, {150, 150}, [](Bitmap& b, float, const Wanted&) { shapes::Coin(b); }},
    {{"jd1", "jd4"}, {104, 104}, [](Bitmap& b, float, const Wanted&) { shapes::Coin(b); }},
    {{"coin", "gold", "award_icon1", "jinbi", "money"},
     {96, 96},
     [](Bitmap& b, float, const Wanted&) { shapes::Coin(b); }},
    {{"diamond", "award_icon2", "zuan"},
     {96, 96},
     [](Bitmap& b, float, const Wanted&) { shapes::Gem(b, palette::kPink); }},
    {{"gem"}, {96, 96}, [](Bitmap& b, float, const Wanted&) { shapes::Gem(b, palette::kTeal); }},
    {{"star"}, {96, 96}, [](Bitmap& b, float, const Wanted&) { shapes::Star(b, palette::kGold); }},
    {{"heart", "life"}, {96, 96}, [](Bitmap& b, float, const Wanted&) { shapes::Heart(b, palette::kRed); }},
    {{"gift", "chest", "prize", "award", "reward"},
     {110, 110},
     [](Bitmap& b, float, const Wanted& w) { shapes::Gift(b, w.tone); }},
    {{"lock"}, {80, 80}, [](Bitmap& b, float, const Wanted&) { shapes::Lock(b, palette::kGold); }},
    {{"abvip", "abshopvip"},
     {96, 96},
     [](Bitmap& b, float, const Wanted& w) {
       const Vec2 size{float(b.width), float(b.height)};
       shapes::Crown(b, palette::kGold, false);
       PutWords(b, w.letters, {size.x * 0.5F, size.y * 0.62F}, size * 0.42F);
     }},
    {{"crown", "vip", "rank"}, {96, 96}, [](Bitmap& b, float, const Wanted&) { shapes::Crown(b, palette::kGold); }},
    {{"head", "avatar", "portrait", "person", "girl", "role", "npc"},
     {110, 110},
     [](Bitmap& b, float, const Wanted& w) { shapes::Person(b, w.tone); }},
    {{"check", "tick", "finish"},
     {64, 64},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kGreen, shapes::Check); }},
    {{"help", "info", "question", "tips"},
     {64, 64},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kBlue, shapes::Question); }},
    {{"btn_camera", "btn_edit"},  // these buttons open an editor, so they get a pencil
     {64, 64},
     [](Bitmap& b, float s, const Wanted&) { Disc(b, s, palette::kBlue, shapes::Pencil); }},
    {{"btn", "button"}, {240, 92}, [](Bitmap& b, float s, const Wanted& w) { shapes::Pill(b, s, w.tone); }},
    {{"fill", "progress", "slider"},
     {360, 32},
     [](Bitmap& b, float s, const Wanted&) { shapes::Bar(b, s, palette::kGreen); }},
    {{"frame_"}, {110, 110}, [](Bitmap& b, float s, const Wanted& w) { shapes::Frame(b, s, w.tone); }},
    {{"theme_"}, {276, 164}, [](Bitmap& b, float, const Wanted& w) { shapes::Backdrop(b, &w.tone); }},
    {{"panel", "frame", "dialog", "popup", "board"},
     {600, 400},
     [](Bitmap& b, float s, const Wanted&) { shapes::Panel(b, s); },
     true},
    {{"title", "banner", "ribbon"}, {420, 84}, [](Bitmap& b, float s, const Wanted&) { shapes::Ribbon(b, s); }, true},
    {{"light", "glow", "shine", "effect"},
     {200, 200},
     [](Bitmap& b, float, const Wanted&) {
       const float radius = float(std::min(b.width, b.height)) / 2;
       FillShape(b, {0, 0, float(b.width), float(b.height)},
                 CircleAt({float(b.width) / 2, float(b.height) / 2}, radius * 0.5f), palette::kTitle.WithAlpha(0.7f),
                 radius);
     }},
};

std::string SmallLetters(std::string_view name) {
  std::string small(name);
  std::ranges::transform(small, small.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return small;
}

const Rule* RuleFor(std::string_view small) {
  const auto fits = [small](std::string_view word) { return small.find(word) != small.npos; };
  const auto* const rule =
      std::ranges::find_if(kRules, [&](const Rule& r) { return std::ranges::any_of(r.words, fits); });
  return rule == std::end(kRules) ? nullptr : rule;
}

// Returns the last number in a name, such as 12 for "symbol_12". Without a number, returns a hash of the name.
std::uint32_t NumberOf(const std::string& name, std::string& digits) {
  std::size_t end = name.size();
  while (end > 0 && !std::isdigit(static_cast<unsigned char>(name[end - 1]))) --end;
  std::size_t begin = end;
  while (begin > 0 && std::isdigit(static_cast<unsigned char>(name[begin - 1]))) --begin;
  digits = name.substr(begin, std::min<std::size_t>(5, end - begin));
  if (!digits.empty()) return std::uint32_t(std::strtoul(digits.c_str(), nullptr, 10));
  std::uint32_t sum = 2166136261u;
  for (char c : name) sum = (sum ^ std::uint32_t(static_cast<unsigned char>(c))) * 16777619u;
  return sum >> 7;
}

// Returns the colour that the name contains: green for "dial_green". For other names, `number` chooses the colour.
const Tone& ToneFor(std::string_view name, std::uint32_t number) {
  static const std::pair<std::string_view, const Tone&> kTones[] = {
      {"green", palette::kGreen},   {"blue", palette::kBlue}, {"gold", palette::kGold}, {"red", palette::kRed},
      {"purple", palette::kPurple}, {"pink", palette::kPink}, {"teal", palette::kTeal}, {"grey", palette::kGrey}};
  for (const std::string& word : WordsOf(name))
    for (const auto& [said, tone] : kTones)
      if (word == said) return tone;
  return palette::ToneOf(number);
}

// Returns the letters on the tile for a name: "flag_us" gives "US", "jackpotMini" gives "JM".
std::string LettersFor(std::string_view name) {
  const auto words = WordsOf(name);
  std::string letters;
  if (!words.empty() && words.back().size() <= 4)
    letters = words.back();
  else
    for (const std::string& word : words)
      if (letters.size() < 2) letters += word[0];
  std::ranges::transform(letters, letters.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  return letters;
}

struct AddedRules {
  std::recursive_mutex lock;  // recursive, because drawing a picture may request another picture, which is part of it
  std::vector<PictureRule> rules;
  std::unordered_map<std::string, AssetRef<Sprite>> made;
};
AddedRules& TheAddedRules() {
  static AddedRules added;
  return added;
}

}  // namespace

void AddPictures(PictureRule rule) {
  AddedRules& added = TheAddedRules();
  const std::lock_guard guard(added.lock);
  added.rules.push_back(std::move(rule));
  added.made.clear();
}

void AddPictures(std::span<const NamedPicture> pictures) {
  static std::set<const NamedPicture*> known;
  if (!known.insert(pictures.data()).second) return;
  AddPictures([pictures](std::string_view name) -> AssetRef<Sprite> {
    const std::string small = SmallLetters(name.substr(name.rfind('/') + 1));
    const auto found = std::ranges::find(pictures, small, &NamedPicture::name);
    return found == pictures.end() ? nullptr : MakeSprite(small, found->size, ArtByRule(found->draw));
  });
}

bool TellsPicture(std::string_view name) {
  AddedRules& added = TheAddedRules();
  const std::lock_guard guard(added.lock);
  return RuleFor(SmallLetters(name.substr(name.rfind('/') + 1))) ||
         std::ranges::any_of(added.rules, [name](const PictureRule& rule) { return rule(name) != nullptr; });
}

AssetRef<Sprite> StandInSprite(std::string_view name) {
  AddedRules& added = TheAddedRules();
  const std::lock_guard guard(added.lock);
  auto& sprite = added.made[std::string(name)];
  if (sprite) return sprite;
  for (const PictureRule& rule : added.rules)
    if ((sprite = rule(name))) return sprite;
  const std::size_t slash = name.rfind('/');
  const std::string_view folder = slash == name.npos ? "" : name.substr(0, slash);
  name = name.substr(slash + 1);
  std::string small = SmallLetters(name);
  // If the name is only a number, as in "abvip/3", the folder's name is added: "abvip3".
  if (std::ranges::all_of(small, [](unsigned char c) { return std::isdigit(c); }))
    small = SmallLetters(folder.substr(folder.rfind('_') + 1)) + small;
  std::string letters;
  const std::uint32_t number = NumberOf(small, letters);
  if (letters.empty()) letters = LettersFor(name);
  auto wanted = std::make_shared<Wanted>(small, letters, number, ToneFor(name, number));
  Vec2 size{110, 110};
  bool isOfHouse = false;
  Draw draw = [](Bitmap& b, float s, const Wanted& w) { shapes::Tile(b, s, w.tone, w.letters); };
  if (const Rule* const rule = RuleFor(small)) size = rule->size, draw = rule->draw, isOfHouse = rule->isOfHouse;
  const auto make = isOfHouse ? ArtOfHouse : ArtByRule;
  return sprite = MakeSprite(std::string(name), size,
                             make([wanted, draw](Bitmap& into, float scale) { draw(into, scale, *wanted); }));
}
