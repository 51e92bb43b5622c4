#pragma once
// Draws the scene into a window or into a picture in memory. Covered and invisible elements are skipped.

#include "engine/draw/canvas.h"
#include "engine/draw/look.h"
#include "engine/draw/scan.h"
#include "engine/draw/skins.h"

class Painter {
 public:
  explicit Painter(SDL_Renderer* renderer);  // draws into a window; each frame is drawn as a whole
  explicit Painter(Raster canvas);           // draws into a picture in memory; only changed areas are drawn again
  ~Painter();
  Painter(const Painter&) = delete;

  // Draws a frame. False if nothing has changed since the last one.
  bool Draw(int width, int height);
  bool DrawExact(int width, int height);  // like Draw, but without simplifying elements that move or grow
  void Prepare(const Node& root);         // draws the pictures of a node in advance, see ahead.h
  // call it when the drawn picture was lost: the next Draw draws everything
  void Forget() { all_.shown.clear(), below_.shown.clear(); }
  std::span<const SDL_Rect> Changed() const { return all_.changed; }  // areas that the last Draw changed

 private:
  // One rectangle to be drawn. Items are compared and hashed byte by byte, so there must be no unused bytes between the
  // fields.
  struct Item {
    SDL_Texture* texture;
    const Bitmap* picture;  // drawn if there is no texture; if both are null, the item is a plain rectangle
    std::uint64_t number;
    SDL_Rect from, to, clip;
    float angle;
    std::uint32_t flip;
    Pixel tint;  // colour by which the picture is multiplied, not premultiplied with alpha
    std::uint16_t opaque, rough;
  };
  struct Space {  // an element's position and size in the picture, in pixels
    SDL_Rect box;
    float angle, scale;
    std::uint32_t flip;
  };

  void Collect();
  std::size_t FirstSeen();
  void Add(const Sight& sight);
  void AddImage(const Sight& sight, const Image& image, const Space& space, Color color);
  void AddRawImage(const Sight& sight, const RawImage& raw, const Space& space, Color color);
  void AddHole(const Sight& sight, const Hole& hole, const Space& space, Color color);
  void AddText(const Sight& sight, const Text& text, const TextLook& look, Space space, Color color);
  SDL_Point PixelsFor(const SDL_Rect& box) const;
  void AddSparks(const Sight& sight);
  void Magnify(const Sight& sight);
  void AddPlain(const SDL_Rect& clip, const Space& space, Color color);
  void AddSkin(const SDL_Rect& clip, const Space& space, const SkinShown& shown, SDL_FRect part = {0, 0, 1, 1});
  void Put(Item item);
  Space SpaceOf(const Sight& sight, const Rect& local) const;
  SDL_Rect ToPicture(const Rect& world) const;
  bool IsInSight(const Space& space, const SDL_Rect& clip) const;
  void DropCovered();
  struct Layer {
    std::vector<Item> items, shown;
    std::vector<SDL_Rect> changed;
    bool Same() const;
  };
  void FindChanges(Layer& layer);
  void AddChange(std::vector<SDL_Rect>& changed, SDL_Rect box) const;
  bool DrawBelowShade();
  void DrawChanged(const Layer& layer, Raster into) const;
  static void DrawInBands(const Layer& layer, Raster into);
  static void DrawInto(Raster into, const SDL_Rect& box, const Layer& layer);
  void DrawItem(const Item& item) const;
  static SDL_Rect Around(const Item& item);
  static SDL_Rect Around(const SDL_Rect& box, double angle);

  SDL_Renderer* const renderer_;
  const Raster canvas_;
  Skins skins_;
  bool isAhead_ = false;  // true during Prepare: pictures are drawn for later, and not shown
  int width_ = 0, height_ = 0;
  float pixelsPerUnit_ = 1;
  std::vector<Sight> sights_;
  std::vector<Item> items_;
  Layer all_, below_;
  Bitmap belowShade_;
  std::vector<std::pair<std::uint64_t, std::uint32_t>> before_;
};
