#include "gateway/features/challenge/merge_game.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/folders.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"

using namespace PlatEvent;

// Returns the minimum prize of an order. `order`: its position in the level, from 0.
static std::int64_t LeastFor(std::size_t order, std::int64_t spin) { return std::int64_t(order + 1) * spin; }

MergeTable::Game MergeTable::New(std::int32_t multi, std::int64_t worth, std::int64_t spin, std::int64_t finalCoins) {
  const std::int64_t times = multi * worth;
  Game game{.status = 0, .useItem = 1, .wheel = Merge_Wheel{}};
  game.wheel->pos.assign(MergeBoard::kCells, 0);
  for (int level = 1; level <= MergeBoard::kLevels; ++level) {
    game.levelReward.push_back(LevelReward{.level = level, .rewardInfo = RewardInfo{.coin = 0, .gold = 0}});
    if (level >= kStampsFrom) AddTo(*game.levelReward.back()->rewardInfo, GoodsLists::Stamps(0, 2));
  }
  game.levelReward.push_back(LevelReward{.level = MergeBoard::kLevels + 1,
                                         .rewardInfo = RewardInfo{.coin = 0, .gold = std::int32_t(kFinalDiamonds)}});
  for (int id = 1; id < 1000; ++id)
    if (const auto* const item = items_.Find(id); item && !item->isWild)
      game.itemPrice.push_back(ItemPrice{.itemID = id, .cash = CoinsFor(*item) * times});
  BeginLevel(game, 1, times, multi * spin);
  RaisePrizes(game, multi, worth, spin, finalCoins);
  return game;
}
void MergeTable::RaisePrizes(Game& game, std::int32_t multi, std::int64_t worth, std::int64_t spin,
                             std::int64_t finalCoins) {
  constexpr std::int64_t kCoins = 150'000;
  // Older games were saved with multiplied prizes.
  if (multi > 1 && game.levelReward.back()->rewardInfo->gold == kFinalDiamonds * multi)
    for (const auto& reward : game.levelReward) {
      RewardInfo& prize = *reward->rewardInfo;
      prize.coin = prize.coin / multi, prize.gold = prize.gold / multi;
      if (prize.stamp) prize.stamp->num = prize.stamp->num / multi;
    }
  for (const auto& reward : game.levelReward) {
    const std::int64_t level = reward->level;
    Raise(reward->rewardInfo->coin,
          level > MergeBoard::kLevels ? finalCoins : std::max(kCoins * level * worth, level * spin));
  }
  for (std::size_t order = 0; order < game.target.size(); ++order)
    Raise(game.target[order]->reward, LeastFor(order, multi * spin));
}
RewardInfo MergeTable::PrizeOf(const LevelReward& level, std::int32_t multi) {
  RewardInfo prize;
  for (const auto& goods : GoodsLists::Of(*level.rewardInfo)) AddTo(prize, *goods, multi);
  return prize;
}
void MergeTable::BeginLevel(Game& game, int level, std::int64_t times, std::int64_t spin) {
  static const std::vector<std::vector<int>> kOrders[] = {{{2}, {3}, {3, 2}},    {{3}, {4}, {3, 3}},
                                                          {{4}, {4, 3}, {5}},    {{5}, {5, 4}, {4, 4, 3}},
                                                          {{6}, {5, 5}, {6, 4}}, {{6}, {6, 5}, {7}}};
  // Coins for an item of level 1. Each further level doubles the coins.
  constexpr std::int64_t kCoinsForItem = 4'000;
  game.target.clear();
  if (level > MergeBoard::kLevels) {
    game.lv = 0;
    game.status = game.status | 1;
    return;
  }
  game.lv = level;
  for (const std::vector<int>& order : kOrders[level - 1]) {
    TMergeTarget target{.complete = 0, .id = level * 10 + std::int32_t(game.target.size())};
    std::int64_t worth = 0;
    for (const int each : order) {
      target.toolANum.push_back(TToolANum{.goodsId = Draw(Families(level)) * 100 + each});
      worth += 1 << (each - 1);
    }
    target.reward = std::max(worth * kCoinsForItem * times, LeastFor(game.target.size(), spin));
    game.target.push_back(std::move(target));
  }
  if (level == 1) return;
  // Each new level opens more cells. Two of them have a locked item.
  const std::vector<int> cells = MergeBoard::CellsOf(level - 1);
  for (const std::size_t place : {std::size_t(1), cells.size() - 1}) {
    game.wheel->pos[std::size_t(cells[place])] = Draw(Families(level)) * 100 + 2;
    game.wheel->lockPos.push_back(cells[place]);
  }
}
MergeTable::Refusal MergeTable::Spawn(Game& game) {
  std::vector<int> families;
  for (const auto& order : game.target)
    if (order->complete != 1)
      for (const auto& wanted : order->toolANum) families.push_back(wanted->goodsId / 100);
  if (families.empty()) return kWrong;
  const int family = families[std::size_t(Draw(int(families.size())) - 1)];
  constexpr int kSecondLevel = 4;  // about one of 4 new items has level 2
  return Put(game, family * 100 + (Draw(kSecondLevel) == 1 ? 2 : 1));
}
MergeTable::Refusal MergeTable::Put(Game& game, int id) {
  const std::optional<int> cell = FreeCell(game);
  if (!cell) return kFull;
  game.wheel->pos[std::size_t(*cell)] = id;
  game.changeInfo.push_back(TMergePosInfo{.pos = *cell, .goodsID = id});
  return kNone;
}
std::optional<int> MergeTable::Move(Game& game, const Merge_Wheel& told) {
  Merge_Wheel& wheel = *game.wheel;
  if (told.pos.size() != wheel.pos.size()) return {};
  std::vector<int> changed;
  Pieces pieces;
  std::vector<int> results;
  for (int cell = 0; cell < std::ssize(wheel.pos); ++cell) {
    const int before = At(game, cell), now = told.pos[std::size_t(cell)];
    if (before == now) continue;
    if (now == 0 && BubbleAt(game, cell)) continue;  // the player hasn't seen this bubble yet
    if (!MergeBoard::IsOpen(cell, game.lv) || BubbleAt(game, cell)) return {};
    changed.push_back(cell);
    if (before != 0) (CanLeave(game, cell) ? pieces.free : pieces.locked).push_back(before);
    if (now != 0) results.push_back(now);
  }
  // Items that were only moved. All others must be merged from the remaining pieces, the best ones first.
  std::erase_if(results, [&pieces](int item) { return Take(pieces.free, item); });
  std::ranges::sort(results, std::greater(),
                    [this](int item) { return items_.Find(item) ? items_.Find(item)->level : 0; });
  int best = 0;
  for (const int item : results) {
    if (!Merge(pieces, item)) return {};
    best = std::max(best, items_.Find(item)->level);
  }
  if (!pieces.free.empty() || !pieces.locked.empty()) return {};
  for (const int cell : changed) {
    wheel.pos[std::size_t(cell)] = told.pos[std::size_t(cell)];
    std::erase(wheel.lockPos, cell);
    Forget(game, cell);
  }
  return best;
}
bool MergeTable::Take(std::vector<int>& items, int item) {
  const auto found = std::ranges::find(items, item);
  if (found == items.end()) return false;
  items.erase(found);
  return true;
}
// Merges pieces into an item. One of the two merged items must have been free to move.
bool MergeTable::Merge(Pieces& pieces, int item) const {
  const int lower = items_.Lower(item);
  if (lower == item) return false;
  const auto get = [&](bool mayBeLocked) {
    return (mayBeLocked && Take(pieces.locked, lower)) || Take(pieces.free, lower) || Merge(pieces, lower);
  };
  const Pieces all = pieces;
  if (items_.CanMerge(lower, lower) && get(false) && get(true)) return true;
  for (const int wild : std::set(all.free.begin(), all.free.end())) {  // tries each kind once: there may be many jokers
    pieces = all;
    if (items_.Find(wild)->isWild && items_.CanMerge(wild, lower) && Take(pieces.free, wild) && get(true)) return true;
  }
  pieces = all;
  return false;
}
MergeTable::Refusal MergeTable::Split(Game& game, int cell) {
  if (!CanChange(game, cell) || items_.Lower(At(game, cell)) == At(game, cell)) return kWrong;
  const int half = items_.Lower(At(game, cell));
  if (const Refusal refusal = Put(game, half); refusal != kNone) return refusal;
  Change(game, cell, half);
  return kNone;
}
std::optional<std::int64_t> MergeTable::Deliver(Game& game, int id, const std::vector<std::int32_t>& cells) {
  const auto order = std::ranges::find(game.target, id, [](const auto& each) { return *each->id; });
  if (order == game.target.end() || (*order)->complete == 1 || cells.size() != (*order)->toolANum.size()) return {};
  for (std::size_t i = 0; i < cells.size(); ++i)
    if (!CanLeave(game, cells[i]) || At(game, cells[i]) != (*order)->toolANum[i]->goodsId ||
        std::ranges::count(cells, cells[i]) > 1)
      return {};
  for (const int cell : cells) Change(game, cell, 0);
  (*order)->complete = 1;
  return *(*order)->reward;
}
bool MergeTable::AllDelivered(const Game& game) {
  return std::ranges::all_of(game.target, [](const auto& order) { return order->complete == 1; });
}
MergeTable::Refusal MergeTable::Sell(Game& game, int cell) {
  const auto* const item = CanChange(game, cell) ? items_.Find(At(game, cell)) : nullptr;
  if (!item || item->isWild || item->family >= MergeBoard::kCoins) return kWrong;
  const int before = item->id;
  Change(game, cell, MergeBoard::kCoins * 100 + CoinLevel(*item));
  game.allPosInfo.push_back(TMergePosInfo{.pos = cell, .goodsID = before});
  return kNone;
}
MergeTable::Refusal MergeTable::TakeBack(Game& game, int cell) {
  const auto sold = std::ranges::find(game.allPosInfo, cell, [](const auto& each) { return *each->pos; });
  if (sold == game.allPosInfo.end()) return kWrong;
  Change(game, cell, *(*sold)->goodsID);
  return kNone;
}
std::optional<RewardInfo> MergeTable::Collect(Game& game, int cell) {
  const auto* const item = CanChange(game, cell) ? items_.Find(At(game, cell)) : nullptr;
  if (!item || item->isWild || item->family < MergeBoard::kCoins) return {};
  RewardInfo reward;
  if (item->family == MergeBoard::kDiamonds)
    reward.gold = 1 << (item->level - 1);
  else
    for (const auto& price : game.itemPrice)
      if (price->itemID == item->id) reward.coin = *price->cash;
  Change(game, cell, 0);
  std::erase(game.wheel->lockPos, cell);
  return reward;
}
std::optional<Bubble> MergeTable::Blow(Game& game, int id, std::int64_t now) {
  constexpr std::int64_t kBubbleTime = 90;
  const std::optional<int> cell = FreeCell(game);
  if (!cell) return {};
  const auto bubble = [&] {
    return Bubble{.item = id,
                  .disappearItem = MergeBoard::kCoins * 100 + 1,
                  .price = kBubblePrice,
                  .pos = *cell,
                  .disappearTS = now + kBubbleTime};
  };
  game.wheel->pos[std::size_t(*cell)] = id;
  game.wheel->allBubble.push_back(bubble());
  return bubble();
}
const Bubble* MergeTable::BubbleAt(const Game& game, int cell) const {
  for (const auto& bubble : game.wheel->allBubble)
    if (bubble->pos == cell) return bubble.get();
  return nullptr;
}
void MergeTable::Pop(Game& game, int cell) {
  std::erase_if(game.wheel->allBubble, [cell](const auto& bubble) { return bubble->pos == cell; });
}
void MergeTable::EndBubble(Game& game, std::int64_t end, std::int64_t now) {
  constexpr std::int64_t kClocksDiffer = 2;
  const auto& all = game.wheel->allBubble;
  const auto bubble = std::ranges::find(all, end, [](const auto& each) { return *each->disappearTS; });
  if (bubble == all.end() || end > now + kClocksDiffer) return;
  const int cell = (*bubble)->pos;
  game.wheel->pos[std::size_t(cell)] = *(*bubble)->disappearItem;
  Pop(game, cell);
}
void MergeTable::MoveBubbles(Game& game, const MoveTool2& told) {
  for (std::size_t i = 0; i < std::min(told.disappearTS.size(), told.bubblePos.size()); ++i)
    for (const auto& bubble : game.wheel->allBubble) {
      const int to = told.bubblePos[i];
      if (bubble->disappearTS != told.disappearTS[i] || !MergeBoard::IsOpen(to, game.lv) || At(game, to) != 0) continue;
      std::swap(game.wheel->pos[std::size_t(to)], game.wheel->pos[std::size_t(*bubble->pos)]);
      bubble->pos = to;
    }
}
int MergeTable::At(const Game& game, int cell) const {
  return cell >= 0 && std::size_t(cell) < game.wheel->pos.size() ? game.wheel->pos[std::size_t(cell)] : 0;
}
std::vector<MergeBoard::Item> MergeTable::ReadItems() {
  constexpr int kWild = 3;
  std::vector<MergeBoard::Item> items;
  const auto file = ReadFile(Folders::Content() + "/resources/configs_json_abjson/ChallengeConfig.json");
  const auto config = nlohmann::json::parse(file.value());
  for (const auto& row : config.at("MergeGame"))
    items.push_back({.id = row.at("serverID"),
                     .family = row.at("contentTypeID"),
                     .level = row.at("level"),
                     .isWild = row.value("type", 0) == kWild});
  return items;
}
std::int64_t MergeTable::CoinsFor(const MergeBoard::Item& item) {
  constexpr std::int64_t kSmallestCoins = 2'000, kGiftCoins = 20'000;
  if (item.family == MergeBoard::kGifts) return kGiftCoins;
  return kSmallestCoins << ((item.family < MergeBoard::kCoins ? CoinLevel(item) : item.level) - 1);
}
bool MergeTable::CanChange(const Game& game, int cell) const {
  return At(game, cell) != 0 && MergeBoard::IsOpen(cell, game.lv) && !BubbleAt(game, cell);
}
bool MergeTable::CanLeave(const Game& game, int cell) const {
  return CanChange(game, cell) && std::ranges::count(game.wheel->lockPos, cell) == 0;
}
std::optional<int> MergeTable::FreeCell(const Game& game) {
  std::vector<int> free;
  for (int cell = 0; cell < MergeBoard::kCells; ++cell)
    if (At(game, cell) == 0 && MergeBoard::IsOpen(cell, game.lv)) free.push_back(cell);
  if (free.empty()) return {};
  return free[std::size_t(Draw(int(free.size())) - 1)];
}
void MergeTable::Change(Game& game, int cell, int id) {
  game.wheel->pos[std::size_t(cell)] = id;
  Forget(game, cell);
}
void MergeTable::Forget(Game& game, int cell) {
  std::erase_if(game.allPosInfo, [cell](const auto& sold) { return sold->pos == cell; });
}
