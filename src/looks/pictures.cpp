#include "looks/pictures.h"

#include <charconv>

#include "engine/draw/art.h"
#include "engine/scenes.h"
#include "looks/drawings.h"

namespace {

constexpr Vec2 kScreen{720, 1560};

struct Wanted {
  const MachineLook& look;
  std::string rest;  // the picture's name without its kind, e.g. "free" in "stage_free_5x3"
  BoardShape board;  // the board whose shape is in the picture's name; by default 5 x 3
  int Number() const {
    int number = 0;
    std::from_chars(rest.data(), rest.data() + rest.size(), number);
    return number;
  }
};
using Draw = void (*)(Bitmap&, float scale, const Wanted&);

Vec2 Whole(const Wanted&) { return kScreen; }
Vec2 Square(const Wanted&) { return {110, 110}; }
Vec2 OfBoard(const Wanted& wanted) { return wanted.board.Size(); }
Vec2 OfRim(const Wanted& wanted) { return wanted.board.Size() + Vec2{2 * BoardShape::kRim, 2 * BoardShape::kRim}; }

struct Row {
  std::string_view name;
  Vec2 (*size)(const Wanted&);
  Draw draw;
};
constexpr Row kRows[] = {
    {"stage", Whole, [](Bitmap& b, float s, const Wanted& w) { DrawStage(b, s, w.look, w.rest, w.board); }},
    {"loading", Whole, [](Bitmap& b, float s, const Wanted& w) { DrawLoading(b, s, w.look); }},
    {"rim", OfRim, [](Bitmap& b, float s, const Wanted& w) { DrawRim(b, s, w.look, w.board); }},
    {"bed", OfBoard, [](Bitmap& b, float s, const Wanted& w) { DrawBed(b, s, w.look, w.board); }},
    {"cells", OfBoard, [](Bitmap& b, float s, const Wanted& w) { DrawCells(b, s, w.look, w.board); }},
    {"symbol", Square, [](Bitmap& b, float, const Wanted& w) { DrawSymbol(b, w.look, w.Number()); }},
    {"coin", Square, [](Bitmap& b, float, const Wanted& w) { DrawCoin(b, w.rest); }},
    {"sign", [](const Wanted&) { return Vec2{250, 226}; },
     [](Bitmap& b, float s, const Wanted& w) { DrawCard(b, s, w.look); }},
    {"banner", [](const Wanted&) { return Vec2{514, 194}; },
     [](Bitmap& b, float s, const Wanted& w) { DrawBanner(b, s, w.look); }},
    {"name", [](const Wanted&) { return Vec2{440, 150}; },
     [](Bitmap& b, float, const Wanted& w) { DrawName(b, w.look); }},
};

AssetRef<Sprite> Figure(std::string_view name, std::string figure) {
  return MakeSprite(std::string(name), {110, 110}, ArtByRule([figure = std::move(figure)](Bitmap& into, float) {
                      // The figure is a little smaller than the picture, so that its shadow fits.
                      constexpr float kEdge = 1.05f;
                      const float side = float(std::min(into.width, into.height)) / kEdge;
                      PutMiddle(into, DrawFigure(figure, side), {float(into.width) / 2, float(into.height) / 2});
                    }));
}

// Returns the figure that the machine's look has under this name. "pages_2" is the second of several figures called
// "pages".
std::string FigureOf(const MachineLook& look, std::string name) {
  if (name == "host") return look.host;
  std::ranges::replace(name, '_', ' ');
  if (const auto whole = look.things.find(name); whole != look.things.end())
    return whole->second.substr(0, whole->second.find(' '));
  const std::size_t gap = name.rfind(' ');
  const auto thing = look.things.find(name.substr(0, gap));
  if (gap == name.npos || thing == look.things.end()) return {};
  std::istringstream figures(thing->second);
  std::string figure;
  for (int left = std::atoi(name.c_str() + gap); left > 0 && figures; --left) figures >> figure;
  return figures ? figure : "";
}

AssetRef<Sprite> PictureOf(const MachineLook& look, std::string_view name) {
  const std::size_t gap = std::min(name.find('_'), name.size());
  const auto* const row = std::ranges::find(kRows, name.substr(0, gap), &Row::name);
  if (row == std::end(kRows)) {
    std::string figure = FigureOf(look, std::string(name));
    return figure.empty() ? nullptr : Figure(name, std::move(figure));
  }
  Wanted wanted{look, std::string(name.substr(std::min(gap + 1, name.size()))), {std::vector<int>(5, 3)}};
  const std::size_t last = wanted.rest.rfind('_') + 1;  // 0 if `rest` has no "_"
  if (auto board = row->draw == kRows[5].draw ? std::nullopt : BoardShape::From(wanted.rest.substr(last))) {
    wanted.board = std::move(*board);
    wanted.rest.resize(last ? last - 1 : 0);
  }
  const Vec2 size = row->size(wanted);
  return MakeSprite(std::string(name), size,
                    ArtByRule([wanted = std::move(wanted), draw = row->draw](Bitmap& into, float scale) {
                      draw(into, scale, wanted);
                    }));
}

// Returns the number after `word` if the folder's name ends with it, e.g. 1001 in "abthemeicon_1001".
std::optional<int> NumberBehind(std::string_view folder, std::string_view word) {
  const std::size_t at = folder.rfind(word);
  if (at == folder.npos) return {};
  int number = 0;
  const char* const end = folder.data() + folder.size();
  if (std::from_chars(folder.data() + at + word.size(), end, number).ptr != end) return {};
  return number;
}

// The look of machines that have no look.json.
const MachineLook& Unknown() {
  static const MachineLook look = [] {
    MachineLook made{.sign = {"🎰", "coin", "coin"}};
    made.bed = Rgb(0x2a1458), made.frame = Rgb(0xf9b320), made.accent = Rgb(0x1fb3a6);
    made.scenes[""] = {Rgb(0x5a36a6), Rgb(0xb58cff), Rgb(0x33196b), {}, "floor"};
    return made;
  }();
  return look;
}

// The look of the last tile in the lobby's list of machines, which says that more machines will come.
const MachineLook& Announced() {
  static const MachineLook look = [] {
    MachineLook made = Unknown();
    made.first = "COMING", made.second = "SOON";
    return made;
  }();
  return look;
}

// Pictures of goods in a list of awards, with the emoji from which each is drawn. A name such as "goods_4_2" contains
// the numbers by which the server identifies the goods.
// clang-format off: each picture has a line of its own
constexpr std::pair<std::string_view, std::string_view> kGoods[] = {
    {"goods_4_1", "📮"},
    {"goods_4_2", "🌟"},
    {"goods_4_2_5", "🌟/pink"},
    {"goods_4_3", "💥"},
    {"goods_4_3_5", "💥/pink"},
    {"goods_4_8", "📮/teal"},
    {"award_icon3", "⭐"},
    {"award_icon4", "⏩"},
    {"award_icon5", "🎫"},
    {"award_icon6", "✉"},
    {"award_icon7", "✉/gold"},
    {"award_icon8", "✉/purple"},
    {"goods_6_30006", "🧩"},
    {"goods_6_30007", "🃏"},
    {"goods_6_30008", "🧳/green"},
    {"goods_6_30009", "🧳/blue"},
    {"goods_6_30010", "🧳/purple"},
    {"goods_6_30011", "🧳/gold"},
    {"goods_6_30012", "🎟"},
    {"goods_6_30013", "🎰"},
};
// clang-format on

AssetRef<Sprite> PictureNamed(std::string_view whole) {
  const std::size_t slash = whole.rfind('/');
  // The name may end with an emoji instead of a file's name. Then the picture is drawn from the emoji.
  for (std::size_t at = 0;; ++at) {
    if (IsOfColorFont(whole.substr(at))) return Figure(whole, std::string(whole.substr(at)));
    at = whole.find('/', at);
    if (at == whole.npos) break;
  }
  if (slash != whole.npos && DyeOf(whole.substr(slash + 1))) return Figure(whole, std::string(whole));
  if (slash == whole.npos) return {};
  const std::string_view folder = whole.substr(0, slash), name = whole.substr(slash + 1);
  for (const auto& [goods, figure] : kGoods)
    if (name == goods) return Figure(whole, std::string(figure));
  if (const auto icon = NumberBehind(folder, "abthemeicon_")) {
    const MachineLook* const look = *icon > 0 ? LookOf(MachineOf(*icon)) : *icon < 0 ? &Announced() : nullptr;
    return PictureOf(look ? *look : Unknown(), name == "big" ? "banner" : "sign");
  }
  constexpr std::string_view kLoading = "Loading_";
  const bool isLoading = name.starts_with(kLoading) && folder.ends_with("_asyncloading");
  const auto machine = isLoading ? NumberBehind(name, "_") : NumberBehind(folder, "theme");
  const MachineLook* const look = machine ? LookOf(MachineOf(*machine)) : nullptr;
  return look ? PictureOf(*look, isLoading ? "loading" : name) : nullptr;
}

}  // namespace

void UseLooks() {
  AddPictures(PictureNamed);
  Scenes::WhenEntered([](const std::string& scene) {
    const auto machine = NumberBehind(scene, "Theme");
    const MachineLook* const look = machine ? LookOf(*machine) : nullptr;
    palette::Furnish(look ? HouseOf(*look) : palette::House());
  });
}
