#pragma once
// The cached pictures of elements ("skins"). Each is drawn at the size that the element has on the screen.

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
  std::unique_ptr<SDL_Texture, FreeTexture> texture;  // the picture, if there is a graphics card
  Studio::Ready drawn;                                // the picture, if there is no graphics card
  std::uint64_t number = 0;
  int width = 0, height = 0;
  int x = 0, y = 0;  // position of the picture's upper left corner, relative to that of the element
  float scale = 1;   // pixels per unit of the interface, when the picture was drawn
  bool opaque = false;
};

// A request for a skin, the picture of an element.
struct SkinWish {
  std::uint64_t source;  // ID of what the skin shows; the same for all its sizes and colours
  int width, height;     // the element's size, in pixels
  std::uint64_t variant = 0;
  Color tint;  // colour by which the picture is multiplied, with the element's opacity
  bool isText = false;
  // Until the skin is ready, an earlier picture of this element is shown. If null, the picture may be from any element
  // with the same `source`.
  const void* element = nullptr;
};
struct SkinShown {
  const Skin* skin = nullptr;
  Color tint;  // colour that the skin is multiplied with
};

class Skins {
 public:
  explicit Skins(SDL_Renderer* renderer);  // `renderer` is null if there is no graphics card
  // Returns the skin, or none if it isn't drawn yet. `make` draws the picture, perhaps later and on another thread.
  template <class Make>
  SkinShown Get(const SkinWish& wish, const Make& make) {
    return Get(wish, &make, [](const void* call) { return Drawing(*static_cast<const Make*>(call)); });
  }
  template <class Make>
  void Prepare(const SkinWish& wish, const Make& make) {
    const std::uint64_t key = KeyOf(wish);
    // a text that changes in each frame, such as a running counter, isn't worth preparing
    if (wish.isText && !Rests(key)) return;
    if (!KnownFor(wish).Find(key) && prepared_.insert(key).second) Studio::The().DrawLater({key, make});
  }
  void NextFrame();
  bool DrawMissing();                            // draws the skins that Get couldn't return; false if there were none
  bool Rests(std::uint64_t key);                 // true if `key` was requested in each of the last 4 frames
  void SetExact(bool exact) { exact_ = exact; }  // true: Get never returns a picture that was drawn for another size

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
  // Texts have their own cache. A running counter needs a new picture in each frame, which would push other pictures
  // out of the cache.
  Cache<Skin> skins_, texts_;
  std::vector<Studio::Order> missing_;
  std::unordered_set<std::uint64_t> prepared_;  // keys of the pictures that were prepared in the last seconds
  int frames_ = 0;
  // for each SkinWish::source: key of the picture that was last drawn
  std::unordered_map<std::uint64_t, std::uint64_t> latest_;
  // For each key: number of consecutive frames in which it was requested. Only `asked_` includes the current frame.
  std::unordered_map<std::uint64_t, int> asked_, askedBefore_;
};
