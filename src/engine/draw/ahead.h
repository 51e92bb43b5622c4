#pragma once

#include "engine/assets.h"

class Image;

// Draws the pictures of a node and all nodes below it on other threads, at their full size, so that they are ready when
// the node is shown.
void DrawAhead(const Node& root);
void DrawAhead(Image& image, const AssetRef<Sprite>& next);  // the image's next sprite
