#pragma once
// The house's own sprites: what panels, buttons and the like look like where no art was supplied.

#include "engine/assets.h"
#include "engine/draw/palette.h"

namespace house {

const palette::Tone& ToneFor(std::string_view buttonName);  // red closes, green collects ...
AssetRef<Sprite> Button(const palette::Tone& tone);
AssetRef<Sprite> IconButton(std::string_view name);  // none when the name names no sign
AssetRef<Sprite> Panel();
AssetRef<Sprite> Plate();
AssetRef<Sprite> Well();
AssetRef<Sprite> Bar(const palette::Tone& tone);
AssetRef<Sprite> Knob(const palette::Tone& tone);
AssetRef<Sprite> Check();
AssetRef<Sprite> Ribbon();
AssetRef<Sprite> Backdrop();

}  // namespace house
