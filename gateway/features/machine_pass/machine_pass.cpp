// The pass of a new machine. The machine's missions bring stars, and stars raise the pass's level. Each level has a
// free reward, and another one for players who have bought the pass.

#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/mission_counts.h"
#include "gateway/features/pass.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"

using namespace PlatEvent;
using namespace MissionCounts;
using namespace std::chrono_literals;

namespace {

// Name of a saved value. It is set when a spin has won a jigsaw card, and cleared when the game requests this card.
constexpr const char* kCardNote = "machine pass card";
constexpr const char* kPaidNote = "machine pass paid";
constexpr const char* kName = "Machine pass";
constexpr std::int32_t kMachine = 1068, kKind = 5;

// --- Missions and rewards ---

struct Task {
  Event event;
  std::int64_t target;
  std::int64_t betLimit;  // only bets above this one count for the mission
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

Pass::Goods GoodsOf(std::int32_t level, std::int32_t track) {
  // All paid rewards together bring four times the coins that the store sells for the price of the pass.
  constexpr std::int64_t kFreeCoins = 50'000, kPlusCoins = 300'000, kLastLevelCoins = 15'000'000;
  if (track == Pass::kFree)
    return {level % 5 == 0   ? GoodsLists::Diamonds(level)
            : level % 3 == 0 ? GoodsLists::Timed(GoodsLists::kDoubleCoin, 15min)
                             : GoodsLists::Coins(kFreeCoins * level)};
  if (level == kLevels) return {GoodsLists::Coins(kLastLevelCoins)};
  std::vector<msg::Sub<GoodsCfg>> goods = {GoodsLists::Coins(kPlusCoins * level)};
  if (level % 5 == 0) goods.push_back(GoodsLists::Diamonds(3 * level));
  if (level % 4 == 0) goods.push_back(GoodsLists::Timed(GoodsLists::kDoubleExp, 30min));
  return goods;
}

constexpr std::int32_t kCards = 9;
std::vector<msg::Sub<GoodsCfg>> JigsawGoods(std::int64_t worth) {
  constexpr std::int64_t kCoins = 1'000'000;
  return {GoodsLists::Coins(worth * kCoins), GoodsLists::Timed(GoodsLists::kDoubleCoin, 60min)};
}

// Players who have finished the pass can start it again. Then the missions' targets and the rewards are doubled.
std::int64_t TimesIn(std::size_t cycle) { return cycle == 0 ? 1 : 2; }
struct Worth {
  std::int64_t free = 1, paid = 1;  // multipliers of free rewards, and of paid ones
  std::int64_t spin = 1;            // cost of a spin for this player; no reward of coins is smaller
};
Pass::Rules RulesOf(std::size_t cycle, const Worth& worth) {
  return {.type = kKind,
          .name = kName,
          .levels = kLevels,
          .points = StarsFor,
          .goods = GoodsOf,
          .greatEvery = 5,
          .times = TimesIn(cycle) * worth.free,
          .paidTimes = TimesIn(cycle) * worth.paid,
          .spin = worth.spin};
}
NewThemePassCfg PassConfig(const Worth& worth) {
  NewThemePassCfg all{.themeID = kMachine};
  for (const std::size_t cycle : {0, 1}) all.passCfg.push_back(RulesOf(cycle, worth).Config());
  return all;
}
NewThemePubCfg PubConfig(std::int64_t worth) {
  return {.themeID = kMachine, .goods = JigsawGoods(worth), .up20Star = kStarsBehind};
}

// --- The player's progress ---

struct Standing {
  msg::Sub<Rsp_GetNewThemeMission> all;
  Worth worth;
  UserNewThemeInfo& Info() const { return *all->userNewThemeInfo; }
  std::vector<msg::Sub<UserPassInfo>>& Cycles() const { return all->passInfo->passInfo; }
  std::vector<std::int32_t>& Endless() const { return all->passInfo->up20Status; }

  bool IsOwned() const { return Cycles().front()->plusFlag == 1; }
  std::int32_t CardCount() const {
    return std::int32_t(std::ranges::count_if(Info().cardInfo, [](const auto& card) { return card->cardNum > 0; }));
  }
  MissionInfo* Mission() const {  // null: all missions are done
    for (const auto& mission : Info().nmMissionInfo)
      if (mission->status == kRunning) return mission.get();
    return nullptr;
  }

  void Begin() const {
    UserPassInfo cycle{.lv = 0, .exp = 0, .plusFlag = !Cycles().empty() && IsOwned()};
    for (const std::int32_t track : {Pass::kFree, Pass::kGold}) {
      PassColStatus status{.passType = track};
      status.colStatus.push_back(0);
      cycle.allColStatus.push_back(std::move(status));
    }
    const std::int64_t times = TimesIn(Cycles().size());
    Cycles().push_back(std::move(cycle));
    Endless().push_back(0);

    UserNewThemeInfo& own = Info();
    own.nmMissionInfo.clear(), own.passExp.clear(), own.betLimit.clear();
    for (const Task& task : kTasks) {
      const auto place = std::int32_t(own.nmMissionInfo.size());
      MissionInfo mission{.eventID = task.event, .missionID = place + 1, .order = place, .status = kRunning};
      mission.target.push_back(std::to_string(times * task.target * (IsCoins(task.event) ? worth.free : 1)));
      mission.progress.push_back("0");
      own.nmMissionInfo.push_back(std::move(mission));
      own.passExp.push_back(StarsOf(place));
      own.betLimit.push_back(task.betLimit);
    }
    // The cards are the pieces of a jigsaw. After the reward for the complete jigsaw, the player starts again without
    // cards.
    if (own.cardInfo.empty() || own.cardColSt == 1) {
      own.cardInfo.clear();
      for (std::int32_t card = 1; card <= kCards; ++card)
        own.cardInfo.push_back(UserNTCardInfo{.cardID = card, .cardNum = 0});
      own.cardColSt = 0;
    }
  }
  void AddStars(std::int32_t stars) const {
    UserPassInfo& now = *Cycles().back();
    now.exp += stars;
    now.lv = LevelAt(now.exp);
  }

  // Adds all unclaimed rewards of a cycle to `reward`, or returns false if there are none. Players who have finished
  // the pass can start it again, which begins a new cycle.
  bool Collect(std::size_t cycle, RewardInfo& reward) const {
    if (cycle >= Cycles().size()) return false;
    UserPassInfo& own = *Cycles()[cycle];
    const Pass::Rules rules = RulesOf(cycle, worth);
    bool isThere = rules.Take(own, reward);
    const std::int32_t due = own.lv - std::max(kLevels, Endless()[cycle]);
    if (own.plusFlag == 1 && due > 0) {
      for (const auto& goods : rules.GoodsAt(kLevels, Pass::kGold)) AddTo(reward, *goods, due);
      Endless()[cycle] = own.lv;
      isThere = true;
    }
    return isThere;
  }
};

class MachinePasses : public FeaturePart {
 public:
  explicit MachinePasses(const FeatureHost& host)
      : FeaturePart(host), rng_(host.seed), worth_(host, "machine pass worth") {
    Answer<Req_GetNewThemeMission>(GET_NEW_THEME_MISSION,
                                   [this](GatewayClient& client, Player& player, const auto& request) {
                                     if (request.newThemeID == kMachine)
                                       client.Send(Lobby(GET_NEW_THEME_MISSION), *Welcome(player, request).all);
                                   });
    Answer<Req_ResetNewThemePass>(NEW_THEME_PUB_RESET_PASS, [this](GatewayClient& client, Player& player, const auto&) {
      Reset(client, player);
    });
    Answer<Req_ColNewThemePassReward>(COLLECT_NT_PASS_REWARD,
                                      [this](GatewayClient& client, Player& player, const auto& request) {
                                        Collect(client, player, request.themeOrder);
                                      });
    Answer<Req_OutNewThemeCard>(OUT_NEW_THEME_PUT_CARD, [this](GatewayClient& client, Player& player, const auto&) {
      HandOutCard(client, player);
    });
    Answer<Req_ColNMCardReward>(COLLECT_NEW_THEME_CARD_REWARD, [this](GatewayClient& client, Player& player,
                                                                      const auto&) { PayJigsaw(client, player); });
    // Before a purchase, the game says which machine's pass it buys. Only one machine has a pass here, so nothing is
    // saved.
    Answer<Req_CacheNewThemeID>(CACHE_NEW_THEME_ID, [](GatewayClient& client, Player&, const auto& request) {
      client.Send(Lobby(CACHE_NEW_THEME_ID), Rsp_CacheNewThemeID{.themeID = *request.themeID});
    });
    Answer<Req_UnlockNewThemePass>(UNLOCK_NEW_THEME_PASS, [this](GatewayClient& client, Player& player, const auto&) {
      Unlock(player);
      const Standing pass = Load(player);
      for (std::size_t cycle = 0; pass.IsOwned() && cycle < pass.Cycles().size(); ++cycle) Tell(client, pass, cycle);
      client.Send(Lobby(UNLOCK_NEW_THEME_PASS), Rsp_UnlockNewThemePass{.passInfo = pass.all->passInfo});
    });
    TellAtLogin([this](const Player& player) {
      const Standing pass = Load(player);
      Rsp_GetPlatInfo told{.cfg = PlatCommonCfg(), .info = UserCommonInfo()};
      told.cfg->ntPassCfg.push_back(pass.all->ntPassCfg);
      told.cfg->ntPubCfg.push_back(pass.all->ntPubCfg);
      told.info->userNTInfo.push_back(pass.all->userNewThemeInfo);
      told.info->userNTPassInfo.push_back(pass.all->passInfo);
      return told;
    });
    OnSpin(&MachinePasses::Count);
    Before(GET_PLAT_INFO, &MachinePasses::Settle);
    SellPass();
    AddWishes();
  }

 private:
  Standing Load(const Player& player) const {
    auto all = all_.Of(player);
    const bool isKnown = all->passInfo && all->userNewThemeInfo;
    if (!isKnown)
      all = Rsp_GetNewThemeMission{.newThemeID = kMachine,
                                   .userNewThemeInfo = UserNewThemeInfo{.themeID = kMachine, .cardColSt = 0},
                                   .passInfo = NewThemePassInfo{.themeID = kMachine}};
    const Worth worth{.free = worth_.Of(player), .paid = player.packWorth, .spin = worth_.Spin(player)};
    all->ntPassCfg = PassConfig(worth);
    all->ntPubCfg = PubConfig(worth.free);
    const Standing pass{all, worth};
    if (!isKnown) pass.Begin();
    return pass;
  }
  void Keep(const Player& player, const Standing& pass) const {
    Rsp_GetNewThemeMission kept{.newThemeID = kMachine};
    kept.userNewThemeInfo = pass.all->userNewThemeInfo;
    kept.passInfo = pass.all->passInfo;
    all_.Keep(player, kept);
  }
  static void Tell(GatewayClient& client, const Standing& pass, std::size_t cycle) {
    client.Send(Lobby(NOTICE_USER_NT_PASS_INFO), Rsp_NoticeUserNewThemePassInfo{.themeID = kMachine,
                                                                                .themeOrder = std::int32_t(cycle) + 1,
                                                                                .userPassInfo = pass.Cycles()[cycle],
                                                                                .up20Status = pass.Endless()[cycle]});
  }

  // True while the pass is paid, but not unlocked yet.
  bool IsPaid(const Player& player) const { return !host_.players.LoadValue(player.userID, kPaidNote).empty(); }
  void Unlock(const Player& player) const {
    if (!IsPaid(player)) return;
    host_.players.SaveValue(player.userID, kPaidNote, "");
    const Standing pass = Load(player);
    for (const auto& cycle : pass.Cycles()) cycle->plusFlag = 1;
    Keep(player, pass);
  }

  bool IsOver(const Standing& pass) const {
    const std::int64_t end = *pass.Info().taskMill;
    return end != 0 && end <= host_.gateway.nowMillis();
  }
  // Called at login. Unlocks a paid pass, and sends unclaimed prizes by mail.
  void Settle(const Player& player) const {
    Unlock(player);
    const Standing pass = Load(player);
    const Mailbox mailbox(host_);
    RewardInfo left, jigsaw;
    if (pass.CardCount() == kCards && pass.Info().cardColSt == 0) {
      for (const auto& goods : JigsawGoods(pass.worth.free)) AddTo(jigsaw, *goods);
      pass.Info().cardColSt = 1;
      Keep(player, pass);
      mailbox.SendLeft(player, "Jigsaw", jigsaw);
    }
    if (!IsOver(pass)) return;
    for (std::size_t cycle = 0; cycle < pass.Cycles().size(); ++cycle) pass.Collect(cycle, left);
    all_.Forget(player);
    worth_.End(player);
    const Standing next = Load(player);
    // The old end stays until the game sends the new pass's end. Until then, nobody can buy the new pass.
    next.Info().taskMill = *pass.Info().taskMill;
    Keep(player, next);
    mailbox.SendLeft(player, kName, left);
  }
  Standing Welcome(const Player& player, const Req_GetNewThemeMission& request) const {
    const Standing pass = Load(player);
    const std::int64_t end = *pass.Info().taskMill;
    pass.Info().openMill = *request.openMill;
    pass.Info().taskMill = *request.taskMill;
    // The game may change the pass's end, but a paid pass must not end earlier.
    if ((pass.IsOwned() || IsPaid(player)) && end > host_.gateway.nowMillis())
      pass.Info().taskMill = std::max(end, *request.taskMill);
    Keep(player, pass);
    return pass;
  }

  // --- Playing the machine ---

  void Count(GatewayClient& client, Player& player, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    if (machine.gameType != kMachine || !spin.themeInfo) return;
    if (spin.curFeature == Slot2::FEATURE_MAIN_GAME && spin.featureList.size() > 1)
      host_.players.SaveValue(player.userID, kCardNote, "1");
    const Standing pass = Load(player);
    MissionInfo* const mission = pass.Mission();
    if (!mission || IsOver(pass)) return;
    const std::int64_t limit = pass.Info().betLimit[std::size_t(*mission->order)];
    if (spin.betCoin <= limit && spin.betCoin < machine.bets.back()) return;
    const auto did = MissionCounts::Of(machine, spin);
    const auto step = did.find(mission->eventID);
    if (step == did.end() || step->second <= 0) return;
    Update_UserMissionInfo news;
    Add(*mission, kKind, step->second, news);
    if (mission->status == kDone) pass.AddStars(pass.Info().passExp[std::size_t(*mission->order)]);
    Keep(player, pass);
    client.Send(Lobby(MISSION_UPDATE), news);
    if (mission->status == kDone) Tell(client, pass, pass.Cycles().size() - 1);
  }
  void Reset(GatewayClient& client, const Player& player) const {
    const Standing pass = Load(player);
    if (!pass.Mission()) {
      pass.Begin();
      Keep(player, pass);
    }
    client.Send(Lobby(NEW_THEME_PUB_RESET_PASS), Rsp_ResetNewThemePass{.userNewThemeInfo = pass.all->userNewThemeInfo,
                                                                       .themePassInfo = pass.all->passInfo});
  }

  void Collect(GatewayClient& client, Player& player, std::int32_t order) const {
    const Standing pass = Load(player);
    RewardInfo reward;
    std::vector<std::size_t> paid;
    for (std::size_t cycle = 0; cycle < pass.Cycles().size(); ++cycle)
      if (pass.Collect(cycle, reward)) paid.push_back(cycle);
    if (paid.empty()) return Refuse(client, COLLECT_NT_PASS_REWARD);
    Keep(player, pass);
    host_.goods.Give(player, reward);
    for (const std::size_t cycle : paid) Tell(client, pass, cycle);
    client.Send(Lobby(COLLECT_NT_PASS_REWARD),
                Rsp_ColNewThemePassReward{.themeID = kMachine, .themeOrder = order, .rewards = std::move(reward)});
  }

  // --- Cards: each turn that wins a feature brings one; duplicates bring coins instead ---

  void HandOutCard(GatewayClient& client, Player& player) {
    enum Status { kNew = 1, kCoins = 2, kNone = 3 };
    constexpr std::int64_t kWorth = 20'000;
    constexpr int kMaxRetries = 3;  // a duplicate is replaced by the next card, up to three times
    const Standing pass = Load(player);
    Rsp_OutNewThemeCard answer{.cardID = 0, .status = kNone};
    if (!host_.players.LoadValue(player.userID, kCardNote).empty()) {
      host_.players.SaveValue(player.userID, kCardNote, "");
      const auto& cards = pass.Info().cardInfo;
      std::size_t drawn = rng_() % kCards;
      for (int i = 0; i < kMaxRetries && cards[drawn]->cardNum > 0; ++i) drawn = (drawn + 1) % kCards;
      const bool isNew = cards[drawn]->cardNum == 0;
      cards[drawn]->cardNum += 1;
      Keep(player, pass);
      RewardInfo reward{.coin = isNew ? 0 : std::max(kWorth * pass.worth.free, pass.worth.spin)};
      if (!isNew) host_.goods.Give(player, reward);
      answer = {.cardID = std::int32_t(drawn) + 1, .reward = std::move(reward), .status = isNew ? kNew : kCoins};
    }
    answer.userNewThemeInfo = pass.all->userNewThemeInfo;
    client.Send(Lobby(OUT_NEW_THEME_PUT_CARD), answer);
  }
  void PayJigsaw(GatewayClient& client, Player& player) const {
    const Standing pass = Load(player);
    if (pass.CardCount() < kCards || pass.Info().cardColSt != 0) return Refuse(client, COLLECT_NEW_THEME_CARD_REWARD);
    pass.Info().cardColSt = 1;
    Keep(player, pass);
    RewardInfo reward;
    for (const auto& goods : JigsawGoods(pass.worth.free)) AddTo(reward, *goods);
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_NEW_THEME_CARD_REWARD),
                Rsp_ColNMCardReward{.reward = std::move(reward), .themeInfo = pass.all->userNewThemeInfo});
  }

  // --- Selling the pass, which costs more while only its owners can enter the machine ---

  void SellPass() {
    constexpr auto kScene = std::int32_t(ItemSceneID::NewSlotsPass);
    constexpr std::int32_t kFirstItem = 2401;
    constexpr std::int64_t kCoinsForADollar = 400'000;
    std::int32_t item = kFirstItem;
    for (const double price : {14.99, 9.99}) {
      ProductInfo product{.itemID = item++, .showType = 1, .scene = kScene, .price = price};
      product.goods = {GoodsLists::SoldCoins(kCoinsForADollar * std::llround(price)), GoodsLists::VipPointsFor(price)};
      const auto isGone = [this](const Player& player) {
        const Standing pass = Load(player);
        return pass.IsOwned() || IsPaid(player) || IsOver(pass);
      };
      host_.store.Sell(
          std::move(product),
          [this, isGone](Purchase& purchase) {
            if (isGone(purchase.player)) return host_.store.GiveCoins(purchase);
            host_.players.SaveValue(purchase.player.userID, kPaidNote, "1");
          },
          isGone);
    }
  }

  void AddWishes() {
    const auto add = [this](const char* what, auto change) {
      OnWish(what, [this, change](GatewayClient& client, Player& player, const Wish& wish) {
        const Standing pass = Load(player);
        change(pass, std::int32_t(wish.Number()));
        Keep(player, pass);
        client.Send(Lobby(GET_NEW_THEME_MISSION), *pass.all);
      });
    };
    add("machine stars", [](const Standing& pass, std::int32_t stars) { pass.AddStars(stars); });
    add("machine missions", [](const Standing& pass, std::int32_t count) {
      for (MissionInfo* mission = pass.Mission(); mission && count > 0; mission = pass.Mission(), --count) {
        mission->status = kDone, mission->progress = mission->target;
        pass.AddStars(pass.Info().passExp[std::size_t(*mission->order)]);
      }
    });
    add("machine cards", [](const Standing& pass, std::int32_t count) {
      for (const auto& card : pass.Info().cardInfo) card->cardNum = card->cardID <= count;
    });
  }

  Rng rng_;
  const SeasonWorth worth_;
  const PlayerRecord<Rsp_GetNewThemeMission> all_{host_.players, "machine pass"};
};

}  // namespace

namespace Machine_pass {
void Add(const FeatureHost& host) { host.gateway.Add<MachinePasses>(host); }
}  // namespace Machine_pass
