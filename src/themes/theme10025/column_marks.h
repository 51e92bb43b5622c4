#pragma once
// Marks the full columns of a respin, and columns with a single open cell.

#include "rules/theme10025/full_columns.h"
#include "slot/board/cell_board.h"

namespace Theme10025 {

class ColumnMarks : public AbstractMonoController {
 public:
  void Lay(CellBoard& cells);
  // Marks each column that has been filled at least once in this respin, and the last empty cell of a column.
  // - next: the board before the next spin; empty: no more spins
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
