#pragma once
// Where the pixels of sprites come from: a file, or a rule that draws them at any size.

#include "engine/assets.h"
#include "engine/draw/bitmap.h"
#include "engine/resources.h"

struct SpriteArt {
  const std::uint64_t number;  // no two are alike, also over time
  SpriteArt();
  virtual std::uint64_t Number() const { return number; }  // of what it shows now
  virtual ~SpriteArt() = default;
  // `scale`: pixels in one unit of the interface, for lines and borders.
  virtual Bitmap Draw(int width, int height, float scale) const = 0;
};

std::shared_ptr<const SpriteArt> ArtOfPicture(Bitmap picture);
// A border keeps its size; a radius above half the height makes round ends.
std::shared_ptr<const SpriteArt> ArtByRule(std::function<void(Bitmap& into, float scale)> draw);
// One that changes with the house's colours.
std::shared_ptr<const SpriteArt> ArtOfHouse(std::function<void(Bitmap& into, float scale)> draw);

AssetRef<Sprite> MakeSprite(std::string name, Vec2 size, std::shared_ptr<const SpriteArt> art);

// The stand-in for a picture that was not supplied: what its name says, in the house's colours.
AssetRef<Sprite> StandInSprite(std::string_view name);
bool TellsPicture(std::string_view name);  // else it would be a tile with letters

// Pictures that others draw, by their names. They are asked first; none is an answer, too.
using PictureRule = std::function<AssetRef<Sprite>(std::string_view name)>;
void AddPictures(PictureRule rule);
