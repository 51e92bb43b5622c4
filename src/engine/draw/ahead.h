#pragma once

#include "engine/assets.h"

class Image;

// Other threads draw the pictures below it, as they are when it stands at its full size, so that they are there when it
// is shown.
void DrawAhead(const Node& root);
void DrawAhead(Image& image, const AssetRef<Sprite>& next);  // which it will show
