#pragma once
// Cached pictures of elements, each drawn at its size on the screen.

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
  std::unique_ptr<SDL_Texture, FreeTexture> texture;  // with a graphics card
  Studio::Ready drawn;                                // without a graphics card
  std::uint64_t number = 0;
  int width = 0, height = 0;
  int x = 0, y = 0;  // upper left corner, relative to the element's corner
  float scale = 1;   // pixels per unit when it was drawn
  bool opaque = false;
};

// A request for a skin: what it shows, and in which colour.
struct SkinWish {
  std::uint64_t source;  // the same for all sizes and colours
  int width, height;     // of the element, in pixels
  std::uint64_t variant = 0;
  Color tint;  // with opacity
  bool isText = false;
  // if set: until the skin is ready, only an earlier picture of this element may be shown
  const void* element = nullptr;
};
struct SkinShown {
  const Skin* skin = nullptr;
  Color tint;  // colour that the skin is multiplied with
};

class Skins {
 public:
  explicit Skins(SDL_Renderer* renderer);  // null: no graphics card
  // The skin, or none if it still has to be drawn: see DrawMissing. `make` draws it, maybe later and on another thread.
  template <class Make>
  SkinShown Get(const SkinWish& wish, const Make& make) {
    return Get(wish, &make, [](const void* call) { return Drawing(*static_cast<const Make*>(call)); });
  }
  template <class Make>
  void Prepare(const SkinWish& wish, const Make& make) {
    const std::uint64_t key = KeyOf(wish);
    if (wish.isText && !Rests(key)) return;  // the text is a running counter
    if (!KnownFor(wish).Find(key) && prepared_.insert(key).second) Studio::The().DrawLater({key, make});
  }
  void NextFrame();
  bool DrawMissing();                            // draws what Get didn't find; false: nothing missing
  bool Rests(std::uint64_t key);                 // true if requested in each of the last 4 frames
  void SetExact(bool exact) { exact_ = exact; }  // no scaled pictures while an element changes its size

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
  // separate, because a running counter needs a new text in each frame, which would push out pictures
  Cache<Skin> skins_, texts_;
  std::vector<Studio::Order> missing_;
  std::unordered_set<std::uint64_t> prepared_;  // in the last 10 seconds or so
  int frames_ = 0;
  std::unordered_map<std::uint64_t, std::uint64_t> latest_;     // the latest skin of each source
  std::unordered_map<std::uint64_t, int> asked_, askedBefore_;  // frames in a row, as of this frame and of the last one
};
