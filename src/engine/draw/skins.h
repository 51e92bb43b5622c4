#pragma once
// Pictures of elements, each made at the size at which it is drawn.

#include <SDL.h>

#include <unordered_set>

#include "engine/draw/art.h"
#include "engine/draw/cache.h"
#include "engine/draw/studio.h"
#include "engine/draw/type.h"

struct FreeTexture {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};

struct Skin {
  std::unique_ptr<SDL_Texture, FreeTexture> texture;  // where there is a graphics card
  Studio::Ready drawn;                                // where there is none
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
  bool isText = false;
  const void* element = nullptr;  // only its own former picture may stand in for it
};
struct SkinShown {
  const Skin* skin = nullptr;
  Color tint;  // what is left to be done while drawing
};

class Skins {
 public:
  explicit Skins(SDL_Renderer* renderer);  // none: without a graphics card
  // `make` draws it, on any thread and maybe later. One that has yet to be drawn is not shown: see DrawMissing.
  template <class Make>
  SkinShown Get(const SkinWish& wish, const Make& make) {
    return Get(wish, &make, [](const void* call) { return Drawing(*static_cast<const Make*>(call)); });
  }
  template <class Make>
  void Prepare(const SkinWish& wish, const Make& make) {
    const std::uint64_t key = KeyOf(wish);
    if (wish.isText && !Rests(key)) return;  // it counts
    if (!KnownFor(wish).Find(key) && prepared_.insert(key).second) Studio::The().DrawLater({key, make});
  }
  void NextFrame();
  bool DrawMissing();                            // all that Get lacked; false when there was nothing
  bool Rests(std::uint64_t key);                 // it was asked for in each of the last frames
  void SetExact(bool exact) { exact_ = exact; }  // no rough pictures while something changes its size

 private:
  using Drawing = std::function<DrawnPicture()>;
  using Copy = Drawing (*)(const void* make);
  static std::uint64_t KeyOf(const SkinWish& wish);
  SkinShown Get(const SkinWish& wish, const void* make, Copy copy);
  Studio::Ready Draw(const SkinWish& wish, const void* make, Copy copy);
  const Skin* Add(const SkinWish& wish, Studio::Ready drawn);
  Cache<Skin>& KnownFor(const SkinWish& wish) { return wish.isText ? texts_ : skins_; }

  SDL_Renderer* renderer_;
  bool exact_ = false;
  Cache<Skin> skins_, texts_;  // a number that counts is a new text in each frame: it must not push out large pictures
  std::vector<Studio::Order> missing_;
  std::unordered_set<std::uint64_t> prepared_;  // of late
  int frames_ = 0;
  std::unordered_map<std::uint64_t, std::uint64_t> latest_;     // the last one made of each source
  std::unordered_map<std::uint64_t, int> asked_, askedBefore_;  // for how many frames, in this one and the last
};
