#include "gateway/tables.h"

#include <filesystem>
#include <sstream>

#include "engine/folders.h"
#include "engine/log.h"
#include "gateway/bet_table.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/table_game.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"

using namespace Slot2;
using namespace vexosdk;

namespace {

constexpr std::int64_t kKeptSeconds = 20 * 60;
constexpr std::int32_t kRoom = 3;

// For each bet, adds the points that a spin brings in the league, and the factor for points in the pyramid event.
template <class Message>
void AddPointsOf(const std::vector<std::int64_t>& bets, Message& message) {
  for (std::size_t i = 0; i < bets.size(); ++i) {
    message.rankPoints.push_back(std::int32_t(i + 1));
    message.pyramidMul.push_back(Tables::PyramidTimes(std::int64_t(i)));
  }
}

}  // namespace

Tables::Tables(Gateway& gateway, Players& players, std::uint64_t seed)
    : gateway_(gateway), players_(players), turns_(gateway, players, seed) {
  players.addToNotice = [this](GatewayClient& client, const Player& player, PlatEvent::Rsp_PointLevelUp& notice) {
    Seat* const seat = SeatOf(client);
    if (!seat) return;
    const std::size_t before = seat->Bets().size();
    seat->level = player.level;
    const std::vector<std::int64_t> bets = seat->Bets();
    if (bets.size() == before) return;
    PlatEvent::MachineInfo info{
        .maxBet = bets.back(), .baseMaxBet = BetsAt(seat->level).back(), .normalMinBet = bets.front()};
    info.betList = bets;
    AddPointsOf(bets, info);
    notice.machineInfo = std::move(info);
  };
}
Tables::~Tables() = default;

void Tables::Want(const std::string& wishes) { turns_.wishes->Add(wishes); }
void Tables::WatchWishes(const std::string& file) { turns_.wishes->Watch(file); }

void Tables::AddFolder(const std::string& folder) {
  for (const std::string& file : SlotMachine::FilesIn(folder)) {
    auto machine = SlotMachine::Load(file);
    // The bets of all levels, not only of the player's. Some machines save progress for each bet, and the player's
    // level changes.
    machine->bets = BetTable::All();
    Add(std::move(machine));
  }
}

void Tables::Add(std::unique_ptr<const SlotMachine> machine) {
  const std::string play = std::to_string(machine->gameType), scene = std::to_string(machine->scene);
  gateway_.texts["machineTables"] +=
      "ttList { typeID: " + scene + " gameType: " + play +
      " playerNumUpper: 5 playerNumLower: 1 enterBeanUpper: -1 enterBeanLower: 0 sitDownBeanUpper: -1"
      " sitDownBeanLower: 0 playBeanUpper: -1 playBeanLower: 0 tipBean: 0 blind: 0 }\n";
  const TableGame* const common = machine->CommonGame();
  const bool hasPlaces = common && common->meter == TableGame::Meter::Places;
  gateway_.texts["machineStakes"] += "hallPlayCfg { playID: " + play + (hasPlaces ? " socialCfgId: " + play : "") +
                                     " sceneInfo { sceneID: " + scene +
                                     " minBet: " + std::to_string(machine->bets.front()) + " maxBet: $most" + play +
                                     " maxLoungeBet: $loungeMost" + play + " } }\n";
  if (hasPlaces)
    gateway_.texts["machineStakes"] += "socialCfg { socialCfgID: " + play +
                                       " socialID: " + std::to_string(common->socialId) +
                                       " progressType: 1 needProgress: " + std::to_string(common->needed) + " }\n";
  gateway_.values["most" + play] = [this](const GatewayClient& client) {
    const Player* const player = players_.Of(client);
    return std::to_string(BetsAt(player ? player->level : 1).back());
  };
  gateway_.values["loungeMost" + play] = [this](const GatewayClient& client) {
    const Player* const player = players_.Of(client);
    return std::to_string(LoungeBets(player ? player->level : 1).back());
  };
  machines_.push_back(std::move(machine));
}

Seat& Tables::SeatAt(std::int64_t userID, const SlotMachine& machine) {
  const auto [place, fresh] = seats_.try_emplace({userID, machine.gameType});
  Seat& seat = place->second;
  if (!fresh) return seat;
  seat.machine = &machine;
  seat.jackpotResets.resize(machine.jackpots.size(), Now());
  const std::string name = std::to_string(machine.gameType);
  std::istringstream table(players_.LoadValue(userID, "table " + name));
  table >> seat.table >> seat.leftAt;
  for (std::int64_t& reset : seat.jackpotResets)
    if (std::int64_t kept = 0; table >> kept) reset = kept;
  if (const std::string spin = players_.LoadValue(userID, "spin " + name); !spin.empty())
    seat.last = msg::Parse<Rsp_Spin>(spin);
  if (seat.last) return seat;
  seat.Begin(*turns_.rng);
  if (machine.isPrize) return seat;
  const Player& player = players_.Known(userID);
  seat.level = player.level;
  std::vector<std::int64_t> bets = LoungeBets(player.level);
  const std::int64_t proposed = seat.Proposed(player);
  std::erase(bets, proposed);
  std::ranges::reverse(bets);
  bets.push_back(proposed);
  // a separate generator, so that the random numbers of the player's own spins don't change
  const Rng othersChance{Rng(*turns_.rng)()};
  seat.others = Others{.bets = std::move(bets), .rng = othersChance};
  return seat;
}

void Tables::Keep(std::int64_t userID, const Seat& seat) {
  const std::string name = std::to_string(seat.machine->gameType);
  std::string table = std::to_string(seat.table) + ' ' + std::to_string(seat.leftAt);
  for (const std::int64_t reset : seat.jackpotResets) table += ' ' + std::to_string(reset);
  players_.SaveValue(userID, "table " + name, table);
  players_.SaveValue(userID, "spin " + name, msg::Serialize(*seat.last));
  if (!seat.machine->isPrize) players_.SaveValue(userID, "luck", seat.lucks.Kept());
}

std::vector<const SlotMachine*> Tables::Machines() const {
  std::vector<const SlotMachine*> shown;
  for (const auto& machine : machines_)
    if (!machine->isPrize) shown.push_back(machine.get());
  return shown;
}
const SlotMachine* Tables::PrizeOf(std::int32_t gameType) const {
  for (const auto& machine : machines_)
    if (machine->isPrize && machine->gameType == gameType) return machine.get();
  return nullptr;
}
const Seat* Tables::Prize(std::int64_t userID, std::int32_t gameType) {
  const SlotMachine* const machine = PrizeOf(gameType);
  return machine ? &SeatAt(userID, *machine) : nullptr;
}
void Tables::Give(std::int64_t userID, std::int32_t gameType, std::int32_t kind, std::int32_t spins, std::int64_t bet) {
  const SlotMachine* const machine = PrizeOf(gameType);
  if (!machine) return;
  Seat& seat = SeatAt(userID, *machine);
  seat.Give(kind, spins, bet, gateway_.nowMillis(), *turns_.rng);
  seat.collected = nullptr;
  Keep(userID, seat);
}

bool Tables::Enter(GatewayClient& client, const GatewayMessage& message) {
  const auto request = msg::Parse<Req_EnterTable>(message.body);
  const Player* player = players_.Of(client);
  if (!request || !player) return false;
  const auto found =
      std::ranges::find(machines_, *request->secenID, [](const auto& machine) { return machine->scene; });
  if (found == machines_.end()) {
    LogWarning("gateway: no machine for scene " + std::to_string(request->secenID));
    client.Send({CMD_ID_PRIVATE, PlatEvent::NOTIFY_ENTER_TABLE_FAILED}, "");
    return true;
  }

  Leave(client);
  const SlotMachine* const machine = found->get();
  Seat& seat = SeatAt(player->userID, *machine);
  if (auto& others = seat.others) {
    constexpr int kInFrame = 400;  // number of simulated spins in one frame; all spins at once would freeze the picture
    if (others->waits-- > 0 || !seat.WarmOn(others->spins, kInFrame, others->bets, gateway_.nowMillis(), others->rng)) {
      comingTo_[player->userID] = &seat;
      client.After(0, [this, &client, &seat, message, userID = player->userID] {
        if (comingTo_[userID] == &seat) Enter(client, message);  // unless the player has left in the meantime
      });
      return true;
    }
    others.reset();
  }
  const bool isKept = seat.table != 0 && Now() - seat.leftAt < kKeptSeconds;
  if (!isKept) seat.table = 1 + std::int32_t((*turns_.rng)() % 99);
  seat.recentBet = Now() - player->lastBetAt < kKeptSeconds ? player->lastBet : 0;
  constexpr std::int32_t kLounge = 1 << 25;
  seat.isOfLounge = (request->extend & kLounge) != 0;
  seat.level = player->level;
  seat.lucks = Lucks::From(players_.LoadValue(player->userID, "luck"), player->proposedBet);
  const std::vector<std::int64_t> bets = seat.Bets();
  seat.leftAt = Now();  // set already now, in case the program is killed before the player leaves
  // If an old connection of this player is still at the machine, its last replies may be lost.
  if (std::erase_if(sitting_, [&seat](const auto& each) { return each.second == &seat; }) > 0) seat.mayAskAgain = true;
  sitting_[&client] = &seat;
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
                              .defaultBet = seat.Proposed(*player),
                              .baseMaxBet = BetsAt(player->level).back(),
                              .baseBet = machine->baseBet,
                              .normalMinBet = machine->bets.front()};
  notice.betList = bets;
  notice.bonusLvBetList = machine->levels;
  AddPointsOf(bets, notice);
  for (std::size_t i = 0; i < machine->jackpots.size(); ++i)
    notice.jpResetInfo.push_back(
        TJpResetInfo{.jpId = machine->jackpots[i].serveId, .jpResetTime = std::int32_t(seat.jackpotResets[i])});
  notice.lastSpin = turns_.Unfinished(*player, seat);
  turns_.Tell(client, *machine, *notice.lastSpin, false);
  client.Send({CMD_ID_GAME_MESSAGE, CMD_NOTIFY_ENTER_GAME}, notice);
  return true;
}

Seat* Tables::SeatOf(const GatewayClient& client) {
  const auto seat = sitting_.find(&client);
  return seat == sitting_.end() ? nullptr : seat->second;
}

void Tables::Leave(GatewayClient& client) {
  if (const Player* const player = players_.Of(client)) comingTo_.erase(player->userID);
  Seat* seat = SeatOf(client);
  if (!seat) return;
  seat->leftAt = Now();
  Keep(players_.Of(client)->userID, *seat);
  sitting_.erase(&client);
}

void Tables::Left(GatewayClient& client) {
  if (Seat* seat = SeatOf(client)) seat->mayAskAgain = true;
  Leave(client);
}

bool Tables::Received(GatewayClient& client, const GatewayMessage& message) {
  if (message.id == MessageId{CMD_ID_ENTER_TABLE}) return Enter(client, message);
  Seat* seat = SeatOf(client);
  if (message.id == MessageId{CMD_ID_LEAVE_TABLE}) {
    Leave(client);
    client.Send(message.id, Ans_NormalReturn{.retCode = 1, .retMsg = ""});
    players_.FollowBets(client);
    return true;
  }
  if (message.id.command != CMD_ID_GAME_MESSAGE) return false;

  const std::int32_t command = message.id.inner;
  if (command == CMD_ENTER_EXTRA) {  // the game expects no reply to this command
    if (seat) seat->mayAskAgain = false;
    return true;
  }
  if (command == CMD_BANKRUPTCY_PROTECTION && seat) return turns_.Help(client, *seat), true;
  if (command == CMD_CLICK_FEEDBACK && seat) {
    turns_.Tap(client, *seat);
    return Keep(players_.Of(client)->userID, *seat), true;
  }
  if (command != CMD_SPIN && command != CMD_COLLECT_COIN && command != CMD_DO_PICK) return false;
  if (!seat) {
    Turns::Refuse(client, command, NEED_RENTER_THEME);
    return true;
  }
  if (const auto spin = command == CMD_SPIN ? msg::Parse<Req_Spin>(message.body) : nullptr)
    turns_.Spin(client, *seat, *spin);
  if (const auto collect = command == CMD_COLLECT_COIN ? msg::Parse<Req_CollectCoin>(message.body) : nullptr)
    turns_.Collect(client, *seat, *collect);
  if (const auto pick = command == CMD_DO_PICK ? msg::Parse<Req_DoPick>(message.body) : nullptr)
    turns_.Pick(client, *seat, *pick);
  seat->leftAt = Now();
  Keep(players_.Of(client)->userID, *seat);
  return true;
}
