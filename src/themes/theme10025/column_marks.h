#pragma once
// Frames on a respin's board: around columns that have been full, around a cell that a column still lacks, and a light
// on the column that GRAND still lacks.

#include "rules/theme10025/full_columns.h"
#include "slot/board/cell_board.h"

namespace Theme10025 {

class ColumnMarks : public AbstractMonoController {
 public:
  void Lay(CellBoard& cells);
  void Show(const FullColumns::Board& board, const Grid& next);  // without cells: it turns no more
  void Hide();

 private:
  struct Column {
    Ref<Node> frame, light, gap;
  };
  std::vector<Column> columns_;
  Ref<CellBoard> cells_;
};

}  // namespace Theme10025
