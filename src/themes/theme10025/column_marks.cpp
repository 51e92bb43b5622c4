#include "themes/theme10025/column_marks.h"

#include "engine/draw/named_pictures.h"
#include "engine/resources.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10025/define.h"

namespace Theme10025 {

namespace {

template <std::uint32_t color, int width>
void DrawFrame(Bitmap& into, float scale) {
  constexpr float kMargin = 5, kCornerRadius = 16;
  constexpr std::uint32_t kEdge = 0x43102c;
  const Vec2 size{float(into.width) / scale, float(into.height) / scale};
  const Box box{kMargin, kMargin, size.x - 2 * kMargin, size.y - 2 * kMargin};
  Pen pen(into, size, Pen::Fit::Fill);
  pen.Block(box, kCornerRadius).Line(Rgb(kEdge), width + 4);
  pen.Block(box, kCornerRadius).Line(Rgb(color), width);
}
constexpr NamedPicture kPictures[] = {{"lantern_column", {138, 418}, DrawFrame<0xe5ab3d, 6>},
                                      {"lantern_gap", {138, 138}, DrawFrame<0xff5a36, 7>}};

}  // namespace

void ColumnMarks::Lay(CellBoard& cells) {
  AddPictures(kPictures);
  cells_ = &cells;
  const float cell = float(cells.Board().SymbolSize);
  const auto add = [&](const char* sprite, Cell at, Vec2 size) {
    Image* const mark = AddImage(node, sprite, size, Resources::Load<Sprite>(sprite));
    mark->rayTarget = mark->keepAspect = false;
    mark->node->SetPosition(cells.PlaceOf(at));
    mark->node->SetActive(false);
    return mark->node;
  };
  for (int x = 0; x < kReels; ++x) {
    columns_.push_back({.frame = add("lantern_column", {x, 1}, {cell - 2, cell * kRows - 2}),
                        .light = add("winframe", {x, 1}, {cell + 10, cell * kRows + 10}),
                        .gap = add("lantern_gap", {x, 0}, {cell - 2, cell - 2})});
    const float above = cell * kRows / 2 + 26;
    AddSymbolText(*columns_.back().light, "Words", above, 28)->SetText("FOR GRAND");
  }
}

void ColumnMarks::Show(const FullColumns::Board& board, const Grid& next) {
  const auto full = std::ranges::count(board.wasFull, true);
  for (int x = 0; x < kReels; ++x) {
    const Column& column = columns_[std::size_t(x)];
    const bool wasFull = board.wasFull[std::size_t(x)];
    const int gap = next.empty() ? -1 : FullColumns::LastOpen(next[std::size_t(x)]);
    column.frame->SetActive(wasFull);
    column.light->SetActive(!next.empty() && !wasFull && full == kReels - 1);
    column.gap->SetActive(gap >= 0);
    if (gap >= 0) column.gap->SetPosition(cells_->PlaceOf({x, gap}));
  }
}

void ColumnMarks::Hide() {
  for (const Column& column : columns_)
    for (const Ref<Node>& mark : {column.frame, column.light, column.gap}) mark->SetActive(false);
}

}  // namespace Theme10025
