// The holiday's game of marbles. Players stake silver marbles and win gold ones, which they spend in the holiday's
// shop.

#include <random>

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/holiday/holidays.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

enum Refusal : std::int32_t {
  kAllTaken = 46,
  kTaken = 52,
  kClosed = 60,
  kTooFewGold,
  kNoResult,
  kTooFewSilver = 50,
};

// A multiplier on the wheel. `frequency`: how often the wheel stops there, in percent. `minHoles`, `maxHoles`: how many
// holes are then open.
struct Draw {
  double frequency;
  std::int32_t minHoles, maxHoles;
};
constexpr Draw kDraws[] = {{45, 3, 5}, {30, 2, 4}, {18, 2, 3}, {7, 1, 2}};
static_assert(std::size(kDraws) == std::size(Holidays::kMultipliers));
// chances that 0, 1 or 2 more holes open while the marble rolls, in percent
constexpr double kExtraHoles[] = {65, 27, 8};
constexpr std::int32_t kHoles = 8, kMaxAtOnce = 99;

constexpr auto kScene = std::int32_t(ItemSceneID::HalloweenMarble);
constexpr std::int32_t kFirstPack = 2311, kPacksShown = 3, kSkip = Define::C_Common::GoodsID::Skip;
struct Pack {
  double price;
  std::int32_t marbles, skips;
  std::int64_t coins;
};
constexpr Pack kPacks[] = {{1.99, 10, 1, 1'500'000},
                           {4.99, 30, 2, 5'000'000},
                           {9.99, 70, 4, 12'000'000},
                           {19.99, 160, 8, 30'000'000},
                           {49.99, 450, 20, 90'000'000}};

class MarbleGame : public FeaturePart {
 public:
  explicit MarbleGame(const FeatureHost& host) : FeaturePart(host), holiday_(host), rng_(host.seed) {
    AnswerVisit(HOLIDAY_GET_FIRST_SEND, &MarbleGame::Welcome);
    AnswerVisit(HOLIDAY_MARBLE_GET_MUL, &MarbleGame::TurnWheel);
    AnswerVisit(HOLIDAY_MARBLE_SPIN, &MarbleGame::Shoot);
    AnswerVisit(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, &MarbleGame::Collect);
    AnswerVisit(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, &MarbleGame::CollectLevel);
    AnswerVisit(EXCHANGE_HOLIDAY_STORE_REWARD, &MarbleGame::Exchange);
    for (int place = 0; place < int(std::size(kPacks)); ++place) Sell(place);
    OnWish("marble", [this](Player& player, const Wish& wish) { wishes_.insert_or_assign(player.userID, wish); });
  }

 private:
  struct Visit {
    GatewayClient& client;
    Player& player;
    const msg::Sub<UserHolidayData>& data;
  };
  template <class Request>
  void AnswerVisit(std::int32_t command, std::int32_t (MarbleGame::*answer)(const Visit&, const Request&)) {
    Answer<Request>(command, [this, command, answer](GatewayClient& client, Player& player, const Request& request) {
      const auto data = holiday_.Of(player);
      const std::int32_t refusal =
          holiday_.Runs(player, Holidays::kMarbles) ? (this->*answer)({client, player, data}, request) : kClosed;
      if (refusal != 0) Refuse(client, command, refusal);
    });
  }
  template <class T>
  static std::int32_t SendAnswer(const Visit& visit, std::int32_t command, const T& answer) {
    visit.client.Send(Lobby(command), answer);
    return 0;
  }

  // --- The game ---

  std::int32_t Welcome(const Visit& visit, const Req_HolidaySendMarble&) {
    constexpr std::int32_t kMarbles = 10;
    constexpr const char* kWelcomed = "marbles welcome";
    const bool isNew = host_.players.LoadValue(visit.player.userID, kWelcomed).empty();
    host_.players.SaveValue(visit.player.userID, kWelcomed, "yes");
    if (isNew) host_.goods.Add(visit.player, Holidays::kSilverMarble, kMarbles);
    return SendAnswer(visit, HOLIDAY_GET_FIRST_SEND, Rsp_HolidaySendMarble{.sendNum = isNew ? kMarbles : 0});
  }

  // Draws the multiplier. A repeated request gets the same multiplier.
  std::int32_t TurnWheel(const Visit& visit, const Req_HolidayMarbleGetMul&) {
    if (!visit.data->spinResult) {
      const std::size_t drawn = DrawMultiplier(visit.player);
      const Draw& draw = kDraws[drawn];
      visit.data->spinResult =
          MarbleSpinResult{.upMul = Holidays::kMultipliers[drawn],
                           .initHole = std::uniform_int_distribution(draw.minHoles, draw.maxHoles)(rng_)};
      if (const Wish* const wish = WishOf(visit.player); wish && wish->numbers.size() > 2)
        visit.data->spinResult->initHole = std::int32_t(wish->Number(2));
      holiday_.Keep(visit.player, *visit.data);
    }
    return SendAnswer(visit, HOLIDAY_MARBLE_GET_MUL, Rsp_HolidayMarbleGetMul{.spinResult = visit.data->spinResult});
  }
  const Wish* WishOf(const Player& player) const {
    const auto wish = wishes_.find(player.userID);
    return wish != wishes_.end() ? &wish->second : nullptr;
  }
  std::size_t DrawMultiplier(const Player& player) {
    if (const Wish* const wish = WishOf(player))
      for (std::size_t i = 0; i < std::size(Holidays::kMultipliers); ++i)
        if (Holidays::kMultipliers[i] == wish->Number()) return i;
    std::vector<double> frequency;
    for (const Draw& draw : kDraws) frequency.push_back(draw.frequency);
    return std::size_t(rng_.Draw(frequency));
  }

  std::int32_t Shoot(const Visit& visit, const Req_HolidayMarbleSpin& request) {
    const std::int32_t stake = request.silverNum;
    if (!visit.data->spinResult) return kNoResult;
    MarbleSpinResult& result = *visit.data->spinResult;
    if (result.useSilverNum == 0) {
      if (stake < 1 || stake > kMaxAtOnce || host_.goods.Count(visit.player, Holidays::kSilverMarble) < stake)
        return kTooFewSilver;
      host_.goods.Add(visit.player, Holidays::kSilverMarble, -stake);
      result.useSilverNum = stake, result.lossGoldNum = stake, result.winGoldNum = stake * result.upMul;
      Decide(visit.player, result);
      holiday_.Keep(visit.player, *visit.data);
    }
    return SendAnswer(visit, HOLIDAY_MARBLE_SPIN,
                      Rsp_HolidayMarbleSpin{.spinResult = visit.data->spinResult, .userHolidayData = visit.data});
  }
  // Decides whether the marble wins. Each open hole raises the chance.
  void Decide(const Player& player, MarbleSpinResult& result) {
    const int free = kHoles - 1 - result.initHole;
    const auto added = rng_.Draw(kExtraHoles);
    result.addHole = std::min(added, free);
    const double share = (result.initHole + 0.5 * result.addHole) / kHoles;
    result.result = result.initHole > 0 && std::bernoulli_distribution(share)(rng_);
    const Wish* const wish = WishOf(player);
    if (!wish) return;
    if (wish->numbers.size() > 1) result.result = std::int32_t(wish->Number(1));
    if (wish->numbers.size() > 3) result.addHole = std::int32_t(wish->Number(3));
    wishes_.erase(player.userID);
  }

  std::int32_t Collect(const Visit& visit, const Req_CollectMarbleSpinReward&) {
    // nothing to collect: no marble was shot since the last collected win
    if (!visit.data->spinResult || visit.data->spinResult->useSilverNum == 0)
      return SendAnswer(visit, COLLECT_HOLIDAY_MARBLE_SPIN_REWARD,
                        Rsp_CollectMarbleSpinReward{.userHolidayData = visit.data});
    const std::int32_t won = Holidays::GoldMarblesOf(*visit.data->spinResult);
    visit.data->cumGoldMarble += won;
    visit.data->spinResult = {};
    holiday_.Keep(visit.player, *visit.data);
    RewardInfo reward;
    AddTo(reward, GoodsLists::Thing(Holidays::kGoldMarble, won));
    host_.goods.Give(visit.player, reward);
    return SendAnswer(visit, COLLECT_HOLIDAY_MARBLE_SPIN_REWARD,
                      Rsp_CollectMarbleSpinReward{.rewardInfo = std::move(reward), .userHolidayData = visit.data});
  }

  // --- Rewards for gold marbles ---

  std::int32_t CollectLevel(const Visit& visit, const Req_CollectGoldMarbleReward& request) {
    const std::int32_t level = request.lv;
    if (level < 1 || level > std::ssize(Holidays::kMilestones)) return kNoResult;
    const auto& milestone = Holidays::kMilestones[std::size_t(level) - 1];
    const std::int64_t bit = std::int64_t(1) << level;
    if ((visit.data->goldStatus & bit) != 0) return kTaken;
    if (visit.data->cumGoldMarble < milestone.goldMarbles) return kTooFewGold;
    visit.data->goldStatus = visit.data->goldStatus | bit;
    holiday_.Keep(visit.player, *visit.data);
    RewardInfo reward;
    AddTo(reward, holiday_.Scaled(visit.player, milestone.goods()));
    host_.goods.Give(visit.player, reward);
    return SendAnswer(
        visit, COLLECT_HOLIDAY_GOLD_MARBLE_REWARD,
        Rsp_CollectGoldMarbleReward{.goldStatus = visit.data->goldStatus, .rewardInfo = std::move(reward)});
  }

  std::int32_t Exchange(const Visit& visit, const Req_exchangeHolidayStore& request) {
    const std::int32_t id = request.id, count = request.num;
    if (id < 1 || id > std::ssize(Holidays::kExchanges) || count < 1 || count > kMaxAtOnce) return kAllTaken;
    const auto& offer = Holidays::kExchanges[std::size_t(id) - 1];
    auto& left = visit.data->ownLimitNum[std::size_t(id) - 1];
    if (left >= 0 && left < count) return kAllTaken;
    if (host_.goods.Count(visit.player, Holidays::kGoldMarble) < count * offer.price) return kTooFewGold;
    host_.goods.Add(visit.player, Holidays::kGoldMarble, -count * offer.price);
    if (left >= 0) left -= count;
    holiday_.Keep(visit.player, *visit.data);
    RewardInfo reward;
    AddTo(reward, holiday_.Scaled(visit.player, offer.goods()), count);
    host_.goods.Give(visit.player, reward);
    return SendAnswer(visit, EXCHANGE_HOLIDAY_STORE_REWARD,
                      Rsp_exchangeHolidayStore{.point = host_.goods.Count(visit.player, Holidays::kGoldMarble),
                                               .id = id,
                                               .num = left,
                                               .reward = std::move(reward)});
  }

  // --- Packs ---

  void Sell(int place) {
    const Pack& pack = kPacks[place];
    ProductInfo product{.itemID = kFirstPack + place, .scene = kScene, .price = pack.price};
    product.goods.push_back(GoodsLists::VipPointsFor(pack.price));
    product.props.push_back(GoodsLists::Coins(pack.coins));
    product.props.push_back(GoodsLists::Thing(kSkip, pack.skips));
    product.props.push_back(GoodsLists::Thing(Holidays::kSilverMarble, pack.marbles));
    host_.store.Sell(
        std::move(product),
        [this, place](Purchase& purchase) {
          const auto data = holiday_.Of(purchase.player);
          const auto gear = std::min(place + 1, int(std::size(kPacks)) - kPacksShown + 1);
          if (data->marblePackGear >= gear) return;
          data->marblePackGear = gear;
          holiday_.Keep(purchase.player, *data);
          if (purchase.client)
            purchase.client->Send(Lobby(HOLIDAY_MARBLE_PACK_GEAR_CHANGE),
                                  Rsp_HolidayMarbleChange{.marblePackGear = gear});
        },
        [this](const Player& player) { return !holiday_.Runs(player); });
  }

  const Holidays holiday_;
  Rng rng_;
  // The results that tests have set for the next round, by the player's ID. The numbers:
  //   - the wheel's multiplier
  //   - 1 if the marble wins
  //   - how many holes are open at the start
  //   - how many more holes open while the marble rolls
  std::map<std::int64_t, Wish> wishes_;
};

}  // namespace

namespace Marbles {
void Add(const FeatureHost& host) { host.gateway.Add<MarbleGame>(host); }
}  // namespace Marbles
