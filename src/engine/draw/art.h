#pragma once
// The pixels of sprites come from a file, or from a function that draws them at any size.

#include "engine/assets.h"
#include "engine/draw/bitmap.h"
#include "engine/resources.h"

struct SpriteArt {
  const std::uint64_t number;  // unique ID of this art; no later art gets the same one
  SpriteArt();
  virtual std::uint64_t Number() const { return number; }  // becomes a different number whenever the picture changes
  virtual ~SpriteArt() = default;
  // `scale`: pixels per unit of the interface, from which the width of lines and borders follows.
  virtual Bitmap Draw(int width, int height, float scale) const = 0;
};

std::shared_ptr<const SpriteArt> ArtOfPicture(Bitmap picture);
// A picture that `draw` draws separately for each size, so that borders keep their width.
std::shared_ptr<const SpriteArt> ArtByRule(std::function<void(Bitmap& into, float scale)> draw);
// Like ArtByRule, but drawn again when the colours of the interface change.
std::shared_ptr<const SpriteArt> ArtOfHouse(std::function<void(Bitmap& into, float scale)> draw);

AssetRef<Sprite> MakeSprite(std::string name, Vec2 size, std::shared_ptr<const SpriteArt> art);

// The stand-in for a missing picture, drawn by its name, in the interface's colours.
AssetRef<Sprite> StandInSprite(std::string_view name);
bool TellsPicture(std::string_view name);  // true if StandInSprite has a drawing for this name, and not only letters

// Adds a function that draws pictures by name. It is called before the built-in rules, and returns null for unknown
// names.
using PictureRule = std::function<AssetRef<Sprite>(std::string_view name)>;
void AddPictures(PictureRule rule);
