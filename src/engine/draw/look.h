#pragma once
// From an element's fields and its material to what is drawn.

#include "engine/draw/art.h"
#include "engine/draw/type.h"

Color ColorOf(const Graphic& graphic);
TextLook LookOf(const Text& text);
std::uint64_t KeyOf(const TextLook& look);

Bitmap DrawSprite(const Image& image, int width, int height, float scale);
void CutRadial(Bitmap& picture, const Image& image,
               float fill);  // of a filled image: leaves only that part of the circle

std::shared_ptr<const SpriteArt> GlowArt();  // a soft dot
