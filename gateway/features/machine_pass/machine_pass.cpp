// The pass of a new machine: missions there, one after the other, bring stars, and stars make its levels. Each has a
// free reward and one for those who have bought the pass; behind the last one that comes again and again. When all
// missions are done, the next cycle begins, and what waits in the former ones stays his. Features of that machine bring
// the cards of a jigsaw.

#include <random>

#include "gateway/features/features.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mission_counts.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace MissionCounts;
using namespace std::chrono_literals;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char *kNote = "machine pass",
                     *kCardNote = "machine pass card";  // a Rsp_GetNewThemeMission; a card is due
constexpr std::int32_t kMachine = 1068, kKind = 5, kNothingThere = 2;

// --- What there is to do, and what it brings ---

struct Task {
  Event event;
  std::int64_t target;
  std::int64_t betLimit;  // only higher bets count
};
constexpr Task kTasks[] = {{kSpin, 10, 0},
                           {kWinCoins, 200'000, 0},
                           {kSpin, 25, 0},
                           {kBetCoins, 1'000'000, 0},
                           {kBigWin, 1, 0},
                           {kWinCoins, 800'000, 10'000},
                           {kSpin, 50, 10'000},
                           {kBetCoins, 3'000'000, 10'000},
                           {kBigWin, 2, 10'000},
                           {kBonusGames, 1, 10'000},
                           {kWinCoins, 2'000'000, 10'000},
                           {kSpin, 80, 30'000},
                           {kBigWin, 3, 30'000},
                           {kBetCoins, 6'000'000, 30'000},
                           {kWinCoins, 5'000'000, 30'000}};
constexpr std::int32_t StarsOf(std::int32_t mission) { return 24 + 3 * mission; }

constexpr std::int32_t kLevels = 20, kStarsBehind = 50;
constexpr std::int32_t StarsFor(std::int32_t level) { return level * (level + 10); }
constexpr std::int32_t LevelAt(std::int32_t stars) {
  std::int32_t level = 0;
  while (level < kLevels && stars >= StarsFor(level + 1)) ++level;
  return level + std::max(0, (stars - StarsFor(kLevels)) / kStarsBehind);
}

enum Track { kFree, kPlus };
std::vector<msg::Sub<GoodsCfg>> GoodsOf(std::int32_t level, Track track, std::size_t cycle) {
  constexpr std::int64_t kFreeCoins = 50'000, kPlusCoins = 1'400'000, kTop = 30'000'000;  // worth $199
  const std::int64_t times = cycle == 0 ? 1 : 2;
  if (level < 1) return {};
  if (track == kFree)
    return {level % 5 == 0   ? GoodsLists::Diamonds(level)
            : level % 3 == 0 ? GoodsLists::Timed(GoodsLists::kDoubleCoin, 15min)
                             : GoodsLists::Coins(times * kFreeCoins * level)};
  if (level == kLevels) return {GoodsLists::Coins(times * kTop)};
  std::vector<msg::Sub<GoodsCfg>> goods = {GoodsLists::Coins(times * kPlusCoins * level)};
  if (level % 5 == 0) goods.push_back(GoodsLists::Diamonds(3 * level));
  if (level % 4 == 0) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, 30min));
  return goods;
}

constexpr std::int32_t kCards = 9;
std::vector<msg::Sub<GoodsCfg>> JigsawGoods() {
  constexpr std::int64_t kCoins = 8'000'000;
  return {GoodsLists::Coins(kCoins), GoodsLists::Timed(GoodsLists::kDoubleCoin, 60min)};
}

NewThemePassCfg PassConfig() {
  NewThemePassCfg all{.themeID = kMachine};
  for (const std::size_t cycle : {0, 1}) {
    PassInfo pass;
    for (std::int32_t level = 0; level <= kLevels; ++level) {
      PassLevelCfg row{.lv = level, .exp = StarsFor(level), .bigOrSmall = level > 0 && level % 5 == 0};
      for (const Track track : {kFree, kPlus})
        row.allRewardCfg.push_back(PassRewardCfg{.passType = track, .goodsCfg = GoodsOf(level, track, cycle)});
      pass.levelCfgs.push_back(std::move(row));
    }
    all.passCfg.push_back(std::move(pass));
  }
  return all;
}
NewThemePubCfg PubConfig() { return {.themeID = kMachine, .goods = JigsawGoods(), .up20Star = kStarsBehind}; }

// --- How far a player is ---

struct Pass {
  msg::Sub<Rsp_GetNewThemeMission> all;
  UserNewThemeInfo& His() const { return *all->userNewThemeInfo; }
  std::vector<msg::Sub<UserPassInfo>>& Cycles() const { return all->passInfo->passInfo; }
  std::vector<std::int32_t>& Endless() const { return all->passInfo->up20Status; }

  bool IsOwned() const { return Cycles().front()->plusFlag == 1; }
  std::int32_t CardCount() const {
    return std::int32_t(std::ranges::count_if(His().cardInfo, [](const auto& card) { return card->cardNum > 0; }));
  }
  MissionInfo* Mission() const {  // none: all are done
    for (const auto& mission : His().nmMissionInfo)
      if (mission->status == kRunning) return mission.get();
    return nullptr;
  }

  void Begin() const {
    UserPassInfo cycle{.lv = 0, .exp = 0, .plusFlag = !Cycles().empty() && IsOwned()};
    for (const Track track : {kFree, kPlus}) {
      PassColStatus status{.passType = track};
      status.colStatus.push_back(0);
      cycle.allColStatus.push_back(std::move(status));
    }
    const std::int64_t times = Cycles().empty() ? 1 : 2;
    Cycles().push_back(std::move(cycle));
    Endless().push_back(0);

    UserNewThemeInfo& his = His();
    his.nmMissionInfo.clear(), his.passExp.clear(), his.betLimit.clear();
    for (const Task& task : kTasks) {
      const auto place = std::int32_t(his.nmMissionInfo.size());
      MissionInfo mission{.eventID = task.event, .missionID = place + 1, .order = place, .status = kRunning};
      mission.target.push_back(std::to_string(times * task.target));
      mission.progress.push_back("0");
      his.nmMissionInfo.push_back(std::move(mission));
      his.passExp.push_back(StarsOf(place));
      his.betLimit.push_back(task.betLimit);
    }
    // A jigsaw that was paid begins anew.
    if (his.cardInfo.empty() || his.cardColSt == 1) {
      his.cardInfo.clear();
      for (std::int32_t card = 1; card <= kCards; ++card)
        his.cardInfo.push_back(UserNTCardInfo{.cardID = card, .cardNum = 0});
      his.cardColSt = 0;
    }
  }
  void AddStars(std::int32_t stars) const {
    UserPassInfo& now = *Cycles().back();
    now.exp += stars;
    now.lv = LevelAt(now.exp);
  }

  // All that he has reached in that cycle. False: there is nothing.
  bool Collect(std::size_t cycle, RewardInfo& reward) const {
    if (cycle >= Cycles().size()) return false;
    UserPassInfo& his = *Cycles()[cycle];
    bool isThere = false;
    const auto add = [&](const auto& goods, std::int32_t times = 1) {
      for (const auto& thing : goods) AddTo(reward, *thing, times), isThere = true;
    };
    for (const Track track : {kFree, kPlus})
      for (std::int32_t level = 1; level <= std::min<std::int32_t>(his.lv, kLevels); ++level) {
        std::int64_t& collected = his.allColStatus[track]->colStatus[0];
        if ((track == kPlus && his.plusFlag != 1) || HasBit(collected, level)) continue;
        collected |= std::int64_t(1) << level;
        add(GoodsOf(level, track, cycle));
      }
    const std::int32_t due = his.lv - std::max(kLevels, Endless()[cycle]);
    if (his.plusFlag == 1 && due > 0) {
      add(GoodsOf(kLevels, kPlus, cycle), due);
      Endless()[cycle] = his.lv;
    }
    return isThere;
  }
};

class MachinePasses : public MessageTable {
 public:
  explicit MachinePasses(const FeatureHost& host) : host_(host), chance_(host.seed) {
    On<Req_GetNewThemeMission>(Private(GET_NEW_THEME_MISSION), [this](GatewayClient& client, const auto& request) {
      if (const Player* const player = host_.players.Of(client); player && request.newThemeID == kMachine)
        client.Send(Private(GET_NEW_THEME_MISSION), *Welcome(*player, request).all);
    });
    On<Req_ResetNewThemePass>(Private(NEW_THEME_PUB_RESET_PASS), [this](GatewayClient& client, const auto&) {
      if (const Player* const player = host_.players.Of(client)) Reset(client, *player);
    });
    On<Req_ColNewThemePassReward>(Private(COLLECT_NT_PASS_REWARD), [this](GatewayClient& client, const auto& request) {
      if (Player* const player = host_.players.Of(client)) Collect(client, *player, request.themeOrder);
    });
    On<Req_OutNewThemeCard>(Private(OUT_NEW_THEME_PUT_CARD), [this](GatewayClient& client, const auto&) {
      if (Player* const player = host_.players.Of(client)) HandOutCard(client, *player);
    });
    On<Req_ColNMCardReward>(Private(COLLECT_NEW_THEME_CARD_REWARD), [this](GatewayClient& client, const auto&) {
      if (Player* const player = host_.players.Of(client)) PayJigsaw(client, *player);
    });
    // Only this machine has a pass: what is bought next is that.
    On<Req_CacheNewThemeID>(Private(CACHE_NEW_THEME_ID), [](GatewayClient& client, const auto& request) {
      client.Send(Private(CACHE_NEW_THEME_ID), Rsp_CacheNewThemeID{.themeID = *request.themeID});
    });
    On<Req_UnlockNewThemePass>(Private(UNLOCK_NEW_THEME_PASS), [this](GatewayClient& client, const auto&) {
      const Player* const player = host_.players.Of(client);
      if (const Pass pass = player ? Load(*player) : Pass(); pass.all && pass.IsOwned())
        client.Send(Private(UNLOCK_NEW_THEME_PASS), Rsp_UnlockNewThemePass{.passInfo = pass.all->passInfo});
      else
        Refuse(client, UNLOCK_NEW_THEME_PASS);
    });
    host.gateway.additions.emplace(Private(GET_PLAT_INFO), [this](const GatewayClient& client) {
      const Player* const player = host_.players.Of(client);
      if (!player) return std::string();
      const Pass pass = Load(*player);
      Rsp_GetPlatInfo told{.cfg = PlatCommonCfg(), .info = UserCommonInfo()};
      told.cfg->ntPassCfg.push_back(pass.all->ntPassCfg);
      told.cfg->ntPubCfg.push_back(pass.all->ntPubCfg);
      told.info->userNTInfo.push_back(pass.all->userNewThemeInfo);
      told.info->userNTPassInfo.push_back(pass.all->passInfo);
      return msg::Serialize(told);
    });
    host.tables.OnAnswer([this](GatewayClient& client, const SlotMachine& machine, Slot2::Rsp_Spin& spin, bool isNew) {
      if (isNew && machine.gameType == kMachine && spin.themeInfo) Count(client, machine, spin);
    });
    SellPass();
    AddWishes();
  }
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Private(GET_PLAT_INFO)) return;
    if (Player* const player = host_.players.Of(client)) Settle(*player);
  }

 private:
  static void Refuse(GatewayClient& client, std::int32_t command) {
    client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = command, .code = kNothingThere});
  }

  Pass Load(const Player& player) const {
    auto all = msg::Parse<Rsp_GetNewThemeMission>(host_.players.Note(player.userID, kNote));
    const bool isKnown = all && all->passInfo && all->userNewThemeInfo;
    if (!isKnown)
      all = Rsp_GetNewThemeMission{.newThemeID = kMachine,
                                   .userNewThemeInfo = UserNewThemeInfo{.themeID = kMachine, .cardColSt = 0},
                                   .passInfo = NewThemePassInfo{.themeID = kMachine}};
    all->ntPassCfg = PassConfig();
    all->ntPubCfg = PubConfig();
    const Pass pass{all};
    if (!isKnown) pass.Begin();
    return pass;
  }
  void Keep(const Player& player, const Pass& pass) const {
    Rsp_GetNewThemeMission kept{.newThemeID = kMachine};
    kept.userNewThemeInfo = pass.all->userNewThemeInfo;
    kept.passInfo = pass.all->passInfo;
    host_.players.SetNote(player.userID, kNote, msg::Serialize(kept));
  }
  static void Tell(GatewayClient& client, const Pass& pass, std::size_t cycle) {
    client.Send(Private(NOTICE_USER_NT_PASS_INFO), Rsp_NoticeUserNewThemePassInfo{.themeID = kMachine,
                                                                                  .themeOrder = std::int32_t(cycle) + 1,
                                                                                  .userPassInfo = pass.Cycles()[cycle],
                                                                                  .up20Status = pass.Endless()[cycle]});
  }

  // What nobody has collected before its end is paid all the same, and so is a jigsaw that he never saw complete.
  void Settle(Player& player) const {
    const Pass pass = Load(player);
    RewardInfo left;
    const bool isOver = pass.His().taskMill > 0 && pass.His().taskMill <= host_.gateway.nowMillis();
    for (std::size_t cycle = 0; isOver && cycle < pass.Cycles().size(); ++cycle) pass.Collect(cycle, left);
    const bool isUnpaid = pass.CardCount() == kCards && pass.His().cardColSt == 0;
    if (!isOver && !isUnpaid) return;
    if (isUnpaid)
      for (const auto& goods : JigsawGoods()) AddTo(left, *goods);
    pass.His().cardColSt = isUnpaid ? 1 : *pass.His().cardColSt;
    isOver ? host_.players.SetNote(player.userID, kNote, "") : Keep(player, pass);
    if (!msg::Serialize(left).empty()) host_.goods.Give(player, left, Players::Why::Gift);
  }
  Pass Welcome(const Player& player, const Req_GetNewThemeMission& request) const {
    const Pass pass = Load(player);
    pass.His().openMill = *request.openMill;
    pass.His().taskMill = *request.taskMill;
    Keep(player, pass);
    return pass;
  }

  // --- He plays there ---

  void Count(GatewayClient& client, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    const Player& player = *host_.players.Of(client);
    if (spin.curFeature == Slot2::FEATURE_MAIN_GAME && spin.featureList.size() > 1)
      host_.players.SetNote(player.userID, kCardNote, "1");
    const Pass pass = Load(player);
    MissionInfo* const mission = pass.Mission();
    if (!mission) return;
    const std::int64_t limit = pass.His().betLimit[std::size_t(*mission->order)];
    if (spin.betCoin <= limit && spin.betCoin < machine.bets.back()) return;
    const auto did = MissionCounts::Of(spin);
    const auto step = did.find(mission->eventID);
    if (step == did.end() || step->second <= 0) return;
    Update_UserMissionInfo news;
    Add(*mission, kKind, step->second, news);
    if (mission->status == kDone) pass.AddStars(pass.His().passExp[std::size_t(*mission->order)]);
    Keep(player, pass);
    client.Send(Private(MISSION_UPDATE), news);
    if (mission->status == kDone) Tell(client, pass, pass.Cycles().size() - 1);
  }
  void Reset(GatewayClient& client, const Player& player) const {
    const Pass pass = Load(player);
    if (!pass.Mission()) {
      pass.Begin();
      Keep(player, pass);
    }
    client.Send(Private(NEW_THEME_PUB_RESET_PASS), Rsp_ResetNewThemePass{.userNewThemeInfo = pass.all->userNewThemeInfo,
                                                                         .themePassInfo = pass.all->passInfo});
  }

  void Collect(GatewayClient& client, Player& player, std::int32_t order) const {
    const Pass pass = Load(player);
    RewardInfo reward;
    if (order < 1 || !pass.Collect(std::size_t(order) - 1, reward)) return Refuse(client, COLLECT_NT_PASS_REWARD);
    Keep(player, pass);
    host_.goods.Give(player, reward);
    Tell(client, pass, std::size_t(order) - 1);
    client.Send(Private(COLLECT_NT_PASS_REWARD),
                Rsp_ColNewThemePassReward{.themeID = kMachine, .themeOrder = order, .rewards = std::move(reward)});
  }

  // --- Cards: one for each turn with a feature; one that he has is worth coins ---

  void HandOutCard(GatewayClient& client, Player& player) {
    enum Status { kNew = 1, kCoins = 2, kNone = 3 };
    constexpr std::int64_t kWorth = 100'000;
    constexpr int kMostlyNew = 3;  // drawn again so many times when he has it
    const Pass pass = Load(player);
    Rsp_OutNewThemeCard answer{.cardID = 0, .status = kNone};
    if (!host_.players.Note(player.userID, kCardNote).empty()) {
      host_.players.SetNote(player.userID, kCardNote, "");
      const auto& cards = pass.His().cardInfo;
      std::size_t drawn = chance_() % kCards;
      for (int i = 0; i < kMostlyNew && cards[drawn]->cardNum > 0; ++i) drawn = (drawn + 1) % kCards;
      const bool isNew = cards[drawn]->cardNum == 0;
      cards[drawn]->cardNum += 1;
      Keep(player, pass);
      RewardInfo reward{.coin = isNew ? 0 : kWorth};
      if (!isNew) host_.goods.Give(player, reward);
      answer = {.cardID = std::int32_t(drawn) + 1, .reward = std::move(reward), .status = isNew ? kNew : kCoins};
    }
    answer.userNewThemeInfo = pass.all->userNewThemeInfo;
    client.Send(Private(OUT_NEW_THEME_PUT_CARD), answer);
  }
  void PayJigsaw(GatewayClient& client, Player& player) const {
    const Pass pass = Load(player);
    if (pass.CardCount() < kCards || pass.His().cardColSt != 0) return Refuse(client, COLLECT_NEW_THEME_CARD_REWARD);
    pass.His().cardColSt = 1;
    Keep(player, pass);
    RewardInfo reward;
    for (const auto& goods : JigsawGoods()) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    client.Send(Private(COLLECT_NEW_THEME_CARD_REWARD),
                Rsp_ColNMCardReward{.reward = std::move(reward), .themeInfo = pass.all->userNewThemeInfo});
  }

  // --- Its purchase: the first price holds while the machine is open to nobody else ---

  void SellPass() {
    constexpr std::int32_t kFirstItem = 2401, kScene = 16;
    constexpr std::int64_t kCoinsForADollar = 400'000;
    std::int32_t item = kFirstItem;
    for (const double price : {14.99, 9.99}) {
      ProductInfo product{.itemID = item++, .showType = 1, .scene = kScene, .price = price};
      product.goods = {GoodsLists::SoldCoins(kCoinsForADollar * std::llround(price)), GoodsLists::VipPointsFor(price)};
      host_.store.Sell(std::move(product), [this](Purchase& purchase) {
        const Pass pass = Load(purchase.player);
        for (const auto& cycle : pass.Cycles()) cycle->plusFlag = 1;
        Keep(purchase.player, pass);
        for (std::size_t cycle = 0; purchase.client && cycle < pass.Cycles().size(); ++cycle)
          Tell(*purchase.client, pass, cycle);
      });
    }
  }

  void AddWishes() {
    const auto add = [this](const char* what, auto change) {
      host_.events.On(what, [this, change](GatewayClient& client, const Wish& wish) {
        const Player* const player = host_.players.Of(client);
        if (!player) return;
        const Pass pass = Load(*player);
        change(pass, std::int32_t(wish.Number()));
        Keep(*player, pass);
        client.Send(Private(GET_NEW_THEME_MISSION), *pass.all);
      });
    };
    add("machine stars", [](const Pass& pass, std::int32_t stars) { pass.AddStars(stars); });
    add("machine missions", [](const Pass& pass, std::int32_t count) {
      for (MissionInfo* mission = pass.Mission(); mission && count > 0; mission = pass.Mission(), --count) {
        mission->status = kDone, mission->progress = mission->target;
        pass.AddStars(pass.His().passExp[std::size_t(*mission->order)]);
      }
    });
    add("machine cards", [](const Pass& pass, std::int32_t count) {
      for (const auto& card : pass.His().cardInfo) card->cardNum = card->cardID <= count;
    });
  }

  const FeatureHost host_;
  std::mt19937_64 chance_;
};

}  // namespace

namespace Machine_pass {
void Add(const FeatureHost& host) { host.gateway.Add<MachinePasses>(host); }
}  // namespace Machine_pass
