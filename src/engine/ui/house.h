#pragma once
// Default pictures of panels, buttons and other elements, drawn by code. They are used where no artist's picture
// exists.

#include "engine/assets.h"
#include "engine/draw/palette.h"

namespace house {

// the colour for a button's name: red for "close", green for "collect"
const palette::Tone& ToneFor(std::string_view buttonName);
AssetRef<Sprite> Button(const palette::Tone& tone);
// a button with a symbol, such as an arrow; null if no symbol fits the name
AssetRef<Sprite> IconButton(std::string_view name);
AssetRef<Sprite> Panel();
AssetRef<Sprite> Plate();
AssetRef<Sprite> Well();
AssetRef<Sprite> Bar(const palette::Tone& tone);
AssetRef<Sprite> Knob(const palette::Tone& tone);
AssetRef<Sprite> Check();
AssetRef<Sprite> Ribbon();
AssetRef<Sprite> Backdrop();

}  // namespace house
