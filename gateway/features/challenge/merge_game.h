#pragma once
// The server's side of the merge game: six levels, each with orders to fill and a larger board. The game moves and
// merges items by itself, and sends the board afterwards, so each step is checked here.

#include <nlohmann/json.hpp>
#include <optional>
#include <random>

#include "engine/folders.h"
#include "gateway/features/goods_lists.h"
#include "gateway/play/rng.h"
#include "gateway/store.h"
#include "rules/merge_board.h"

namespace PlatEvent {
struct Bubble;
struct LevelReward;
struct MergeGame;
struct Merge_Wheel;
struct MoveTool2;
}  // namespace PlatEvent

class MergeTable {
 public:
  using Game = PlatEvent::MergeGame;
  enum Refusal : std::int32_t { kNone = 0, kFull = 13, kWrong = -6 };  // error codes of the reply
  static constexpr std::int64_t kFinalCoins = 1'500'000, kFinalSpins = 10, kFinalDiamonds = 20;
  static constexpr int kStampsFrom = 4;  // first level with stamps as a reward
  static constexpr std::int32_t kSplitPrice = 5, kBubblePrice = 8;

  explicit MergeTable(std::uint64_t seed) : rng_(seed), items_(ReadItems()) {}

  // Starts a game. `worth`: multiplier of a beginner's coins. `spin`: coins that a spin is worth; each order pays at
  // least that.
  Game New(std::int32_t multi, std::int64_t worth = 1, std::int64_t spin = 1, std::int64_t finalCoins = kFinalCoins);
  // Raises all prizes that are lower than these.
  static void RaisePrizes(Game& game, std::int32_t multi, std::int64_t worth, std::int64_t spin,
                          std::int64_t finalCoins);
  // The prize of a level, or the final prize, as it is paid. `levelReward` has it for the multiplier 1.
  static PlatEvent::RewardInfo PrizeOf(const PlatEvent::LevelReward& level, std::int32_t multi);

  // Starts a level with its orders. After the last level, only the final prize is left.
  void BeginLevel(Game& game, int level, std::int64_t times, std::int64_t spin);

  // --- The player's steps ---

  // Puts a new item on the board, of a kind that an open order needs.
  Refusal Spawn(Game& game);
  Refusal SpawnJoker(Game& game) { return Put(game, Draw(3) == 1 ? 802 : 801); }

  // Puts an item into a free cell. Also lists it in `changeInfo`, so that the game shows how it flies there.
  Refusal Put(Game& game, int id);

  // Checks and saves the board after a move. Returns the level of a merged item; 0: nothing was merged; none: the board
  // can't result from a single move.
  std::optional<int> Move(Game& game, const PlatEvent::Merge_Wheel& told);

  Refusal Split(Game& game, int cell);

  // Fills an order with the items in these cells. Returns the order's coins; none if the items are wrong.
  std::optional<std::int64_t> Deliver(Game& game, int id, const std::vector<std::int32_t>& cells);
  static bool AllDelivered(const Game& game);

  // --- Selling: the item becomes coins. This can be undone until the player collects the coins ---
  Refusal Sell(Game& game, int cell);
  Refusal TakeBack(Game& game, int cell);
  // Removes an item that pays, and returns what it pays; none for other items.
  std::optional<PlatEvent::RewardInfo> Collect(Game& game, int cell);

  // --- Bubbles: a bubble contains an additional item for diamonds. If it isn't bought in time, it becomes coins ---
  std::optional<PlatEvent::Bubble> Blow(Game& game, int id, std::int64_t now);
  const PlatEvent::Bubble* BubbleAt(const Game& game, int cell) const;
  void Pop(Game& game, int cell);
  // Ends only the bubble that ends at this time, in Unix seconds, because the game still shows the others.
  void EndBubble(Game& game, std::int64_t end, std::int64_t now);
  // Moves bubbles to the cells where the game has put them, because their own cells were needed.
  void MoveBubbles(Game& game, const PlatEvent::MoveTool2& told);

  int At(const Game& game, int cell) const;
  int Draw(int most) { return std::uniform_int_distribution(1, most)(rng_); }

 private:
  static std::vector<MergeBoard::Item> ReadItems();
  static int Families(int level) { return std::min(5, 2 + (level - 1) / 2); }

  static int CoinLevel(const MergeBoard::Item& item) { return std::clamp(item.level - 1, 1, 5); }
  // The coins that an item pays, or that it is sold for.
  static std::int64_t CoinsFor(const MergeBoard::Item& item);

  bool CanLeave(const Game& game, int cell) const;
  std::optional<int> FreeCell(const Game& game);
  void Change(Game& game, int cell, int id);
  void Forget(Game& game, int cell);

  Rng rng_;
  MergeBoard::Items items_;
};
