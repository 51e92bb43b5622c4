#include "gateway/features/challenge/pipe_game.h"

#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"

using namespace PlatEvent;

PipeTable::Game PipeTable::New(std::int32_t multi, std::int64_t spin, std::int64_t finalCoins) {
  Game game{.curLv = 1, .lvRewardStatus = 0, .baseUseItem = 1, .unChoosePipe = 0, .gameMulti = 1};
  for (int level = 1; level <= PipeBoard::kLevels + 1; ++level) {
    game.lvReward.push_back(InlineLevelReward{.lv = level, .coinReward = 0});
    if (level > PipeBoard::kLevels) break;
    if (level >= kStampsFrom) game.lvReward.back()->cfg.push_back(GoodsLists::Stamps(0, 2 * multi));
    LevelPipeInfo pipes{.lv = level};
    for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe)
      pipes.onePipeInfo.push_back(OnePipeInfo{.pipeID = pipe, .moveStep = 0});
    game.levelInfo.push_back(std::move(pipes));
  }
  RaisePrizes(game, multi * spin, multi * finalCoins);
  return game;
}
void PipeTable::RaisePrizes(Game& game, std::int64_t spin, std::int64_t finalCoins) {
  for (const auto& reward : game.lvReward)
    Raise(reward->coinReward, reward->lv > PipeBoard::kLevels ? finalCoins : spin);
}
OnePipeInfo& PipeTable::Pipe(Game& game, int pipe) {
  return *game.levelInfo[std::size_t(game.curLv) - 1]->onePipeInfo[std::size_t(pipe) - 1];
}
bool PipeTable::Lay(Game& game, int pipe) {
  auto& laid = Pipe(game, pipe);
  const int key = PipeBoard::KeyJoint(game.curLv, pipe);
  const bool wasAhead = key >= laid.moveStep;
  laid.moveStep = PipeBoard::Laid(game.curLv, pipe, laid.moveStep, game.gameMulti);
  return wasAhead && key < laid.moveStep;
}
bool PipeTable::IsDone(Game& game) {
  for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe)
    if (Pipe(game, pipe).moveStep >= PipeBoard::JointsOf(game.curLv, pipe)) return true;
  return false;
}
int PipeTable::Draw(bool isSure) {
  constexpr int kWeights[] = {26, 21, 21, 21, 2, 1, 3, 3};  // relative chance of each result
  int first = isSure ? kWeights[0] : 0, all = 0;
  for (const int weight : kWeights) all += weight;
  int drawn = Between(first, all - 1);
  int outcome = 0;
  while (drawn >= kWeights[outcome]) drawn -= kWeights[outcome++];
  return outcome;
}
std::vector<std::int32_t> PipeTable::Symbols(int outcome, bool isWild) {
  using namespace PipeBoard;
  if (isWild) return {kSymbols[kWild], kSymbols[outcome], kSymbols[kWild]};
  if (outcome != kNothing) return {kSymbols[outcome], kSymbols[outcome], kSymbols[outcome]};
  const int first = Between(kPipe1, kChest);
  return {kSymbols[first], kSymbols[first % kChest + 1], kSymbols[Between(kPipe1, kChest)]};
}
std::vector<GoodsCfg> PipeTable::Prize(int outcome, std::int64_t times, std::int64_t spin) {
  constexpr std::int64_t kManyCoinsFactor = 2, kTokens = 5, kDiamonds = 3;
  constexpr std::int32_t kToken = Define::C_Common::GoodsID::MergeProp;
  std::vector<GoodsCfg> goods;
  if (outcome == PipeBoard::kCoins) goods.push_back(GoodsLists::Coins(times * spin));
  if (outcome == PipeBoard::kManyCoins) goods.push_back(GoodsLists::Coins(kManyCoinsFactor * times * spin));
  if (outcome == PipeBoard::kGift)
    goods.push_back(Between(0, 1) == 0 ? GoodsLists::Diamonds(kDiamonds * times)
                                       : GoodsLists::Thing(kToken, kTokens * times));
  return goods;
}
