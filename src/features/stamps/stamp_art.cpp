// Pictures for the stamp album. Each season's art is downloaded; paper, books and backgrounds are drawn by code.

#include "engine/draw/art.h"
#include "engine/draw/named_pictures.h"
#include "engine/draw/shapes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/ui/graphic.h"
#include "features/stamps/stamp_system.h"
#include "rules/stamps.h"

using namespace StampRules;

// --- Downloaded art of a season ---

ResLoader& StampSystem::Loader() const {
  if (!loader_) loader_ = ResLoader::Allocate();
  return *loader_;
}

static std::string BundleOf(int season, std::string_view part) {
  return "modules_stampseason_async_section1_season" + std::to_string(season) + "_" + std::string(part);
}

AssetRef<Sprite> StampSystem::GetStampItemSprite(int season, int index) const {
  if (index < 0 || index >= kAlbum || CheckXZSeason(season)) return {};
  const std::string name = "Stamp1_1_" + std::to_string(index / kInBook + 1);
  const auto atlas = Loader().LoadSync<SpriteAtlas>(BundleOf(season, "stamps"), name);
  return atlas ? TakeSprite(*atlas, std::to_string(index % kInBook + 1)) : nullptr;
}
AssetRef<Sprite> StampSystem::GetStampEntry(int season, int book) const {
  if (CheckXZSeason(season)) return {};
  const auto atlas = Loader().LoadSync<SpriteAtlas>(BundleOf(season, "entry"), "StampEntry");
  return atlas ? TakeSprite(*atlas, "Entry_" + std::to_string(book)) : nullptr;
}

void StampSystem::ChangeSeasonSprite(int season, Image& image, EnumSeasonSpriteType type) const {
  constexpr const char* kParts[] = {"", "bg", "collect", "subnotice", "clevel", "", "", "round"};
  if (!image.sprite || CheckXZSeason(season)) return;
  const std::string bundle = BundleOf(season, kParts[int(type)]);
  if (const auto sprite = Loader().LoadSync<Sprite>(bundle, image.sprite->name))
    image.SetSprite(sprite);
  else
    LogInfo("ChangeSeasonSprite not find in bundleName = " + bundle + ", assetName = " + image.sprite->name);
}

Ref<Node> StampSystem::GetSeasonEffectObject(int season, std::string_view assetName, Node& parent) const {
  const std::string bundle = BundleOf(season, "bookeffect");
  const Ref<Node> made = CheckXZSeason(season) ? nullptr : Loader().Instantiate(assetName, &parent, bundle);
  if (!made) LogInfo("GetSeasonEffectObject bundleName = " + bundle + ", assetName = " + std::string(assetName));
  return made;
}

// --- Drawn pictures of paper, books and backgrounds ---

namespace {

using namespace palette;

// The outline of a stamp, with the round holes of perforated paper along its edges.
Shape Perforated(Box box, float apart, float hole) {
  const auto step = [apart](float length) { return length / std::max(1.F, std::round(length / apart)); };
  const Vec2 steps{step(box.width), step(box.height)};
  return [=](Vec2 at) {
    const Vec2 from = at - Vec2{box.x, box.y};
    const float inside = std::max({-from.x, -from.y, from.x - box.width, from.y - box.height});
    const Vec2 nearest{std::round(from.x / steps.x) * steps.x, std::round(from.y / steps.y) * steps.y};
    const auto far = [&from](Vec2 middle) { return std::hypot(from.x - middle.x, from.y - middle.y); };
    const float toHole =
        std::min({far({nearest.x, 0}), far({nearest.x, box.height}), far({0, nearest.y}), far({box.width, nearest.y})});
    return std::max(inside, hole - toHole);
  };
}

struct Paper {
  Gradient paper, print;
};
const Paper kPapers[] = {{{Rgb(0xfffdf4), Rgb(0xf0e4cc)}, {Rgb(0x8fdcff), Rgb(0x3f8fe0)}},
                         {{Rgb(0xfff3c0), Rgb(0xf6c64a)}, {Rgb(0xd9a6ff), Rgb(0x7a3fd0)}},
                         {{Rgb(0xffe3f5), Rgb(0x9be8ff)}, {Rgb(0xffd76a), Rgb(0xf0589a)}},
                         {{Rgb(0x6a5599), Rgb(0x4d3a7c)}, {Rgb(0x3c2a68), Rgb(0x2b1b52)}}};

template <int kPaper>
void DrawPaper(Bitmap& into, float scale) {
  constexpr float kHoleDistance = 17, kHoleRadius = 5.2F, kRimWidth = 13, kName = 50;
  const Box whole{0, 0, float(into.width), float(into.height)};
  FillShape(into, whole, Perforated(whole, kHoleDistance * scale, kHoleRadius * scale), kPapers[kPaper].paper);
  Box print = whole.Inset(kRimWidth * scale);
  print.height -= kName * scale;
  FillRound(into, print, 6 * scale, kPapers[kPaper].print);
}

void DrawBook(Bitmap& into, float) {
  Pen pen(into, {200, 236});
  pen.Block({10, 12, 184, 218}, 16).Body({Rgb(0xffffff), Rgb(0xcfc4ea)}, kInk, 4);
  pen.Block({4, 6, 184, 214}, 16).Body({Rgb(0xa45cf0), Rgb(0x5b2bb0)}, kInk, 4);
  pen.Block({4, 6, 26, 214}, 10).Body(kGold, 3);
  pen.Block({46, 24, 126, 126}, 14).Body({Rgb(0xffe9a8), Rgb(0xf6c14a)}, kGold.dark, 4);
}

// The background of the pages. Each season has its own colour.
AssetRef<Sprite> Background(std::string_view name) {
  constexpr std::string_view kSeason = "_season", kName = "stamp_bg";
  if (!name.ends_with(kName)) return {};
  const std::size_t at = name.rfind(kSeason);
  const int season = at == name.npos ? 0 : std::atoi(name.data() + at + kSeason.size());
  return MakeSprite(std::string(kName), {720, 1560}, ArtByRule([season](Bitmap& into, float) {
                      const Tone* const tones[] = {&kPurple, &kBlue, &kTeal, &kPurple, &kPink, &kGreen};
                      shapes::Backdrop(into, tones[std::clamp(season, 0, int(std::size(tones)) - 1)]);
                    }));
}

constexpr NamedPicture kPictures[] = {{"stamp_paper_0", {190, 236}, DrawPaper<0>},
                                      {"stamp_paper_1", {190, 236}, DrawPaper<1>},
                                      {"stamp_paper_2", {190, 236}, DrawPaper<2>},
                                      {"stamp_paper_none", {190, 236}, DrawPaper<3>},
                                      {"stamp_book", {200, 236}, DrawBook}};

}  // namespace

void AddStampPictures() {
  AddPictures(kPictures);
  AddPictures(Background);
}
