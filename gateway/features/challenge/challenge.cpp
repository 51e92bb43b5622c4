// The challenge: spins bring tokens, with which the player plays a small game. There are two games, which alternate
// weekly.

#include <sstream>

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/challenge/challenge_hall.h"
#include "gateway/features/goods_lists.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace ChallengeGames;

namespace {

constexpr std::int32_t kUnlockLevel = 7, kOnTheRoad = 9;
constexpr std::int32_t kMultis[] = {1, 2, 3, 5, 10};
constexpr std::int32_t kTokens = 12, kWelcome = 20;
// With this number of tokens, a page over the reels invites the player to the game.
constexpr std::int32_t kInvited = 150;

struct GemOffer {
  std::int32_t tokens, diamonds;
};
constexpr GemOffer kGemOffers[] = {{15, 20}, {40, 50}, {100, 110}};

// Packs of boosts, from small to large.
struct Pack {
  double price;
  std::int32_t boosts, tokens;
  std::int64_t coins;
};
constexpr Pack kPacks[] = {{1.99, 10, 20, 1'000'000}, {4.99, 30, 60, 3'000'000}, {9.99, 70, 140, 7'000'000}};
constexpr auto kScene = std::int32_t(ItemSceneID::Challenge);
constexpr std::int32_t kFirstPack = 1501;
constexpr double kGoldenPass = 9.99;
constexpr std::int64_t kGoldenCoins = 5'000'000;

constexpr std::int32_t kPassType = 3;
constexpr Pass::Rules kPassRules{.type = kPassType,
                                 .name = "Challenge",
                                 .levels = 20,
                                 // Tokens that the player must have used to reach this level.
                                 .points = [](std::int32_t level) { return level * 15; },
                                 .goods = [](std::int32_t level, std::int32_t track) -> Pass::Goods {
                                   constexpr std::int64_t kCoins[] = {5'000, 150'000};
                                   if (track == Pass::kGold && level % 5 == 0) return {GoodsLists::Diamonds(level * 2)};
                                   return {GoodsLists::Coins(kCoins[track] * level)};
                                 },
                                 .greatEvery = 5,
                                 .followsBets = true};

}  // namespace

ChallengeHall::ChallengeHall(const FeatureHost& host)
    : FeaturePart(host), rank_(host), pass_(host, kPassRules, kPass), merging_(host.seed), pipes_(host.seed) {
  TellAtLogin(&ChallengeHall::LoginData);
  AddToAnswer(GET_TODAY_ADVERTISEMENT, [this](const Player& player) {
    // ID of the first game's banner; the second game's banner has the next ID
    constexpr std::int32_t kFirstBanner = 2000, kOrder = 12;
    Rsp_GetAdvertisement banners;
    banners.ad.push_back(
        TodayAdvertisement{.adID = kFirstBanner + *Load(player).game->gameID, .group = 1, .order = kOrder});
    return banners;
  });
  OnStake(&ChallengeHall::CountSpin);
  AnswerVisit(NOTIFY_SPIN_CHALLENGE, &ChallengeHall::TellProgress);
  AnswerVisit(GET_CHALLENGE_PASS, &ChallengeHall::TellPass);
  AnswerVisit(GET_CHALLENGE_GAME_INFO, &ChallengeHall::TellGame);
  AnswerVisit(GET_CHALLENGE_MULTI, &ChallengeHall::OfferMultis);
  AnswerVisit(SET_CHALLENGE_MULTI, &ChallengeHall::Begin);
  AnswerVisit(EXCHANGE_PROP_GEMS, &ChallengeHall::SellTokens);
  AnswerVisit(PUT_MOVE_DEGRADE_TOOL, &ChallengeHall::Act);
  AnswerVisit(MERGE_MOVE_NEW, &ChallengeHall::Take);
  AnswerVisit(MERGE_COLLECT, &ChallengeHall::Collect);
  AnswerVisit(USE_PROP, &ChallengeHall::Use);
  AnswerVisit(OPEN_TREASURE_CHEST, &ChallengeHall::Open);
  AnswerVisit(PIPE_GAME_START_TURN, &ChallengeHall::SpinPipes);
  AnswerVisit(PIPE_GAME_CHANGE_COLOR, &ChallengeHall::ChooseColor);
  AnswerVisit(PIPE_COLLECT_REWARD, &ChallengeHall::EndPipes);
  AnswerVisit(SET_PIPE_GAME_MULTI, &ChallengeHall::SetPipeMulti);
  AnswerVisit(OPEN_PIPE_GAME_BOX, &ChallengeHall::OpenPipeChest);
  Answer<Req_CollectPassAward>(COLLECT_PASS_AWARD, kPassType,
                               [this](GatewayClient& client, Player& player, const auto& request) {
                                 Load(player);
                                 pass_.Collect(client, player, request);
                               });
  Answer<Req_GetRankList>(GET_RANK_LIST, ChallengeRank::kType,
                          [this](GatewayClient& client, Player& player, const auto&) {
                            const std::int64_t end = Load(player).end;
                            client.Send(Lobby(GET_RANK_LIST), rank_.List(player, end, RankedTokens(player, end)));
                          });
  Answer<Req_CollectRankReward>(COLLECT_RANK_REWARD, ChallengeRank::kType,
                                [this](GatewayClient& client, Player& player, const auto&) {
                                  client.Send(Lobby(COLLECT_RANK_REWARD), rank_.Collect(player, Load(player).end));
                                });
  StockPacks();
  AddWishes();
}

ChallengeHall::Standing ChallengeHall::Load(const Player& player) {
  Standing known{.game = game_.Of(player)};
  FollowBets(player, *known.game);
  std::istringstream times(host_.players.LoadValue(player.userID, kTimesKey));
  times >> known.end >> known.spins;
  for (std::int32_t multi = 0; times >> multi;) known.chests.push_back(multi);
  const bool isNow = known.end > Now();
  const Standing before = known;
  if (!isNow) {
    // A new week begins, with the other game.
    const bool hadMerge = known.end > 0 && before.game->gameID == kMerge;
    known.game = ChallengeGameInfo{.gameID = hadMerge ? kPipes : kMerge, .multi = 1, .needMulti = kChooses};
    known.chests.clear();
    constexpr std::int64_t kDays = 7;
    std::int64_t end = Calendar::EndOfSeason(Now() * 1000, kDays);
    // After a change of the time zone, `end` may be the old week's end again. Then the next week's end is used.
    if (!Calendar::HasFollowed(end, before.end * 1000)) end = Calendar::EndOfSeason(end, kDays);
    known.end = end / 1000;
    Keep(player, known);
  }
  // The pass and the ranking end together with the week.
  const std::int64_t last = host_.players.Number(player.userID, kPassEndKey);
  if (last != known.end) host_.players.SaveValue(player.userID, kPassEndKey, std::to_string(known.end));
  if (last > 0 && last <= Now()) {
    rank_.Settle(player, last, RankedTokens(player, last), Worth(player));
    pass_.End(player, isNow ? RewardInfo() : LeftIn(player, *before.game, before.chests));
    if (GatewayClient* const client = host_.goods.ClientOf(player))
      client->Send(Lobby(USER_RANK_REWARD_CHANGE),
                   Rsp_UserRankDataInfoChange{.userRankDataInfo = rank_.Of(player, known.end)});
  }
  return known;
}

// Raises the prizes of a running game if the player now bets more.
void ChallengeHall::FollowBets(const Player& player, ChallengeGameInfo& game) const {
  if (game.needMulti != kPlays) return;
  const std::int64_t spin = Spin(player), final = FinalCoins(player);
  if (game.mergeGame) MergeTable::RaisePrizes(*game.mergeGame, game.multi, Worth(player), spin, final);
  if (const auto pipes = game.gameID == kPipes ? msg::Parse<PipeGame>(*game.gameMsg) : nullptr) {
    PipeTable::RaisePrizes(*pipes, game.multi * spin, game.multi * final);
    game.gameMsg = msg::Serialize(*pipes);
  }
}

// Returns what the player hasn't collected at the end of a week: prizes, and the coins of unopened chests.
RewardInfo ChallengeHall::LeftIn(const Player& player, const ChallengeGameInfo& game, Multis chests) const {
  RewardInfo left;
  for (const std::int32_t kind : game.box)
    left.coin += InChest(player, TakeMulti(game, chests), kChests[kind - 1].coins);
  if (const auto pipes = msg::Parse<PipeGame>(*game.gameMsg))
    for (const auto& chest : pipes->pipeBoxData)
      left.coin += InChest(player, TakeMulti(game, chests), kChests[chest->boxType - 1].coins * chest->boxMul);
  const auto add = [&left](const auto& goods) { AddTo(left, *goods); };
  if (game.needMulti != kPlays) return left;
  if (game.gameID == kMerge && game.mergeGame) {
    const MergeTable::Game& board = *game.mergeGame;
    const bool isLevel = board.lv > 0 && MergeTable::AllDelivered(board);
    const auto pay = [&](const LevelReward& level) {
      for (const auto& goods : GoodsLists::Of(*level.rewardInfo)) AddTo(left, *goods, game.multi);
    };
    if (isLevel) pay(*board.levelReward[std::size_t(board.lv) - 1]);
    if (board.lv == 0 || (isLevel && board.lv == MergeBoard::kLevels)) pay(*board.levelReward.back());
  }
  if (const auto pipes = game.gameID == kPipes ? msg::Parse<PipeGame>(*game.gameMsg) : nullptr;
      pipes && !pipes->lvReward.empty()) {
    if (pipes->unChoosePipe > 0 && PipeTable::Lay(*pipes, pipes->unChoosePipe) && pipes->pipeBoxData.empty())
      left.coin += game.multi * Spin(player);
    const bool isLast = HasBit(pipes->lvRewardStatus, PipeBoard::kLevels);
    const bool isLevel = !isLast && PipeTable::IsDone(*pipes);
    const auto pay = [&](const InlineLevelReward& reward) {
      AddTo(left, GoodsLists::Coins(reward.coinReward));
      std::ranges::for_each(reward.cfg, add);
    };
    if (isLevel) pay(*pipes->lvReward[std::size_t(pipes->curLv) - 1]);
    if (isLast || (isLevel && pipes->curLv == PipeBoard::kLevels)) pay(*pipes->lvReward.back());
  }
  return left;
}

// --- Data for the game ---

// Returns the game's state, together with general data such as prices.
msg::Sub<ChallengeGameInfo> ChallengeHall::Full(const Player& player, const ChallengeGameInfo& game) {
  auto told = msg::Clone(game);
  for (std::size_t i = 0; i < std::size(kChests); ++i)
    told->boxConfig.push_back(ChallengeBoxInfo{.boxType = std::int32_t(i) + 1, .needGems = kChests[i].diamonds});
  for (const GemOffer& offer : kGemOffers)
    told->purGems.push_back(ChallengeGems{.propNum = offer.tokens, .gemsNum = offer.diamonds});
  std::int32_t item = kFirstPack;
  for (const std::int32_t boost : {kMoreTokens, kMoreItems, kJoker})
    for (const Pack& pack : kPacks)
      told->buffInfo.push_back(ChallengeBuffInfo{.itemID = item++,
                                                 .price = pack.price,
                                                 .buffID = boost,
                                                 .buffNum = pack.boosts,
                                                 .propNum = pack.tokens,
                                                 .coin = pack.coins * player.packWorth});
  return told;
}

Rsp_GetPlatInfo ChallengeHall::LoginData(const Player& player) {
  constexpr std::int32_t kGear = 3;
  const Standing known = Load(player);
  Rsp_GetPlatInfo told;
  told.cfg = PlatCommonCfg{.challengePassInfo = PassConfig(player, known.end), .challengeToolGear = kGear};
  told.cfg->rankChallengeCfg = ChallengeRank::Config(Worth(player));
  told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kOnTheRoad, .needLv = kUnlockLevel});
  told.info = UserCommonInfo();
  told.info->gameInfo = Full(player, *known.game);
  told.info->challengePassInfo = pass_.Of(player);
  told.info->userRankDataInfo = rank_.Of(player, known.end);
  told.info->userAbInfo = UserABInfo{.challengeRankAB = 1};
  return told;
}

PassInfo ChallengeHall::PassConfig(const Player& player, std::int64_t end) const {
  PassInfo pass = pass_.For(player).Config(end - kWeekSeconds, end);
  pass.recommendGear = 1;
  return pass;
}

// Returns true once a day, for players with enough tokens, if a page may open over the reels.
bool ChallengeHall::IsTimeToInvite(const Player& player) {
  constexpr const char* kInvitationDay = "challenge invitation";
  const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
  if (host_.goods.Count(player, kToken) < kInvited || host_.players.Number(player.userID, kInvitationDay) == today ||
      !MayInterrupt(player))
    return false;
  host_.players.SaveValue(player.userID, kInvitationDay, std::to_string(today));
  return true;
}

// Sends how close the player is to new tokens. `isQuiet`: the game shows no animation. `invites`: after this spin, a
// page invites the player to the game.
void ChallengeHall::TellMeter(const Visit& visit, double speed, bool isQuiet, bool invites) {
  const std::int32_t tokens = host_.goods.Count(visit.player, kToken);
  visit.client.Send(Lobby(NOTIFY_SPIN_CHALLENGE), Rsp_NotifySpinChallenge{.speed = speed,
                                                                          .toolNum = tokens,
                                                                          .upLimitNum = kInvited,
                                                                          .curNum = tokens,
                                                                          .spinTimes = 1,
                                                                          .canOpenTimes = invites ? 1 : 0,
                                                                          .wasteType = isQuiet});
}

void ChallengeHall::TellProgress(const Visit& visit, const Req_GetProgress&) {
  TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
}

void ChallengeHall::TellPass(const Visit& visit, const Req_ChallengePass&) {
  visit.client.Send(Lobby(GET_CHALLENGE_PASS), Rsp_ChallengePass{.challengePassInfo = pass_.Of(visit.player),
                                                                 .passCfg = PassConfig(visit.player, visit.end)});
}

void ChallengeHall::TellGame(const Visit& visit, const Req_GetChallengeGameInfo&) {
  visit.client.Send(Lobby(GET_CHALLENGE_GAME_INFO),
                    Rsp_GetChallengeGameInfo{.gameInfo = Full(visit.player, visit.game)});
}

void ChallengeHall::TellBoard(const Visit& visit) {
  const MergeTable::Game& game = *visit.game.mergeGame;
  MergeTable::Game news{.waste = *game.waste, .wheel = game.wheel};
  news.changeInfo = game.changeInfo;
  news.target = game.target;
  visit.client.Send(Lobby(NOTIFY_MERGE_MOVE), news);
}

// --- Tokens ---

void ChallengeHall::CountSpin(GatewayClient& client, Player& player, const Seat&, std::int64_t) {
  if ((player.pbStatus & 1) != 0 && player.level < kUnlockLevel) return;
  Visited(client, player, [this](const Visit& visit) {
    if (++visit.spins < kSpinsForTokens)
      return TellMeter(visit, double(visit.spins) / kSpinsForTokens, true, IsTimeToInvite(visit.player));
    visit.spins = 0;
    // Players who still have enough tokens see no animation for the new ones.
    const bool isNews = host_.goods.Count(visit.player, kToken) < kTokens;
    const bool isMore = host_.goods.Count(visit.player, kMoreTokens) > 0;
    if (isMore) host_.goods.Add(visit.player, kMoreTokens, -1);
    // With a boost, the player gets additional tokens.
    const auto& board = visit.game.mergeGame;
    const std::int32_t more = visit.game.gameID == kPipes ? kTokens : visit.game.multi * (board ? *board->useItem : 1);
    host_.goods.Add(visit.player, kToken, kTokens + (isMore ? more : 0));
    TellMeter(visit, 1, !isNews);
  });
}

std::int64_t ChallengeHall::InChest(const Player& player, std::int32_t multi, std::int64_t coins) const {
  const std::int64_t content = std::max(coins * Worth(player), Spin(player));
  return std::llround(double(multi * content) * host_.players.vip(player).chests);
}

// Takes diamonds from the player. Returns false if the player has too few.
bool ChallengeHall::PayDiamonds(const Visit& visit, std::int32_t price) {
  if (visit.player.diamonds < price) return false;
  visit.player.diamonds -= price;
  host_.players.Keep(visit.player);
  host_.players.TellAll(visit.client);
  return true;
}

void ChallengeHall::SellTokens(const Visit& visit, const Req_ExchangeProp& request) {
  const auto* const offer = std::ranges::find(kGemOffers, *request.gemsNum, &GemOffer::diamonds);
  if (offer == std::end(kGemOffers) || !PayDiamonds(visit, offer->diamonds))
    return Refuse(visit.client, EXCHANGE_PROP_GEMS, MergeTable::kWrong);
  host_.goods.Add(visit.player, kToken, offer->tokens);
  visit.client.Send(Lobby(EXCHANGE_PROP_GEMS), Rsp_ExchangeProp{.propNum = offer->tokens});
  TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
}

void ChallengeHall::StockPacks() {
  std::int32_t item = kFirstPack;
  for (const std::int32_t boost : {kMoreTokens, kMoreItems, kJoker})
    for (const Pack& pack : kPacks) {
      ProductInfo product{.itemID = item++, .showType = boost, .scene = kScene, .price = pack.price};
      product.goods = {GoodsLists::SoldCoins(pack.coins), GoodsLists::VipPointsFor(pack.price)};
      for (const auto& [id, count] :
           {std::pair(boost, pack.boosts), std::pair<std::int32_t, std::int32_t>(kToken, pack.tokens)})
        product.goods.push_back(Pro_GoodsInfo{.id = id, .type = 1, .num = count});
      host_.store.Sell(std::move(product));
    }
  ProductInfo golden{.itemID = item, .showType = 1, .scene = kScene, .price = kGoldenPass};
  golden.goods = {GoodsLists::SoldCoins(kGoldenCoins), GoodsLists::VipPointsFor(kGoldenPass)};
  host_.store.Sell(
      std::move(golden),
      [this](Purchase& purchase) {
        Load(purchase.player);
        pass_.Open(purchase, Pass::kGold);
      },
      [this](Player& player) {
        Load(player);
        return pass_.Has(player, Pass::kGold);
      });
}

// Takes tokens from the player. Each used token is also a point for the pass and the ranking. Players who use their
// first one on the week's last day are too late for the ranking.
void ChallengeHall::UseTokens(const Visit& visit, std::int32_t count) {
  if (pass_.Of(visit.player)->exp == 0 && visit.end - Now() <= kDaySeconds)
    host_.players.SaveValue(visit.player.userID, kLateKey, std::to_string(visit.end));
  host_.goods.Add(visit.player, kToken, -count);
  pass_.AddPoints(visit.player, count);
}
// Returns the tokens that count for the ranking of the week with this end. 0: the player isn't in the ranking.
std::int64_t ChallengeHall::RankedTokens(const Player& player, std::int64_t end) const {
  return host_.players.Number(player.userID, kLateKey) == end ? 0 : std::int64_t(*pass_.Of(player)->exp);
}
// Takes as many boosts from the player as the multiplier says, or all if there are fewer. Returns their number.
int ChallengeHall::UseBoosts(const Visit& visit, std::int32_t boost) {
  const int count = std::min(int(host_.goods.Count(visit.player, boost)), int(*visit.game.multi));
  if (count > 0) host_.goods.Add(visit.player, boost, -count);
  return count;
}

// --- A game begins ---

// True for a new player's first game, which begins without the choice of a multiplier.
bool ChallengeHall::IsNewHere(const Player& player) {
  constexpr const char* kHasPlayedKey = "challenge known";
  const bool isNew = (player.pbStatus & 1) && host_.players.LoadValue(player.userID, kHasPlayedKey).empty();
  if (isNew) host_.players.SaveValue(player.userID, kHasPlayedKey, "1");
  return isNew;
}

void ChallengeHall::OfferMultis(const Visit& visit, const Req_ChallengeMulti&) {
  // Recommends the multiplier X2 to players with 300 tokens, X3 to players with 450, and so on.
  constexpr int kTokensPerMulti = 150;
  if (visit.game.needMulti == kIsPaid) visit.game.needMulti = kChooses;
  if (IsNewHere(visit.player)) return Begin(visit, Req_ChooseMulti{.multi = 1});
  Rsp_ChallengeMulti offer{.finalReward = FinalCoins(visit.player)};
  offer.multi.assign(std::begin(kMultis), std::end(kMultis));
  const int most = host_.goods.Count(visit.player, kToken) / kTokensPerMulti;
  for (const std::int32_t multi : kMultis)
    if (multi == 1 || multi <= most) offer.recommend = multi;
  visit.client.Send(Lobby(GET_CHALLENGE_MULTI), offer);
}

void ChallengeHall::Begin(const Visit& visit, const Req_ChooseMulti& request) {
  ChallengeGameInfo& game = visit.game;
  if (game.needMulti != kChooses || std::ranges::count(kMultis, *request.multi) == 0)
    return Refuse(visit.client, SET_CHALLENGE_MULTI, MergeTable::kWrong);
  // The first game of a week comes with some tokens.
  if (!game.mergeGame && game.gameMsg->empty()) host_.goods.Add(visit.player, kToken, kWelcome);
  game.multi = *request.multi;
  game.needMulti = kPlays;
  if (game.gameID == kPipes) {
    PipeGame pipes = PipeTable::New(game.multi, Spin(visit.player), FinalCoins(visit.player));
    if (const auto last = msg::Parse<PipeGame>(*game.gameMsg)) pipes.pipeBoxData = last->pipeBoxData;
    game.gameMsg = msg::Serialize(pipes);
  } else {
    game.mergeGame = merging_.New(game.multi, Worth(visit.player), Spin(visit.player), FinalCoins(visit.player));
  }
  visit.client.Send(Lobby(SET_CHALLENGE_MULTI), Rsp_ChooseMulti{.multi = *game.multi,
                                                                .gameInfo = Full(visit.player, game),
                                                                .passCfg = PassConfig(visit.player, visit.end)});
}

// --- Events that tests and developers can trigger, such as "tokens 5" ---

void ChallengeHall::AddWishes() {
  OnWish("tokens", [this](Player& player, const Wish& wish) { host_.goods.Add(player, kToken, int(wish.Number())); });
  OnWish("boosts", [this](Player& player, const Wish& wish) {
    for (const std::int32_t boost : {kMoreTokens, kMoreItems, kJoker})
      host_.goods.Add(player, boost, int(wish.Number()));
  });
  OnWish("challenge pass", [this](GatewayClient& client, Player& player, const Wish& wish) {
    Visited(client, player, [&](const Visit& visit) { pass_.AddPoints(visit.player, int(wish.Number())); });
  });
  OnWish("challenge chest", [this](Player& player, const Wish& wish) {
    wished_[player.userID].chest = std::int32_t(std::clamp<std::int64_t>(wish.Number(0, 1), 1, std::ssize(kChests)));
  });
  OnWish("challenge key", [this](Player& player, const Wish&) { wished_[player.userID].hasKey = true; });
  OnWish("bubble", [this](Player& player, const Wish&) { wished_[player.userID].hasBubble = true; });
  OnWish("challenge ends", [this](GatewayClient& client, Player& player, const Wish& wish) {
    Visited(client, player, [&](const Visit& visit) { visit.end = Now() + wish.Number(0, 10); });
  });
  OnWish("challenge game", [this](GatewayClient& client, Player& player, const Wish& wish) {
    Visited(client, player, [&](const Visit& visit) {
      visit.chests.clear();
      visit.game =
          ChallengeGameInfo{.gameID = std::int32_t(wish.Number() == kPipes), .multi = 1, .needMulti = kChooses};
    });
  });
  // Events for tests of the pipe game:
  //  "pipe turn": sets the result of the next turn
  //  "pipe level": each pipe needs only one more piece
  //  "pipe key": the next piece of each pipe wins a key
  OnWish("pipe turn", [this](Player& player, const Wish& wish) {
    wished_[player.userID].pipeOutcome =
        int(std::clamp<std::int64_t>(wish.Number(0, 1), PipeBoard::kNothing, PipeBoard::kChest));
  });
  const auto wishPipes = [this](const char* wish, int (*laid)(int level, int pipe)) {
    OnWish(wish, [this, laid](GatewayClient& client, Player& player, const Wish& wish) {
      Visited(client, player, [&](const Visit& visit) {
        PipeGame pipes = PipeTable::New(1, Spin(visit.player), FinalCoins(visit.player));
        pipes.curLv = std::int32_t(std::clamp<std::int64_t>(wish.Number(0, 1), 1, PipeBoard::kLevels));
        for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe)
          PipeTable::Pipe(pipes, pipe).moveStep = laid(pipes.curLv, pipe);
        visit.game =
            ChallengeGameInfo{.gameID = kPipes, .multi = 1, .needMulti = kPlays, .gameMsg = msg::Serialize(pipes)};
      });
    });
  };
  wishPipes("pipe level", [](int level, int pipe) { return PipeBoard::JointsOf(level, pipe) - 1; });
  wishPipes("pipe key", [](int level, int pipe) { return std::max(0, PipeBoard::KeyJoint(level, pipe)); });
  // Starts the merge game at the last order of a level, with all items for this order. Level 7: the final prize.
  OnWish("merge level", [this](GatewayClient& client, Player& player, const Wish& wish) {
    Visited(client, player, [&](const Visit& visit) {
      visit.game.needMulti = kPlays;
      visit.game.gameID = kMerge;
      visit.game.mergeGame =
          merging_.New(visit.game.multi, Worth(visit.player), Spin(visit.player), FinalCoins(visit.player));
      MergeTable::Game& game = *visit.game.mergeGame;
      const int level = int(std::clamp<std::int64_t>(wish.Number(0, 1), 1, MergeBoard::kLevels + 1));
      for (int each = 1; each < level; ++each) game.status = game.status | std::int64_t(1) << each;
      std::ranges::fill(game.wheel->pos, 0);
      game.wheel->lockPos.clear();
      merging_.BeginLevel(game, level, visit.game.multi * Worth(visit.player), visit.game.multi * Spin(visit.player));
      if (game.target.empty()) return;
      for (std::size_t i = 0; i + 1 < game.target.size(); ++i) game.target[i]->complete = 1;
      for (const auto& wanted : game.target.back()->toolANum) merging_.Put(game, wanted->goodsId);
    });
  });
}

namespace Challenge {
void Add(const FeatureHost& host) { host.gateway.Add<ChallengeHall>(host); }
}  // namespace Challenge
