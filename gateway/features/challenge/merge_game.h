#pragma once
// The merge game as the server keeps it: six levels, each with orders to fill and more of the board. The player moves
// and merges by himself and tells the board afterwards, so each step is checked here.

#include <nlohmann/json.hpp>
#include <optional>
#include <random>

#include "engine/folders.h"
#include "gateway/features/goods_lists.h"
#include "gateway/play/chance.h"
#include "gateway/store.h"
#include "rules/merge_board.h"

namespace PlatEvent {
struct Bubble;
struct MergeGame;
struct Merge_Wheel;
struct MoveTool2;
}  // namespace PlatEvent

class MergeTable {
 public:
  using Game = PlatEvent::MergeGame;
  enum Refusal : std::int32_t { kNone = 0, kFull = 13, kWrong = -6 };  // as the game hears of them
  static constexpr std::int64_t kFinalCoins = 1'500'000, kFinalSpins = 10, kFinalDiamonds = 20;
  static constexpr int kStampsFrom = 4;  // levels
  static constexpr std::int32_t kSplitPrice = 5, kBubblePrice = 8;

  explicit MergeTable(std::uint64_t seed) : chance_(seed), items_(ReadItems()) {}

  // `worth`: he gets so many times the coins of a beginner, and with each order more than his spin costs.
  Game New(std::int32_t multi, std::int64_t worth = 1, std::int64_t spin = 1, std::int64_t finalCoins = kFinalCoins);
  static void RaisePrizes(Game& game, std::int64_t times, std::int64_t spin, std::int64_t finalCoins);  // that are less

  // Beyond the last one only the final prize is left.
  void BeginLevel(Game& game, int level, std::int64_t times, std::int64_t spin);

  // --- What he does ---

  // Something that an open order can use.
  Refusal Spawn(Game& game);
  Refusal SpawnJoker(Game& game) { return Put(game, Draw(3) == 1 ? 802 : 801); }

  // To a free cell. What changes is told beside the board, so that it can be seen to fly there.
  Refusal Put(Game& game, int id);

  // The level that a merge has reached; 0 when nothing has merged, none when no single step leads to that board.
  std::optional<int> Move(Game& game, const PlatEvent::Merge_Wheel& told);

  Refusal Split(Game& game, int cell);

  // The order's coins; none when those cells don't hold what it wants.
  std::optional<std::int64_t> Deliver(Game& game, int id, const std::vector<std::int32_t>& cells);
  static bool AllDelivered(const Game& game);

  // --- Things for coins: first they become coins, which can be undone until they move ---
  Refusal Sell(Game& game, int cell);
  Refusal TakeBack(Game& game, int cell);
  // What it pays; none when it is nothing that pays.
  std::optional<PlatEvent::RewardInfo> Collect(Game& game, int cell);

  // --- Bubbles: a second piece for diamonds, or coins when nobody wants it in time ---
  std::optional<PlatEvent::Bubble> Blow(Game& game, int id, std::int64_t now);
  const PlatEvent::Bubble* BubbleAt(const Game& game, int cell) const;
  void Pop(Game& game, int cell);
  // That one alone, which its end names: what the player sees of the others is still so.
  void EndBubble(Game& game, std::int64_t end, std::int64_t now);
  // The player has put them elsewhere, since something stood there.
  void MoveBubbles(Game& game, const PlatEvent::MoveTool2& told);

  int At(const Game& game, int cell) const;
  int Draw(int most) { return std::uniform_int_distribution(1, most)(chance_); }

 private:
  static std::vector<MergeBoard::Item> ReadItems();
  static int Families(int level) { return std::min(5, 2 + (level - 1) / 2); }

  static int CoinLevel(const MergeBoard::Item& item) { return std::clamp(item.level - 1, 1, 5); }
  // What it brings, or what it can be changed into.
  static std::int64_t CoinsFor(const MergeBoard::Item& item);

  bool CanLeave(const Game& game, int cell) const;
  std::optional<int> FreeCell(const Game& game);
  void Change(Game& game, int cell, int id);
  void Forget(Game& game, int cell);

  Chance chance_;
  MergeBoard::Items items_;
};
