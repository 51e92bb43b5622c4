#pragma once
// The things that are drawn by code, each into a whole picture. `scale`: pixels in one unit.

#include "engine/draw/palette.h"

namespace shapes {

using palette::Tone;

void Backdrop(Bitmap& into, const Tone* tone = nullptr);  // fills all of it, opaque
void Panel(Bitmap& into, float scale);
void Well(Bitmap& into, float scale);                    // sunk in: input fields, tracks, lists
void Plate(Bitmap& into, float scale);                   // a quiet surface for a row or a value
void Ribbon(Bitmap& into, float scale);                  // behind a title
void Pill(Bitmap& into, float scale, const Tone& tone);  // a button
void Bar(Bitmap& into, float scale, const Tone& tone);   // what fills a track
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
void Letter(Bitmap& into, Color color);  // in its envelope
void Pencil(Bitmap& into, Color color);
enum class Way { Left, Right, Up, Down };
void Arrow(Bitmap& into, Way way, Color color);
void Letters(Bitmap& into, std::string_view text, float part, Color color);  // as large as they fit, up to that part
void Tile(Bitmap& into, float scale, const Tone& tone, std::string_view letters);  // a reel's symbol, an icon
void Frame(Bitmap& into, float scale, const palette::Tone& tone);                  // around a picture

// --- Of a machine (machine_shapes.cpp) ---
void Stage(Bitmap& into);                                 // behind all of it: light from above, opaque
void Strip(Bitmap& into, float scale, bool isTop);        // behind a bar that lies at the screen's edge, opaque
void Bezel(Bitmap& into, float scale);                    // a rim with lamps around the reels
void ReelBed(Bitmap& into, float scale, int reels);       // what the reels turn on, opaque
void Meter(Bitmap& into, float scale, const Tone& tone);  // a dark window with a bright rim, for amounts
void WinFrame(Bitmap& into, float scale);                 // around a symbol that pays
void Dial(Bitmap& into, const Tone& tone);                // the large round button
void Socket(Bitmap& into);                                // a lamp that is off
void Rays(Bitmap& into, const Tone& tone);                // turn behind what was won
void Chevrons(Bitmap& into, int count, Color color);      // how fast
void Robot(Bitmap& into, const Tone& tone, bool isAwake);
void Pig(Bitmap& into, const Tone& tone);

}  // namespace shapes
