#include "engine/draw/skins.h"

namespace {

constexpr std::size_t kMostPixels = 24'000'000;  // in one generation

// Pictures are kept with multiplied colours, textures want them plain.
void Plain(Bitmap& picture, bool& opaque) {
  opaque = true;
  for (Pixel& pixel : picture.pixels) {
    const Pixel alpha = pixel >> 24;
    if (alpha == 255) continue;
    opaque = false;
    if (alpha == 0) continue;
    const auto part = [&](int shift) {
      return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
    };
    pixel = alpha << 24 | part(16) | part(8) | part(0);
  }
}

}  // namespace

Skins::Skins(SDL_Renderer* renderer, bool software) : renderer_(renderer), software_(software), skins_(kMostPixels) {}

const Skin* Skins::Add(std::uint64_t key, Made made) {
  static std::uint64_t count = 0;
  Skin skin;
  skin.number = ++count;
  skin.x = made.x, skin.y = made.y, skin.scale = made.scale;
  Bitmap& picture = made.picture;
  if (!picture.Empty()) {
    skin.width = picture.width, skin.height = picture.height;
    Plain(picture, skin.opaque);
    skin.texture.reset(SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, picture.width,
                                         picture.height));
    if (skin.texture) {
      SDL_UpdateTexture(skin.texture.get(), nullptr, picture.pixels.data(), picture.width * 4);
      SDL_SetTextureBlendMode(skin.texture.get(), skin.opaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
      SDL_SetTextureScaleMode(skin.texture.get(), SDL_ScaleModeLinear);
    }
  }
  const std::size_t weight = picture.pixels.size() + 100;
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

// What changes from frame to frame, a size or a colour, is left to the drawing. Once it rests, a texture of its own is
// cheaper: the software renderer is slow with colours and scales.
SkinShown Skins::Get(const SkinWish& wish, const void* make, Call call) {
  const std::uint64_t plainKey = Hash() << wish.source << std::uint64_t(wish.width) << std::uint64_t(wish.height)
                                        << wish.variant;
  const Skin* plain = skins_.Find(plainKey);
  const bool tinted = software_ && wish.tint != Color{};
  if (tinted) {
    const Pixel shade = PixelOf(wish.tint);
    const std::uint64_t key = Hash() << plainKey << std::uint64_t(shade) << wish.tint.a;
    if (const Skin* skin = skins_.Find(key)) return {skin, {}};
    if (Rests(key)) {
      Made made = call(make);
      for (Pixel& pixel : made.picture.pixels) pixel = Multiplied(pixel, wish.tint);
      return {Add(key, std::move(made)), {}};
    }
  }
  if (!plain) {
    auto& latest = latest_[Hash() << wish.source << wish.variant];
    const Skin* rough = latest ? skins_.Find(latest) : nullptr;
    if (rough && !Rests(plainKey)) return {rough, wish.tint};
    plain = Add(plainKey, call(make));
    latest = plainKey;
  }
  return {plain, wish.tint};
}
