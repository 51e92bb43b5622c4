// The holiday: its dates, pass, ranking and sales, and its points for spins. marbles.cpp has the game of marbles.

#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/holiday/holidays.h"

#include "gateway/features/activities.h"
#include "gateway/features/holiday/holiday_rank.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr auto kPassScene = std::int32_t(ItemSceneID::HalloweenPass);
constexpr std::int32_t kGoldPass = 2321, kDiamondPass = 2322;

class HolidayHost : public FeaturePart {
 public:
  explicit HolidayHost(const FeatureHost& host) : FeaturePart(host), holiday_(host), activities_(host), mailbox_(host) {
    TellAtLogin(&HolidayHost::LoginData);
    Before(GET_PLAT_INFO, [this](Player& player) {
      Settle(player);
      holiday_.BeginWhenDue(player);
      KeepSale(player, CLevel::HalloweenPromotePig, Holidays::kPiggySale);
      KeepSale(player, CLevel::HalloweenPromoteShop, Holidays::kStoreSale);
      LendLobby(player);
    });
    Answer(COLLECT_HOLIDAY_PASS_REWARD, &HolidayHost::OpenFreeBox);
    Answer<Req_CollectPassAward>(COLLECT_PASS_AWARD, Holidays::kPassType,
                                 [this](GatewayClient& client, Player& player, const auto& request) {
                                   holiday_.pass.Collect(client, player, request);
                                 });
    Answer<Req_GetRankList>(
        GET_RANK_LIST, HolidayRank::kType, [this](GatewayClient& client, Player& player, const auto&) {
          client.Send(Lobby(GET_RANK_LIST), HolidayRank::List(player, HolidayRank::Points(*holiday_.Of(player)),
                                                              holiday_.DatesOf(player), Now()));
        });
    OnStake(&HolidayHost::CountSpin);
    Sell(kGoldPass, 101, 9.99, Pass::kGold);
    Sell(kDiamondPass, 201, 19.99, Pass::kDiamond);
    // If the holiday has ended during the payment, sends the worth of the purchase by mail.
    host_.store.onPaid.push_back([this](const Purchase& purchase) {
      if (!holiday_.Runs(purchase.player)) SendLeft(purchase.player);
    });
    AddWishes();
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  Rsp_GetPlatInfo LoginData(const Player& player) {
    Rsp_GetPlatInfo told;
    if (holiday_.Runs(player))
      told.cfg = PlatCommonCfg{.holidayCfg = holiday_.Config(player),
                               .holidayRankCfg = HolidayRank::Config(holiday_.pass.For(player).times)};
    told.info = UserCommonInfo{.userHolidayData = holiday_.Of(player)};
    return told;
  }

  // Announces, starts or ends one of the holiday's sales, depending on the date.
  void KeepSale(const Player& player, CLevel sale, Holidays::Module module) {
    const Holidays::Dates dates = Holidays::DatesOf(holiday_.DatesOf(player), module);
    if (holiday_.Runs(player) && Now() < dates.start) activities_.Announce(player, sale);
    const bool isDue = dates.Has(Now());
    if (isDue == activities_.Runs(player, sale)) return;
    if (isDue)
      activities_.Begin(player, sale, dates.end / 1000);
    else
      activities_.End(player, sale);
  }

  // Gives the player the holiday's lobby theme until a week after the end.
  void LendLobby(Player& player) {
    constexpr std::int32_t kLobby = Define::C_Common::GoodsID::HalloweenTheme;
    if (!holiday_.Runs(player) || !host_.goods.Timed(player, kLobby).empty()) return;
    const std::int64_t end = holiday_.DatesOf(player).end / 1000 + kWeekSeconds;
    RewardInfo lent;
    lent.propInfo.push_back(PropExpireInfo{.propID = kLobby, .time = std::int32_t(end - Now() / 1000), .type = 1});
    host_.goods.Give(player, lent);
  }

  // --- Spins and free boxes ---

  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    constexpr int kForPoints = 4, kForMarble = 6;
    // Points for the lowest bet, and additional points for the highest bet.
    constexpr std::int64_t kMinPoints = 2, kExtraPoints = 4;
    if (!holiday_.Runs(player)) return Settle(player);
    const int spins = ++spins_[player.userID];
    if (spins % kForMarble == 0) host_.goods.Add(player, Holidays::kSilverMarble, 1);
    if (spins % kForPoints != 0) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int64_t place = std::ranges::find(bets, bet) - bets.begin(), highest = std::ssize(bets) - 1;
    const auto points = std::int32_t(kMinPoints + kExtraPoints * place / std::max<std::int64_t>(highest, 1));
    holiday_.AddPassPoints(player, points);
    client.Send(Lobby(HOLIDAY_PASS_SPIN_OUT_EXP), Rsp_SpinOutHolidayPassExp{.passExp = points});
  }

  void OpenFreeBox(GatewayClient& client, Player& player, const Req_CollectHolidayFree&) {
    constexpr std::int64_t kBoxInterval = 4 * kHourMillis;
    constexpr std::int32_t kPoints = 10;
    const auto data = holiday_.Of(player);
    if (!holiday_.Runs(player) || data->freeCollectTime > Now()) return Refuse(client, COLLECT_HOLIDAY_PASS_REWARD);
    data->freeCollectTime = Now() + kBoxInterval;
    holiday_.Keep(player, *data);
    RewardInfo reward;
    reward.rewardGoods.push_back(Pro_GoodsInfo{.id = Holidays::kPassPoint, .type = 1, .num = kPoints});
    client.Send(Lobby(COLLECT_HOLIDAY_PASS_REWARD),
                Rsp_CollectHolidayFree{.freeCollectTime = *data->freeCollectTime, .rewardInfo = std::move(reward)});
    holiday_.AddPassPoints(player, kPoints);
  }

  // --- The pass ---

  void Sell(std::int32_t item, std::int32_t showType, double price, Pass::Track track) {
    ProductInfo product{.itemID = item, .showType = showType, .scene = kPassScene, .price = price};
    product.goods.push_back(GoodsLists::VipPointsFor(price));
    // If the payment arrives after the holiday, the player gets coins in addition to the pass.
    host_.store.Sell(
        std::move(product),
        [this, track](Purchase& purchase) {
          if (!holiday_.Runs(purchase.player)) host_.store.GiveCoins(purchase);
          holiday_.pass.Open(purchase, track);
        },
        [this, track](const Player& player) { return !holiday_.Runs(player) || holiday_.pass.Has(player, track); });
  }

  // --- The end: sends the ranking's prize and all unclaimed rewards by mail ---

  void SendLeft(const Player& player) const {
    mailbox_.SendLeft(player, "Marble fest", holiday_.TakeUnclaimed(player));
  }
  void Settle(const Player& player) {
    const Holidays::Dates dates = holiday_.DatesOf(player);
    const std::string paid = std::to_string(dates.end);
    if (dates.end == 0 || Now() < dates.end || host_.players.LoadValue(player.userID, kPaidNote) == paid) return;
    host_.players.SaveValue(player.userID, kPaidNote, paid);
    const std::int64_t points = HolidayRank::Points(*holiday_.Of(player));
    const std::int64_t worth = holiday_.pass.For(player).times;
    SendLeft(player);
    if (points < 1) return;
    const std::int32_t place = HolidayRank::PlaceOf(points, dates, dates.end);
    mailbox_.Send(player, "Marble fest ranking",
                  "You finished at No. " + std::to_string(place) + " of all players. Well done!",
                  HolidayRank::PrizeOf(place, worth));
  }

  void AddWishes() {
    OnWish("holiday", [this](const Player& player, const Wish& wish) {
      constexpr std::int64_t kLong = 365 * kDayMillis;
      const int day = int(wish.Number());
      if (day > 0) return holiday_.Begin(player, day);
      holiday_.SetDates(player, {Now() + kLong, Now() + kLong});
    });
    OnWish("holiday ends", [this](const Player& player, const Wish& wish) {
      holiday_.SetDates(player, {holiday_.DatesOf(player).start, Now() + wish.Number() * 1000});
    });
    OnWish("holiday points",
           [this](const Player& player, const Wish& wish) { holiday_.AddPassPoints(player, int(wish.Number())); });
    OnWish("marbles", [this](const Player& player, const Wish& wish) {
      host_.goods.Add(player, Holidays::kSilverMarble, int(wish.Number()));
      host_.goods.Add(player, Holidays::kGoldMarble, int(wish.Number(1, 0)));
    });
  }

  // Name of a saved number: the end of the last holiday whose unclaimed rewards were sent by mail.
  static constexpr const char* kPaidNote = "holiday paid";
  Holidays holiday_;
  Activities activities_;
  Mailbox mailbox_;
  std::map<std::int64_t, int> spins_;  // number of spins, by player ID
};

}  // namespace

namespace Holiday {
void Add(const FeatureHost& host) { host.gateway.Add<HolidayHost>(host); }
}  // namespace Holiday
