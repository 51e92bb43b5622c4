#pragma once
// Default sprites of panels, buttons and other elements, used until art is supplied.

#include "engine/assets.h"
#include "engine/draw/palette.h"

namespace house {

const palette::Tone& ToneFor(std::string_view buttonName);  // e.g. red for "close", green for "collect"
AssetRef<Sprite> Button(const palette::Tone& tone);
AssetRef<Sprite> IconButton(std::string_view name);  // null if the name has no sign
AssetRef<Sprite> Panel();
AssetRef<Sprite> Plate();
AssetRef<Sprite> Well();
AssetRef<Sprite> Bar(const palette::Tone& tone);
AssetRef<Sprite> Knob(const palette::Tone& tone);
AssetRef<Sprite> Check();
AssetRef<Sprite> Ribbon();
AssetRef<Sprite> Backdrop();

}  // namespace house
