#pragma once
// Parts of the interface that are drawn by code. Each fills the whole picture. `scale`: pixels per unit.

#include "engine/draw/palette.h"

namespace shapes {

using palette::Tone;

void Backdrop(Bitmap& into, const Tone* tone = nullptr);  // a screen's background, opaque
void Panel(Bitmap& into, float scale);
void Well(Bitmap& into, float scale);                    // sunken: input fields, tracks, lists
void Plate(Bitmap& into, float scale);                   // a plain surface for a row or a value
void Ribbon(Bitmap& into, float scale);                  // behind a title
void Pill(Bitmap& into, float scale, const Tone& tone);  // a button
void Bar(Bitmap& into, float scale, const Tone& tone);   // the filled part of a track
void Knob(Bitmap& into, float scale, const Tone& tone);  // round: a handle, a small button

void Coin(Bitmap& into);
void Gem(Bitmap& into, const Tone& tone);
void Star(Bitmap& into, const Tone& tone);
void Heart(Bitmap& into, const Tone& tone);
void Gift(Bitmap& into, const Tone& tone);
void Egg(Bitmap& into, const Tone& tone);
void Wheel(Bitmap& into, int sectors);  // the first one is on top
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
void Letters(Bitmap& into, std::string_view text, float part, Color color);        // at most `part` of the height
void Tile(Bitmap& into, float scale, const Tone& tone, std::string_view letters);  // a reel's symbol, an icon
void Frame(Bitmap& into, float scale, const palette::Tone& tone);                  // around a picture

// --- Parts of machines (machine_shapes.cpp) ---
void Stage(Bitmap& into);                                 // background with light from above, opaque
void Strip(Bitmap& into, float scale, bool isTop);        // background of a bar at the screen's edge, opaque
void Bezel(Bitmap& into, float scale);                    // a rim with lamps around the reels
void ReelBed(Bitmap& into, float scale, int reels);       // background of the reels, opaque
void Meter(Bitmap& into, float scale, const Tone& tone);  // a dark window with a bright rim, for amounts
void WinFrame(Bitmap& into, float scale);                 // around a winning symbol
void Dial(Bitmap& into, const Tone& tone);                // the large round button
void Socket(Bitmap& into);                                // a lamp that is off
void Rays(Bitmap& into, const Tone& tone);                // behind a prize
void Chevrons(Bitmap& into, int count, Color color);      // arrowheads; more of them for a higher speed
void Robot(Bitmap& into, const Tone& tone, bool isAwake);
void Pig(Bitmap& into, const Tone& tone);

}  // namespace shapes
