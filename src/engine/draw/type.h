#pragma once
// Breaks texts into lines, and draws them.

#include "engine/draw/faces.h"
#include "engine/ui/graphic.h"

// Neighbouring letters of the same font, size and colour. Positions are in units of the interface, from the upper left
// corner of the text's area.
struct TextRun {
  std::string utf8;
  Face face;
  float size;
  Color color;  // multiplied with the colour of the whole text
  float x, baseline, width;
  int line;
};
struct TextLines {
  std::vector<TextRun> runs;
  int lines = 0, visible = 0;
  bool cutsWords = false;  // true if a word was too long for a line, and was cut
  Vec2 size;
};
TextLines BreakText(Vec2 room, std::string_view text, const TextStyle& style);
// Like BreakText, but the result is cached while it is in use.
std::shared_ptr<const TextLines> LinesOf(Vec2 room, std::string_view text, const TextStyle& style);
std::uint64_t KeyOf(Vec2 room, std::string_view text, const TextStyle& style);

struct TextLook {
  Gradient fill{Color{}};
  Color outline{0, 0, 0, 0}, shadow{0, 0, 0, 0}, shadowOutline{0, 0, 0, 0};
  float outlineWidth = 0, shadowOutlineWidth = 0;
  Vec2 shadowOffset;  // positive y: up
};
// The picture of a text, with space for outlines and shadows. `cornerX`, `cornerY`: its upper left corner in the text's
// area, in pixels.
struct TextPicture {
  Bitmap picture;
  int cornerX = 0, cornerY = 0;
};
TextPicture DrawText(const TextLines& lines, const TextLook& look, float scale);
