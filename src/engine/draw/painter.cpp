#include "engine/draw/painter.h"

#include "engine/draw/ahead.h"
#include "engine/draw/look.h"
#include "engine/effects.h"
#include "engine/log.h"
#include "engine/ui/magnifier.h"
#include "engine/ui/screen.h"
#include "engine/ui/sliced_fill.h"

namespace {

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;
constexpr Color kBackdrop = {0.07f, 0.04f, 0.15f, 1};

std::int64_t AreaOf(const SDL_Rect& box) { return std::int64_t(box.w) * box.h; }

bool Within(const SDL_Rect& inner, const SDL_Rect& outer) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.w <= outer.x + outer.w &&
         inner.y + inner.h <= outer.y + outer.h;
}

Pixel PlainPixel(Color color) { return (PixelOf(color.WithAlpha(1)) & 0xffffff) | PixelOf(color) >> 24 << 24; }

}  // namespace

static std::vector<Painter*>& Painters() {
  static std::vector<Painter*> painters;
  return painters;
}

Painter::Painter(SDL_Renderer* renderer) : renderer_(renderer), skins_(renderer) { Painters().push_back(this); }
Painter::Painter(Raster canvas) : renderer_(nullptr), canvas_(canvas), skins_(nullptr) { Painters().push_back(this); }
// Without painters, no picture is needed ahead. The drawing threads must rest before the program ends, because its end
// destroys what they draw with.
Painter::~Painter() {
  std::erase(Painters(), this);
  if (Painters().empty()) Studio::The().Rest();
}

void DrawAhead(const Node& root) {
  for (Painter* const painter : Painters()) painter->Prepare(root);
}

void DrawAhead(Image& image, const AssetRef<Sprite>& next) {
  const AssetRef<Sprite> shown = std::exchange(image.sprite, next);
  DrawAhead(*image.node);
  image.sprite = shown;
}

void Painter::Prepare(const Node& root) {
  if (width_ == 0) return;  // no frame was drawn yet, so the picture's size isn't known
  isAhead_ = true;
  for (const Component* const component : root.Components())
    if (const auto* const image = dynamic_cast<const Image*>(component); image && image->sprite) {
      Sight sight{};
      sight.toWorld = root.ToWorld();
      sight.what = const_cast<Image*>(image);
      sight.beyond = image->keepAspect ? 0 : BeyondColumn(root);
      const Space space = SpaceOf(sight, sight.Place());
      if (space.box.w > 0 && space.box.h > 0) AddImage(sight, *image, space, {});
    }
  isAhead_ = false;
  for (const Node* const child : root.Children()) Prepare(*child);
}

bool Painter::DrawExact(int width, int height) {
  skins_.SetExact(true);
  const bool drawn = Draw(width, height);
  skins_.SetExact(false);
  return drawn;
}

bool Painter::Layer::Same() const {
  return items.size() == shown.size() && !shown.empty() &&
         std::memcmp(items.data(), shown.data(), items.size() * sizeof(Item)) == 0;
}

bool Painter::Draw(int width, int height) {
  if (width != width_ || height != height_) {
    Forget();
    if (!renderer_) belowShade_ = Bitmap(width, height);
  }
  width_ = width, height_ = height;
  Collect();
  DropCovered();
  all_.changed.clear();
  const bool sameBelow = !DrawBelowShade();
  all_.items.swap(items_);
  if (sameBelow && all_.Same()) return false;
  if (!renderer_ && !all_.shown.empty()) {
    if (!all_.Same()) FindChanges(all_);
    if (!sameBelow)
      for (const SDL_Rect& box : below_.changed) AddChange(all_.changed, box);
  } else {
    all_.changed = {{0, 0, width, height}};
  }
  DrawChanged(all_, canvas_);
  std::swap(all_.items, all_.shown);
  return true;
}

// Draws everything behind a dialog's dark shade once, and reuses this picture while the shade gets darker. Returns
// false if that isn't possible.
bool Painter::DrawBelowShade() {
  constexpr std::size_t kMinItems = 8;  // with fewer items behind the shade, copying isn't worth it
  const auto isShade = [this](const Item& item) {
    return !item.texture && !item.picture && !item.opaque && item.to.w >= width_ && item.to.h >= height_ &&
           item.clip.w >= width_ && item.clip.h >= height_;
  };
  const auto shade = std::ranges::find_if(items_, isShade);
  const auto count = std::size_t(shade - items_.begin());
  if (renderer_ || shade == items_.end() || count < kMinItems) return below_.shown.clear(), false;
  below_.items.assign(items_.begin(), shade);
  const SDL_Rect all{0, 0, width_, height_};
  items_.erase(items_.begin(), shade);
  items_.insert(items_.begin(), Item{nullptr, &belowShade_, 1, all, all, all, 0, 0, 0xffffffff, 1, 0});
  if (below_.Same()) return false;
  below_.changed.clear();
  if (below_.shown.empty())
    below_.changed.push_back(all);
  else
    FindChanges(below_);
  DrawChanged(below_, {belowShade_.pixels.data(), width_, height_});
  std::swap(below_.items, below_.shown);
  return true;
}

void Painter::DrawChanged(const Layer& layer, Raster into) const {
  if (!renderer_) return DrawInBands(layer, into);
  const Pixel backdrop = PixelOf(kBackdrop);
  for (const SDL_Rect& box : layer.changed) {
    SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer_, backdrop >> 16 & 255, backdrop >> 8 & 255, backdrop & 255, 255);
    SDL_RenderFillRect(renderer_, &box);
    for (const Item& item : layer.items) {
      SDL_Rect clip;
      const SDL_Rect around = Around(item);
      if (!SDL_IntersectRect(&item.clip, &box, &clip) || !SDL_IntersectRect(&around, &clip, &clip)) continue;
      SDL_RenderSetClipRect(renderer_, &clip);
      DrawItem(item);
    }
    SDL_RenderSetClipRect(renderer_, nullptr);
  }
  SDL_RenderFlush(renderer_);
}

void Painter::DrawInto(Raster into, const SDL_Rect& box, const Layer& layer) {
  ::Fill(into, box, PixelOf(kBackdrop));
  for (const Item& item : layer.items) {
    SDL_Rect clip;
    const SDL_Rect around = Around(item);
    if (!SDL_IntersectRect(&item.clip, &box, &clip) || !SDL_IntersectRect(&around, &clip, &clip)) continue;
    if (item.picture)
      ::Put(into, clip,
            {item.picture, item.from, item.to, item.angle, item.flip, item.tint, item.opaque != 0, item.rough == 0});
    else
      ::Fill(into, clip, item.tint);
  }
}

// Draws the changed areas on several threads. Each thread draws a band of rows.
void Painter::DrawInBands(const Layer& layer, Raster into) {
  constexpr int kRows = 64;
  constexpr std::int64_t kMinPixels = 100'000;
  const auto draw = [&](int top, int rows) {
    const SDL_Rect band{0, top, into.width, rows};
    SDL_Rect box;
    for (const SDL_Rect& changed : layer.changed)
      if (SDL_IntersectRect(&changed, &band, &box)) DrawInto(into, box, layer);
  };
  std::int64_t pixels = 0;
  for (const SDL_Rect& box : layer.changed) pixels += AreaOf(box);
  if (pixels < kMinPixels) return draw(0, into.height);
  Studio::The().Share((into.height + kRows - 1) / kRows, [&](int i) { draw(i * kRows, kRows); });
}

// --- Collecting the items ---

void Painter::Collect() {
  skins_.NextFrame();
  pixelsPerUnit_ = PixelsPerUnit() * float(width_) / ScreenSize().x;
  Scan(sights_, ScanFor::Picture);
  do {
    const std::size_t first = FirstSeen();
    items_.clear();
    isAhead_ = true;
    for (std::size_t i = 0; i < first; ++i)
      if (sights_[i].part == Part::Image || sights_[i].part == Part::Text) Add(sights_[i]);
    isAhead_ = false;
    for (std::size_t i = first; i < sights_.size(); ++i) Add(sights_[i]);
  } while (skins_.DrawMissing());
}

// Returns the index of the topmost image that covers the whole screen. Elements below this image aren't visible.
std::size_t Painter::FirstSeen() {
  const SDL_Rect all{0, 0, width_, height_};
  for (std::size_t i = sights_.size(); i-- > 0;) {
    const Sight& sight = sights_[i];
    if (sight.part != Part::Image || !Within(all, SpaceOf(sight, sight.Place()).box)) continue;
    items_.clear();
    Add(sight);
    if (items_.size() == 1 && items_[0].opaque && Within(all, items_[0].to) && Within(all, items_[0].clip)) return i;
  }
  return 0;
}

SDL_Rect Painter::ToPicture(const Rect& world) const {
  const auto place = [](float at) { return int(std::lround(std::clamp(at, -1e5f, 1e5f))); };
  const int left = place(world.Left() * pixelsPerUnit_ + float(width_) / 2);
  const int right = place(world.Right() * pixelsPerUnit_ + float(width_) / 2);
  const int top = place(float(height_) / 2 - world.Top() * pixelsPerUnit_);
  const int bottom = place(float(height_) / 2 - world.Bottom() * pixelsPerUnit_);
  return {left, top, right - left, bottom - top};
}

// Converts an element's rectangle into pixels. A moving element keeps its size, so that its picture can be used again.
Painter::Space Painter::SpaceOf(const Sight& sight, const Rect& local) const {
  const Matrix& m = sight.toWorld;
  const float across = std::hypot(m.a, m.b), up = std::hypot(m.c, m.d);
  const bool mirrored = m.a * m.d < m.b * m.c;
  float angle = std::atan2(m.b, m.a);
  std::uint32_t flip = SDL_FLIP_NONE;
  if (mirrored && m.a < 0 && std::abs(m.b) < 1e-4f) {
    flip = SDL_FLIP_HORIZONTAL, angle = 0;
  } else if (mirrored) {
    flip = SDL_FLIP_VERTICAL;
  }
  const Vec2 middle = m.Apply(local.Center());
  constexpr float kMost = 1e6F;  // limit in pixels, far above the largest element, a map of about 20,000 pixels
  const int width = int(std::lround(std::min(local.width * across * pixelsPerUnit_, kMost)));
  const int height = int(std::lround(std::min(local.height * up * pixelsPerUnit_, kMost)));
  const float x = middle.x * pixelsPerUnit_ + float(width_) / 2, y = float(height_) / 2 - middle.y * pixelsPerUnit_;
  Space space{{int(std::lround(std::clamp(x, -kMost, kMost) - float(width) / 2)),
               int(std::lround(std::clamp(y, -kMost, kMost) - float(height) / 2)), width, height},
              0,
              (across + up) / 2 * pixelsPerUnit_,
              flip};
  // An almost exact quarter turn becomes exact, since exact ones are drawn faster.
  const float degrees = -angle * kDegrees, exact = std::round(degrees / 90) * 90;
  space.angle = std::abs(degrees - exact) < 0.1f ? exact : degrees;
  return space;
}

void Painter::Add(const Sight& sight) {
  if (sight.part == Part::Particles) return AddSparks(sight);
  if (sight.part == Part::Magnifier) return Magnify(sight);
  auto& graphic = static_cast<Graphic&>(*sight.what);
  if (graphic.color.a <= 0) return;
  const auto seen = [&](Color own) {
    const Color& by = sight.tint;
    return Color{own.r * by.r, own.g * by.g, own.b * by.b, own.a * by.a * sight.alpha};
  };
  const Space space = SpaceOf(sight, sight.Place());
  if (sight.part == Part::Text) {
    const auto& text = static_cast<const Text&>(graphic);
    const ShownText shown = LookOf(text);
    return AddText(sight, text, shown.look, space, seen(shown.color));
  }
  const Color color = seen(ColorOf(graphic));
  if (color.a <= 0.002f || space.box.w <= 0 || space.box.h <= 0) return;
  if (const auto hole = HoleOf(graphic)) return AddHole(sight, *hole, space, color);
  if (sight.part == Part::Image) AddImage(sight, static_cast<const Image&>(graphic), space, color);
  if (sight.part == Part::RawImage) AddRawImage(sight, static_cast<const RawImage&>(graphic), space, color);
}

// Returns the size of the picture for a box. For a very large box, the picture is smaller, to save memory.
SDL_Point Painter::PixelsFor(const SDL_Rect& box) const {
  constexpr int kLongest = 8192;
  if (AreaOf(box) < 4 * std::int64_t(width_) * height_ && std::max(box.w, box.h) < kLongest) return {box.w, box.h};
  const int most = std::max(1024, std::max(width_, height_) * 3 / 2);
  return {std::min(box.w, most), std::min(box.h, most)};
}

void Painter::AddRawImage(const Sight& sight, const RawImage& raw, const Space& space, Color color) {
  const SDL_Rect clip = ToPicture(sight.clip);
  const Filter filter = FilterOf(raw);
  if (!raw.texture || !raw.texture->art) return AddPlain(clip, space, filter.On(color));
  const auto& art = raw.texture->art;
  const auto [width, height] = PixelsFor(space.box);
  const auto make = [=, scale = space.scale] {
    DrawnPicture made{art->Draw(width, height, scale)};
    filter.On(made.picture);
    return made;
  };
  AddSkin(clip, space, skins_.Get({art->Number(), width, height, filter.Key(), color}, make),
          {raw.part.x, 1 - raw.part.y - raw.part.height, raw.part.width, raw.part.height});
}

// Draws a dark layer with a hole: a picture for the part around the hole, and four plain rectangles for the rest.
void Painter::AddHole(const Sight& sight, const Hole& hole, const Space& space, Color color) {
  const SDL_Rect clip = ToPicture(sight.clip), &all = space.box;
  const Vec2 middle = sight.toWorld.Apply(hole.middle), reach = hole.half + Vec2{hole.soft, hole.soft};
  const SDL_Rect around = ToPicture({middle.x - reach.x, middle.y - reach.y, 2 * reach.x, 2 * reach.y});
  SDL_Rect part;
  if (!SDL_IntersectRect(&around, &all, &part)) return AddPlain(clip, space, color);
  const int right = all.x + all.w, bottom = all.y + all.h, partRight = part.x + part.w, partBottom = part.y + part.h;
  for (const SDL_Rect& box :
       {SDL_Rect{all.x, all.y, all.w, part.y - all.y}, SDL_Rect{all.x, partBottom, all.w, bottom - partBottom},
        SDL_Rect{all.x, part.y, part.x - all.x, part.h}, SDL_Rect{partRight, part.y, right - partRight, part.h}})
    if (box.w > 0 && box.h > 0) AddPlain(clip, {box, 0, space.scale, 0}, color);
  const auto left = float(part.x - around.x) - float(around.w) / 2,
             top = float(part.y - around.y) - float(around.h) / 2;
  const std::uint64_t shape = Hash() << std::uint64_t(hole.shape) << hole.half << hole.soft << left << top;
  const auto make = [=, scale = pixelsPerUnit_] {
    return DrawnPicture{DrawHole(hole, part.w, part.h, left, top, scale)};
  };
  AddSkin(clip, {part, 0, space.scale, 0}, skins_.Get({3, part.w, part.h, shape, color}, make));
}

namespace {

// The part of the picture that a partly filled image shows, measured from the upper left corner.
SDL_FRect FilledPart(const Image& image) {
  const float fill = std::clamp(image.fillAmount, 0.f, 1.f);
  const bool fromEnd = image.fillOrigin != 0 && !FillsSliced(image);
  if (image.type != Image::Type::Filled) return {0, 0, 1, 1};
  if (image.fillMethod == Image::FillMethod::Horizontal) return {fromEnd ? 1 - fill : 0, 0, fill, 1};
  if (image.fillMethod == Image::FillMethod::Vertical) return {0, fromEnd ? 0 : 1 - fill, 1, fill};
  return {0, 0, 1, 1};
}

SDL_Rect PartOfBox(const SDL_Rect& box, const SDL_FRect& part) {
  const int x = int(std::lround(float(box.w) * part.x)), y = int(std::lround(float(box.h) * part.y));
  return {box.x + x, box.y + y, int(std::lround(float(box.w) * (part.x + part.w))) - x,
          int(std::lround(float(box.h) * (part.y + part.h))) - y};
}

}  // namespace

void Painter::AddImage(const Sight& sight, const Image& image, const Space& place, Color color) {
  Space space = place;
  const SDL_Rect clip = ToPicture(sight.clip);
  const ShownImage shown(image);
  const Sprite* sprite = image.sprite.get();
  const bool radial = shown.IsRadial();
  const SDL_FRect part = FilledPart(image);
  if ((!sprite || !sprite->art) && !radial) {
    if (isAhead_) return;
    space.box = PartOfBox(space.box, part);
    return AddPlain(clip, space, FilterOf(image).On(color));
  }
  if (image.keepAspect && sprite && sprite->size.x > 0 && sprite->size.y > 0) {
    const float by = std::min(float(space.box.w) / sprite->size.x, float(space.box.h) / sprite->size.y);
    const int width = int(std::lround(sprite->size.x * by)), height = int(std::lround(sprite->size.y * by));
    space.box = {space.box.x + (space.box.w - width) / 2, space.box.y + (space.box.h - height) / 2, width, height};
  }
  const int steps = radial ? int(std::lround(std::clamp(image.fillAmount, 0.f, 1.f) * 90)) : 0;
  const Filter filter = FilterOf(image);
  const std::uint64_t variant = (std::uint64_t(image.type) | std::uint64_t(steps + 1) << 8 |
                                 std::uint64_t(image.fillOrigin) << 24 | std::uint64_t(image.fillMethod) << 32 |
                                 std::uint64_t(image.clockwise) << 40 | std::uint64_t(shown.fillsSliced) << 41) ^
                                filter.Key();
  const std::uint64_t source = sprite && sprite->art ? sprite->art->Number() : 1;
  const auto [width, height] = PixelsFor(space.box);
  const auto make = [=, width = width, height = height, scale = space.scale] {
    DrawnPicture made{DrawSprite(shown, width, height, scale)};
    if (radial) CutRadial(made.picture, shown, float(steps) / 90);
    filter.On(made.picture);
    return made;
  };
  const SkinWish wish{source, width, height, variant, color, false, &image};
  if (isAhead_ || !IsInSight(space, clip)) return skins_.Prepare(wish, make);
  AddSkin(clip, space, skins_.Get(wish, make), part);
}

// Logs each text that had to shrink too far to be readable on a phone.
static void LogSmallText(const Text& text, int size) {
  constexpr int kReadable = 20;
  if (size >= std::min(kReadable, text.maxSize)) return;
  static std::set<std::string> logged;
  const std::string name = text.node->Parent()->name + "/" + text.node->name;
  if (logged.insert(name).second)
    LogWarning(name + " has no room for \"" + text.GetText() + "\", which is shown at " + std::to_string(size) +
               " in place of " + std::to_string(text.maxSize));
}

void Painter::AddText(const Sight& sight, const Text& text, const TextLook& look, Space space, Color color) {
  if (text.GetText().empty() || color.a <= 0.002f) return;
  TextStyle style = text.style;
  style.size = text.ShownSize();
  if (text.bestFit && !isAhead_) LogSmallText(text, style.size);
  const Vec2 room = text.node->Size();
  auto lines = LinesOf(room, text.GetText(), style);
  // If no line fits into the element, the text is drawn beyond the element's edges.
  if (lines->lines == 0) {
    style.overflow = true;
    lines = LinesOf(room, text.GetText(), style);
  }
  // The scale is rounded, so that fewer different pictures are needed. Very large letters are drawn smaller, and then
  // stretched.
  constexpr float kLargest = 400;
  const float scale = std::min(std::round(space.scale * 64) / 64, kLargest / float(std::max(1, style.size)));
  if (scale <= 0) return;
  const Filter filter = FilterOf(text);
  const std::uint64_t source = Hash() << KeyOf(room, text.GetText(), style) << KeyOf(look) << filter.Key();
  const int width = int(std::lround(room.x * scale)), height = int(std::lround(room.y * scale));
  const auto make = [=] {
    TextPicture drawn = DrawText(*lines, look, scale);
    filter.On(drawn.picture);
    return DrawnPicture{std::move(drawn.picture), drawn.cornerX, drawn.cornerY, scale};
  };
  const SkinWish wish{source, width, int(scale * 64) << 12 | (height & 4095), 0, filter.On(color), true};
  if (isAhead_) return skins_.Prepare(wish, make);
  const SkinShown shown = skins_.Get(wish, make);
  if (!shown.skin || shown.skin->width == 0) return;
  const Skin& skin = *shown.skin;
  // While a text grows or shrinks, its picture may have been drawn for a slightly different scale. `by` corrects this.
  const float by = std::abs(space.scale / skin.scale - 1) < 0.01f ? 1 : space.scale / skin.scale;
  const auto sized = [by](int length) { return int(std::lround(float(length) * by)); };
  const SDL_Rect box = space.box;
  // In a stretched element, the letters keep their proportions and are centred.
  const int right = int((float(box.w) - room.x * space.scale) / 2);
  const int down = int((float(box.h) - room.y * space.scale) / 2);
  const SDL_Rect letters{sized(skin.x) + right, sized(skin.y) + down, sized(skin.width), sized(skin.height)};
  if (space.angle == 0) {
    space.box = {box.x + letters.x, box.y + letters.y, letters.w, letters.h};
  } else {  // the text turns around the middle of its element, not around the middle of its letters
    const float dx = float(letters.x) + float(letters.w - box.w) / 2,
                dy = float(letters.y) + float(letters.h - box.h) / 2;
    const float turn = space.angle / kDegrees, c = std::cos(turn), s = std::sin(turn);
    space.box = {box.x + box.w / 2 + int(c * dx - s * dy) - letters.w / 2,
                 box.y + box.h / 2 + int(s * dx + c * dy) - letters.h / 2, letters.w, letters.h};
  }
  AddSkin(ToPicture(sight.clip), space, shown);
}

void Painter::AddSparks(const Sight& sight) {
  static std::vector<ParticleSystem::Spark> sparks;
  static const std::shared_ptr<const SpriteArt> glow = GlowArt();
  sparks.clear();
  const auto& system = static_cast<const ParticleSystem&>(*sight.what);
  system.Sparks(sparks);
  const std::shared_ptr<const SpriteArt> art = system.sprite && system.sprite->art ? system.sprite->art : glow;
  const SDL_Rect clip = ToPicture(sight.clip);
  for (const auto& spark : sparks) {
    const Rect local{spark.at.x - spark.size.x / 2, spark.at.y - spark.size.y / 2, spark.size.x, spark.size.y};
    Space space = SpaceOf(sight, local);
    for (int* const side : {&space.box.w, &space.box.h}) *side = std::max(4, (*side + 2) / 4 * 4);
    Color color = spark.color;
    color.a = std::round(color.a * sight.alpha * 8) / 8;
    if (color.a <= 0) continue;
    // All particles of one height share a square picture, which is squeezed to the particle's width.
    const int size = space.box.h;
    AddSkin(clip, space, skins_.Get({art->Number(), size, size, 0, color}, [size, scale = space.scale, art] {
      return DrawnPicture{art->Draw(size, size, scale)};
    }));
  }
}

// Draws the magnifier's content: adds enlarged copies of the items under the magnifier to the drawn items.
void Painter::Magnify(const Sight& sight) {
  const float times = static_cast<const Magnifier&>(*sight.what).times;
  const SDL_Rect clip = ToPicture(sight.clip), glass = SpaceOf(sight, sight.what->node->LocalRect()).box;
  SDL_Rect seen;
  if (times <= 1 || !SDL_IntersectRect(&glass, &clip, &seen)) return;
  const Vec2 middle{float(glass.x) + float(glass.w) / 2, float(glass.y) + float(glass.h) / 2};
  const auto larger = [&](const SDL_Rect& box) {
    const auto place = [times](int at, float around) {
      return int(std::lround(around + (float(at) - around) * times));
    };
    const int left = place(box.x, middle.x), top = place(box.y, middle.y);
    return SDL_Rect{left, top, place(box.x + box.w, middle.x) - left, place(box.y + box.h, middle.y) - top};
  };
  for (std::size_t i = 0, below = items_.size(); i < below; ++i) {
    Item item = items_[i];
    const SDL_Rect itsClip = larger(item.clip);
    item.to = larger(item.to);
    if (SDL_IntersectRect(&itsClip, &seen, &item.clip)) Put(item);
  }
}

void Painter::AddPlain(const SDL_Rect& clip, const Space& space, Color color) {
  if (space.angle != 0) {  // uses a white picture with a tint, because a plain rectangle can't be turned
    const auto [width, height] = PixelsFor(space.box);
    return AddSkin(clip, space, skins_.Get({2, width, height, 0, color}, [width = width, height = height] {
      Bitmap white(width, height);
      std::ranges::fill(white.pixels, 0xffffffff);
      return DrawnPicture{std::move(white)};
    }));
  }
  const Pixel pixel = PlainPixel(color);
  Put({nullptr, nullptr, 0, {}, space.box, clip, 0, 0, pixel, pixel >> 24 == 255});
}

void Painter::AddSkin(const SDL_Rect& clip, const Space& space, const SkinShown& shown, SDL_FRect part) {
  if (!shown.skin || shown.skin->width == 0) return;
  const Skin& skin = *shown.skin;
  const Pixel tint = PlainPixel(shown.tint);
  // Pictures that turn or grow aren't smoothed. Smoothing takes long, and nobody sees the difference in motion.
  constexpr int kLarge = 40'000;
  const bool isGrowing = skin.width != space.box.w && AreaOf(space.box) > kLarge;
  const bool isTurning =
      space.angle != 0 && !skins_.Rests(Hash() << skin.number << space.angle << std::uint64_t(space.box.x));
  const bool isRough = !renderer_ && (isGrowing || isTurning);
  const bool isOpaque = skin.opaque && tint >> 24 == 255 && space.angle == 0;
  Item item{skin.texture.get(),
            skin.drawn ? &skin.drawn->picture : nullptr,
            skin.number,
            {0, 0, skin.width, skin.height},
            space.box,
            clip,
            space.angle,
            space.flip,
            tint,
            isOpaque,
            isRough};
  if (part.x != 0 || part.y != 0 || part.w != 1 || part.h != 1) {
    item.from = PartOfBox(item.from, part);
    item.to = PartOfBox(item.to, part);
  }
  Put(item);
}

void Painter::Put(Item item) {
  const SDL_Rect all{0, 0, width_, height_}, around = Around(item);
  SDL_Rect clip;
  if (item.to.w <= 0 || item.to.h <= 0 || !SDL_IntersectRect(&item.clip, &all, &clip)) return;
  if (!SDL_HasIntersection(&around, &clip)) return;
  // If the clip cuts nothing off, replaces it by the whole screen. Otherwise, each new clip would make the item count
  // as changed.
  item.clip = Within(around, clip) ? all : clip;
  items_.push_back(item);
}

SDL_Rect Painter::Around(const Item& item) { return Around(item.to, item.angle); }
SDL_Rect Painter::Around(const SDL_Rect& box, double angle) {
  if (angle == 0) return box;
  const int beyond = int(std::hypot(float(box.w), float(box.h)) / 2) + 2;
  const int x = box.x + box.w / 2, y = box.y + box.h / 2;
  return {x - beyond, y - beyond, 2 * beyond, 2 * beyond};
}

// False for an element outside of the screen, or in the hidden part of a list.
bool Painter::IsInSight(const Space& space, const SDL_Rect& clip) const {
  const SDL_Rect all{0, 0, width_, height_}, around = Around(space.box, space.angle);
  SDL_Rect seen;
  return SDL_IntersectRect(&clip, &all, &seen) && SDL_HasIntersection(&around, &seen);
}

// --- Drawing less ---

void Painter::DropCovered() {
  const std::int64_t large = std::int64_t(width_) * height_ / 12;
  // reuses the memory of this vector, whose old content isn't needed any more
  std::vector<SDL_Rect>& covers = all_.changed;
  covers.clear();
  std::size_t kept = items_.size();
  for (std::size_t i = items_.size(); i-- > 0;) {
    const Item& item = items_[i];
    SDL_Rect seen, around = Around(item);
    SDL_IntersectRect(&around, &item.clip, &seen);
    if (std::ranges::any_of(covers, [&](const SDL_Rect& cover) { return Within(seen, cover); })) continue;
    if (item.opaque && AreaOf(seen) >= large) covers.push_back(seen);
    items_[--kept] = item;
  }
  items_.erase(items_.begin(), items_.begin() + std::ptrdiff_t(kept));
}

void Painter::AddChange(std::vector<SDL_Rect>& changed, SDL_Rect box) const {
  const SDL_Rect all{0, 0, width_, height_};
  if (!SDL_IntersectRect(&box, &all, &box)) return;
  constexpr std::size_t kMost = 12;
  for (std::size_t i = 0; i < changed.size();) {
    SDL_Rect both;
    SDL_UnionRect(&changed[i], &box, &both);
    if (changed.size() < kMost && AreaOf(both) > (AreaOf(changed[i]) + AreaOf(box)) * 5 / 4) {
      ++i;
      continue;
    }
    box = both;  // the larger box may overlap further areas, so the search starts again
    changed.erase(changed.begin() + std::ptrdiff_t(i));
    i = 0;
  }
  changed.push_back(box);
}

// Finds the areas that have changed since the last frame.
void Painter::FindChanges(Layer& layer) {
  const auto keyOf = [](const Item& item) {
    return std::uint64_t(Hash() << std::string_view(reinterpret_cast<const char*>(&item), sizeof item));
  };
  const auto seen = [](const Item& item) {
    SDL_Rect around = Around(item), box;
    SDL_IntersectRect(&around, &item.clip, &box);
    return box;
  };
  before_.clear();
  for (std::uint32_t i = 0; i < layer.shown.size(); ++i) before_.emplace_back(keyOf(layer.shown[i]), i);
  std::ranges::sort(before_);
  constexpr std::uint32_t kTaken = ~0u;
  std::uint32_t last = 0;
  for (const Item& item : layer.items) {
    const std::uint64_t key = keyOf(item);
    auto at = std::ranges::lower_bound(before_, std::pair{key, 0u});
    while (at != before_.end() && at->first == key && at->second == kTaken) ++at;
    if (at == before_.end() || at->first != key) {
      AddChange(layer.changed, seen(item));
      continue;
    }
    if (at->second < last) AddChange(layer.changed, seen(item));
    last = std::max(last, at->second);
    at->second = kTaken;
  }
  for (auto [key, index] : before_)
    if (index != kTaken) AddChange(layer.changed, seen(layer.shown[index]));
}

void Painter::DrawItem(const Item& item) const {
  const std::uint8_t a = item.tint >> 24, r = item.tint >> 16 & 255, g = item.tint >> 8 & 255, b = item.tint & 255;
  if (!item.texture) {
    SDL_SetRenderDrawBlendMode(renderer_, a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(renderer_, r, g, b, a);
    SDL_RenderFillRect(renderer_, &item.to);
    return;
  }
  SDL_SetTextureColorMod(item.texture, r, g, b);
  SDL_SetTextureAlphaMod(item.texture, a);
  SDL_SetTextureBlendMode(item.texture, item.opaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(item.texture, item.rough ? SDL_ScaleModeNearest : SDL_ScaleModeLinear);
  if (item.angle == 0 && item.flip == SDL_FLIP_NONE)
    SDL_RenderCopy(renderer_, item.texture, &item.from, &item.to);
  else
    SDL_RenderCopyEx(renderer_, item.texture, &item.from, &item.to, item.angle, nullptr, SDL_RendererFlip(item.flip));
}
