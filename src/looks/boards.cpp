// Draws the parts of a machine's board: its rim, its bed (the background of the cells) and its cells.

#include "looks/drawings.h"
#include "looks/fill.h"

namespace {

constexpr Color kInk = Rgb(0x1f0f47), kWhite = Rgb(0xffffff);

// The rectangles of a board's columns. `corner` is the upper left corner of the first cell.
struct Columns {
  std::vector<Box> boxes;
  Columns(const BoardShape& board, Vec2 corner, float cell) {
    float x = corner.x;
    for (const int rows : board.rows) {
      const float above = cell * float(board.Rows() - rows) * (board.isStanding ? 1 : 0.5F);
      boxes.push_back({x, corner.y + above, cell, cell * float(rows)});
      x += cell;
    }
  }
  // Returns how far a point is outside of the columns, after each column is enlarged by `more` on all sides.
  float Away(float x, float y, float more, float radius) const {
    float nearest = std::numeric_limits<float>::max();
    for (const Box& box : boxes) nearest = std::min(nearest, AwayFromRound(x, y, box.Inset(-more), radius));
    return nearest;
  }
};

struct Ring {
  // `beyond`: how far the ring reaches beyond the background of the cells; `radius`: radius of its corners
  float beyond, radius;
  Gradient paint;
};

}  // namespace

// Draws the rim as several rings, one over the other. The `scale` parameter isn't used: the scale follows from the
// picture's width.
void DrawRim(Bitmap& into, float, const MachineLook& look, const BoardShape& board) {
  const float scale = float(into.width) / (board.Size().x + 2 * BoardShape::kRim);
  const float rim = BoardShape::kRim * scale, cell = (float(into.width) - 2 * rim) / float(board.Columns());
  const Box all{0, 0, float(into.width), float(into.height)};
  const Ring rings[] = {
      {rim, 15 * scale, kInk},
      {rim - 1.5f * scale, 14 * scale, {Lerp(look.frame, kWhite, 0.4f), Lerp(look.frame, kInk, 0.25f)}},
      {4.5f * scale, 7 * scale, look.accent},
      {2 * scale, 5 * scale, {Lerp(look.bed, kInk, 0.3f), look.bed}}};
  if (board.IsEven()) {
    for (const Ring& ring : rings) FillRound(into, all.Inset(rim - ring.beyond), ring.radius, ring.paint);
    return;
  }
  const Columns columns(board, {rim, rim}, cell);
  for (const Ring& ring : rings)
    FillBy(
        into, all, [&](float x, float y) { return columns.Away(x, y, ring.beyond, ring.radius); },
        [&](float, float y) { return Lerp(ring.paint.top, ring.paint.bottom, y / all.height); });
}

void DrawBed(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board) {
  const float cell = float(into.width) / float(board.Columns()), line = std::max(1.f, 2.5f * scale);
  const Color dark = Lerp(look.bed, kInk, 0.35f), light = Lerp(look.bed, kWhite, 0.07f);
  const Color split = Lerp(look.bed, Lerp(look.frame, kWhite, 0.2f), 0.5f);
  FillSky(into, dark, light, 0, 90 * scale);
  const int edge = std::max(1, int(line));
  for (int i = 1; i < board.Columns(); ++i) {
    const int x = int(float(i) * cell - line / 2);
    for (int y = 0; y < into.height; ++y) std::fill_n(into.Row(y) + x, edge, PixelOf(split));
  }
  if (board.IsEven()) return;
  const Columns columns(board, {0, 0}, cell);
  for (std::size_t i = 0; i < columns.boxes.size(); ++i) {
    const Box& box = columns.boxes[i];
    for (int y = 0; y < into.height; ++y)
      if (float(y) < box.y || float(y) >= box.y + box.height)
        std::fill(into.Row(y) + int(box.x), into.Row(y) + std::min(into.width, int(box.x + box.width)), 0);
  }
}

void DrawCells(Bitmap& into, float scale, const MachineLook& look, const BoardShape& board) {
  const float cell = float(into.width) / float(board.Columns());
  const Columns columns(board, {0, 0}, cell);
  const Color split = Lerp(look.bed, Lerp(look.frame, kWhite, 0.2f), 0.45f);
  for (const Box& column : columns.boxes)
    for (float y = column.y; y + cell / 2 < column.y + column.height; y += cell) {
      const Box box = Box{column.x, y, cell, cell}.Inset(2 * scale);
      FillRound(into, box, cell * 0.14f, split);
      FillRound(into, box.Inset(std::max(1.f, 2 * scale)), cell * 0.12f,
                {Lerp(look.bed, kInk, 0.45f), Lerp(look.bed, kWhite, 0.08f)});
    }
}
