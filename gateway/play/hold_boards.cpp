#include "gateway/play/hold_boards.h"

#include "gateway/play/boards.h"
#include "gateway/play/rng.h"

std::vector<Grid> HoldBoards::Draw(Grid first, Rng& rng) const {
  std::vector<Grid> boards = {std::move(first)};
  for (std::size_t spin = 0; SpinsLeft(boards, int(spin), rules) > 0; ++spin) {
    Grid next = boards.back();
    const std::vector<int*> open = OpenCells(next, rng);
    std::size_t landing = 0;
    if (wished)
      landing = spin < wished->size() ? std::size_t(std::max<std::int64_t>((*wished)[spin], 0)) : 0;
    else
      for (std::size_t i = 0; i < open.size(); ++i) landing += rng() % oneIn == 0;
    for (std::size_t i = 0; i < std::min(landing, open.size()); ++i) *open[i] = coin(rng);
    boards.push_back(std::move(next));
  }
  return boards;
}
