#include "gateway/features/challenge/challenge_hall.h"
#include "gateway/features/goods_lists.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace ChallengeGames;

// --- The pipe game ---

// Returns the state of the pipe game; null if the player isn't playing it.
msg::Sub<PipeGame> ChallengeHall::Pipes(const Visit& visit) {
  if (visit.game.gameID != kPipes || visit.game.needMulti == kChooses || visit.game.gameMsg->empty()) return {};
  return msg::Parse<PipeGame>(*visit.game.gameMsg);
}

void ChallengeHall::SpinPipes(const Visit& visit, const Req_PipeStartTurn&) {
  const auto pipes = Pipes(visit);
  const std::int32_t price = pipes ? pipes->baseUseItem * visit.game.multi * pipes->gameMulti : 0;
  if (!pipes || pipes->unChoosePipe > 0 || PipeTable::IsDone(*pipes) || host_.goods.Count(visit.player, kToken) < price)
    return Refuse(visit.client, PIPE_GAME_START_TURN, MergeTable::kWrong);
  UseTokens(visit, price);
  const int wilds = UseBoosts(visit, kMoreItems);
  const bool isWild = wilds > 0;
  const auto wished = std::exchange(wished_[visit.player.userID].pipeOutcome, std::nullopt);
  const int outcome = wished ? *wished : pipes_.Draw(isWild);
  Rsp_PipeStartTurn turn{.useWildNum = wilds, .outcomeType = outcome};
  turn.symbolID = pipes_.Symbols(outcome, isWild);
  if (outcome >= PipeBoard::kPipe1 && outcome <= PipeBoard::kPipe3) {
    // With a boost, the player may choose the pipe for the won piece, so the piece is added later.
    if (host_.goods.Count(visit.player, kJoker) > 0)
      pipes->unChoosePipe = outcome;
    else
      Lay(visit, *pipes, outcome, turn);
  } else if (outcome == PipeBoard::kChest) {
    const std::int32_t kind = pipes_.Between(1, std::size(kChests));
    turn.chestType = kind;
    const msg::Sub<PipeBoxData> chest = PipeBoxData{.boxType = kind, .boxMul = *pipes->gameMulti};
    if (chest->boxMul > 1) turn.boxData = chest;
    if (pipes->pipeBoxData.size() < kMaxChests)
      pipes->pipeBoxData.push_back(chest);
    else
      visit.game.multiLv = kind;
    visit.chests.resize(pipes->pipeBoxData.size(), visit.game.multi);
  }
  RewardInfo reward;
  for (GoodsCfg& goods : pipes_.Prize(outcome, std::int64_t(visit.game.multi) * pipes->gameMulti, Spin(visit.player))) {
    AddTo(reward, goods);
    turn.reward.push_back(std::move(goods));
  }
  Keep(visit, *pipes);
  host_.goods.Give(visit.player, reward);
  visit.client.Send(Lobby(PIPE_GAME_START_TURN), turn);
  TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
}

// Adds the won pieces to a pipe. If they reach a key, the key opens the player's first chest. A player without a chest
// gets coins for the key.
template <class Answer>
void ChallengeHall::Lay(const Visit& visit, PipeGame& pipes, int pipe, Answer& answer) {
  if (!PipeTable::Lay(pipes, pipe)) return;
  if (pipes.pipeBoxData.empty()) {
    answer.keyType = pipes_.Between(1, std::size(kChests));
    answer.keySellCoin = visit.game.multi * Spin(visit.player);
    RewardInfo price{.coin = *answer.keySellCoin};
    host_.goods.Give(visit.player, price);
  } else {
    visit.game.key = answer.keyType = *pipes.pipeBoxData.front()->boxType;
  }
}

void ChallengeHall::ChooseColor(const Visit& visit, const Req_PipeSetColor& request) {
  const auto pipes = Pipes(visit);
  if (!pipes || pipes->unChoosePipe < 1 || request.setColor < 1 || request.setColor > PipeBoard::kPipes)
    return Refuse(visit.client, PIPE_GAME_CHANGE_COLOR, MergeTable::kWrong);
  if (request.setColor != pipes->unChoosePipe) UseBoosts(visit, kJoker);
  Rsp_PipeSetColor answer{.keyType = 0};
  Lay(visit, *pipes, request.setColor, answer);
  pipes->unChoosePipe = 0;
  Keep(visit, *pipes);
  visit.client.Send(Lobby(PIPE_GAME_CHANGE_COLOR), answer);
}

void ChallengeHall::SetPipeMulti(const Visit& visit, const Req_SetPipeGameMulti& request) {
  const auto pipes = Pipes(visit);
  if (!pipes || request.multi < 1 || request.multi > PipeBoard::kMultis)
    return Refuse(visit.client, SET_PIPE_GAME_MULTI, MergeTable::kWrong);
  pipes->gameMulti = *request.multi;
  Keep(visit, *pipes);
  visit.client.Send(Lobby(SET_PIPE_GAME_MULTI), Rsp_SetPipeGameMulti{.multi = *request.multi});
}

void ChallengeHall::EndPipes(const Visit& visit, const Req_PipeCollectReward& request) {
  enum { kLevel = 1, kFinal };
  const auto pipes = Pipes(visit);
  // If the last level is already paid, the player can only request the final prize.
  const bool isLast = pipes && HasBit(pipes->lvRewardStatus, PipeBoard::kLevels);
  const std::int32_t type = isLast ? std::int32_t(kFinal) : *request.colType;
  const bool isPaid = visit.game.needMulti == kIsPaid;
  std::size_t place = 0;
  if (pipes && type == kLevel && request.colLv == pipes->curLv && PipeTable::IsDone(*pipes)) {
    place = std::size_t(*pipes->curLv) - 1;
    pipes->lvRewardStatus = pipes->lvRewardStatus | std::int64_t(1) << pipes->curLv;
    pipes->curLv = std::min(pipes->curLv + 1, PipeBoard::kLevels);
  } else if (isLast) {
    place = pipes->lvReward.size() - 1;
    visit.game.needMulti = kIsPaid;
  } else {
    return Refuse(visit.client, PIPE_COLLECT_REWARD, MergeTable::kWrong);
  }
  Keep(visit, *pipes);
  RewardInfo reward{.coin = *pipes->lvReward[place]->coinReward};
  for (const auto& goods : pipes->lvReward[place]->cfg) AddTo(reward, *goods);
  if (!isPaid) host_.goods.Give(visit.player, reward);
  Rsp_PipeCollectReward answer{.colType = type, .reward = std::move(reward)};
  if (type == kFinal) answer.pipeGame = pipes;
  visit.client.Send(Lobby(PIPE_COLLECT_REWARD), answer);
}

void ChallengeHall::OpenPipeChest(const Visit& visit, const Req_OpenPipeBox& request) {
  enum { kForDiamonds = 1, kByKey };
  const auto pipes = Pipes(visit);
  const std::int32_t kind = request.boxType;
  if (!pipes || kind < 1 || kind > std::ssize(kChests))
    return Refuse(visit.client, OPEN_PIPE_GAME_BOX, MergeTable::kWrong);
  auto& held = pipes->pipeBoxData;
  const auto chest = std::ranges::find_if(held, [&](const auto& each) {
    return each->boxType == kind && (request.type == kByKey || each->boxMul == request.boxMul);
  });
  const bool isOffered = request.isExt == 1 && visit.game.multiLv == kind;
  const std::int32_t times = isOffered ? *pipes->gameMulti : chest != held.end() ? *(*chest)->boxMul : 0;
  if (times == 0 ||
      (request.type == kByKey ? visit.game.key != kind : !PayDiamonds(visit, kChests[kind - 1].diamonds * times)))
    return Refuse(visit.client, OPEN_PIPE_GAME_BOX, MergeTable::kWrong);
  if (request.type == kByKey) visit.game.key.clear();
  const std::int32_t multi =
      TakeMulti(visit.game, visit.chests, isOffered ? kMaxChests : std::size_t(chest - held.begin()));
  if (isOffered)
    visit.game.multiLv.clear();
  else
    held.erase(chest);
  Keep(visit, *pipes);
  RewardInfo reward{.coin = InChest(visit.player, multi, kChests[kind - 1].coins * times)};
  host_.goods.Give(visit.player, reward);
  Rsp_OpenPipeBox answer{.reward = std::move(reward)};
  answer.boxData = held;
  visit.client.Send(Lobby(OPEN_PIPE_GAME_BOX), answer);
}
