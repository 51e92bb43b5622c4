// Draws the pictures of the guide: speech bubbles and a pointing hand.

#include "engine/draw/named_pictures.h"

using namespace palette;

namespace {

const Gradient kGlove{Rgb(0xffffff), Rgb(0xd9d4f2)};

void Hand(Bitmap& into, float) {  // the fingertip is in the middle of the upper edge
  Pen pen(into, {100, 130});
  constexpr float kWidth = 4;
  pen.Oval({27, 76}, {9, 21}, -28).Body(kGlove, kInk, kWidth);
  pen.Blob({{32, 66}, {60, 58}, {88, 66}, {88, 92}, {76, 108}, {44, 108}, {32, 92}}).Body(kGlove, kInk, kWidth);
  pen.Block({40, 4, 20, 74}, 10).Body(kGlove, kInk, kWidth);
  pen.Block({42, 62, 16, 22}, 4).Fill(Rgb(0xefecfb));  // hides the edge between finger and hand
  for (const float x : {60.f, 73.f, 85.f}) pen.Oval({x + 5, 66 + (x - 60) * 0.2f}, {8, 14}).Body(kGlove, kInk, kWidth);
  pen.Block({36, 102, 48, 24}, 8).Body(kPink, kWidth);
  pen.Disc({60, 114}, 5).Body(kGold, 2);
}

enum class Tail { Left, Down };
template <Tail tail>
void Speech(Bitmap& into, float scale) {
  constexpr float kTail = 26, kEdge = 4, kHalf = 18;
  const Vec2 size{float(into.width) / scale, float(into.height) / scale};
  Pen pen(into, size, Pen::Fit::Fill);
  const Gradient paper{Rgb(0xffffff), Rgb(0xe9e0ff)};
  Box body = Box{0, 0, size.x, size.y}.Inset(kEdge);
  std::array<Vec2, 3> point;
  if (tail == Tail::Left) {
    body.x += kTail, body.width -= kTail;
    const float middle = size.y * 0.62f;
    point = {{{body.x + 6, middle - kHalf}, {kEdge, middle + kHalf}, {body.x + 6, middle + kHalf}}};
  } else {
    body.height -= kTail;
    const float end = body.y + body.height - 6, middle = size.x * 0.36f;
    point = {{{middle - kHalf, end}, {middle - kHalf, size.y - kEdge}, {middle + kHalf, end}}};
  }
  const float radius = std::min(34.f, body.height / 3);
  pen.Block(body, radius).Body(paper, kPurple.base, kEdge);
  pen.Corners({point[0], point[1], point[2]}).Body(Rgb(0xf2ecff), kPurple.base, kEdge);
  pen.Block(body.Inset(kEdge / 2), radius - kEdge / 2).Fill(paper);
}

constexpr NamedPicture kPictures[] = {
    {"pointing_hand", {100, 130}, Hand},
    {"speech_left", {400, 190}, Speech<Tail::Left>},
    {"speech_down", {360, 130}, Speech<Tail::Down>},
};

}  // namespace

void AddGuidePictures() { AddPictures(kPictures); }
