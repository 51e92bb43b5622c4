// Wish gems. Spins bring gems, which take hours to open. For diamonds, a gem opens at once.

#include <deque>

#include "base/time_units.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/wish_gems.h"

using namespace PlatEvent;
using namespace WishGems;

namespace {

// Names of saved numbers:
//   kSpins: the player's spins
//   kStakes: the sum of all bets since the last gem
constexpr const char *kSpins = "wish gem spins", *kStakes = "wish gem stakes";
constexpr std::int32_t kUnlockLevel = 5;
constexpr std::int64_t kLockTimes[kLevels] = {kHourMillis, 3 * kHourMillis, 8 * kHourMillis, 12 * kHourMillis};
constexpr std::int64_t kPriceStep = 6 * kMinuteMillis;
constexpr std::int32_t kPrices[kLevels] = {10, 30, 80, 120};
// Lowest worth of a gem of each level, as a multiple of the bet.
constexpr std::int64_t kBets[kLevels] = {5, 7, 10, 16};
constexpr std::int32_t kDiamondsIn[kLevels] = {0, 0, 10, 0}, kStampsIn[kLevels] = {0, 0, 0, 3};
// For each level of gems: the lowest bet that can win such a gem, as a position in the machine's list of bets.
constexpr std::int32_t kPlaceOfBet[kLevels] = {1, 2, 4, 5};
constexpr std::int64_t kSpinsForGem = 200;
// The levels of the gems that a player gets, in this order, again and again.
constexpr std::int32_t kOrder[] = {1, 1, 2, 1, 3, 1, 2, 4};

class GemKeeper : public FeaturePart {
 public:
  explicit GemKeeper(const FeatureHost& host) : FeaturePart(host) {
    OnStake(&GemKeeper::CountSpin);
    Before(GET_PLAT_INFO, &GemKeeper::FollowBets);
    TellAtLogin(&GemKeeper::LoginData);
    Answer(ACCEPT_PASS_WIN_BOX, &GemKeeper::AcceptOrRefuse);
    Answer(UNLOCK_WIN_PASS, &GemKeeper::StartOpening);
    Answer(OPEN_WIN_BOX_REWARD, &GemKeeper::Open);
    OnWish("gem",
           [this](Player& player, const Wish& wish) { wished_[player.userID].push_back(std::int32_t(wish.Number())); });
    OnWish("gems ready", [this](Player& player, const Wish&) {
      UserWinBoxInfo gems = std::move(*gems_.Of(player));
      for (const auto& gem : gems.winBoxData)
        if (gem->endTime > 0) gem->endTime = Now();
      gems_.Keep(player, gems);
    });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    WinBoxCfg cfg{.descTime = kPriceStep, .descNum = 1, .lockLv = kUnlockLevel, .winBoxAb = 1};
    cfg.betGear.assign(std::begin(kPlaceOfBet), std::end(kPlaceOfBet));
    cfg.lockTime.assign(std::begin(kLockTimes), std::end(kLockTimes));
    cfg.initGemsLock.assign(std::begin(kPrices), std::end(kPrices));
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    told.cfg->winBoxCfg = std::move(cfg);
    told.info = UserCommonInfo{};
    told.info->userWinBoxInfo = std::move(*gems_.Of(player));
    return told;
  }

  static std::int64_t CoinsIn(std::int32_t level, std::int64_t bet, const Player& player) {
    return std::max(bet * level, std::min(bet, player.giftBet) * kBets[level - 1]);
  }
  // Raises the coins in unopened gems if the player now bets more.
  void FollowBets(const Player& player) {
    const auto gems = gems_.Of(player);
    bool isMore = false;
    for (const auto& gem : gems->winBoxData)
      isMore |= Raise(gem->minCoin, CoinsIn(gem->boxLevel, player.MinimumGift(), player));
    if (isMore) gems_.Keep(player, *gems);
  }

  // Counts a spin, and offers a gem when it is due.
  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    const std::int64_t spins = host_.players.Number(player.userID, kSpins) + 1;
    UserWinBoxInfo gems = std::move(*gems_.Of(player));
    if (player.level < kUnlockLevel) return;
    const bool isDue = spins % kSpinsForGem == 0;
    std::deque<std::int32_t>& wished = wished_[player.userID];
    if (isDue && (gems.leftBoxData || (wished.empty() && !MayInterrupt(player)))) return;
    const std::int64_t before = (spins - 1) % kSpinsForGem;
    const std::int64_t stakes = host_.players.Number(player.userID, kStakes, before * bet) + bet;
    host_.players.SaveValue(player.userID, kSpins, std::to_string(spins));
    host_.players.SaveValue(player.userID, kStakes, isDue ? "0" : std::to_string(stakes));
    if (gems.leftBoxData || (wished.empty() && !isDue)) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const auto place = std::ranges::find(bets, bet) - bets.begin() + 1;
    const auto highest = std::int32_t(std::ranges::count_if(kPlaceOfBet, [&](int from) { return place >= from; }));
    const std::int32_t next = std::min(kOrder[spins / kSpinsForGem % std::size(kOrder)], highest);
    const std::int32_t level = wished.empty() ? next : std::clamp(wished.front(), 1, kLevels);
    if (!wished.empty()) wished.pop_front();
    // During the guide about gems, a gem opens at once for free.
    constexpr std::int64_t kHasSeenGuide = 1 << 16;
    const bool isPresent = !(player.clientSt & kHasSeenGuide);
    gems.leftBoxData = WinBoxData{.boxLevel = level,
                                  .createTime = Now(),
                                  .endTime = 0,
                                  .minCoin = CoinsIn(level, stakes / (before + 1), player),
                                  .openType = isPresent ? 1 : 0};
    gems_.Keep(player, gems);
    client.Send(Lobby(OUT_ONE_WIN_BOX), Rsp_OutWinBox{.winBoxData = gems.leftBoxData});
  }

  void AcceptOrRefuse(GatewayClient& client, Player& player, const Req_AcceptPassWinBox& request) {
    UserWinBoxInfo gems = std::move(*gems_.Of(player));
    const bool isTaken = request.acceptType == 0;
    if (!gems.leftBoxData || gems.leftBoxData->createTime != request.createTime ||
        (isTaken && gems.winBoxData.size() >= kPlaces))
      return;
    if (isTaken) gems.winBoxData.push_back(gems.leftBoxData);
    gems.leftBoxData = nullptr;
    gems_.Keep(player, gems);
    client.Send(Lobby(ACCEPT_PASS_WIN_BOX), Rsp_AcceptPassWinBox{.createTime = request.createTime,
                                                                 .boxLevel = request.boxLevel,
                                                                 .acceptType = request.acceptType,
                                                                 .userWinBoxInfo = std::move(gems)});
  }

  void StartOpening(GatewayClient& client, Player& player, const Req_UnlockWinBox& request) {
    UserWinBoxInfo gems = std::move(*gems_.Of(player));
    const auto gem =
        std::ranges::find(gems.winBoxData, *request.createTime, [](const auto& g) { return *g->createTime; });
    const auto isOpening = [this](const auto& g) { return StateOf(g->endTime, Now()) == State::Opening; };
    if (gem == gems.winBoxData.end() || (*gem)->endTime > 0 || std::ranges::any_of(gems.winBoxData, isOpening)) return;
    (*gem)->endTime = Now() + kLockTimes[(*gem)->boxLevel - 1];
    gems_.Keep(player, gems);
    client.Send(Lobby(UNLOCK_WIN_PASS),
                Rsp_UnlockWinBox{
                    .createTime = request.createTime, .boxLevel = request.boxLevel, .userWinBoxInfo = std::move(gems)});
  }

  // Opens a gem, which is called a box in the messages.
  void Open(GatewayClient& client, Player& player, const Req_OpenWinBox& request) {
    UserWinBoxInfo gems = std::move(*gems_.Of(player));
    const auto held =
        std::ranges::find(gems.winBoxData, *request.createTime, [](const auto& g) { return *g->createTime; });
    const bool isNew = gems.leftBoxData && gems.leftBoxData->createTime == request.createTime;
    if (!isNew && held == gems.winBoxData.end()) return;
    const msg::Sub<WinBoxData> gem = isNew ? gems.leftBoxData : *held;
    const auto level = std::size_t(gem->boxLevel - 1);
    // The price falls with time. If the game has just shown a price, that price counts.
    const std::int64_t asked = std::clamp(*request.upTime, Now() - kPriceStep, Now());
    const State state = StateOf(gem->endTime, Now());
    const int price = state == State::Ready || (state == State::Opening && gem->openType == 1)
                          ? 0
                          : PriceOf(kPrices[level], kLockTimes[level], kPriceStep, gem->endTime, asked);
    if (player.diamonds < price) return;
    // Pays first: TellAll sends the balance, which mustn't include the gem's coins yet.
    if (price > 0) {
      player.diamonds -= price;
      host_.players.Keep(player);
      host_.players.TellAll(client);
    }
    if (isNew)
      gems.leftBoxData = nullptr;
    else
      gems.winBoxData.erase(held);
    gems_.Keep(player, gems);
    constexpr std::int64_t kMaxExtraPercent = 50;
    RewardInfo reward{.coin = gem->minCoin * (100 + gem->createTime % (kMaxExtraPercent + 1)) / 100,
                      .gold = kDiamondsIn[level]};
    if (kStampsIn[level] > 0) AddTo(reward, GoodsLists::Stamps(0, kStampsIn[level]));
    Rsp_OpenWinBox answer{.createTime = gem->createTime, .boxLevel = gem->boxLevel, .userWinBoxInfo = std::move(gems)};
    answer.goodsCfg = GoodsLists::Of(reward);
    host_.goods.Give(player, reward);
    answer.rewardInfo = std::move(reward);
    client.Send(Lobby(OPEN_WIN_BOX_REWARD), answer);
  }

  const PlayerRecord<UserWinBoxInfo> gems_{host_.players, "wish gems"};
  // Levels of the next gems, set by next_events.txt, by the player's ID.
  std::map<std::int64_t, std::deque<std::int32_t>> wished_;
};

}  // namespace

namespace Gems {
void Add(const FeatureHost& host) { host.gateway.Add<GemKeeper>(host); }
}  // namespace Gems
