#include "rules/theme10035/pride.h"

namespace Pride {

Grid WithCrowns(Grid reels, std::span<const int> rows) {
  for (const int row : rows)
    if (!reels.empty() && row >= 0 && row < int(reels.front().size())) reels.front()[std::size_t(row)] = kCrowned;
  return reels;
}

int LionReels(const Grid& reels) {
  const auto lacks = [](const std::vector<int>& reel) { return std::ranges::none_of(reel, IsLion); };
  return int(std::ranges::find_if(reels, lacks) - reels.begin());
}

bool LeadsOn(const Grid& reels) { return !reels.empty() && std::ranges::count(reels.front(), kCrowned) != 0; }

Grid BoardOf(std::span<const int> cells) {
  Grid board(kReels, std::vector<int>(kRows));
  for (std::size_t i = 0; i < std::min<std::size_t>(cells.size(), kReels * kRows); ++i)
    board[i / kRows][i % kRows] = cells[i];
  return board;
}

Grid StayingOn(const Grid& reels) {
  Grid board(kReels, std::vector<int>(kRows));
  for (int x = 0; x < std::min(LionReels(reels), kReels); ++x)
    for (int y = 0; y < std::min(kRows, int(reels[std::size_t(x)].size())); ++y)
      if (IsLion(reels[std::size_t(x)][std::size_t(y)])) board[std::size_t(x)][std::size_t(y)] = kCrowned;
  return board;
}

int FilledReels(const Grid& board) {
  const auto isEmpty = [](const std::vector<int>& reel) {
    return std::ranges::all_of(reel, [](int symbol) { return symbol <= 0 || symbol == kGrass; });
  };
  return int(std::ranges::find_if(board, isEmpty) - board.begin());
}

}  // namespace Pride
