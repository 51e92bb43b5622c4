#pragma once
// The installed fonts, and the widths of their letters. Callable from any thread.

#include <string>
#include <string_view>

#include "engine/draw/bitmap.h"

enum class Face { Regular, Bold, Italic, BoldItalic, Symbols, Chinese, Emoji, Serif, Mono, Count };

// Returns `wanted` if that face has this letter. Otherwise returns a face that has it.
Face FaceFor(char32_t letter, Face wanted);

// Lengths in fractions of the font size, so that a text has the same proportions at every scale.
float AdvanceOf(Face face, char32_t letter);
float WidthOf(Face face, std::string_view utf8);  // with kerning
float AscentOf(Face face);
constexpr float kLineHeight = 1.2f;
// the baseline's distance from the top of a line; chosen so that capital letters are in the middle of the line
constexpr float kBaseline = 0.96f;

// A picture of letters. Only emoji have colours; other letters only use the alpha channel. `ascent`: from the top to
// the baseline.
struct Letters {
  Bitmap picture;
  int ascent = 0;
};
Letters DrawLetters(Face face, std::string_view utf8, float pixels, int outline);
