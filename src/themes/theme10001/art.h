#pragma once
// The machine's pictures: symbols, figures and backgrounds.

#include "engine/draw/named_pictures.h"

std::span<const NamedPicture> PiggySymbols();  // symbols and figures
// Backgrounds of the whole screen, and the map with its chests and buildings.
std::span<const NamedPicture> PiggyPlaces();

inline constexpr palette::Tone kPigSkin{Rgb(0xffd0e0), Rgb(0xff8fb8), Rgb(0x9c2f62)};
void DrawPigHead(Pen pen, const palette::Tone& skin);  // draws into an area of 100 x 100 units
void DrawPigHat(Pen pen);                              // fits a head drawn by DrawPigHead
