// The holiday: its dates, its pass, its ranking, and what spins bring for it. How the marbles are played stands in
// marbles.cpp.

#include "gateway/features/holiday/holidays.h"

#include "gateway/features/activities.h"
#include "gateway/features/holiday/holiday_rank.h"
#include "gateway/features/mail/mailbox.h"
#include "rules/bits.h"

using namespace PlatEvent;

namespace {

constexpr MessageId Lobby(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr std::int32_t kPassScene = 22, kGoldPass = 2321, kDiamondPass = 2322;
enum Sale { kPiggySale = 21, kStoreSale = 22 };  // activities
constexpr std::int32_t kNothingThere = 2;

class HolidayHost : public MessageTable {
 public:
  explicit HolidayHost(const FeatureHost& host) : host_(host), holiday_(host), activities_(host), mailbox_(host) {
    host.gateway.additions.emplace(Lobby(GET_PLAT_INFO), [this](const GatewayClient& client) { return Told(client); });
    On<Req_CollectHolidayFree>(Lobby(COLLECT_HOLIDAY_PASS_REWARD), [this](GatewayClient& client, const auto&) {
      if (const Player* const player = host_.players.Of(client)) OpenFreeBox(client, *player);
    });
    host.tables.OnStake(
        {.paid = [this](GatewayClient& client, const Seat& seat, std::int64_t bet) { CountSpin(client, seat, bet); }});
    Sell(kGoldPass, 101, 9.99, Holidays::kGoldTrack);
    Sell(kDiamondPass, 201, 19.99, Holidays::kDiamondTrack);
    AddWishes();
  }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Lobby(GET_PLAT_INFO)) return;
    const Player* const player = host_.players.Of(client);
    if (!player) return;
    PayRanking(*player);
    holiday_.BeginWhenDue(*player);
    KeepSale(*player, kPiggySale, Holidays::kPiggySale);
    KeepSale(*player, kStoreSale, Holidays::kStoreSale);
  }

  // Other passes and rankings are asked for by the same messages.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    Player* const player = host_.players.Of(client);
    if (player && message.id == Lobby(COLLECT_PASS_AWARD)) {
      const auto request = msg::Parse<Req_CollectPassAward>(message.body);
      if (!request || request->type != Holidays::kPassType) return false;
      Collect(client, *player);
      return true;
    }
    if (player && message.id == Lobby(GET_RANK_LIST)) {
      const auto request = msg::Parse<Req_GetRankList>(message.body);
      if (!request || request->rankType != HolidayRank::kType) return false;
      client.Send(message.id, HolidayRank::List(*player, HolidayRank::Points(*holiday_.Of(*player)),
                                                holiday_.DatesOf(*player), Now()));
      return true;
    }
    return MessageTable::Received(client, message);
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  std::string Told(const GatewayClient& client) {
    const Player* const player = host_.players.Of(client);
    if (!player) return "";
    Rsp_GetPlatInfo told;
    if (holiday_.Runs(*player))
      told.cfg = PlatCommonCfg{.holidayCfg = holiday_.Config(*player), .holidayRankCfg = HolidayRank::Config()};
    told.info = UserCommonInfo{.userHolidayData = holiday_.Of(*player)};
    return msg::Serialize(told);
  }

  // The sale lasts as long as its place in the holiday.
  void KeepSale(const Player& player, Sale sale, Holidays::Module module) {
    const bool isDue = holiday_.Runs(player, module);
    if (isDue == activities_.Runs(player, sale)) return;
    if (isDue)
      activities_.Begin(player, sale, Holidays::DatesOf(holiday_.DatesOf(player), module).end / 1000);
    else
      activities_.End(player, sale);
  }

  // --- What he does ---

  void CountSpin(GatewayClient& client, const Seat& seat, std::int64_t bet) {
    constexpr int kForPoints = 4, kForMarble = 6;
    constexpr std::int64_t kLeast = 8;
    const Player& player = *host_.players.Of(client);
    if (!holiday_.Runs(player)) return;
    const int spins = ++spins_[player.userID];
    if (spins % kForMarble == 0) host_.goods.Add(player, Holidays::kSilverMarble, 1);
    if (spins % kForPoints != 0) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const auto points =
        std::int32_t(kLeast + std::min<std::int64_t>(kLeast, std::ranges::find(bets, bet) - bets.begin()));
    holiday_.AddPassPoints(player, points);
    client.Send(Lobby(HOLIDAY_PASS_SPIN_OUT_EXP), Rsp_SpinOutHolidayPassExp{.passExp = points});
  }

  void OpenFreeBox(GatewayClient& client, const Player& player) {
    constexpr std::int64_t kAgain = 4 * 3'600'000;
    constexpr std::int32_t kPoints = 30;
    const auto his = holiday_.Of(player);
    if (!holiday_.Runs(player) || his->freeCollectTime > Now())
      return client.Send(Lobby(NOTIFY_EXCEPTION),
                         Rsp_Exception{.cmd = COLLECT_HOLIDAY_PASS_REWARD, .code = kNothingThere});
    his->freeCollectTime = Now() + kAgain;
    holiday_.Keep(player, *his);
    RewardInfo reward;
    reward.rewardGoods.push_back(Pro_GoodsInfo{.id = Holidays::kPassPoint, .type = 1, .num = kPoints});
    client.Send(Lobby(COLLECT_HOLIDAY_PASS_REWARD),
                Rsp_CollectHolidayFree{.freeCollectTime = *his->freeCollectTime, .rewardInfo = std::move(reward)});
    holiday_.AddPassPoints(player, kPoints);
  }

  // --- The pass ---

  // All that he has reached on his tracks, and what lies behind the last level.
  void Collect(GatewayClient& client, Player& player) {
    const auto his = holiday_.Of(player);
    UserPassInfo& pass = *his->passInfo;
    RewardInfo reward;
    for (std::int32_t track = Holidays::kFree; track < Holidays::kTracks; ++track) {
      if (track != Holidays::kFree && !HasBit(pass.plusFlag, track - 1)) continue;
      PassColStatus& status = *pass.allColStatus[std::size_t(track)];
      for (std::int32_t level = 1; level <= pass.lv; ++level) {
        if (HasBit(status.colStatus[0], level)) continue;
        status.colStatus[0] |= std::int64_t(1) << level;
        for (const auto& goods : Holidays::PassGoods(level, track)) AddTo(reward, *goods);
      }
      const std::int32_t times =
          pass.exp < Holidays::kEndless.last ? 0 : Holidays::kEndless.Times(pass.exp, status.upStatus);
      if (times < 1) continue;
      for (const auto& goods : Holidays::PassGoods(Holidays::kLevels + 1, track)) AddTo(reward, *goods, times);
      status.upStatus = std::max(Holidays::kEndless.last, *status.upStatus) + times * Holidays::kEndless.step;
    }
    host_.goods.Give(player, reward);
    client.Send(Lobby(COLLECT_PASS_AWARD), GoodsLists::Collected(Holidays::kPassType, std::move(reward)));
    holiday_.ChangePass(player, his);
  }

  void Sell(std::int32_t item, std::int32_t showType, double price, Holidays::Track track) {
    ProductInfo product{.itemID = item, .showType = showType, .scene = kPassScene, .price = price};
    product.goods.push_back(GoodsLists::VipPointsFor(price));
    host_.store.Sell(std::move(product), [this, track](Purchase& purchase) {
      const auto his = holiday_.Of(purchase.player);
      his->passInfo->plusFlag = his->passInfo->plusFlag | 1 << (track - 1);
      holiday_.ChangePass(purchase.player, his);
    });
  }

  // --- The ranking ---

  // When the holiday is over: a mail brings what his place is worth.
  void PayRanking(const Player& player) {
    const Holidays::Dates dates = holiday_.DatesOf(player);
    const std::string paid = std::to_string(dates.end);
    if (dates.end == 0 || Now() < dates.end || host_.players.Note(player.userID, kPaid) == paid) return;
    host_.players.SetNote(player.userID, kPaid, paid);
    const std::int64_t points = HolidayRank::Points(*holiday_.Of(player));
    if (points < 1) return;
    const std::int32_t place = HolidayRank::PlaceOf(points, dates, dates.end);
    mailbox_.Deliver(player, mailbox_.NewMail("Halloween ranking",
                                              "You were No. " + std::to_string(place) + " of all players. Well done!",
                                              HolidayRank::PrizeOf(place)));
  }

  void AddWishes() {
    const auto on = [this](const std::string& what, const std::function<void(const Player&, const Wish&)>& grant) {
      host_.events.On(what, [this, grant](GatewayClient& client, const Wish& wish) {
        if (const Player* const player = host_.players.Of(client)) grant(*player, wish);
      });
    };
    on("holiday", [this](const Player& player, const Wish& wish) {
      constexpr std::int64_t kLong = 365 * std::int64_t(86'400'000);
      const int day = int(wish.Number());
      if (day > 0) return holiday_.Begin(player, day);
      holiday_.SetDates(player, {Now() + kLong, Now() + kLong});
    });
    on("holiday ends", [this](const Player& player, const Wish& wish) {
      holiday_.SetDates(player, {holiday_.DatesOf(player).start, Now() + wish.Number() * 1000});
    });
    on("holiday points",
       [this](const Player& player, const Wish& wish) { holiday_.AddPassPoints(player, int(wish.Number())); });
    on("marbles", [this](const Player& player, const Wish& wish) {
      host_.goods.Add(player, Holidays::kSilverMarble, int(wish.Number()));
      host_.goods.Add(player, Holidays::kGoldMarble, int(wish.Number(1, 0)));
    });
  }

  static constexpr const char* kPaid = "holiday paid";  // the end of the last one whose ranking was settled
  const FeatureHost host_;
  Holidays holiday_;
  Activities activities_;
  Mailbox mailbox_;
  std::map<std::int64_t, int> spins_;  // of each player
};

}  // namespace

namespace Holiday {
void Add(const FeatureHost& host) { host.gateway.Add<HolidayHost>(host); }
}  // namespace Holiday
