#include "gateway/turns.h"

#include "engine/log.h"
#include "protocol/command_ids.h"

using namespace Slot2;

namespace {

constexpr MessageId AtTable(std::int32_t command) { return {vexosdk::CMD_ID_GAME_MESSAGE, command}; }

// Which feature he has to play or to collect before the next stake; none: the base game.
std::int32_t Pending(const Rsp_Spin& spin) {
  return spin.featureList.empty() ? FEATURE_MAIN_GAME : spin.featureList.back();
}

std::int64_t WinOf(const Rsp_Spin& spin, std::int32_t feature) {
  return feature == FEATURE_FREE_GAME ? *spin.freeGame->fgWin : *spin.bonusGame->bonusWin;
}

// The game adds all that a turn wins to its `coin`, also the part that he was paid already.
std::int64_t BeforeTurn(const Player& player, const Rsp_Spin& spin) { return player.coins - *spin.themeInfo->ngWin; }

// Puts a result into the message of the base game or of the free game: both have the same fields.
template <class Game>
void Show(Game& game, const SlotMachine::Result& result) {
  game.wheel = result.window;
  game.upWheel = result.above;
  game.downWheel = result.below;
  game.winLines.clear();
  for (const TWinLines& line : result.lines)
    game.winLines.push_back(
        TWinLines{.lineId = line.lineId, .symbol = line.symbol, .count = line.count, .mult = line.mult});
  game.baseWin = result.win;
}

template <class Game>
void PayJackpot(Game& game, Seat& seat, const SlotMachine::Plan& plan, std::int64_t now) {
  game.jpWin.clear();
  if (!plan.jackpot) return;
  std::int64_t& reset = seat.jackpotResets[std::size_t(plan.jackpot - seat.machine->jackpots.data())];
  const std::int64_t won = SlotMachine::Worth(*plan.jackpot, plan.bet, now - std::exchange(reset, now));
  game.jpWin.push_back(TJpWin{.jpId = plan.jackpot->serveId, .jpWin = won, .jpMulti = 1});
  if (!seat.machine->jackpotsApart) game.baseWin = game.baseWin + won;
}

template <class Game>
std::int64_t WonBy(const Game& game, const SlotMachine& machine) {
  std::int64_t won = game.baseWin;
  if (machine.jackpotsApart)
    for (const auto& jackpot : game.jpWin) won += jackpot->jpWin;
  return won;
}

}  // namespace

Turns::Turns(Gateway& gateway, Players& players, std::uint64_t seed)
    : chance(seed), gateway_(gateway), players_(players) {}

void Turns::Refuse(GatewayClient& client, std::int32_t command, std::int32_t code) {
  client.Send(AtTable(CMD_NOTIFY_ERROR_MSG), Rsp_NotifyErrorMsg{.errCode = code, .cmdId = command});
}

// ---- Before the reels turn ----

std::optional<Wish> Turns::NextWish(const SlotMachine& machine) {
  auto wish = wishes.Next();
  for (; wish && !machine.Knows(*wish); wish = wishes.Next())
    LogError("gateway: cannot make the next spin \"" + wish->what + '"');
  return wish;
}

void Turns::DrawJackpot(SlotMachine::Plan& plan, const SlotMachine& machine) {
  // Each jackpot pays out about a hundredth of the stakes.
  constexpr std::uint64_t kReturn = 100;
  if (std::ranges::count(machine.jackpotWheels, plan.wheel) == 0) return;
  for (const SlotMachine::Jackpot& jackpot : machine.jackpots) {
    const bool wins =
        plan.wish ? plan.Wishes("jackpot") && plan.wish->Number() == jackpot.serveId
                  : plan.bet >= jackpot.unlockBet && chance() % (kReturn * std::uint64_t(jackpot.multiple)) == 0;
    if (wins) return void(plan.jackpot = &jackpot);
  }
}

void Turns::Begin(Seat& seat) {
  const SlotMachine& machine = *seat.machine;
  TThemeInfo info{.ngWin = 0, .ngBet = machine.defaultBet};
  Show(info, machine.Draw({.wheel = machine.wheel, .bet = machine.defaultBet, .wish = Wish("nothing")}, chance));
  info.bonusLvBetList = machine.levels;
  seat.last = Rsp_Spin{.betCoin = machine.defaultBet, .themeInfo = std::move(info)};
  machine.Begin(*seat.last);
}

msg::Sub<Rsp_Spin> Turns::Unfinished(const Player& player, const Seat& seat) const {
  auto spin = msg::Clone(*seat.last);
  const std::int32_t pending = Pending(*spin);
  spin->coin = pending == FEATURE_MAIN_GAME ? player.coins : BeforeTurn(player, *spin);
  if (pending != FEATURE_MAIN_GAME) spin->curFeature = pending;  // also one that he has yet to begin
  return spin;
}

// ---- Spins ----

void Turns::Spin(GatewayClient& client, Seat& seat, const Req_Spin& request) {
  const Player& player = *players_.Of(client);
  if (std::exchange(seat.mayAskAgain, false)) {
    seat.last->coin = BeforeTurn(player, *seat.last);
    const bool isBase = seat.last->curFeature == FEATURE_MAIN_GAME;
    return AnswerAgain(client, CMD_SPIN, *seat.last, isBase ? *seat.last->themeInfo->ngWin : 0);
  }
  const std::int32_t pending = Pending(*seat.last);
  if (pending == FEATURE_FREE_GAME && seat.last->freeGame->freeSpins > 0) {
    FreeSpin(seat);
    seat.last->coin = BeforeTurn(player, *seat.last);
    client.Send(AtTable(CMD_SPIN), *seat.last);
  } else if (pending != FEATURE_MAIN_GAME) {
    return Refuse(client, CMD_SPIN, ERROR_SPIN_FEATURE);
  } else {
    const std::int64_t bet = request.betCoin;
    if (std::ranges::count(seat.machine->bets, bet) == 0) return Refuse(client, CMD_SPIN, BET_COIN_ERROR);
    if (player.coins < bet) return Refuse(client, CMD_SPIN, NO_COIN);
    BaseSpin(client, seat, bet);
  }
}

// Nobody pays twice or is paid twice, and he sees it as if it were new.
void Turns::AnswerAgain(GatewayClient& client, std::int32_t command, const msg::Message& answer, std::int64_t win) {
  const std::int64_t coins = players_.Of(client)->coins;
  if (win > 0) players_.TellBalance(client, -win, coins - win, Players::Why::Spin);
  client.Send(AtTable(command), answer);
  if (win > 0) players_.TellBalance(client, win, coins, Players::Why::Spin);
}

void Turns::BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet) {
  const SlotMachine& machine = *seat.machine;
  SlotMachine::Plan plan{.wheel = machine.wheel, .bet = bet, .wish = NextWish(machine)};
  // The first spins bring a new player something, but no feature: the game is showing him its buttons.
  constexpr std::int64_t kFirstSpins = 2;
  if (!plan.wish && players_.Of(client)->totalSpin < kFirstSpins) plan.wish = Wish("win 1");
  DrawJackpot(plan, machine);
  const auto result = machine.Draw(plan, chance);
  TThemeInfo info{.ngBet = bet};
  info.bonusLvBetList = machine.levels;
  Show(info, result);
  PayJackpot(info, seat, plan, Now());
  Rsp_Spin answer{
      .betCoin = bet, .curFeature = FEATURE_MAIN_GAME, .mapInfo = seat.last->mapInfo, .curMill = gateway_.nowMillis()};
  answer.featureList = {FEATURE_MAIN_GAME};
  if (result.freeSpins > 0) {
    answer.featureList.push_back(FEATURE_FREE_GAME);
    TFreeGame game{.triggerFreeSpins = result.freeSpins,
                   .freeSpins = result.freeSpins,
                   .totalFreeSpins = result.freeSpins,
                   .baseWin = 0,
                   .fgWin = 0,
                   .bet = bet};
    // Whoever comes back before the first free spin sees these reels.
    game.wheel = info.wheel, game.upWheel = info.upWheel, game.downWheel = info.downWheel;
    answer.freeGame = std::move(game);
  }
  answer.themeInfo = std::move(info);
  machine.Complete(answer, plan, result, chance);
  answer.themeInfo->ngWin = WonBy(*answer.themeInfo, machine);

  players_.Stake(client, bet);
  players_.Played(client, machine.gameType);
  answer.coin = players_.Of(client)->coins;
  seat.last = std::move(answer);
  seat.collected = nullptr;
  client.Send(AtTable(CMD_SPIN), *seat.last);
  if (const std::int64_t win = seat.last->themeInfo->ngWin; win > 0) players_.Win(client, win);
  players_.CheckLevel(client);
}

void Turns::FreeSpin(Seat& seat) {
  const SlotMachine& machine = *seat.machine;
  Rsp_Spin& answer = *seat.last;
  TFreeGame& game = *answer.freeGame;
  SlotMachine::Plan plan{.bet = game.bet, .wish = NextWish(machine)};
  machine.PlanFreeSpin(answer, plan);
  DrawJackpot(plan, machine);
  const auto result = machine.Draw(plan, chance);
  Show(game, result);
  PayJackpot(game, seat, plan, Now());
  game.triggerFreeSpins = result.freeSpins;
  game.freeSpins = game.freeSpins - 1 + result.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + result.freeSpins;
  answer.curFeature = FEATURE_FREE_GAME;
  answer.curMill = gateway_.nowMillis();
  machine.Complete(answer, plan, result, chance);
  game.fgWin = game.fgWin + WonBy(game, machine);
}

// ---- Coins at the end ----

void Turns::Collect(GatewayClient& client, Seat& seat, const Req_CollectCoin& request) {
  constexpr std::pair<std::int32_t, std::int32_t> kTypes[] = {{0, FEATURE_FREE_GAME}, {1, FEATURE_BONUS_GAME}};
  Rsp_Spin& last = *seat.last;
  const std::int32_t feature = Pending(last);
  const bool isOver = feature != FEATURE_FREE_GAME || last.freeGame->freeSpins < 1;
  const auto& before = seat.collected;
  if (std::exchange(seat.mayAskAgain, false) && before && *before->collectType == *request.collectType)
    return AnswerAgain(client, CMD_COLLECT_COIN, *before, before->winCoins);
  if (!isOver || std::ranges::count(kTypes, std::pair(*request.collectType, feature)) == 0)
    return Refuse(client, CMD_COLLECT_COIN, ERROR_FEATURE_COLLECT);
  const std::int64_t win = WinOf(last, feature);
  last.featureList.pop_back();
  last.finishedFeatures = {feature};
  last.curFeature = FEATURE_MAIN_GAME;
  if (feature == FEATURE_FREE_GAME) last.freeGame = TFreeGame{};
  if (feature == FEATURE_BONUS_GAME) last.bonusGame = TBonusGame{};
  const Player& player = *players_.Of(client);
  Rsp_CollectCoin answer{.collectType = request.collectType,
                         .userCoins = player.coins + win,
                         .winCoins = win,
                         .curFeature = FEATURE_MAIN_GAME,
                         .themeInfo = last.themeInfo,
                         .mapInfo = last.mapInfo};
  answer.featureList = last.featureList;
  answer.finishedFeatures = last.finishedFeatures;
  seat.collected = std::move(answer);
  client.Send(AtTable(CMD_COLLECT_COIN), *seat.collected);
  players_.Win(client, win);
}

// Who can't pay the lowest stake gets some to go on with.
void Turns::Help(GatewayClient& client, const Seat& seat) {
  constexpr std::int64_t kStakes = 10;
  const bool poor = players_.Of(client)->coins < seat.machine->bets.front();
  const std::int64_t coins = poor ? kStakes * seat.machine->defaultBet : 0;
  if (poor) players_.Pay(client, coins, Players::Why::Gift);
  client.Send(AtTable(CMD_BANKRUPTCY_PROTECTION), Rsp_BankruptcyProtection{.coin = coins});
}
