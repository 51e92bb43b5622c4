#pragma once
// Frames on a respin's board: around columns that have been full, and around the last cell that a column is missing. A
// light marks the last column that is missing for GRAND.

#include "rules/theme10025/full_columns.h"
#include "slot/board/cell_board.h"

namespace Theme10025 {

class ColumnMarks : public AbstractMonoController {
 public:
  void Lay(CellBoard& cells);
  // `next`: the board before its next spin; empty: no more spins.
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
