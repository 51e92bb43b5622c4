#pragma once
// The server's side of the merge game. The game moves and merges items at once; the server checks each move afterwards.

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
  // Error codes. kFull: no free cell. kWrong: the request isn't possible.
  enum Refusal : std::int32_t { kNone = 0, kFull = 13, kWrong = -6 };
  static constexpr std::int64_t kFinalCoins = 1'500'000, kFinalSpins = 10, kFinalDiamonds = 20;
  static constexpr int kStampsFrom = 4;  // the player also gets stamps for finishing level 4 and each later level
  static constexpr std::int32_t kSplitPrice = 5, kBubblePrice = 8;

  explicit MergeTable(std::uint64_t seed) : rng_(seed), items_(ReadItems()) {}

  // Starts a game. `worth`: multiplier of the prizes. `spin`: value of a spin in coins; no prize is lower.
  Game New(std::int32_t multi, std::int64_t worth = 1, std::int64_t spin = 1, std::int64_t finalCoins = kFinalCoins);
  // Raises the prizes of a running game to those that a new game would have. Prizes never fall.
  static void RaisePrizes(Game& game, std::int32_t multi, std::int64_t worth, std::int64_t spin,
                          std::int64_t finalCoins);
  // Returns the prize of a level, multiplied by `multi`.
  static PlatEvent::RewardInfo PrizeOf(const PlatEvent::LevelReward& level, std::int32_t multi);

  // Starts a level. After the last level, only the final prize is left.
  void BeginLevel(Game& game, int level, std::int64_t times, std::int64_t spin);

  // --- The player's actions ---

  // Puts a new item on the board, which helps to fill an open order.
  Refusal Spawn(Game& game);
  Refusal SpawnJoker(Game& game) { return Put(game, Draw(3) == 1 ? 802 : 801); }

  // Puts an item into a free cell. The game shows how the item flies there.
  Refusal Put(Game& game, int id);

  // Takes over the player's board, if moves and merges can lead to it. After a reconnect, these are all moves since the
  // disconnect. Returns:
  //  - the level of the best merged item
  //  - 0 if items were only moved
  //  - none if the board isn't possible; then the old board stays
  std::optional<int> Move(Game& game, const PlatEvent::Merge_Wheel& told);

  Refusal Split(Game& game, int cell);

  // Fills an order with the items in these cells, and returns the order's coins. Returns none if the items are wrong.
  std::optional<std::int64_t> Deliver(Game& game, int id, const std::vector<std::int32_t>& cells);
  static bool AllDelivered(const Game& game);

  // --- Selling. A sold item becomes coins. Until the player collects them, the player can take the item back ---
  Refusal Sell(Game& game, int cell);
  Refusal TakeBack(Game& game, int cell);
  // Removes coins or diamonds from the board, and returns them. Returns none if the cell has another item.
  std::optional<PlatEvent::RewardInfo> Collect(Game& game, int cell);

  // --- Bubbles: items that the player can buy for diamonds. After some time, they become coins instead ---
  std::optional<PlatEvent::Bubble> Blow(Game& game, int id, std::int64_t now);
  const PlatEvent::Bubble* BubbleAt(const Game& game, int cell) const;
  void Pop(Game& game, int cell);
  // Turns an item that wasn't bought in time into coins. `end`: when the time was over, in Unix seconds.
  void EndBubble(Game& game, std::int64_t end, std::int64_t now);
  // Moves bubbles (items for sale) to the cells that the game reports.
  void MoveBubbles(Game& game, const PlatEvent::MoveTool2& told);

  int At(const Game& game, int cell) const;
  int Draw(int most) { return std::uniform_int_distribution(1, most)(rng_); }

 private:
  // Items that have disappeared from the board, for example because they were merged.
  struct Pieces {
    std::vector<int> free, locked;
  };
  static bool Take(std::vector<int>& items, int item);
  bool Merge(Pieces& pieces, int item) const;

  static std::vector<MergeBoard::Item> ReadItems();
  static int Families(int level) { return std::min(5, 2 + (level - 1) / 2); }

  static int CoinLevel(const MergeBoard::Item& item) { return std::clamp(item.level - 1, 1, 5); }
  // Returns the coins for collecting or selling an item.
  static std::int64_t CoinsFor(const MergeBoard::Item& item);

  // Locked items can be split and sold, but neither moved nor delivered.
  bool CanChange(const Game& game, int cell) const;
  bool CanLeave(const Game& game, int cell) const;
  std::optional<int> FreeCell(const Game& game);
  void Change(Game& game, int cell, int id);
  void Forget(Game& game, int cell);

  Rng rng_;
  MergeBoard::Items items_;
};
