#pragma once
// Colours of the interface, for all pictures that are drawn by code.

#include "engine/draw/bitmap.h"

namespace palette {

struct Tone {  // three shades of a colour: for the light on a shape, for its body and for its edge
  Color light, base, dark;
  friend bool operator==(const Tone&, const Tone&) = default;
};
inline const Tone kGreen{Rgb(0x9df05a), Rgb(0x36b53a), Rgb(0x1a7430)};
inline const Tone kBlue{Rgb(0x74d2ff), Rgb(0x2a86ea), Rgb(0x1a4fa8)};
inline const Tone kGold{Rgb(0xfff0a0), Rgb(0xf9b320), Rgb(0xa8590c)};
inline const Tone kRed{Rgb(0xff9a88), Rgb(0xe23b4e), Rgb(0x8e1736)};
inline const Tone kPurple{Rgb(0xd3a2ff), Rgb(0x8c4be8), Rgb(0x4f2299)};
inline const Tone kPink{Rgb(0xffb0dc), Rgb(0xea4fa4), Rgb(0x94246c)};
inline const Tone kTeal{Rgb(0x8ff5e0), Rgb(0x1fb3a6), Rgb(0x0f6a70)};
inline const Tone kGrey{Rgb(0xd6d3e4), Rgb(0x8f8aa8), Rgb(0x575170)};

inline const Color kNight = Rgb(0x160c33), kDusk = Rgb(0x3a1f75);  // backgrounds
inline const Color kInk = Rgb(0x23104a);                           // outline of letters
inline const Color kText = Rgb(0xffffff), kSoftText = Rgb(0xd9c9ff), kTitle = Rgb(0xffe27a);

const Tone& ToneOf(std::uint32_t number);  // the colour for a number; consecutive numbers have different colours

// The colours of panels, bars and ribbons. While a machine is played, its own colours are used.
struct House {
  Color night = kNight, dusk = kDusk;  // colours of the background
  Gradient panel{Rgb(0x5a36a6), Rgb(0x33196b)}, panelEdge{Rgb(0xb58cff), Rgb(0x6a3fc0)};
  // colours of the bars at the top and at the bottom of the screen
  Gradient bar{Rgb(0x4a2490), Rgb(0x1d0b40)}, barEdge{kGold.light, kGold.base};
  Gradient ribbon{Rgb(0xc43a8e), Rgb(0x7a1f74)};
  Gradient meter{Rgb(0x12062b), Rgb(0x2a1450)};
  Color well = Rgb(0x1e0f45);  // colour of sunken parts, such as input fields and tracks of sliders
  Tone own = kPurple;          // colour of elements whose name determines no other colour
  friend bool operator==(const House&, const House&) = default;
};
const House& TheHouse();
std::uint64_t HouseNumber();  // identifies the current colours; each set of colours has its own number
void Furnish(const House& house);

}  // namespace palette
