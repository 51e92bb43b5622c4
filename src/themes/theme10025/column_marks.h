#pragma once
// Marks on a respin's board. A column that has been full has a frame. If only one cell of a column is open, this cell
// has a frame, too. GRAND is won once each column has been full: a light marks the last column that is missing.

#include "rules/theme10025/full_columns.h"
#include "slot/board/cell_board.h"

namespace Theme10025 {

class ColumnMarks : public AbstractMonoController {
 public:
  void Lay(CellBoard& cells);
  // Shows the marks for the board's columns. `next`: the symbols with which the next spin begins, to find columns with
  // a single open cell; empty: no more spins.
  void Show(const FullColumns::Board& board, const Grid& next);
  void ShowFull(int column) { columns_[std::size_t(column)].frame->SetActive(true); }
  void Hide();

 private:
  struct Column {
    Ref<Node> frame, light, gap;
  };
  std::vector<Column> columns_;
  Ref<CellBoard> cells_;
};

}  // namespace Theme10025
