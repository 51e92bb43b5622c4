#pragma once
// Parts of the interface that are drawn by code. Each function fills the whole bitmap. `scale`: pixels per unit of the
// interface.

#include "engine/draw/palette.h"

namespace shapes {

using palette::Tone;

void Backdrop(Bitmap& into, const Tone* tone = nullptr);  // a screen's background, opaque
void Panel(Bitmap& into, float scale);
void Well(Bitmap& into, float scale);                    // a sunken area: an input field, a track, a list
void Plate(Bitmap& into, float scale);                   // a plain surface for a row or a value
void Ribbon(Bitmap& into, float scale);                  // the band behind a title
void Pill(Bitmap& into, float scale, const Tone& tone);  // a button
void Bar(Bitmap& into, float scale, const Tone& tone);   // the filled part of a progress bar
void Knob(Bitmap& into, float scale, const Tone& tone);  // a round knob: the handle of a slider, a small button

void Coin(Bitmap& into);
void Gem(Bitmap& into, const Tone& tone);
void Star(Bitmap& into, const Tone& tone);
void Heart(Bitmap& into, const Tone& tone);
void Gift(Bitmap& into, const Tone& tone);
void Egg(Bitmap& into, const Tone& tone);
void Wheel(Bitmap& into, int sectors);  // a wheel of fortune; its first sector is at the top
void Lock(Bitmap& into, const Tone& tone);
void Crown(Bitmap& into, const Tone& tone, bool hasJewels = true);
void Person(Bitmap& into, const Tone& tone);
void Cross(Bitmap& into, Color color);
void Check(Bitmap& into, Color color);
void Plus(Bitmap& into, Color color);
void Question(Bitmap& into, Color color);
void Gear(Bitmap& into, Color color);
void Letter(Bitmap& into, Color color);  // an envelope
void Pencil(Bitmap& into, Color color);
enum class Way { Left, Right, Up, Down };
void Arrow(Bitmap& into, Way way, Color color);
// draws a text; `part`: its largest height, in fractions of the picture's height
void Letters(Bitmap& into, std::string_view text, float part, Color color);
// a tile with letters: a reel's symbol, or an icon
void Tile(Bitmap& into, float scale, const Tone& tone, std::string_view letters);
void Frame(Bitmap& into, float scale, const palette::Tone& tone);  // a frame around a picture

// --- Parts of machines (machine_shapes.cpp) ---
void Stage(Bitmap& into);                                 // the background of a machine, with light from above; opaque
void Strip(Bitmap& into, float scale, bool isTop);        // background of a bar at the screen's edge, opaque
void Bezel(Bitmap& into, float scale);                    // a rim with lamps around the reels
void ReelBed(Bitmap& into, float scale, int reels);       // background of the reels, opaque
void Meter(Bitmap& into, float scale, const Tone& tone);  // a dark window with a bright rim, for amounts
void WinFrame(Bitmap& into, float scale);                 // a frame around a winning symbol
void Dial(Bitmap& into, const Tone& tone);                // the large round spin button
void Socket(Bitmap& into);                                // a lamp that is off
void Rays(Bitmap& into, const Tone& tone);                // rays of light behind a prize
void Chevrons(Bitmap& into, int count, Color color);      // arrowheads; more of them for a higher speed
void Robot(Bitmap& into, const Tone& tone, bool isAwake);
void Pig(Bitmap& into, const Tone& tone);

}  // namespace shapes
