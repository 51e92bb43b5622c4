// The challenge: spins bring tokens for a little game of its own, which is another one each week. How many tokens a
// step costs is the player's choice, and all that the game pays grows with it.

#include <sstream>

#include "gateway/features/challenge/challenge_pass.h"
#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/challenge/merge_game.h"
#include "gateway/features/challenge/pipe_game.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr std::int32_t kUnlockLevel = 7, kOnTheRoad = 9;
enum Prop : std::int32_t { kToken = 20001, kMoreTokens, kMoreItems, kJoker };
enum Game : std::int32_t { kMerge, kPipes };
constexpr std::int32_t kMultis[] = {1, 2, 3, 5, 10};
constexpr std::int64_t kWeek = 7 * 86'400, kFirstWeek = 1'735'689'600;
constexpr std::int32_t kSpinsForTokens = 8, kTokens = 6, kWelcome = 20, kInvited = 30;

struct GemOffer {
  std::int32_t tokens, diamonds;
};
constexpr GemOffer kGemOffers[] = {{15, 20}, {40, 50}, {100, 110}};

// Packs of boosts: for each of the three, from small to large.
struct Pack {
  double price;
  std::int32_t boosts, tokens;
  std::int64_t coins;
};
constexpr Pack kPacks[] = {{1.99, 10, 20, 1'000'000}, {4.99, 30, 60, 3'000'000}, {9.99, 70, 140, 7'000'000}};
constexpr std::int32_t kFirstPack = 1501, kScene = 5;
constexpr double kGoldenPass = 9.99;
constexpr std::int64_t kGoldenCoins = 5'000'000;

struct Chest {
  std::int64_t coins;
  std::int32_t diamonds;  // to open it without a key
};
constexpr Chest kChests[] = {{60'000, 10}, {150'000, 20}, {400'000, 45}};
constexpr std::size_t kMostChests = 4;

class ChallengeHall : public MessageTable {
 public:
  explicit ChallengeHall(const FeatureHost& host)
      : host_(host), rank_(host), pass_(host, rank_), merging_(host.seed), pipes_(host.seed) {
    host.gateway.additions.emplace(Private(GET_PLAT_INFO),
                                   [this](const GatewayClient& client) { return Told(client); });
    host.gateway.additions.emplace(Private(GET_TODAY_ADVERTISEMENT), [this](const GatewayClient& client) {
      constexpr std::int32_t kFirst = 2000, kOrder = 12;  // a banner for each of the games
      Rsp_GetAdvertisement banners;
      if (const Player* const player = host_.players.Of(client))
        banners.ad.push_back(
            TodayAdvertisement{.adID = kFirst + *Load(*player).game->gameID, .group = 1, .order = kOrder});
      return msg::Serialize(banners);
    });
    host.tables.OnStake({.paid = [this](GatewayClient& client, const Seat&, std::int64_t) { CountSpin(client); }});
    Answer<Req_GetProgress>(NOTIFY_SPIN_CHALLENGE, &ChallengeHall::TellProgress);
    Answer<Req_ChallengePass>(GET_CHALLENGE_PASS, &ChallengeHall::TellPass);
    Answer<Req_GetChallengeGameInfo>(GET_CHALLENGE_GAME_INFO, &ChallengeHall::TellGame);
    Answer<Req_ChallengeMulti>(GET_CHALLENGE_MULTI, &ChallengeHall::OfferMultis);
    Answer<Req_ChooseMulti>(SET_CHALLENGE_MULTI, &ChallengeHall::Begin);
    Answer<Req_ExchangeProp>(EXCHANGE_PROP_GEMS, &ChallengeHall::SellTokens);
    Answer<Req_MoveTool>(PUT_MOVE_DEGRADE_TOOL, &ChallengeHall::Act);
    Answer<Req_MoveToolNew>(MERGE_MOVE_NEW, &ChallengeHall::Take);
    Answer<Req_MergeCollect>(MERGE_COLLECT, &ChallengeHall::Collect);
    Answer<Req_UseProp>(USE_PROP, &ChallengeHall::Use);
    Answer<Req_OpenTreasureChest>(OPEN_TREASURE_CHEST, &ChallengeHall::Open);
    Answer<Req_PipeStartTurn>(PIPE_GAME_START_TURN, &ChallengeHall::SpinPipes);
    Answer<Req_PipeSetColor>(PIPE_GAME_CHANGE_COLOR, &ChallengeHall::ChooseColor);
    Answer<Req_PipeCollectReward>(PIPE_COLLECT_REWARD, &ChallengeHall::EndPipes);
    Answer<Req_SetPipeGameMulti>(SET_PIPE_GAME_MULTI, &ChallengeHall::SetPipeMulti);
    Answer<Req_OpenPipeBox>(OPEN_PIPE_GAME_BOX, &ChallengeHall::OpenPipeChest);
    StockPacks();
    AddWishes();
  }

  // Rewards of other passes and other rankings are others' matter.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id == Private(GET_RANK_LIST) || message.id == Private(COLLECT_RANK_REWARD))
      return AnswerRank(client, message);
    if (message.id != Private(COLLECT_PASS_AWARD)) return MessageTable::Received(client, message);
    const auto request = msg::Parse<Req_CollectPassAward>(message.body);
    if (!request || request->type != ChallengePass::kType) return false;
    Visited(client, [&](const Visit& visit) { CollectPass(visit, *request); });
    return true;
  }

 private:
  // A player and how he stands; what changes is kept when the request has been answered.
  struct Visit {
    GatewayClient& client;
    Player& player;
    ChallengeGameInfo& game;
    std::int64_t& end;    // of the period, in seconds
    std::int64_t& spins;  // since the last tokens
  };
  static constexpr const char *kGame = "challenge game", *kTimes = "challenge times";

  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  struct Standing {
    msg::Sub<ChallengeGameInfo> game;
    std::int64_t end = 0, spins = 0;
  };
  Standing Load(const Player& player) {
    Standing known{.game = msg::Parse<ChallengeGameInfo>(host_.players.Note(player.userID, kGame))};
    std::istringstream(host_.players.Note(player.userID, kTimes)) >> known.end >> known.spins;
    if (known.game && known.end > Now()) return known;
    // A new period with the other game, for which he chooses anew.
    const bool hadMerge = known.end > 0 && known.game && known.game->gameID == kMerge;
    const std::int32_t next = hadMerge ? kPipes : kMerge;
    known.game = ChallengeGameInfo{.gameID = next, .multi = 1, .needMulti = 1};
    known.end = Now() + kWeek - (Now() - kFirstWeek) % kWeek;
    return known;
  }
  template <class Handle>
  void Visited(GatewayClient& client, Handle handle) {
    Player* const player = host_.players.Of(client);
    if (!player) return;
    Standing known = Load(*player);
    if (known.game->mergeGame) known.game->mergeGame->changeInfo.clear();
    handle(Visit{client, *player, *known.game, known.end, known.spins});
    host_.players.SetNote(player->userID, kGame, msg::Serialize(*known.game));
    host_.players.SetNote(player->userID, kTimes, std::to_string(known.end) + " " + std::to_string(known.spins));
  }
  template <class Request>
  void Answer(std::int32_t command, void (ChallengeHall::*answer)(const Visit&, const Request&)) {
    On<Request>(Private(command), [this, answer](GatewayClient& client, const Request& request) {
      Visited(client, [&](const Visit& visit) { (this->*answer)(visit, request); });
    });
  }
  void Refuse(const Visit& visit, std::int32_t command, std::int32_t code) {
    visit.client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = command, .code = code});
  }

  // --- What he is told ---

  // The game with what never changes.
  static msg::Sub<ChallengeGameInfo> Full(const ChallengeGameInfo& game) {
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
                                                   .coin = pack.coins});
    return told;
  }

  std::string Told(const GatewayClient& client) {
    constexpr std::int32_t kGear = 3;
    const Player* const player = host_.players.Of(client);
    if (!player) return "";
    const Standing known = Load(*player);
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{.challengePassInfo = ChallengePass::Config(known.end), .challengeToolGear = kGear};
    told.cfg->rankChallengeCfg = ChallengeRank::Config();
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kOnTheRoad, .needLv = kUnlockLevel});
    told.info = UserCommonInfo();
    told.info->gameInfo = Full(*known.game);
    told.info->challengePassInfo = pass_.Of(*player, known.end);
    told.info->userRankDataInfo = rank_.Of(*player, known.end);
    told.info->userAbInfo = UserABInfo{.challengeRankAB = 1};
    return msg::Serialize(told);
  }

  // `isQuiet`: nothing that he should be shown.
  void TellMeter(const Visit& visit, double speed, bool isQuiet) {
    constexpr std::int32_t kSpinsApart = 60, kTimesADay = 2;
    const std::int32_t tokens = host_.goods.Count(visit.player, kToken);
    visit.client.Send(Private(NOTIFY_SPIN_CHALLENGE), Rsp_NotifySpinChallenge{.speed = speed,
                                                                              .toolNum = tokens,
                                                                              .upLimitNum = kInvited,
                                                                              .curNum = tokens,
                                                                              .spinTimes = kSpinsApart,
                                                                              .canOpenTimes = kTimesADay,
                                                                              .wasteType = isQuiet});
  }
  void TellProgress(const Visit& visit, const Req_GetProgress&) {
    TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
  }
  void TellPass(const Visit& visit, const Req_ChallengePass&) {
    visit.client.Send(Private(GET_CHALLENGE_PASS),
                      Rsp_ChallengePass{.challengePassInfo = pass_.Of(visit.player, visit.end),
                                        .passCfg = ChallengePass::Config(visit.end)});
  }
  void TellGame(const Visit& visit, const Req_GetChallengeGameInfo&) {
    visit.client.Send(Private(GET_CHALLENGE_GAME_INFO), Rsp_GetChallengeGameInfo{.gameInfo = Full(visit.game)});
  }
  void TellBoard(const Visit& visit) { visit.client.Send(Private(NOTIFY_MERGE_MOVE), *visit.game.mergeGame); }

  // --- Tokens ---

  void CountSpin(GatewayClient& client) {
    const Player* const known = host_.players.Of(client);
    if (!known || ((known->pbStatus & 1) && known->level < kUnlockLevel)) return;
    Visited(client, [this](const Visit& visit) {
      if (++visit.spins < kSpinsForTokens) return TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
      visit.spins = 0;
      const bool isMore = host_.goods.Count(visit.player, kMoreTokens) > 0;
      if (isMore) host_.goods.Add(visit.player, kMoreTokens, -1);
      // For the pipes as many again, for the merge board what a step costs him there.
      const auto& board = visit.game.mergeGame;
      const std::int32_t more =
          visit.game.gameID == kPipes ? kTokens : visit.game.multi * (board ? *board->useItem : 1);
      host_.goods.Add(visit.player, kToken, kTokens + (isMore ? more : 0));
      TellMeter(visit, 1, false);
    });
  }

  std::int64_t InChest(const Visit& visit, std::int64_t coins) const {
    return std::llround(double(coins * visit.game.multi) * host_.players.vip(visit.player).chests);
  }
  // Diamonds come with all that he has.
  bool PayDiamonds(const Visit& visit, std::int32_t price) {
    if (visit.player.diamonds < price) return false;
    visit.player.diamonds -= price;
    host_.players.Keep(visit.player);
    host_.players.TellAll(visit.client);
    return true;
  }
  void SellTokens(const Visit& visit, const Req_ExchangeProp& request) {
    const auto* const offer = std::ranges::find(kGemOffers, *request.gemsNum, &GemOffer::diamonds);
    if (offer == std::end(kGemOffers) || !PayDiamonds(visit, offer->diamonds))
      return Refuse(visit, EXCHANGE_PROP_GEMS, MergeTable::kWrong);
    host_.goods.Add(visit.player, kToken, offer->tokens);
    visit.client.Send(Private(EXCHANGE_PROP_GEMS), Rsp_ExchangeProp{.propNum = offer->tokens});
    TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
  }
  void StockPacks() {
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
    host_.store.Sell(std::move(golden),
                     [this](Purchase& purchase) { pass_.Open(purchase.player, Load(purchase.player).end); });
  }

  // Each token that is used counts for the pass.
  void UseTokens(const Visit& visit, std::int32_t count) {
    host_.goods.Add(visit.player, kToken, -count);
    visit.client.Send(Private(NOTIFY_USER_PASS_INFO),
                      Rsp_NotifyUserPassInfo{.type = ChallengePass::kType,
                                             .userPassInfo = pass_.Add(visit.player, visit.end, count)});
  }
  bool AnswerRank(GatewayClient& client, const GatewayMessage& message) {
    const bool isList = message.id == Private(GET_RANK_LIST);
    const auto list = isList ? msg::Parse<Req_GetRankList>(message.body) : nullptr;
    const auto reward = isList ? nullptr : msg::Parse<Req_CollectRankReward>(message.body);
    if ((list ? *list->rankType : reward ? *reward->rankType : 0) != ChallengeRank::kType) return false;
    Visited(client, [&](const Visit& visit) {
      const auto pass = pass_.Of(visit.player, visit.end);
      isList ? client.Send(message.id, rank_.List(visit.player, visit.end, pass->exp))
             : client.Send(message.id, rank_.Collect(visit.player, visit.end));
    });
    return true;
  }
  // After a lost connection he may ask again, and gets nothing then.
  void CollectPass(const Visit& visit, const Req_CollectPassAward& request) {
    RewardInfo reward = pass_.Collect(visit.player, visit.end, request.lv);
    host_.goods.Give(visit.player, reward);
    visit.client.Send(Private(COLLECT_PASS_AWARD),
                      Rsp_CollectPassAward{.type = ChallengePass::kType, .rewards = std::move(reward)});
  }

  // --- A game begins ---

  // What more tokens for each step would mean he can't know yet: his first game begins without that question.
  bool IsNewHere(const Player& player) {
    constexpr const char* kKnown = "challenge known";
    const bool isNew = (player.pbStatus & 1) && host_.players.Note(player.userID, kKnown).empty();
    if (isNew) host_.players.SetNote(player.userID, kKnown, "1");
    return isNew;
  }

  void OfferMultis(const Visit& visit, const Req_ChallengeMulti&) {
    constexpr int kEnough = 150;  // tokens for each
    if (IsNewHere(visit.player)) return Begin(visit, Req_ChooseMulti{.multi = 1});
    Rsp_ChallengeMulti offer{.finalReward = MergeTable::kFinalCoins};
    offer.multi.assign(std::begin(kMultis), std::end(kMultis));
    const int most = host_.goods.Count(visit.player, kToken) / kEnough;
    for (const std::int32_t multi : kMultis)
      if (multi == 1 || multi <= most) offer.recommend = multi;
    visit.client.Send(Private(GET_CHALLENGE_MULTI), offer);
  }
  void Begin(const Visit& visit, const Req_ChooseMulti& request) {
    ChallengeGameInfo& game = visit.game;
    if (game.needMulti != 1 || std::ranges::count(kMultis, *request.multi) == 0)
      return Refuse(visit, SET_CHALLENGE_MULTI, MergeTable::kWrong);
    // The first game of a period begins with some tokens.
    if (!game.mergeGame && game.gameMsg->empty()) host_.goods.Add(visit.player, kToken, kWelcome);
    game.multi = *request.multi;
    game.needMulti = 0;
    if (game.gameID == kPipes)
      game.gameMsg = msg::Serialize(PipeTable::New(game.multi));
    else
      game.mergeGame = merging_.New(game.multi);
    visit.client.Send(
        Private(SET_CHALLENGE_MULTI),
        Rsp_ChooseMulti{.multi = *game.multi, .gameInfo = Full(game), .passCfg = ChallengePass::Config(visit.end)});
  }

  // --- On the merge board ---

  bool IsMerging(const Visit& visit) const { return visit.game.needMulti != 1 && visit.game.mergeGame; }

  void Act(const Visit& visit, const Req_MoveTool& request) {
    enum { kSpawn = 1, kSplit = 3 };
    if (!IsMerging(visit)) return Refuse(visit, PUT_MOVE_DEGRADE_TOOL, MergeTable::kWrong);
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
    if (refusal != MergeTable::kNone) return Refuse(visit, PUT_MOVE_DEGRADE_TOOL, refusal);
    TellBoard(visit);
    if (request.type == kSpawn) TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
  }

  void Take(const Visit& visit, const Req_MoveToolNew& request) {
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
    const auto merged = told && told->wheels ? merging_.Move(game, *told->wheels) : std::nullopt;
    // He is only told of his board when it isn't as he thinks.
    if (!merged) {
      const Rsp_MoveTool1 board{.wheel = game.wheel};
      return visit.client.Send(Private(MERGE_MOVE_NEW), Rsp_MoveToolNew{.type = kBoard, .data = msg::Serialize(board)});
    }
    if (*merged > 0) Reward(visit, *merged);
  }

  // Some merges bring a bubble, and with a boost the higher ones bring something that pays.
  void Reward(const Visit& visit, int level) {
    constexpr int kBubbleFrom = 3, kItemsFrom = 4, kBubbles = 8;
    constexpr std::int32_t kThings = 2;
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
    if (wishesBubble_ || (level >= kBubbleFrom && merging_.Draw(kBubbles) == 1)) {
      const int family = game.target.front()->toolANum.front()->goodsId / 100;
      if (auto bubble = merging_.Blow(game, family * 100 + std::min(level, 6), Now())) {
        news.bubble.push_back(std::move(*bubble));
        wishesBubble_ = false;
      }
    }
    if (news.bubble.empty() && news.outBooster2.empty()) return;
    visit.client.Send(Private(MERGE_MOVE_NEW), Rsp_MoveToolNew{.type = kThings, .data = msg::Serialize(news)});
  }

  void Collect(const Visit& visit, const Req_MergeCollect& request) {
    enum { kOrder = 1, kThing, kBubble, kLevel, kSell, kUndo, kFinal };
    if (!IsMerging(visit)) return Refuse(visit, MERGE_COLLECT, MergeTable::kWrong);
    MergeTable::Game& game = *visit.game.mergeGame;
    std::optional<RewardInfo> reward;
    auto refusal = MergeTable::kWrong;
    switch (request.type) {
      case kOrder:
        if (const auto coins = merging_.Deliver(game, request.targetId, request.posId)) reward.emplace().coin = *coins;
        break;
      case kThing:
        reward = merging_.Collect(game, request.sellPos);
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
    if (!reward && refusal != MergeTable::kNone) return Refuse(visit, MERGE_COLLECT, refusal);
    if (reward) {
      host_.goods.Give(visit.player, *reward);
      visit.client.Send(
          Private(MERGE_COLLECT),
          Rsp_MergeReward{.type = *request.type, .coin = *reward->coin, .gold = *reward->gold, .stamp = reward->stamp});
    }
    TellBoard(visit);
    if (reward && request.type == kOrder) BringChest(visit);
  }
  std::optional<RewardInfo> EndLevel(const Visit& visit, std::int32_t level) {
    MergeTable::Game& game = *visit.game.mergeGame;
    if (level != game.lv || level < 1 || !MergeTable::AllDelivered(game)) return {};
    game.status = game.status | std::int64_t(1) << level;
    const auto& reward = game.levelReward[std::size_t(level) - 1]->rewardInfo;
    merging_.BeginLevel(game, level + 1, visit.game.multi);
    RewardInfo paid{.coin = *reward->coin, .gold = *reward->gold};
    if (reward->stamp) paid.stamp = msg::Clone(*reward->stamp);
    return paid;
  }
  std::optional<RewardInfo> EndGame(const Visit& visit) {
    MergeTable::Game& game = *visit.game.mergeGame;
    if (game.lv != 0) return {};
    visit.game.needMulti = 1;
    std::ranges::fill(game.wheel->pos, 0);
    game.wheel->allBubble.clear();
    const auto& reward = game.levelReward.back()->rewardInfo;
    return RewardInfo{.coin = *reward->coin, .gold = *reward->gold};
  }

  void Use(const Visit& visit, const Req_UseProp& request) {
    const std::int32_t count = visit.game.multi;
    if (request.itemID != kJoker || !IsMerging(visit) || host_.goods.Count(visit.player, kJoker) < count)
      return Refuse(visit, USE_PROP, MergeTable::kWrong);
    const auto refusal = merging_.SpawnJoker(*visit.game.mergeGame);
    if (refusal != MergeTable::kNone) return Refuse(visit, USE_PROP, refusal);
    host_.goods.Add(visit.player, kJoker, -count);
    visit.client.Send(Private(USE_PROP), Rsp_UseProp{.gameID = *visit.game.gameID});
    TellBoard(visit);
  }

  // --- Chests and keys ---

  void BringChest(const Visit& visit) {
    constexpr int kOften = 3;  // one of so many orders
    if (wishedChest_ == 0 && wishedKey_ == 0 && merging_.Draw(kOften) != 1) return;
    auto& chests = visit.game.box;
    OutChallengeBox news;
    const bool isKey = wishedKey_ > 0 || (wishedChest_ == 0 && !chests.empty() && merging_.Draw(kOften) == 1);
    if (isKey && !chests.empty()) {
      visit.game.key = news.keyType = chests[std::size_t(merging_.Draw(int(chests.size()))) - 1];
    } else {
      news.boxType = wishedChest_ > 0 ? wishedChest_ : merging_.Draw(std::size(kChests));
      if (chests.size() < kMostChests)
        chests.push_back(*news.boxType);
      else
        visit.game.multiLv = *news.boxType;  // it is offered once, outside of his places
    }
    wishedChest_ = wishedKey_ = 0;
    visit.client.Send(Private(OUT_CHALLENGE_BOX_KEY), news);
  }

  void Open(const Visit& visit, const Req_OpenTreasureChest& request) {
    enum { kForDiamonds = 1, kByKey };
    auto& chests = visit.game.box;
    const std::int32_t kind = request.boxType;
    const auto held = std::ranges::find(chests, kind);
    const bool isOffered = request.isExt == 1 && visit.game.multiLv == kind;
    const bool isThere = kind >= 1 && kind <= std::ssize(kChests) && (isOffered || held != chests.end());
    const Chest& chest = kChests[isThere ? kind - 1 : 0];
    const bool isPaid =
        isThere && (request.type == kByKey ? visit.game.key == kind : PayDiamonds(visit, chest.diamonds));
    if (!isPaid) return Refuse(visit, OPEN_TREASURE_CHEST, MergeTable::kWrong);
    if (request.type == kByKey) visit.game.key.clear();
    if (isOffered)
      visit.game.multiLv.clear();
    else
      chests.erase(held);
    RewardInfo reward{.coin = InChest(visit, chest.coins)};
    host_.goods.Give(visit.player, reward);
    Rsp_OpenTreasureChest answer{.reward = std::move(reward)};
    answer.box = chests;
    visit.client.Send(Private(OPEN_TREASURE_CHEST), answer);
  }

  // --- The pipes ---

  // None when he plays another game.
  static msg::Sub<PipeGame> Pipes(const Visit& visit) {
    if (visit.game.gameID != kPipes || visit.game.needMulti == 1 || visit.game.gameMsg->empty()) return {};
    return msg::Parse<PipeGame>(*visit.game.gameMsg);
  }
  static void Keep(const Visit& visit, const PipeGame& pipes) { visit.game.gameMsg = msg::Serialize(pipes); }

  void SpinPipes(const Visit& visit, const Req_PipeStartTurn&) {
    const auto pipes = Pipes(visit);
    const std::int32_t price = pipes ? pipes->baseUseItem * visit.game.multi * pipes->gameMulti : 0;
    if (!pipes || pipes->unChoosePipe > 0 || PipeTable::IsDone(*pipes) ||
        host_.goods.Count(visit.player, kToken) < price)
      return Refuse(visit, PIPE_GAME_START_TURN, MergeTable::kWrong);
    UseTokens(visit, price);
    const bool isWild = host_.goods.Count(visit.player, kMoreItems) >= visit.game.multi;
    if (isWild) host_.goods.Add(visit.player, kMoreItems, -visit.game.multi);
    const int outcome = wishedOutcome_ > 0 ? std::exchange(wishedOutcome_, 0) : pipes_.Draw(isWild);
    Rsp_PipeStartTurn turn{.useWildNum = isWild ? *visit.game.multi : 0, .outcomeType = outcome};
    turn.symbolID = pipes_.Symbols(outcome, isWild);
    if (outcome >= PipeBoard::kPipe1 && outcome <= PipeBoard::kPipe3) {
      // With a boost he may lay it elsewhere first.
      if (host_.goods.Count(visit.player, kJoker) >= visit.game.multi)
        pipes->unChoosePipe = outcome;
      else
        PipeTable::Lay(*pipes, outcome);
      constexpr int kKeys = 10;  // one of so many joints hides one
      if (std::exchange(wishedKey_, 0) > 0 || pipes_.Chance(1, kKeys) == 1) HideKey(visit, *pipes, turn);
    } else if (outcome == PipeBoard::kChest) {
      const std::int32_t kind = pipes_.Chance(1, std::size(kChests));
      turn.chestType = kind;
      turn.boxData = PipeBoxData{.boxType = kind, .boxMul = *pipes->gameMulti};
      if (pipes->pipeBoxData.size() < kMostChests)
        pipes->pipeBoxData.push_back(turn.boxData);
      else
        visit.game.multiLv = kind;
    }
    RewardInfo reward{.coin = *turn.keySellCoin};
    for (GoodsCfg& goods : pipes_.Prize(outcome, std::int64_t(visit.game.multi) * pipes->gameMulti)) {
      AddTo(reward, goods);
      turn.reward.push_back(std::move(goods));
    }
    Keep(visit, *pipes);
    host_.goods.Give(visit.player, reward);
    visit.client.Send(Private(PIPE_GAME_START_TURN), turn);
    TellMeter(visit, double(visit.spins) / kSpinsForTokens, true);
  }

  // Without a chest to open it is worth some coins.
  void HideKey(const Visit& visit, const PipeGame& pipes, Rsp_PipeStartTurn& turn) {
    constexpr std::int64_t kCoins = 10'000;
    if (pipes.pipeBoxData.empty()) {
      turn.keyType = pipes_.Chance(1, std::size(kChests));
      turn.keySellCoin = kCoins * visit.game.multi * pipes.gameMulti;
    } else {
      visit.game.key = turn.keyType = *pipes.pipeBoxData.front()->boxType;
    }
  }

  void ChooseColor(const Visit& visit, const Req_PipeSetColor& request) {
    const auto pipes = Pipes(visit);
    if (!pipes || pipes->unChoosePipe < 1 || request.setColor < 1 || request.setColor > PipeBoard::kPipes)
      return Refuse(visit, PIPE_GAME_CHANGE_COLOR, MergeTable::kWrong);
    if (request.setColor != pipes->unChoosePipe) host_.goods.Add(visit.player, kJoker, -visit.game.multi);
    PipeTable::Lay(*pipes, request.setColor);
    pipes->unChoosePipe = 0;
    Keep(visit, *pipes);
    visit.client.Send(Private(PIPE_GAME_CHANGE_COLOR), Rsp_PipeSetColor{.keyType = 0});
  }

  void SetPipeMulti(const Visit& visit, const Req_SetPipeGameMulti& request) {
    const auto pipes = Pipes(visit);
    if (!pipes || request.multi < 1 || request.multi > PipeBoard::kMultis)
      return Refuse(visit, SET_PIPE_GAME_MULTI, MergeTable::kWrong);
    pipes->gameMulti = *request.multi;
    Keep(visit, *pipes);
    visit.client.Send(Private(SET_PIPE_GAME_MULTI), Rsp_SetPipeGameMulti{.multi = *request.multi});
  }

  void EndPipes(const Visit& visit, const Req_PipeCollectReward& request) {
    enum { kLevel = 1, kFinal };
    const auto pipes = Pipes(visit);
    const bool isLast = pipes && HasBit(pipes->lvRewardStatus, PipeBoard::kLevels);
    std::size_t place = 0;
    if (pipes && request.colType == kLevel && request.colLv == pipes->curLv && !isLast && PipeTable::IsDone(*pipes)) {
      place = std::size_t(*pipes->curLv) - 1;
      pipes->lvRewardStatus = pipes->lvRewardStatus | std::int64_t(1) << pipes->curLv;
      pipes->curLv = std::min(pipes->curLv + 1, PipeBoard::kLevels);
    } else if (isLast && request.colType == kFinal) {
      place = pipes->lvReward.size() - 1;
      visit.game.needMulti = 1;
    } else {
      return Refuse(visit, PIPE_COLLECT_REWARD, MergeTable::kWrong);
    }
    Keep(visit, *pipes);
    RewardInfo reward{.coin = *pipes->lvReward[place]->coinReward};
    for (const auto& goods : pipes->lvReward[place]->cfg) AddTo(reward, *goods);
    host_.goods.Give(visit.player, reward);
    visit.client.Send(
        Private(PIPE_COLLECT_REWARD),
        Rsp_PipeCollectReward{.colType = *request.colType, .reward = std::move(reward), .pipeGame = pipes});
  }

  void OpenPipeChest(const Visit& visit, const Req_OpenPipeBox& request) {
    enum { kForDiamonds = 1, kByKey };
    const auto pipes = Pipes(visit);
    const std::int32_t kind = request.boxType;
    if (!pipes || kind < 1 || kind > std::ssize(kChests)) return Refuse(visit, OPEN_PIPE_GAME_BOX, MergeTable::kWrong);
    auto& held = pipes->pipeBoxData;
    const auto chest = std::ranges::find_if(held, [&](const auto& each) {
      return each->boxType == kind && (request.type == kByKey || each->boxMul == request.boxMul);
    });
    const bool isOffered = request.isExt == 1 && visit.game.multiLv == kind;
    const std::int32_t times = isOffered ? *pipes->gameMulti : chest != held.end() ? *(*chest)->boxMul : 0;
    if (times == 0 ||
        (request.type == kByKey ? visit.game.key != kind : !PayDiamonds(visit, kChests[kind - 1].diamonds * times)))
      return Refuse(visit, OPEN_PIPE_GAME_BOX, MergeTable::kWrong);
    if (request.type == kByKey) visit.game.key.clear();
    if (isOffered)
      visit.game.multiLv.clear();
    else
      held.erase(chest);
    Keep(visit, *pipes);
    RewardInfo reward{.coin = InChest(visit, kChests[kind - 1].coins * times)};
    host_.goods.Give(visit.player, reward);
    Rsp_OpenPipeBox answer{.reward = std::move(reward)};
    answer.boxData = held;
    visit.client.Send(Private(OPEN_PIPE_GAME_BOX), answer);
  }

  // --- Wishes ---

  void AddWishes() {
    host_.events.On("tokens", [this](GatewayClient& client, const Wish& wish) {
      if (const Player* const player = host_.players.Of(client)) host_.goods.Add(*player, kToken, int(wish.Number()));
    });
    host_.events.On("boosts", [this](GatewayClient& client, const Wish& wish) {
      const Player* const player = host_.players.Of(client);
      for (const std::int32_t boost : {kMoreTokens, kMoreItems, kJoker})
        if (player) host_.goods.Add(*player, boost, int(wish.Number()));
    });
    host_.events.On("challenge pass", [this](GatewayClient& client, const Wish& wish) {
      Visited(client, [&](const Visit& visit) { pass_.Add(visit.player, visit.end, int(wish.Number())); });
    });
    host_.events.On("challenge chest", [this](GatewayClient&, const Wish& wish) {
      wishedChest_ = std::int32_t(std::clamp<std::int64_t>(wish.Number(0, 1), 1, std::ssize(kChests)));
    });
    host_.events.On("challenge key", [this](GatewayClient&, const Wish&) { wishedKey_ = 1; });
    host_.events.On("bubble", [this](GatewayClient&, const Wish&) { wishesBubble_ = true; });
    host_.events.On("challenge ends", [this](GatewayClient& client, const Wish& wish) {
      Visited(client, [&](const Visit& visit) { visit.end = Now() + wish.Number(0, 10); });
    });
    host_.events.On("challenge game", [this](GatewayClient& client, const Wish& wish) {
      Visited(client, [&](const Visit& visit) {
        visit.game = ChallengeGameInfo{.gameID = std::int32_t(wish.Number() == kPipes), .multi = 1, .needMulti = 1};
      });
    });
    // What the next turn of the pipes' slot brings; a level at whose end he is.
    host_.events.On("pipe turn", [this](GatewayClient&, const Wish& wish) {
      wishedOutcome_ = int(std::clamp<std::int64_t>(wish.Number(0, 1), 1, PipeBoard::kChest));
    });
    host_.events.On("pipe level", [this](GatewayClient& client, const Wish& wish) {
      Visited(client, [&](const Visit& visit) {
        PipeGame pipes = PipeTable::New(1);
        pipes.curLv = std::int32_t(std::clamp<std::int64_t>(wish.Number(0, 1), 1, PipeBoard::kLevels));
        for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe)
          PipeTable::Pipe(pipes, pipe).moveStep = PipeBoard::JointsOf(pipes.curLv, pipe) - 1;
        visit.game = ChallengeGameInfo{.gameID = kPipes, .multi = 1, .needMulti = 0, .gameMsg = msg::Serialize(pipes)};
      });
    });
    // A level of the merge game at whose last order he is; 7: only the final prize is left.
    host_.events.On("merge level", [this](GatewayClient& client, const Wish& wish) {
      Visited(client, [&](const Visit& visit) {
        visit.game.needMulti = 0;
        visit.game.gameID = kMerge;
        visit.game.mergeGame = merging_.New(visit.game.multi);
        MergeTable::Game& game = *visit.game.mergeGame;
        const int level = int(std::clamp<std::int64_t>(wish.Number(0, 1), 1, MergeBoard::kLevels + 1));
        for (int each = 1; each < level; ++each) game.status = game.status | std::int64_t(1) << each;
        std::ranges::fill(game.wheel->pos, 0);
        game.wheel->lockPos.clear();
        merging_.BeginLevel(game, level, visit.game.multi);
        if (game.target.empty()) return;
        for (std::size_t i = 0; i + 1 < game.target.size(); ++i) game.target[i]->complete = 1;
        for (const auto& wanted : game.target.back()->toolANum) merging_.Put(game, wanted->goodsId);
      });
    });
  }

  const FeatureHost host_;
  const ChallengeRank rank_;
  const ChallengePass pass_;
  MergeTable merging_;
  PipeTable pipes_;
  std::int32_t wishedChest_ = 0, wishedKey_ = 0, wishedOutcome_ = 0;
  bool wishesBubble_ = false;
};

}  // namespace

namespace Challenge {
void Add(const FeatureHost& host) { host.gateway.Add<ChallengeHall>(host); }
}  // namespace Challenge
