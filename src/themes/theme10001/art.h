#pragma once
// The pictures of this machine: its symbols, its figures, its places.

#include "engine/draw/named_pictures.h"

std::span<const NamedPicture> PiggySymbols();  // and the figures
std::span<const NamedPicture> PiggyPlaces();   // whole screens, and what stands on the map

inline constexpr palette::Tone kPigSkin{Rgb(0xffd0e0), Rgb(0xff8fb8), Rgb(0x9c2f62)};
void DrawPigHead(Pen pen, const palette::Tone& skin);  // fills 100 x 100
void DrawPigHat(Pen pen);                              // on such a head
