#include "gateway/features/bingo/bingo_cards.h"
#include "gateway/features/season_worth.h"
#include "protocol/PlatData/levels.msg.h"

using namespace PlatEvent;

std::int32_t BingoCards::Deal(const Player& player, std::int64_t stake, int spins) {
  Card card{.lrData = LRBingoData{.spinNum = spins, .bingoPool = stake * kPool}};
  for (int x = 0; x < Bingo::kSize; ++x) {
    std::vector<std::int32_t> numbers;
    for (int i = x == 0 ? 1 : 0; i < Bingo::kNumbers; ++i) numbers.push_back(x * Bingo::kNumbers + i);
    std::ranges::shuffle(numbers, rng_);
    numbers.resize(Bingo::kSize);
    card.lrData->bingoDial.push_back(LRBingoDial{.row = std::move(numbers)});
  }
  const auto list = list_.Of(player);
  const std::int32_t number = list->curBingoIndex + 1;
  list->curBingoIndex = number;
  list->bingoMailList.push_back(
      LRBingoMailInfo{.bingoIndex = number, .creatTime = Now(), .expireTime = Now() + kKeptNew, .featureBet = stake});
  list_.Keep(player, *list);
  Numbered(number).Keep(player, card);
  return number;
}
void BingoCards::End(const Player& player, std::int32_t number) {
  Numbered(number).Forget(player);
  const auto list = list_.Of(player);
  std::erase_if(list->bingoMailList, [number](const auto& each) { return each->bingoIndex == number; });
  list_.Keep(player, *list);
  Tell(player);
}
void BingoCards::Review(const Player& player) {
  const auto list = list_.Of(player);
  std::erase_if(list->bingoMailList, [&](const auto& each) {
    const auto card = Load(player, each->bingoIndex);
    if (card && (!card->lrData->bingoStag.empty() || card->purchase > 0)) each->expireTime = Now() + kKeptBegun;
    if (card && Raise(each->featureBet, StakeFor(player))) {
      card->lrData->bingoPool = each->featureBet * kPool;
      Keep(player, each->bingoIndex, *card);
    }
    if (card && each->expireTime > Now()) return false;
    Numbered(each->bingoIndex).Forget(player);
    return true;
  });
  list_.Keep(player, *list);
}
void BingoCards::AddTo(const Player& player, UserNewLevelRushInfo& rush) const {
  rush.bingoMailList = list_.Of(player)->bingoMailList;
  if (rush.tasks.empty()) rush.tasks.push_back(LevelRushTask{.reachLevel = 1});
}
void BingoCards::Tell(const Player& player) {
  auto rush = activities_.Standing<UserNewLevelRushInfo>(player, CLevel::NewLevelRush);
  if (!rush) return;
  AddTo(player, *rush);
  activities_.Change(player, CLevel::NewLevelRush, *rush);
}
