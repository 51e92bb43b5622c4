#pragma once
// The pictures of the piggy machine: its symbols, its figures, its places, and what guides a new player there.

#include "engine/draw/pen.h"

struct NamedPicture {
  std::string_view name;
  Vec2 size;
  void (*draw)(Bitmap& into, float scale);
};
std::span<const NamedPicture> PiggySymbols();  // and the figures
std::span<const NamedPicture> PiggyPlaces();   // whole screens, and what stands on the map
std::span<const NamedPicture> GuideSigns();    // speech bubbles and a hand

inline constexpr palette::Tone kPigSkin{Rgb(0xffd0e0), Rgb(0xff8fb8), Rgb(0x9c2f62)};
void DrawPigHead(Pen pen, const palette::Tone& skin);  // fills 100 x 100
void DrawPigHat(Pen pen);                              // on such a head
