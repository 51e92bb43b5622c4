#include "gateway/tables.h"

#include <charconv>
#include <filesystem>
#include <sstream>

#include "engine/folders.h"
#include "engine/log.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/command_ids.h"

using namespace Slot2;
using namespace vexosdk;

namespace {

constexpr std::int64_t kKeptSeconds = 20 * 60;
constexpr std::int32_t kRoom = 3;

MessageId AtTable(std::int32_t command) { return {CMD_ID_GAME_MESSAGE, command}; }

void Refuse(GatewayClient& client, std::int32_t command, std::int32_t code) {
  client.Send(AtTable(CMD_NOTIFY_ERROR_MSG), Rsp_NotifyErrorMsg{.errCode = code, .cmdId = command});
}

// Puts a result into the message of the base game or of the free game: both have the same fields.
template <class Game>
void Show(Game& game, SlotMachine::Result& result) {
  game.wheel = result.window;
  game.upWheel = result.above;
  game.downWheel = result.below;
  game.winLines.clear();
  for (TWinLines& line : result.lines) game.winLines.push_back(std::move(line));
  game.baseWin = result.win;
}

bool InFreeGame(const Rsp_Spin& spin) { return std::ranges::count(spin.featureList, FEATURE_FREE_GAME) != 0; }

// The game adds all that a turn wins to its `coin`, also the part that he was paid when the free game began.
std::int64_t BeforeTurn(const Player& player, const Rsp_Spin& spin) { return player.coins - *spin.themeInfo->ngWin; }

}  // namespace

// ---- Wishes ----

std::optional<Wish> Wish::Read(const std::string& line) {
  std::istringstream words(line);
  std::string first, second;
  words >> first >> second;
  const auto number = [&] {
    std::int64_t value = 0;
    std::from_chars(second.data(), second.data() + second.size(), value);
    return value;
  };
  if (first == "nothing") return Wish{Nothing};
  if (first == "win") return Wish{Win, std::max<std::int64_t>(number(), 1)};
  if (first == "free" && second == "game") return Wish{FreeGame};
  if (first == "jackpot") return Wish{Jackpot, number()};
  return {};
}

std::optional<Wish> Tables::NextWish() {
  if (!wishFile_.empty() && std::filesystem::exists(wishFile_)) {
    std::istringstream lines(ReadFile(wishFile_).value_or(""));
    std::filesystem::remove(wishFile_);
    for (std::string line; std::getline(lines, line);) {
      if (const auto wish = Wish::Read(line))
        wishes_.push_back(*wish);
      else if (!line.empty())
        LogError("gateway: cannot make the next spin \"" + line + '"');
    }
  }
  if (wishes_.empty()) return {};
  const Wish wish = wishes_.front();
  wishes_.pop_front();
  return wish;
}

SlotMachine::Result Tables::Draw(const SlotMachine& machine, std::int32_t wheel, std::int64_t bet,
                                 const std::optional<Wish>& wish) {
  const auto fulfils = [&](const SlotMachine::Result& result) {
    if (!wish) return true;
    if (wish->kind == Wish::FreeGame) return result.freeSpins > 0;
    if (wish->kind == Wish::Win) return result.win >= wish->number * bet && result.freeSpins == 0;
    return result.win == 0 && result.freeSpins == 0;
  };
  constexpr int kMost = 200'000;
  SlotMachine::Result result = machine.Draw(wheel, bet, chance_);
  for (int i = 0; i < kMost && !fulfils(result); ++i) result = machine.Draw(wheel, bet, chance_);
  if (!fulfils(result)) LogError("gateway: the machine's reels don't bring what was wished for");
  return result;
}

// ---- Coming and going ----

Tables::Tables(Gateway& gateway, Players& players, std::uint64_t seed)
    : gateway_(gateway), players_(players), chance_(seed) {}

void Tables::AddFolder(const std::string& folder) {
  std::set<std::string> files;  // in an order of their own
  for (const auto& file : std::filesystem::directory_iterator(folder)) files.insert(file.path().string());
  for (const std::string& file : files) Add(SlotMachine(file));
}

Tables::Seat& Tables::SeatAt(std::int64_t userID, SlotMachine& machine) {
  const auto [place, fresh] = seats_.try_emplace({userID, machine.gameType});
  Seat& seat = place->second;
  if (!fresh) return seat;
  seat.machine = &machine;
  seat.jackpotResets.resize(machine.jackpots.size(), Now());
  const std::string name = std::to_string(machine.gameType);
  std::istringstream table(players_.Note(userID, "table " + name));
  table >> seat.table >> seat.leftAt;
  for (std::int64_t& reset : seat.jackpotResets)
    if (std::int64_t kept = 0; table >> kept) reset = kept;
  if (const std::string spin = players_.Note(userID, "spin " + name); !spin.empty())
    seat.last = msg::Parse<Rsp_Spin>(spin);
  if (!seat.last) {
    auto reels = machine.Draw(machine.wheel, machine.defaultBet, chance_);
    TThemeInfo info;
    Show(info, reels);
    info.winLines.clear();
    info.baseWin = info.ngWin = 0;
    info.ngBet = machine.defaultBet;
    info.bonusLvBetList = machine.bets;
    seat.last = Rsp_Spin{.betCoin = machine.defaultBet, .themeInfo = std::move(info)};
  }
  return seat;
}

void Tables::Keep(std::int64_t userID, const Seat& seat) {
  const std::string name = std::to_string(seat.machine->gameType);
  std::string table = std::to_string(seat.table) + ' ' + std::to_string(seat.leftAt);
  for (const std::int64_t reset : seat.jackpotResets) table += ' ' + std::to_string(reset);
  players_.SetNote(userID, "table " + name, table);
  players_.SetNote(userID, "spin " + name, msg::Serialize(*seat.last));
}

bool Tables::Enter(GatewayClient& client, const GatewayMessage& message) {
  const auto request = msg::Parse<Req_EnterTable>(message.body);
  const Player* player = players_.Of(client);
  if (!request || !player) return false;
  const auto machine = std::ranges::find(machines_, *request->secenID, &SlotMachine::scene);
  if (machine == machines_.end()) {
    LogWarning("gateway: no machine for scene " + std::to_string(request->secenID));
    client.Send({CMD_ID_PRIVATE, PlatEvent::NOTIFY_ENTER_TABLE_FAILED}, "");
    return true;
  }

  Leave(client);
  Seat& seat = SeatAt(player->userID, *machine);
  if (seat.table == 0 || Now() - seat.leftAt >= kKeptSeconds) seat.table = 1 + std::int32_t(chance_() % 99);
  seat.leftAt = Now();  // should the program end without a word
  sitting_[player->userID] = &seat;
  Keep(player->userID, seat);

  Ans_Pro_OnEnterTable table{.gameID = request->gameID,
                             .senceID = machine->scene,
                             .roomID = kRoom,
                             .tableID = seat.table,
                             .tableName = "Table " + std::to_string(seat.table),
                             .tableType = 1,
                             .gameType = machine->gameType};
  table.players.push_back(Ans_TablePlayerInfo{.seatID = 0,
                                              .userID = player->userID,
                                              .nickName = player->nickName,
                                              .headUrl = player->picUrl,
                                              .bean = player->coins,
                                              .points = player->points,
                                              .sex = std::int32_t(player->sex),
                                              .picUrl2 = player->picUrl2});
  client.Send({CMD_ID_ENTER_TABLE}, table);

  Rsp_NotifyEnterTheme notice{.themeId = machine->gameType,
                              .defaultBet = machine->defaultBet,
                              .baseMaxBet = machine->bets.back(),
                              .baseBet = machine->defaultBet / std::int64_t(machine->lines.at(machine->wheel).size()),
                              .normalMinBet = machine->bets.front()};
  notice.betList = notice.bonusLvBetList = machine->bets;
  for (std::size_t i = 0; i < machine->bets.size(); ++i) {
    notice.rankPoints.push_back(std::int32_t(i + 1));
    notice.pyramidMul.push_back(10);
  }
  for (std::size_t i = 0; i < machine->jackpots.size(); ++i)
    notice.jpResetInfo.push_back(
        TJpResetInfo{.jpId = machine->jackpots[i].serveId, .jpResetTime = std::int32_t(seat.jackpotResets[i])});
  notice.lastSpin = seat.last;
  notice.lastSpin->coin = player->coins;
  if (InFreeGame(*seat.last)) {
    notice.lastSpin->coin = BeforeTurn(*player, *seat.last);
    notice.lastSpin->curFeature = FEATURE_FREE_GAME;  // also one that he has yet to begin
  }
  client.Send(AtTable(CMD_NOTIFY_ENTER_GAME), notice);
  return true;
}

Tables::Seat* Tables::SeatOf(const GatewayClient& client) {
  const Player* player = players_.Of(client);
  const auto seat = player ? sitting_.find(player->userID) : sitting_.end();
  return seat == sitting_.end() ? nullptr : seat->second;
}

void Tables::Leave(GatewayClient& client) {
  Seat* seat = SeatOf(client);
  if (!seat) return;
  const std::int64_t userID = players_.Of(client)->userID;
  seat->leftAt = Now();
  seat->answered = false;
  Keep(userID, *seat);
  sitting_.erase(userID);
}

void Tables::Left(GatewayClient& client) {
  if (Seat* seat = SeatOf(client)) {
    if (seat->uncollected) TakeBack(client, *seat);
    seat->mayAskAgain = seat->answered;
  }
  Leave(client);
}

void Tables::Overheard(GatewayClient& client, const GatewayMessage&) {
  Seat* seat = SeatOf(client);
  if (!seat) return;
  seat->answered = false;
  seat->uncollected = nullptr;
}

bool Tables::Received(GatewayClient& client, const GatewayMessage& message) {
  if (message.id == MessageId{CMD_ID_ENTER_TABLE}) return Enter(client, message);
  Seat* seat = SeatOf(client);
  if (message.id == MessageId{CMD_ID_LEAVE_TABLE}) {
    Leave(client);
    client.Send(message.id, Ans_NormalReturn{.retCode = 1, .retMsg = ""});
    return true;
  }
  if (message.id.command != CMD_ID_GAME_MESSAGE) return false;

  const std::int32_t command = message.id.inner;
  if (command == CMD_ENTER_EXTRA) {  // wants no answer
    if (seat) seat->mayAskAgain = false;
    return true;
  }
  if (command == CMD_BANKRUPTCY_PROTECTION && seat) return Help(client, *seat), true;
  if (command != CMD_SPIN && command != CMD_COLLECT_COIN) return false;
  if (!seat) {
    Refuse(client, command, NEED_RENTER_THEME);
  } else if (command == CMD_SPIN) {
    if (const auto request = msg::Parse<Req_Spin>(message.body)) Spin(client, *seat, *request);
  } else if (const auto request = msg::Parse<Req_CollectCoin>(message.body)) {
    Collect(client, *seat, *request);
  }
  return true;
}

// ---- Spins ----

void Tables::Spin(GatewayClient& client, Seat& seat, const Req_Spin& request) {
  if (std::exchange(seat.mayAskAgain, false)) return AnswerAgain(client, seat);
  const Player& player = *players_.Of(client);
  if (InFreeGame(*seat.last)) {
    if (seat.last->freeGame->freeSpins < 1) return Refuse(client, CMD_SPIN, ERROR_SPIN_FEATURE);
    FreeSpin(seat);
    seat.last->coin = BeforeTurn(player, *seat.last);
    client.Send(AtTable(CMD_SPIN), *seat.last);
  } else {
    const std::int64_t bet = request.betCoin;
    if (std::ranges::count(seat.machine->bets, bet) == 0) return Refuse(client, CMD_SPIN, BET_COIN_ERROR);
    if (player.coins < bet) return Refuse(client, CMD_SPIN, NO_COIN);
    BaseSpin(client, seat, bet);
  }
  seat.answered = true;
  seat.leftAt = Now();
  Keep(player.userID, seat);
}

// Nobody pays twice for one spin, and he sees it as if it were new.
void Tables::AnswerAgain(GatewayClient& client, Seat& seat) {
  const std::int64_t coins = players_.Of(client)->coins;
  const std::int64_t win = seat.last->curFeature == FEATURE_MAIN_GAME ? *seat.last->themeInfo->baseWin : 0;
  seat.last->coin = BeforeTurn(*players_.Of(client), *seat.last);
  if (win > 0) players_.TellBalance(client, -win, coins - win, Players::Why::Spin);
  client.Send(AtTable(CMD_SPIN), *seat.last);
  if (win > 0) players_.TellBalance(client, win, coins, Players::Why::Spin);
}

void Tables::BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet) {
  const SlotMachine& machine = *seat.machine;
  const auto wish = NextWish();
  auto result = Draw(machine, machine.wheel, bet, wish);
  TThemeInfo info{.ngBet = bet};
  info.bonusLvBetList = machine.bets;
  Show(info, result);
  WinJackpot(seat, info, bet, wish);
  Rsp_Spin answer{.betCoin = bet, .curFeature = FEATURE_MAIN_GAME, .curMill = gateway_.nowMillis()};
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
  if (machine.own) machine.own(answer, chance_);
  answer.themeInfo->ngWin = answer.themeInfo->baseWin;

  players_.Stake(client, bet);
  players_.Played(client, machine.gameType);
  answer.coin = players_.Of(client)->coins;
  seat.last = std::move(answer);
  client.Send(AtTable(CMD_SPIN), *seat.last);
  if (const std::int64_t win = seat.last->themeInfo->baseWin; win > 0) players_.Win(client, win);
  players_.CheckLevel(client);
}

void Tables::FreeSpin(Seat& seat) {
  const SlotMachine& machine = *seat.machine;
  Rsp_Spin& answer = *seat.last;
  TFreeGame& game = *answer.freeGame;
  auto result = Draw(machine, machine.freeWheel, game.bet, NextWish());
  Show(game, result);
  game.triggerFreeSpins = result.freeSpins;
  game.freeSpins = game.freeSpins - 1 + result.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + result.freeSpins;
  answer.curFeature = FEATURE_FREE_GAME;
  answer.curMill = gateway_.nowMillis();
  if (machine.own) machine.own(answer, chance_);
  game.fgWin = game.fgWin + game.baseWin;
}

void Tables::Collect(GatewayClient& client, Seat& seat, const Req_CollectCoin& request) {
  constexpr std::int32_t kFreeGame = 0;
  Rsp_Spin& last = *seat.last;
  if (request.collectType != kFreeGame || !InFreeGame(last) || last.freeGame->freeSpins > 0)
    return Refuse(client, CMD_COLLECT_COIN, ERROR_FEATURE_COLLECT);
  const std::int64_t win = last.freeGame->fgWin;
  seat.uncollected = msg::Clone(last);
  last.featureList = {FEATURE_MAIN_GAME};
  last.finishedFeatures = {FEATURE_FREE_GAME};
  last.curFeature = FEATURE_MAIN_GAME;
  last.freeGame = nullptr;
  const Player& player = *players_.Of(client);
  Rsp_CollectCoin answer{.collectType = kFreeGame,
                         .userCoins = player.coins + win,
                         .winCoins = win,
                         .curFeature = FEATURE_MAIN_GAME,
                         .themeInfo = last.themeInfo,
                         .mapInfo = last.mapInfo};
  answer.featureList = last.featureList;
  answer.finishedFeatures = last.finishedFeatures;
  client.Send(AtTable(CMD_COLLECT_COIN), answer);
  players_.Win(client, win);
  Keep(player.userID, seat);
}

// The connection ended: the free game stands at its end again, and he collects it when he is back.
void Tables::TakeBack(GatewayClient& client, Seat& seat) {
  seat.last = std::exchange(seat.uncollected, nullptr);
  Player& player = *players_.Of(client);
  player.coins -= seat.last->freeGame->fgWin;
  player.totalWins -= seat.last->freeGame->fgWin;
  players_.Keep(player);
}

// Who can't pay the lowest stake gets some to go on with.
void Tables::Help(GatewayClient& client, const Seat& seat) {
  constexpr std::int64_t kStakes = 10;
  const bool poor = players_.Of(client)->coins < seat.machine->bets.front();
  const std::int64_t coins = poor ? kStakes * seat.machine->defaultBet : 0;
  if (poor) players_.Pay(client, coins, Players::Why::Gift);
  client.Send(AtTable(CMD_BANKRUPTCY_PROTECTION), Rsp_BankruptcyProtection{.coin = coins});
}

void Tables::WinJackpot(Seat& seat, TThemeInfo& info, std::int64_t bet, const std::optional<Wish>& wish) {
  // Each jackpot pays out about a hundredth of the stakes.
  constexpr std::uint64_t kReturn = 100;
  const auto& jackpots = seat.machine->jackpots;
  for (std::size_t i = 0; i < jackpots.size(); ++i) {
    const bool wins =
        wish ? wish->kind == Wish::Jackpot && wish->number == jackpots[i].serveId
             : bet >= jackpots[i].unlockBet && chance_() % (kReturn * std::uint64_t(jackpots[i].multiple)) == 0;
    if (!wins) continue;
    const std::int64_t won = SlotMachine::Worth(jackpots[i], bet, Now() - seat.jackpotResets[i]);
    seat.jackpotResets[i] = Now();
    info.jpWin.push_back(TJpWin{.jpId = jackpots[i].serveId, .jpWin = won, .jpMulti = 1});
    info.baseWin = info.baseWin + won;
    return;
  }
}
