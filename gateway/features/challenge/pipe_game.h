#pragma once
// The pipe game as the server keeps it: a slot of three reels brings joints for three pipes, and other things.

#include <random>

#include "gateway/features/goods_lists.h"
#include "gateway/play/chance.h"
#include "rules/pipe_board.h"

namespace PlatEvent {
struct OnePipeInfo;
struct PipeGame;
}  // namespace PlatEvent

class PipeTable {
 public:
  using Game = PlatEvent::PipeGame;
  static constexpr std::size_t kMostChests = 4;
  static constexpr int kStampsFrom = 5;  // levels

  explicit PipeTable(std::uint64_t seed) : chance_(seed) {}

  // A spin is what each level pays at least.
  static Game New(std::int32_t multi, std::int64_t spin, std::int64_t finalCoins);
  static void RaisePrizes(Game& game, std::int64_t spin, std::int64_t finalCoins);  // those that are less

  static PlatEvent::OnePipeInfo& Pipe(Game& game, int pipe);
  static bool Lay(Game& game, int pipe);  // true: the joints have reached the key of the level
  static bool IsDone(Game& game);

  // `isSure`: two wild reels, so that it brings something.
  int Draw(bool isSure);
  int Between(int from, int to) { return std::uniform_int_distribution(from, to)(chance_); }

  // Three alike, or with the wild reels around it; for nothing three that don't fit.
  std::vector<std::int32_t> Symbols(int outcome, bool isWild);

  // What coins and gifts hold.
  std::vector<PlatEvent::GoodsCfg> Prize(int outcome, std::int64_t times, std::int64_t spin);

 private:
  Chance chance_;
};
