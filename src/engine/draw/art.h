#pragma once
// Where the pixels of sprites come from: a file, or a rule that draws them at any size.

#include "engine/assets.h"
#include "engine/draw/bitmap.h"
#include "engine/resources.h"

struct SpriteArt {
  const std::uint64_t number;  // unique, and never used again
  SpriteArt();
  virtual std::uint64_t Number() const { return number; }  // changes together with the picture
  virtual ~SpriteArt() = default;
  // `scale`: pixels in one unit of the interface, for lines and borders.
  virtual Bitmap Draw(int width, int height, float scale) const = 0;
};

std::shared_ptr<const SpriteArt> ArtOfPicture(Bitmap picture);
// A picture that `draw` draws anew for each size, so that its borders keep their width.
std::shared_ptr<const SpriteArt> ArtByRule(std::function<void(Bitmap& into, float scale)> draw);
// Like ArtByRule, but drawn again when the colours of the interface change.
std::shared_ptr<const SpriteArt> ArtOfHouse(std::function<void(Bitmap& into, float scale)> draw);

AssetRef<Sprite> MakeSprite(std::string name, Vec2 size, std::shared_ptr<const SpriteArt> art);

// The stand-in for a missing picture, drawn by its name, in the interface's colours.
AssetRef<Sprite> StandInSprite(std::string_view name);
bool TellsPicture(std::string_view name);  // true: StandInSprite draws what the name means; false: a tile with letters

// Adds a function that draws pictures by name, before the built-in rules. It returns null for names that it doesn't
// know.
using PictureRule = std::function<AssetRef<Sprite>(std::string_view name)>;
void AddPictures(PictureRule rule);
