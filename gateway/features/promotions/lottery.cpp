// The lottery. For each ticket, players choose three of twelve numbers. On the last day, three numbers are drawn.

#include <cmath>

#include "api/purchase_scenes.h"
#include "base/time_units.h"
#include "gateway/features/activities.h"
#include "gateway/features/calendar.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr const char* kSpinDay = "lottery day";  // name of a saved number: the day whose spins are counted
constexpr CLevel kKind = CLevel::Lottery;
constexpr int kNumbers = 3, kMaxNumber = 12;
enum Progress { kEarning = 1, kDrawn = 2, kCollected = 3 };
constexpr std::int32_t kSpins = 50, kDollars = 5;
constexpr std::int64_t kBet = 20'000, kPrizeForTwo = 3'000'000, kPrizeForThree = 30'000'000;
constexpr std::int64_t kLastDay = kDaySeconds;  // the numbers are drawn this many seconds before the activity's end

// Adds random numbers until there are three.
void AddNumbers(std::vector<std::int32_t>& numbers, Rng& rng) {
  while (numbers.size() < kNumbers) {
    const auto number = std::int32_t(rng() % kMaxNumber) + 1;
    if (std::ranges::count(numbers, number) == 0) numbers.push_back(number);
  }
}
// Draws the winning numbers. `numbers`: those that a test has set. Unused tickets get random numbers.
void Draw(UserLLotteryData& state, std::vector<std::int32_t> numbers, std::int64_t worth, Rng& rng) {
  AddNumbers(numbers, rng);
  for (; state.ticketNum > 0; state.ticketNum -= 1) {
    std::vector<std::int32_t> any;
    AddNumbers(any, rng);
    LLotteryData ticket;
    ticket.ticket = {any.begin(), any.end()};
    state.ticketData.push_back(std::move(ticket));
  }
  state.drawnNumbers = {numbers.begin(), numbers.begin() + kNumbers};
  state.progress = kDrawn;
  for (const auto& ticket : state.ticketData) {
    const auto matches = std::ranges::count_if(
        ticket->ticket, [&](int number) { return std::ranges::count(state.drawnNumbers, number) > 0; });
    ticket->ticketWin = worth * (matches == 3 ? kPrizeForThree : matches == 2 ? kPrizeForTwo : 0);
  }
}
std::int64_t WinOf(const UserLLotteryData& state) {
  std::int64_t coins = 0;
  for (const auto& ticket : state.ticketData) coins += ticket->ticketWin;
  return coins;
}
SeasonWorth Worth(const FeatureHost& host) { return {host, "lottery worth"}; }

// Sends unclaimed wins by mail. If the winning numbers haven't been drawn yet, draws them first.
void SendLeft(const FeatureHost& host, const Player& player, const std::string& standing) {
  const auto state = msg::Parse<UserLLotteryData>(standing);
  if (!state || state->progress == kCollected) return;
  if (state->progress == kEarning) {
    Rng rng(host.seed);
    Draw(*state, {}, Worth(host).Of(player), rng);
  }
  Worth(host).End(player);
  Mailbox(host).SendLeft(player, "Lottery", {.coin = WinOf(*state)});
}

class TicketLottery : public ActivityPart {
 public:
  explicit TicketLottery(const FeatureHost& host) : ActivityPart(host), rng_(host.seed) {
    Activities::Make(kKind,
                     {.config =
                          [host](const Player& player) {
                            const std::int64_t worth = Worth(host).Of(player);
                            return msg::Serialize(ActiveLLotteryCfg{.freeSpin = kSpins,
                                                                    .bet = kBet,
                                                                    .pur = kDollars,
                                                                    .match2Reward = kPrizeForTwo * worth,
                                                                    .match3Reward = kPrizeForThree * worth});
                          },
                      .standing = [] { return msg::Serialize(UserLLotteryData{.ticketNum = 1, .progress = kEarning}); },
                      .over = SendLeft});
    host_.players.onStake.push_back([this](const Player& player, std::int64_t coins) { CountSpin(player, coins); });
    host_.store.onPaid.push_back([this](Purchase& purchase) { CountPurchase(purchase); });
    OnSay(kKind, [this](GatewayClient& client, Player& player, const Req_ActiveSend& request) {
      Fill(player, request);
      Reply(client, kKind);
    });
    OnCollect(kKind, [this](GatewayClient& client, Player& player, const auto&) { Collect(client, player); });
    // Draws the numbers at the first login on the last day, or when that day begins.
    for (const std::int32_t command : {GET_PLAT_INFO, REFRESH_ACTIVE_CFG_DATA})
      Before(command, [this](const Player& player) {
        if (activities_.EndOf(player, kKind) - host_.gateway.nowMillis() / 1000 < kLastDay) Draw(player, {});
        BeginDay(player);
      });
    OnWish("tickets", [this](const Player& player, const Wish& wish) {
      if (const auto state = activities_.Standing<UserLLotteryData>(player, kKind)) {
        state->ticketNum += std::int32_t(wish.Number());
        activities_.Change(player, kKind, *state);
      }
    });
    OnWish("draw",
           [this](Player& player, const Wish& wish) { Draw(player, {wish.numbers.begin(), wish.numbers.end()}); });
  }

 private:
  // Resets the count of spins each day. The spins of a day can bring one ticket.
  void BeginDay(const Player& player) {
    const auto state = activities_.Standing<UserLLotteryData>(player, kKind);
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    if (!state || state->progress != kEarning || host_.players.Number(player.userID, kSpinDay) >= today) return;
    host_.players.SaveValue(player.userID, kSpinDay, std::to_string(today));
    state->spin = 0;
    activities_.Change(player, kKind, *state);
  }
  void CountSpin(const Player& player, std::int64_t coins) {
    BeginDay(player);
    const auto state = activities_.Standing<UserLLotteryData>(player, kKind);
    if (!state || state->progress != kEarning || coins <= kBet || state->spin >= kSpins) return;
    state->spin += 1;
    if (state->spin == kSpins) state->ticketNum += 1;
    activities_.Change(player, kKind, *state);
  }
  void CountPurchase(const Purchase& purchase) {
    const auto state = activities_.Standing<UserLLotteryData>(purchase.player, kKind);
    if (!state || state->progress != kEarning || purchase.product.scene != int(ItemSceneID::Shop)) return;
    const auto dollars = std::int32_t(state->pur + std::llround(purchase.product.price));
    state->ticketNum += dollars / kDollars;
    state->pur = dollars % kDollars;
    activities_.Change(purchase.player, kKind, *state);
  }

  void Fill(const Player& player, const Req_ActiveSend& request) {
    const auto state = activities_.Standing<UserLLotteryData>(player, kKind);
    const auto sent = msg::Parse<LuckyLotterySend>(*request.data);
    if (!state || !sent || state->progress != kEarning) return;
    const auto& numbers = sent->number;
    for (std::size_t at = 0; at + kNumbers <= numbers.size() && state->ticketNum > 0; at += kNumbers) {
      LLotteryData ticket;
      for (int i = 0; i < kNumbers; ++i)
        if (const int number = numbers[at + i];
            number >= 1 && number <= kMaxNumber && std::ranges::count(ticket.ticket, number) == 0)
          ticket.ticket.push_back(number);
      if (ticket.ticket.size() != kNumbers) continue;
      state->ticketNum -= 1;
      state->ticketData.push_back(std::move(ticket));
    }
    activities_.Change(player, kKind, *state);
  }

  void Draw(const Player& player, std::vector<std::int32_t> numbers) {
    const auto state = activities_.Standing<UserLLotteryData>(player, kKind);
    if (!state || state->progress != kEarning) return;
    ::Draw(*state, std::move(numbers), Worth(host_).Of(player), rng_);
    activities_.Change(player, kKind, *state);
  }

  void Collect(GatewayClient& client, Player& player) {
    const auto state = activities_.Standing<UserLLotteryData>(player, kKind);
    if (!state || state->progress != kDrawn) return;
    RewardInfo reward{.coin = WinOf(*state)};
    if (reward.coin == 0) return;
    state->progress = kCollected;
    activities_.Change(player, kKind, *state);
    host_.goods.Give(player, reward);
    Award(client, kKind, std::move(reward));
  }

  Rng rng_;
};

}  // namespace

void AddLottery(const FeatureHost& host) { host.gateway.Add<TicketLottery>(host); }
