#include "engine/draw/skins.h"

namespace {

// Sizes of the caches for pictures and for texts, in pixels.
constexpr std::size_t kMaxPixels = 16'000'000, kMaxTextPixels = 3'000'000;

// Converts premultiplied colours into plain ones, which textures need.
Bitmap Plain(Bitmap picture) {
  for (Pixel& pixel : picture.pixels) {
    const Pixel alpha = pixel >> 24;
    if (alpha == 255 || alpha == 0) continue;
    const auto part = [&](int shift) {
      return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    };
    pixel = alpha << 24 | part(16) | part(8) | part(0);
  }
  return picture;
}

}  // namespace

Skins::Skins(SDL_Renderer* renderer) : renderer_(renderer), skins_(kMaxPixels), texts_(kMaxTextPixels) {}

const Skin* Skins::Add(const SkinWish& wish, Studio::Ready drawn) {
  static std::uint64_t count = 0;
  const Bitmap& picture = drawn->picture;
  Skin skin;
  skin.number = ++count;
  skin.x = drawn->x, skin.y = drawn->y, skin.scale = drawn->scale;
  skin.width = picture.width, skin.height = picture.height;
  skin.opaque = drawn->opaque;
  const std::size_t weight = picture.pixels.size() + 100;
  if (!renderer_) {
    skin.drawn = std::move(drawn);
  } else if (!picture.Empty()) {
    skin.texture.reset(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, picture.width,
                                         picture.height));
    if (skin.texture) {
      SDL_UpdateTexture(skin.texture.get(), nullptr, Plain(picture).pixels.data(), picture.width * 4);
      SDL_SetTextureBlendMode(skin.texture.get(), skin.opaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
      SDL_SetTextureScaleMode(skin.texture.get(), SDL_ScaleModeLinear);
    }
  }
  return &KnownFor(wish).Add(KeyOf(wish), std::move(skin), weight);
}

// True if the same picture was requested in 4 frames in a row.
bool Skins::Rests(std::uint64_t key) {
  constexpr int kFrames = 4;
  const auto before = askedBefore_.find(key);
  const int frames = before == askedBefore_.end() ? 1 : before->second + 1;
  asked_[key] = frames;
  return exact_ || frames >= kFrames;
}

void Skins::NextFrame() {
  std::swap(asked_, askedBefore_);
  asked_.clear();
  skins_.Trim(), texts_.Trim();
  if (latest_.size() > 20'000) latest_.clear();
  // number of frames after which a picture may be prepared again, since the cache may have dropped it by then
  constexpr int kClearInterval = 600;
  if (++frames_ % kClearInterval == 0) prepared_.clear();
}

Studio::Ready Skins::Draw(const SkinWish& wish, const void* make, Copy copy) {
  const std::uint64_t key = KeyOf(wish);
  if (std::ranges::find(missing_, key, &Studio::Order::key) != missing_.end()) return {};
  Studio::Ready drawn = Studio::The().Find(key);
  if (!drawn) missing_.push_back({key, copy(make)});
  return drawn;
}

bool Skins::DrawMissing() {
  if (missing_.empty()) return false;
  Studio::The().DrawNow(std::exchange(missing_, {}));
  return true;
}

std::uint64_t Skins::KeyOf(const SkinWish& wish) {
  return Hash() << wish.source << std::uint64_t(wish.width) << std::uint64_t(wish.height) << wish.variant;
}

// True if the earlier picture is so small that it would be seen as coarse squares, as when an element grows from a
// point.
static bool IsCoarse(const Skin& earlier, const SkinWish& wish) {
  constexpr int kMaxGrowth = 2;
  // The height of a text's wish also has the text's scale, in 64ths (Painter).
  if (wish.isText) return float(wish.height >> 12) / 64 > kMaxGrowth * earlier.scale;
  return wish.width > kMaxGrowth * earlier.width || wish.height > kMaxGrowth * earlier.height;
}

// Returns the requested picture. Until that picture is ready, returns an earlier one of the element.
SkinShown Skins::Get(const SkinWish& wish, const void* make, Copy copy) {
  const std::uint64_t key = KeyOf(wish);
  Cache<Skin>& known = KnownFor(wish);
  if (const Skin* const skin = known.Find(key)) return {skin, wish.tint};
  auto& latest =
      latest_[Hash() << wish.source << wish.variant << std::uint64_t(reinterpret_cast<std::uintptr_t>(wish.element))];
  const Skin* const rough = latest ? known.Find(latest) : nullptr;
  if (rough && !IsCoarse(*rough, wish) && !exact_ && !(Rests(key) && Studio::The().DrawSoon({key, copy(make)})))
    return {rough, wish.tint};
  Studio::Ready drawn = Draw(wish, make, copy);
  if (!drawn) return {};
  latest = key;
  return {Add(wish, std::move(drawn)), wish.tint};
}
