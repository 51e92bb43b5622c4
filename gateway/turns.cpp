#include "gateway/turns.h"

#include "base/numbers.h"
#include "engine/log.h"
#include "gateway/bet_table.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"

using namespace Slot2;

namespace {

constexpr MessageId AtTable(std::int32_t command) { return {vexosdk::CMD_ID_GAME_MESSAGE, command}; }

// Returns the balance without the turn's wins, because the game adds them itself.
std::int64_t BeforeTurn(const Player& player, const Rsp_Spin& spin) { return player.coins - *spin.themeInfo->ngWin; }

}  // namespace

std::vector<std::int64_t> BetsAt(std::int64_t level) { return BetTable::Lowest(BetTable::OpenAt(level)); }
std::vector<std::int64_t> LoungeBets(std::int64_t level) {
  constexpr std::size_t kMore = 3;
  return BetTable::Lowest(BetTable::OpenAt(level) + kMore);
}

std::int64_t Seat::Proposed(const Player& player) const {
  const bool goesOn = Pending() != FEATURE_MAIN_GAME;
  return player.Fitting(Bets(), goesOn ? *last->betCoin : recentBet > 0 ? recentBet : player.usualBet);
}

Turns::Turns(Gateway& gateway, Players& players, std::uint64_t seed)
    : rng(std::make_unique<Rng>(seed)), wishes(std::make_unique<Wishes>()), gateway_(gateway), players_(players) {}
Turns::~Turns() = default;

void Turns::Refuse(GatewayClient& client, std::int32_t command, std::int32_t code) {
  client.Send(AtTable(CMD_NOTIFY_ERROR_MSG), Rsp_NotifyErrorMsg{.errCode = code, .cmdId = command});
}

// ---- Before the reels turn ----

std::optional<Wish> Turns::NextWish(const SlotMachine& machine) {
  auto wish = wishes->Next();
  for (; wish && !machine.Knows(*wish); wish = wishes->Next())
    LogError("gateway: cannot make the next spin \"" + wish->what + '"');
  return wish;
}

msg::Sub<Rsp_Spin> Turns::Unfinished(const Player& player, const Seat& seat) const {
  auto spin = msg::Clone(*seat.last);
  const std::int32_t pending = seat.Pending();
  spin->coin = pending == FEATURE_MAIN_GAME ? player.coins : BeforeTurn(player, *spin);
  // The game continues with the pending feature, or with the free games that have already begun.
  if (pending != FEATURE_MAIN_GAME)
    spin->curFeature = seat.IsAmidFreeGame() ? std::int32_t(FEATURE_FREE_GAME) : pending;
  seat.machine->Returned(*spin);
  return spin;
}

// ---- Spins ----

void Turns::Spin(GatewayClient& client, Seat& seat, const Req_Spin& request) {
  const Player& player = *players_.Of(client);
  const bool hasSpun = seat.last->curMill != 0;  // before the first spin there is no reply to repeat
  if (std::exchange(seat.mayAskAgain, false) && hasSpun) {
    seat.last->coin = BeforeTurn(player, *seat.last);
    const bool isBase = seat.last->curFeature == FEATURE_MAIN_GAME;
    return AnswerAgain(client, CMD_SPIN, *seat.last, isBase ? *seat.last->themeInfo->ngWin : 0);
  }
  if (seat.HasFreeSpin()) {
    seat.FreeSpin(NextWish(*seat.machine), gateway_.nowMillis(), *rng);
    players_.CountJackpots(client, seat.jackpotsWon);
    seat.last->coin = BeforeTurn(player, *seat.last);
    seat.collected = nullptr, seat.picked = nullptr;
    Tell(client, *seat.machine, *seat.last);
    client.Send(AtTable(CMD_SPIN), *seat.last);
  } else if (seat.Pending() != FEATURE_MAIN_GAME || seat.machine->isPrize) {
    return Refuse(client, CMD_SPIN, ERROR_SPIN_FEATURE);
  } else {
    const std::int64_t bet = request.betCoin;
    const std::vector<std::int64_t> bets = seat.Bets();
    if (std::ranges::count(bets, bet) == 0) return Refuse(client, CMD_SPIN, BET_COIN_ERROR);
    std::int64_t stake = bet;
    for (const Feature& feature : features) stake += feature.adds ? feature.adds(client, bet) : 0;
    if (player.coins < stake) return Refuse(client, CMD_SPIN, NO_COIN);
    BaseSpin(client, seat, bet, stake);
  }
}

// Repeats a reply without paying again. The balance is shown without the win first, so that the win looks new.
void Turns::AnswerAgain(GatewayClient& client, std::int32_t command, const msg::Message& answer, std::int64_t win) {
  const std::int64_t coins = players_.Of(client)->coins;
  if (win > 0) players_.TellBalance(client, -win, coins - win, Players::BalanceReason::Spin);
  client.Send(AtTable(command), answer);
  if (win > 0) players_.TellBalance(client, win, coins, Players::BalanceReason::Spin);
}

void Turns::BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet, std::int64_t stake) {
  auto wish = NextWish(*seat.machine);
  // A new player's first spins win something, but no feature, since the guide still explains the buttons.
  constexpr std::int64_t kFirstSpins = 2;
  if (!wish && players_.Of(client)->totalSpin < kFirstSpins) wish = Wish("win 1");
  seat.Spin(bet, std::move(wish), gateway_.nowMillis(), *rng);
  seat.collected = nullptr, seat.picked = nullptr;
  players_.Stake(client, stake);
  for (const Feature& feature : features)
    if (feature.paid) feature.paid(client, seat, bet);
  players_.Played(client, seat.machine->gameType, bet);
  players_.CountJackpots(client, seat.jackpotsWon);
  seat.last->coin = players_.Of(client)->coins;
  Tell(client, *seat.machine, *seat.last);
  client.Send(AtTable(CMD_SPIN), *seat.last);
  if (const std::int64_t win = seat.last->themeInfo->ngWin; win > 0) players_.Win(client, win);
  players_.CheckLevel(client);
}

// ---- Within features, and at their end ----

void Turns::Pick(GatewayClient& client, Seat& seat, const Req_DoPick& request) {
  // After a disconnect, the game may repeat a choice that was already applied. Only the reply is sent again.
  if (std::exchange(seat.mayAskAgain, false) && seat.picked) return client.Send(AtTable(CMD_DO_PICK), *seat.picked);
  if (!seat.Pick(request, gateway_.nowMillis(), *rng)) return Refuse(client, CMD_DO_PICK, ERROR_FEATURE_LIST);
  players_.CountJackpots(client, seat.jackpotsWon);
  const Rsp_Spin& last = *seat.last;
  Rsp_DoPick answer{
      .curFeature = last.curFeature, .freeGame = last.freeGame, .bonusGame = last.bonusGame, .pickGame = last.pickGame};
  answer.featureList = last.featureList;
  answer.finishedFeatures = last.finishedFeatures;
  seat.picked = std::move(answer);
  Rsp_Spin chosen{.betCoin = last.betCoin, .curFeature = FEATURE_PICK_GAME, .themeInfo = last.themeInfo};
  chosen.featureList = {seat.Pending()};
  for (const auto& hear : featureHearers) hear(client, *seat.machine, chosen);
  client.Send(AtTable(CMD_DO_PICK), *seat.picked);
}

void Turns::Collect(GatewayClient& client, Seat& seat, const Req_CollectCoin& request) {
  constexpr std::pair<std::int32_t, std::int32_t> kTypes[] = {{0, FEATURE_FREE_GAME}, {1, FEATURE_BONUS_GAME}};
  const std::int32_t feature = seat.Pending();
  const bool isOver = feature != FEATURE_FREE_GAME || !seat.HasFreeSpin();
  const auto& before = seat.collected;
  if (std::exchange(seat.mayAskAgain, false) && before && *before->collectType == *request.collectType)
    return AnswerAgain(client, CMD_COLLECT_COIN, *before, before->winCoins);
  if (!isOver || std::ranges::count(kTypes, std::pair(*request.collectType, feature)) == 0)
    return Refuse(client, CMD_COLLECT_COIN, ERROR_FEATURE_COLLECT);
  const auto own = [](const auto& part) { return part ? *part->msgBytes : std::string(); };
  const std::string theme = own(seat.last->themeInfo), map = own(seat.last->mapInfo);
  const std::int64_t win = seat.Collect();
  const Rsp_Spin& last = *seat.last;
  if (feature == FEATURE_BONUS_GAME) {
    const Rsp_Spin bonus{.betCoin = last.betCoin,
                         .curFeature = feature,
                         .themeInfo = last.themeInfo,
                         .bonusGame = TBonusGame{.bonusWin = win}};
    for (const auto& hear : featureHearers) hear(client, *seat.machine, bonus);
  }
  Rsp_CollectCoin answer{.collectType = request.collectType,
                         .userCoins = BoundedAdd(players_.Of(client)->coins, win),
                         .winCoins = win,
                         .curFeature = last.curFeature};
  if (own(last.themeInfo) != theme) answer.themeInfo = last.themeInfo;  // only sent if collecting has changed it
  if (own(last.mapInfo) != map) answer.mapInfo = last.mapInfo;
  answer.featureList = last.featureList;
  answer.finishedFeatures = last.finishedFeatures;
  seat.collected = std::move(answer);
  client.Send(AtTable(CMD_COLLECT_COIN), *seat.collected);
  players_.Win(client, win);
}

// Pays for a tap on something beside the reels. These coins belong to no spin.
void Turns::Tap(GatewayClient& client, Seat& seat) {
  const std::int64_t coins = seat.machine->Tapped(*seat.last);
  client.Send(AtTable(CMD_CLICK_FEEDBACK), Rsp_ClickFeedback{.coin = coins});
  if (coins > 0) players_.Win(client, coins);
}

// Gives some coins to players who can't pay the lowest bet.
void Turns::Help(GatewayClient& client, const Seat& seat) {
  constexpr std::int64_t kStakes = 10;
  const bool poor = players_.Of(client)->coins < seat.machine->bets.front();
  const std::int64_t coins = poor ? kStakes * seat.machine->defaultBet : 0;
  if (poor) players_.Pay(client, coins, Players::BalanceReason::ShownLater);
  client.Send(AtTable(CMD_BANKRUPTCY_PROTECTION), Rsp_BankruptcyProtection{.coin = coins});
}
