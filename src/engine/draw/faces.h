#pragma once
// The fonts that are installed, and how wide their letters are. Every thread may ask.

#include <string>
#include <string_view>

#include "engine/draw/bitmap.h"

enum class Face { Regular, Bold, Italic, BoldItalic, Symbols, Chinese, Emoji, Serif, Mono, Count };

// The face that has this letter, starting from the one that is wanted.
Face FaceFor(char32_t letter, Face wanted);

// All in parts of the font's size, so that a text takes the same room at every scale.
float AdvanceOf(Face face, char32_t letter);
float WidthOf(Face face, std::string_view utf8);  // with kerning
float AscentOf(Face face);
constexpr float kLineHeight = 1.2f;
constexpr float kBaseline = 0.96f;  // from the line's top: capitals stand in its middle

// The letters' coverage, in the alpha channel; emoji have their own colours. The baseline lies `ascent` below the top.
// With an outline all is larger by it on each side.
struct Letters {
  Bitmap picture;
  int ascent = 0;
};
Letters DrawLetters(Face face, std::string_view utf8, float pixels, int outline);
