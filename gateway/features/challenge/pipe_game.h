#pragma once
// The server's side of the pipe game: a slot with three reels brings joints for three pipes, and coins, gifts and
// chests.

#include <random>

#include "gateway/features/goods_lists.h"
#include "gateway/play/rng.h"
#include "rules/pipe_board.h"

namespace PlatEvent {
struct OnePipeInfo;
struct PipeGame;
}  // namespace PlatEvent

class PipeTable {
 public:
  using Game = PlatEvent::PipeGame;
  static constexpr std::size_t kMaxChests = 4;
  static constexpr int kStampsFrom = 5;  // first level with stamps as a reward

  explicit PipeTable(std::uint64_t seed) : rng_(seed) {}

  // Starts a game. `spin`: coins that a spin is worth; each level pays that.
  static Game New(std::int32_t multi, std::int64_t spin, std::int64_t finalCoins);
  static void RaisePrizes(Game& game, std::int64_t spin, std::int64_t finalCoins);  // raises lower prizes to these

  static PlatEvent::OnePipeInfo& Pipe(Game& game, int pipe);
  static bool Lay(Game& game, int pipe);  // adds the joints of one turn; true if they reach the level's key
  static bool IsDone(Game& game);

  // Draws the outcome of a turn. `isSure`: two reels are wild, so the turn always wins something.
  int Draw(bool isSure);
  int Between(int from, int to) { return std::uniform_int_distribution(from, to)(rng_); }

  // The symbols on the reels: three equal ones, or one between two wilds. For a turn without a win, three different
  // ones.
  std::vector<std::int32_t> Symbols(int outcome, bool isWild);

  // The goods that coins and gifts bring; empty for other results.
  std::vector<PlatEvent::GoodsCfg> Prize(int outcome, std::int64_t times, std::int64_t spin);

 private:
  Rng rng_;
};
