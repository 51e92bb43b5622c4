#include "gateway/features/challenge/challenge_hall.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace ChallengeGames;

// --- On the merge board ---

void ChallengeHall::Act(const Visit& visit, const Req_MoveTool& request) {
  enum { kSpawn = 1, kSplit = 3 };
  if (!IsMerging(visit)) return Refuse(visit.client, PUT_MOVE_DEGRADE_TOOL, MergeTable::kWrong);
  MergeTable::Game& game = *visit.game.mergeGame;
  const std::int32_t price = game.useItem * visit.game.multi;
  auto refusal = MergeTable::kWrong;
  if (request.type == kSpawn && host_.goods.Count(visit.player, kToken) >= price) {
    refusal = merging_.Spawn(game);
    if (refusal == MergeTable::kNone) UseTokens(visit, price);
    game.waste = -price;
  } else if (request.type == kSplit && visit.player.diamonds >= MergeTable::kSplitPrice) {
    refusal = merging_.Split(game, request.click);
    if (refusal == MergeTable::kNone) PayDiamonds(visit, MergeTable::kSplitPrice);
  }
  if (refusal != MergeTable::kNone) return Refuse(visit.client, PUT_MOVE_DEGRADE_TOOL, refusal);
  TellBoard(visit);
  if (request.type == kSpawn) TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
}

void ChallengeHall::Take(const Visit& visit, const Req_MoveToolNew& request) {
  enum { kBoard = 1, kBubblesMoved, kBubbleEnded };
  if (!IsMerging(visit)) return;
  MergeTable::Game& game = *visit.game.mergeGame;
  if (request.type == kBubblesMoved)
    if (const auto told = msg::Parse<MoveTool2>(*request.data)) merging_.MoveBubbles(game, *told);
  if (request.type == kBubbleEnded)
    if (const auto told = msg::Parse<MoveTool3>(*request.data))
      for (const std::int64_t end : told->disappearTS) merging_.EndBubble(game, end, Now());
  if (request.type != kBoard) return;
  const auto told = msg::Parse<MoveTool1>(*request.data);
  // Bubbles may have ended while the player was disconnected.
  for (const auto& bubble : std::vector(game.wheel->allBubble))
    if (told && told->wheels && std::ranges::none_of(told->wheels->allBubble, [&bubble](const auto& each) {
          return each->disappearTS == bubble->disappearTS;
        }))
      merging_.EndBubble(game, bubble->disappearTS, Now());
  const auto merged = told && told->wheels ? merging_.Move(game, *told->wheels) : std::nullopt;
  // If the player's move wasn't possible, sends the old board.
  if (!merged) {
    const Rsp_MoveTool1 board{.wheel = game.wheel};
    return visit.client.Send(Lobby(MERGE_MOVE_NEW), Rsp_MoveToolNew{.type = kBoard, .data = msg::Serialize(board)});
  }
  if (*merged > 0) Reward(visit, *merged);
}

// After some merges, offers an item for diamonds (a bubble). With a boost, merges can also bring coins or diamonds.
void ChallengeHall::Reward(const Visit& visit, int level) {
  constexpr int kBubbleFrom = 3, kItemsFrom = 5, kBubbles = 8;
  constexpr std::int32_t kNewItems = 2;
  MergeTable::Game& game = *visit.game.mergeGame;
  Rsp_MoveTool2 news;
  if (level >= kItemsFrom && host_.goods.Count(visit.player, kMoreItems) > 0) {
    constexpr int kPaying[] = {602, 603, 701, 901};
    if (merging_.Put(game, kPaying[merging_.Draw(std::size(kPaying)) - 1]) == MergeTable::kNone) {
      host_.goods.Add(visit.player, kMoreItems, -1);
      const auto& put = game.changeInfo.back();
      news.outBooster2.push_back(OutBooster2{.outBooster2 = *put->goodsID, .outBooster2Pos = *put->pos});
    }
  }
  if (wished_[visit.player.userID].hasBubble || (level >= kBubbleFrom && merging_.Draw(kBubbles) == 1)) {
    const int family = game.target.front()->toolANum.front()->goodsId / 100;
    if (auto bubble = merging_.Blow(game, family * 100 + std::min(level, 6), Now())) {
      news.bubble.push_back(std::move(*bubble));
      wished_[visit.player.userID].hasBubble = false;
    }
  }
  if (news.bubble.empty() && news.outBooster2.empty()) return;
  visit.client.Send(Lobby(MERGE_MOVE_NEW), Rsp_MoveToolNew{.type = kNewItems, .data = msg::Serialize(news)});
}

void ChallengeHall::Collect(const Visit& visit, const Req_MergeCollect& request) {
  enum { kOrder = 1, kThing, kBubble, kLevel, kSell, kUndo, kFinal };
  if (!IsMerging(visit)) return Refuse(visit.client, MERGE_COLLECT, MergeTable::kWrong);
  MergeTable::Game& game = *visit.game.mergeGame;
  const bool isPaid = visit.game.needMulti == kIsPaid;
  std::optional<RewardInfo> reward;
  auto refusal = MergeTable::kWrong;
  switch (request.type) {
    case kOrder:
      if (const auto coins = merging_.Deliver(game, request.targetId, request.posId)) reward.emplace().coin = *coins;
      break;
    case kThing:
      reward = merging_.Collect(game, request.sellPos);
      // Multiplies only the diamonds (`gold`), because the coins are already multiplied.
      if (reward) reward->gold = reward->gold * visit.game.multi;
      break;
    case kBubble:
      if (const Bubble* const bubble = merging_.BubbleAt(game, request.extPos);
          bubble && PayDiamonds(visit, bubble->price)) {
        merging_.Pop(game, request.extPos);
        reward.emplace();
      }
      break;
    case kLevel:
      reward = EndLevel(visit, request.lvReward);
      break;
    case kSell:
      refusal = merging_.Sell(game, request.changePos);
      break;
    case kUndo:
      refusal = merging_.TakeBack(game, request.revokePos);
      break;
    case kFinal:
      reward = EndGame(visit);
      break;
  }
  if (!reward && refusal != MergeTable::kNone) return Refuse(visit.client, MERGE_COLLECT, refusal);
  if (reward) {
    if (!isPaid) host_.goods.Give(visit.player, *reward);
    visit.client.Send(
        Lobby(MERGE_COLLECT),
        Rsp_MergeReward{.type = *request.type, .coin = *reward->coin, .gold = *reward->gold, .stamp = reward->stamp});
  }
  request.type == kLevel ? TellLevel(visit) : TellBoard(visit);
  if (reward && request.type == kOrder) BringChest(visit);
}

std::optional<RewardInfo> ChallengeHall::EndLevel(const Visit& visit, std::int32_t level) {
  MergeTable::Game& game = *visit.game.mergeGame;
  if (level != game.lv || level < 1 || !MergeTable::AllDelivered(game)) return {};
  game.status = game.status | std::int64_t(1) << level;
  merging_.BeginLevel(game, level + 1, visit.game.multi * Worth(visit.player), visit.game.multi * Spin(visit.player));
  return MergeTable::PrizeOf(*game.levelReward[std::size_t(level) - 1], visit.game.multi);
}

std::optional<RewardInfo> ChallengeHall::EndGame(const Visit& visit) {
  MergeTable::Game& game = *visit.game.mergeGame;
  if (game.lv != 0) return {};
  visit.game.needMulti = kIsPaid;
  std::ranges::fill(game.wheel->pos, 0);
  game.wheel->allBubble.clear();
  return MergeTable::PrizeOf(*game.levelReward.back(), visit.game.multi);
}

void ChallengeHall::Use(const Visit& visit, const Req_UseProp& request) {
  if (request.itemID != kJoker || !IsMerging(visit) || host_.goods.Count(visit.player, kJoker) < 1)
    return Refuse(visit.client, USE_PROP, MergeTable::kWrong);
  const auto refusal = merging_.SpawnJoker(*visit.game.mergeGame);
  if (refusal != MergeTable::kNone) return Refuse(visit.client, USE_PROP, refusal);
  UseBoosts(visit, kJoker);
  visit.client.Send(Lobby(USE_PROP), Rsp_UseProp{.gameID = *visit.game.gameID});
  TellBoard(visit);
}

// --- Chests and keys ---

void ChallengeHall::BringChest(const Visit& visit) {
  constexpr int kOrdersPerChest = 3;  // about one of 3 filled orders brings a chest or a key
  Wished& wished = wished_[visit.player.userID];
  if (wished.chest == 0 && !wished.hasKey && merging_.Draw(kOrdersPerChest) != 1) return;
  auto& chests = visit.game.box;
  OutChallengeBox news;
  const bool isKey = wished.hasKey || (wished.chest == 0 && !chests.empty() && merging_.Draw(kOrdersPerChest) == 1);
  if (isKey && !chests.empty()) {
    visit.game.key = news.keyType = chests[std::size_t(merging_.Draw(int(chests.size()))) - 1];
  } else {
    news.boxType = wished.chest > 0 ? wished.chest : merging_.Draw(std::size(kChests));
    if (chests.size() < kMaxChests)
      chests.push_back(*news.boxType);
    else
      // `multiLv`: a chest for which there is no free place; the player can only open it now
      visit.game.multiLv = *news.boxType;
    visit.chests.resize(chests.size(), visit.game.multi);
  }
  wished.chest = 0, wished.hasKey = false;
  visit.client.Send(Lobby(OUT_CHALLENGE_BOX_KEY), news);
}

// Removes a chest's multiplier from `chests`, and returns it. If there is none, returns the current game's multiplier.
std::int32_t ChallengeHall::TakeMulti(const ChallengeGameInfo& game, Multis& chests, std::size_t place) {
  if (place >= chests.size()) return game.multi;
  const std::int32_t multi = chests[place];
  chests.erase(chests.begin() + std::ptrdiff_t(place));
  return multi;
}

void ChallengeHall::Open(const Visit& visit, const Req_OpenTreasureChest& request) {
  enum { kForDiamonds = 1, kByKey };
  auto& chests = visit.game.box;
  const std::int32_t kind = request.boxType;
  const auto held = std::ranges::find(chests, kind);
  const bool isOffered = request.isExt == 1 && visit.game.multiLv == kind;
  const bool isThere = kind >= 1 && kind <= std::ssize(kChests) && (isOffered || held != chests.end());
  const Chest& chest = kChests[isThere ? kind - 1 : 0];
  const bool isPaid = isThere && (request.type == kByKey ? visit.game.key == kind : PayDiamonds(visit, chest.diamonds));
  if (!isPaid) return Refuse(visit.client, OPEN_TREASURE_CHEST, MergeTable::kWrong);
  if (request.type == kByKey) visit.game.key.clear();
  const std::int32_t multi =
      TakeMulti(visit.game, visit.chests, isOffered ? kMaxChests : std::size_t(held - chests.begin()));
  if (isOffered)
    visit.game.multiLv.clear();
  else
    chests.erase(held);
  // A key without a chest would be refused at each opening of the board.
  if (visit.game.key == kind && std::ranges::count(chests, kind) == 0) visit.game.key.clear();
  RewardInfo reward{.coin = InChest(visit.player, multi, chest.coins)};
  host_.goods.Give(visit.player, reward);
  Rsp_OpenTreasureChest answer{.reward = std::move(reward)};
  answer.box = chests;
  visit.client.Send(Lobby(OPEN_TREASURE_CHEST), answer);
}
