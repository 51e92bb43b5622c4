#pragma once
// The server's side of the pipe game. Three reels win pieces for three pipes, and also coins, gifts and chests.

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
  static constexpr int kStampsFrom = 5;  // from this level on, the prize includes stamps

  explicit PipeTable(std::uint64_t seed) : rng_(seed) {}

  // Starts a game. `spin`: the value of a spin, in coins. Each level pays `multi` times this value.
  static Game New(std::int32_t multi, std::int64_t spin, std::int64_t finalCoins);
  // Raises the prizes of a running game to those that a new game would have. Prizes never fall.
  static void RaisePrizes(Game& game, std::int64_t spin, std::int64_t finalCoins);

  static PlatEvent::OnePipeInfo& Pipe(Game& game, int pipe);
  // Adds the won pieces to a pipe. Returns true if they win the key to a chest.
  static bool Lay(Game& game, int pipe);
  static bool IsDone(Game& game);

  // Draws the result of a turn. `isSure`: the turn wins something, because the player has used wilds.
  int Draw(bool isSure);
  int Between(int from, int to) { return std::uniform_int_distribution(from, to)(rng_); }

  // Returns the symbols on the three reels for a result.
  std::vector<std::int32_t> Symbols(int outcome, bool isWild);

  // Returns the goods that a turn pays; may be empty.
  std::vector<PlatEvent::GoodsCfg> Prize(int outcome, std::int64_t times, std::int64_t spin);

 private:
  Rng rng_;
};
