#pragma once

#include "engine/assets.h"

class Image;

// Draws the pictures of a node and of all nodes below it in the background, so that they are ready when the node is
// shown.
void DrawAhead(const Node& root);
void DrawAhead(Image& image, const AssetRef<Sprite>& next);  // draws the sprite that this image will show next
