#include "rules/falling.h"

std::vector<Fall> FallsOf(int column, int rows, const std::set<Cell>& broken) {
  std::vector<Fall> falls;
  int from = rows - 1;
  while (from >= 0 && !broken.contains({column, from})) --from;
  for (int to = from; to >= 0; --to, --from) {
    while (broken.contains({column, from})) --from;
    falls.push_back({from, to});
  }
  return falls;
}

Grid Fallen(const Grid& board, const std::set<Cell>& broken, const std::function<int(int column)>& next) {
  Grid after = board;
  for (int x = 0; x < int(board.size()); ++x) {
    const std::vector<int>& before = board[std::size_t(x)];
    for (const Fall fall : FallsOf(x, int(before.size()), broken))
      after[std::size_t(x)][std::size_t(fall.to)] = fall.from < 0 ? next(x) : before[std::size_t(fall.from)];
  }
  return after;
}
