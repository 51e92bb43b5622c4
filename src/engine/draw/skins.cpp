#include "engine/draw/skins.h"

namespace {

constexpr std::size_t kMostPixels = 24'000'000;  // in one generation

Bitmap Tinted(Bitmap picture, Color tint) {
  const auto part = [](Pixel pixel, int shift, float by) {
    return Pixel(float(pixel >> shift & 255) * std::clamp(by, 0.f, 1.f) + 0.5f) << shift;
  };
  for (Pixel& pixel : picture.pixels)
    pixel = part(pixel, 24, tint.a) | part(pixel, 16, tint.r) | part(pixel, 8, tint.g) | part(pixel, 0, tint.b);
  return picture;
}

}  // namespace

Skins::Skins(SDL_Renderer* renderer, bool software) : renderer_(renderer), software_(software), skins_(kMostPixels) {}

const Skin* Skins::Add(std::uint64_t key, const DrawnPicture& drawn, Color tint) {
  static std::uint64_t count = 0;
  Skin skin;
  skin.number = ++count;
  skin.x = drawn.x, skin.y = drawn.y, skin.scale = drawn.scale;
  if (!drawn.picture.Empty()) {
    const Bitmap tinted = tint == Color{} ? Bitmap() : Tinted(drawn.picture, tint);
    const Bitmap& picture = tinted.Empty() ? drawn.picture : tinted;
    skin.width = picture.width, skin.height = picture.height;
    skin.opaque = drawn.opaque && tint.a >= 1;
    skin.texture.reset(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, picture.width,
                                         picture.height));
    if (skin.texture) {
      SDL_UpdateTexture(skin.texture.get(), nullptr, picture.pixels.data(), picture.width * 4);
      SDL_SetTextureBlendMode(skin.texture.get(), skin.opaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
      SDL_SetTextureScaleMode(skin.texture.get(), SDL_ScaleModeLinear);
    }
  }
  const std::size_t weight = drawn.picture.pixels.size() + 100;
  return &skins_.Add(key, std::move(skin), weight);
}

// Also a swinging size rests for two frames before it turns back.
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
  skins_.Trim();
  if (latest_.size() > 20'000) latest_.clear();
}

Studio::Ready Skins::Draw(std::uint64_t key, const void* make, Copy copy) {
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

// What changes from frame to frame, a size or a colour, is left to the drawing. Once it rests, a texture of its own is
// cheaper: the software renderer is slow with colours and scales.
SkinShown Skins::Get(const SkinWish& wish, const void* make, Copy copy) {
  const std::uint64_t plainKey = KeyOf(wish);
  const Skin* plain = skins_.Find(plainKey);
  const bool tinted = software_ && wish.tint != Color{};
  if (tinted) {
    const Pixel shade = PixelOf(wish.tint);
    const std::uint64_t key = Hash() << plainKey << std::uint64_t(shade) << wish.tint.a;
    if (const Skin* skin = skins_.Find(key)) return {skin, {}};
    if (Rests(key)) {
      const Studio::Ready drawn = Draw(plainKey, make, copy);
      return {drawn ? Add(key, *drawn, wish.tint) : nullptr, {}};
    }
  }
  if (!plain) {
    auto& latest = latest_[Hash() << wish.source << wish.variant];
    const Skin* rough = latest ? skins_.Find(latest) : nullptr;
    if (rough && !Rests(plainKey)) return {rough, wish.tint};
    const Studio::Ready drawn = Draw(plainKey, make, copy);
    if (!drawn) return {};
    plain = Add(plainKey, *drawn);
    latest = plainKey;
  }
  return {plain, wish.tint};
}
