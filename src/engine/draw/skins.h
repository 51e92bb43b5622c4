#pragma once
// Textures, each made at the size at which it is drawn.

#include <SDL.h>

#include "engine/draw/art.h"
#include "engine/draw/cache.h"
#include "engine/draw/type.h"

struct FreeTexture {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};

struct Skin {
  std::unique_ptr<SDL_Texture, FreeTexture> texture;
  std::uint64_t number = 0;
  int width = 0, height = 0;
  int x = 0, y = 0;  // of its upper left corner, seen from the element's
  float scale = 1;   // pixels in a unit when it was made
  bool opaque = false;
};

// How a skin is asked for: what it shows, and in which colour. `make` is called when it has to be drawn.
struct SkinWish {
  std::uint64_t source;  // the same for all sizes and colours
  int width, height;     // of the element, in pixels
  std::uint64_t variant = 0;
  Color tint;  // with the opacity
};
struct SkinShown {
  const Skin* skin = nullptr;
  Color tint;  // what is left to be done while drawing
};

class Skins {
 public:
  explicit Skins(SDL_Renderer* renderer, bool software);
  struct Made {
    Bitmap picture;
    int x = 0, y = 0;
    float scale = 1;
  };
  template <class Make>
  SkinShown Get(const SkinWish& wish, const Make& make) {
    return Get(wish, &make, [](const void* call) { return (*static_cast<const Make*>(call))(); });
  }
  void NextFrame();
  bool Rests(std::uint64_t key);  // it was asked for in each of the last frames
  void SetExact(bool exact) { exact_ = exact; }  // no rough pictures while something changes its size

 private:
  using Call = Made (*)(const void* make);
  SkinShown Get(const SkinWish& wish, const void* make, Call call);
  const Skin* Add(std::uint64_t key, Made made);

  SDL_Renderer* renderer_;
  const bool software_;
  bool exact_ = false;
  Cache<Skin> skins_;
  std::unordered_map<std::uint64_t, std::uint64_t> latest_;     // the last one made of each source
  std::unordered_map<std::uint64_t, int> asked_, askedBefore_;  // for how many frames, in this one and the last
};
