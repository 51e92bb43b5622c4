// Table-wide games (table_game.h) with invented players, who help to fill the meter.

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/table_game.h"

#include "gateway/features/features.h"
#include "gateway/features/neighbours.h"
#include "gateway/features/tablemates/table_seats.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/command_ids.h"

using namespace Slot2;
using namespace PlatEvent;

namespace {

constexpr MessageId AtTable(std::int32_t command) { return {vexosdk::CMD_ID_GAME_MESSAGE, command}; }

TCbUser Neighbour(std::size_t number, std::int64_t credit) {
  const int who = int(number % Neighbours::kCount);
  return {.userID = Neighbours::kFirstID + who,
          .nickName = Neighbours::kNames[who],
          .level = Neighbours::Level(who),
          .credit = credit,
          .picUrl = Neighbours::Picture(who),
          .picUrl2 = "1",
          .frame = Neighbours::kFrames[who]};
}

class TableGames : public GatewayPart {
 public:
  TableGames(const FeatureHost& host, TableSeats seats) : host_(host), seats_(std::move(seats)), rng_(host.seed) {
    host.tables.OnAnswer([this](GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew) {
      OnSpinReply(client, machine, answer, isNew);
    });
    host.events.On("table game lost", [this](GatewayClient&, const Wish&) { isSilent_ = true; });
    // Two test events fill the meter:
    //   - "table game": with the player's next step
    //   - "table game other": at once, by a neighbour
    host.events.On("table game", [this](GatewayClient& client, const Wish&) { FillUp(client); });
    host.events.On("table game other", [this](GatewayClient& client, const Wish&) {
      FillUp(client);
      if (Visit* const visit = VisitOf(client); visit && !IsOn(*visit))
        NeighbourAdds(client, *visit), Begin(client, *visit, false);
    });
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override { visits_.erase(&client); }

 private:
  // A player's visit to a machine with a table-wide game. Depending on the machine, its meter is in `credits` or in
  // `places`.
  struct Visit {
    const SlotMachine* machine = nullptr;
    const TableGame* game = nullptr;
    std::int32_t number = 0;
    std::int64_t plays = 0;  // start time of the table-wide game in which the player takes part; 0: none
    std::int64_t bet = 0;    // bet of the last spin
    TCbType1Game credits;
    TSocialGameType1 places;
    bool HasPlaces() const { return game->meter == TableGame::Meter::Places; }
    std::int32_t Progress() const {
      return HasPlaces() ? std::int32_t(places.socialUsers.size()) : *credits.curCredits;
    }
    // The results that aren't paid yet, the newest last.
    std::vector<msg::Sub<TCbResult>> Unpaid() const {
      if (HasPlaces()) return places.cbResult;
      return credits.cbResult ? std::vector{credits.cbResult} : std::vector<msg::Sub<TCbResult>>{};
    }
  };
  Visit* VisitOf(const GatewayClient& client) {
    const auto visit = visits_.find(&client);
    return visit == visits_.end() ? nullptr : &visit->second;
  }
  // Returns the player's last bet, or the machine's default bet before the first spin.
  static std::int64_t BetOf(const Visit& visit) { return visit.bet > 0 ? visit.bet : visit.machine->defaultBet; }
  static std::string SaveNameOf(const Visit& visit) { return "table game " + std::to_string(visit.machine->gameType); }
  static TCbGame GameData(const Visit& visit) {
    return {.msgBytes = visit.HasPlaces() ? msg::Serialize(visit.places) : msg::Serialize(visit.credits)};
  }
  void Save(const GatewayClient& client, const Visit& visit) {
    host_.players.SaveValue(IdOf(client), SaveNameOf(visit), *GameData(visit).msgBytes);
  }
  Visit LoadVisit(const GatewayClient& client, const SlotMachine& machine);

  void OnSpinReply(GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew);
  void SitDown(GatewayClient& client, const SlotMachine& machine);
  void Add(GatewayClient& client, Visit& visit, TCbUser who, TableGame::Added added);
  void NeighbourAdds(GatewayClient& client, Visit& visit);
  void WaitForNeighbours(GatewayClient& client, std::int32_t number);
  void FillUp(GatewayClient& client);

  bool IsOver(std::int64_t triggerTime) const {
    // In milliseconds. The client uses the same duration.
    constexpr std::int64_t kDuration = 300'000;
    return host_.gateway.nowMillis() - triggerTime >= kDuration;
  }
  bool IsOn(const Visit& visit) const {
    return visit.HasPlaces() ? visit.plays != 0 && !IsOver(visit.plays) : visit.credits.cbResult.has();
  }
  // True if the meter is full, but the table-wide game hasn't been played yet.
  static bool IsToBegin(const Visit& visit) {
    return visit.credits.cbResult && visit.credits.cbResult->usersWin.empty();
  }
  void Begin(GatewayClient& client, Visit& visit, bool isOwn);
  void BeginSoon(GatewayClient& client, std::int32_t number);
  void Pay(GatewayClient& client, Visit& visit, std::int64_t triggerTime);
  void Pick(GatewayClient& client, Visit& visit, const Req_CBPlayerPick& pick);

  std::int64_t WinOf(const GatewayClient& client, const TCbResult& result) const;
  bool HasWin(const GatewayClient& client, const TCbResult& result) const;
  TriggerWin InboxEntry(const GatewayClient& client, const Visit& visit, const TCbResult& result) const {
    return {.triggerTime = result.triggerTime, .win = WinOf(client, result), .themeID = visit.machine->gameType};
  }
  std::int64_t Settle(GatewayClient& client, Visit& visit, std::int64_t triggerTime);
  void TellWins(GatewayClient& client);
  void PayFromInbox(GatewayClient& client, const Req_CollectSocialWin& request);
  // Calls `call` for each machine with a table-wide game, whether the player sits there or not.
  template <class Call>
  void EachVisit(GatewayClient& client, Call call) {
    for (const SlotMachine* const machine : host_.tables.Machines()) {
      if (!machine->CommonGame()) continue;
      Visit* const here = VisitOf(client);
      Visit kept;
      if (!here || here->machine != machine) kept = LoadVisit(client, *machine);
      call(here && here->machine == machine ? *here : kept);
    }
  }

  TCbUser Self(const GatewayClient& client, std::int64_t credit) const {
    const Player& player = *host_.players.Of(client);
    return {.userID = player.userID,
            .nickName = player.nickName,
            .level = std::int32_t(player.level),
            .credit = credit,
            .picUrl = player.picUrl,
            .picUrl2 = player.picUrl2,
            .frame = std::int32_t(player.frame)};
  }

  std::int64_t IdOf(const GatewayClient& client) const { return host_.players.Of(client)->userID; }

  const FeatureHost host_;
  const TableSeats seats_;
  Rng rng_;
  std::map<const GatewayClient*, Visit> visits_;
  std::map<std::int64_t, std::int32_t> rounds_;  // the round in which the player may choose, by player ID
  std::int32_t visitors_ = 0;
  bool isSilent_ = false;
};

// ---- The meter ----

TableGames::Visit TableGames::LoadVisit(const GatewayClient& client, const SlotMachine& machine) {
  Visit visit{.machine = &machine, .game = machine.CommonGame()};
  const std::string kept = host_.players.LoadValue(IdOf(client), SaveNameOf(visit));
  if (const auto credits = msg::Parse<TCbType1Game>(kept); credits && !visit.HasPlaces())
    visit.credits = std::move(*credits);
  if (const auto places = msg::Parse<TSocialGameType1>(kept); places && visit.HasPlaces())
    visit.places = std::move(*places);
  visit.credits.needCredits = visit.places.needProgress = visit.game->needed;
  return visit;
}

void TableGames::SitDown(GatewayClient& client, const SlotMachine& machine) {
  visits_.erase(&client);
  isSilent_ = false;
  if (!machine.CommonGame()) return;
  Visit& visit = visits_[&client] = LoadVisit(client, machine);
  visit.number = ++visitors_;
  WaitForNeighbours(client, visit.number);
  // The saved meter may be full already. BeginSoon checks this before it starts the table-wide game.
  if (!visit.HasPlaces()) BeginSoon(client, visit.number);
  if (visit.credits.cbResult)
    visit.credits.cbResult->end = 1;  // the neighbours have finished this game while the player was away
}

void TableGames::OnSpinReply(GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew) {
  if (!isNew) SitDown(client, machine);
  Visit* const visit = VisitOf(client);
  if (!visit) return;
  if (answer.betCoin > 0) visit->bet = answer.betCoin;
  const TableGame::Added added =
      isNew && (!IsOn(*visit) || IsToBegin(*visit)) ? visit->game->Adds(answer) : TableGame::Added{};
  if (added.progress > 0 && IsOn(*visit)) {
    visit->credits.credits += added.credit;
    visit->credits.cbResult->users.front()->credit += added.credit;
    Save(client, *visit);
  } else if (added.progress > 0) {
    visit->credits.credits += added.credit;
    Add(client, *visit, Self(client, visit->HasPlaces() ? added.credit : *visit->credits.credits), added);
    // Begin and BeginSoon start the table-wide game only if its meter is full.
    if (visit->HasPlaces())
      Begin(client, *visit, true);
    else
      BeginSoon(client, visit->number);
    Save(client, *visit);
  }
  answer.cbGame = GameData(*visit);
}

void TableGames::Add(GatewayClient& client, Visit& visit, TCbUser who, TableGame::Added added) {
  if (visit.HasPlaces()) {
    for (int i = 0; i < added.progress && visit.Progress() < visit.game->needed; ++i)
      visit.places.socialUsers.push_back(msg::Clone(who));
  } else {
    visit.credits.curCredits = std::min(visit.credits.curCredits + added.progress, visit.game->needed);
  }
  client.Send(AtTable(CMD_NOTIFY_CB_SYNC), Rsp_NotifyCbSync{.master = std::move(who), .totalCredit = visit.Progress()});
}

void TableGames::NeighbourAdds(GatewayClient& client, Visit& visit) {
  const std::int64_t credit = visit.game->CreditFor(BetOf(visit) * std::int64_t(1 + rng_() % 3));
  const std::vector<int> seated = seats_(client);
  const std::size_t any = rng_(), who = seated.empty() ? any : std::size_t(seated[any % seated.size()]);
  Add(client, visit, Neighbour(who, credit), {.progress = 1, .credit = credit});
  Save(client, visit);
}

void TableGames::WaitForNeighbours(GatewayClient& client, std::int32_t number) {
  constexpr double kMinPause = 15, kExtraPause = 30;
  client.After(kMinPause + double(rng_() % std::uint64_t(kExtraPause)), [this, &client, number] {
    Visit* const visit = VisitOf(client);
    if (!visit || visit->number != number) return;
    if (!IsOn(*visit) && visit->Progress() + 1 < visit->game->needed) NeighbourAdds(client, *visit);
    WaitForNeighbours(client, number);
  });
}

void TableGames::FillUp(GatewayClient& client) {
  Visit* const visit = VisitOf(client);
  while (visit && !IsOn(*visit) && visit->Progress() + 1 < visit->game->needed) NeighbourAdds(client, *visit);
}

// ---- The game ----

void TableGames::Begin(GatewayClient& client, Visit& visit, bool isOwn) {
  if (IsOn(visit) || visit.Progress() < visit.game->needed) return;
  TCbResult result{.end = 0, .triggerTime = host_.gateway.nowMillis()};
  if (visit.HasPlaces()) {
    result.users = std::exchange(visit.places.socialUsers, {});
  } else {
    const std::int64_t least = visit.game->LeastCredit(BetOf(visit));
    result.users.push_back(Self(client, std::max(*visit.credits.credits, least)));
    for (std::size_t i = 1; i < visit.game->players; ++i)
      result.users.push_back(Neighbour(i, BetOf(visit) * std::int64_t(1 + rng_() % 4) / 2));
  }
  // If neighbours have filled all places, the player isn't in this game.
  const std::int64_t self = IdOf(client);
  const bool isIn = std::ranges::any_of(result.users, [self](const auto& user) { return user->userID == self; });
  visit.game->Play(result, rng_);
  const std::int64_t master = isOwn ? self : *result.users.back()->userID;
  const msg::Sub<TCbResult> shared = std::move(result);
  client.Send(AtTable(CMD_NOTIFY_CB_TRIGGER),
              Rsp_NotifyCbTrigger{.master = master, .totalCredit = visit.game->needed, .cbResult = shared});
  const bool brings = HasWin(client, *shared);
  if (!visit.HasPlaces())
    visit.credits.cbResult = shared;
  else if (brings)
    visit.places.cbResult.push_back(shared);
  if (isIn) visit.plays = shared->triggerTime;
  Save(client, visit);
  if (brings) client.Send(Lobby(NOTIFY_SOCIAL_WIN), Rsp_NotifySocialWin{.win = InboxEntry(client, visit, *shared)});
}

void TableGames::BeginSoon(GatewayClient& client, std::int32_t number) {
  client.After(0, [this, &client, number] {
    if (Visit* const still = VisitOf(client); still && still->number == number) Begin(client, *still, true);
  });
}

void TableGames::Pick(GatewayClient& client, Visit& visit, const Req_CBPlayerPick& pick) {
  if (visit.Unpaid().empty()) return;
  TCbResult& result = *visit.Unpaid().back();
  double after = 0;
  for (const auto& told : visit.game->Picked(result, pick, IdOf(client), rng_))
    client.After(after++, [&client, told] { client.Send(AtTable(CMD_CB_PLAYER_PICK), *told); });
  Save(client, visit);
}

// ---- Paying wins, in the machine or from the inbox ----

std::int64_t TableGames::WinOf(const GatewayClient& client, const TCbResult& result) const {
  const std::int64_t userID = IdOf(client);
  const auto own = std::ranges::find(result.usersWin, userID, [](const auto& user) { return *user->userID; });
  return own == result.usersWin.end() ? 0 : *(*own)->win;
}

// True if the player has won something, or can still win by choosing.
bool TableGames::HasWin(const GatewayClient& client, const TCbResult& result) const {
  const auto isPlayer = [userID = IdOf(client)](const auto& user) {
    return user->userID == userID && user->credit > 0;
  };
  return WinOf(client, result) > 0 || (result.usersWin.empty() && std::ranges::any_of(result.users, isPlayer));
}

// Ends a game, and returns the player's win. If the player has left before choosing, the first choice is made.
std::int64_t TableGames::Settle(GatewayClient& client, Visit& visit, std::int64_t triggerTime) {
  if (visit.plays == triggerTime) visit.plays = 0;
  const auto unpaid = visit.Unpaid();
  const auto found = std::ranges::find(unpaid, triggerTime, [](const auto& result) { return *result->triggerTime; });
  if (found == unpaid.end()) return 0;
  if ((*found)->usersWin.empty()) visit.game->Picked(**found, {.round = 1, .pick = 0}, IdOf(client), rng_);
  std::erase_if(visit.places.cbResult, [&](const auto& result) { return result->triggerTime == triggerTime; });
  visit.credits.cbResult = nullptr;
  visit.credits.curCredits = 0, visit.credits.credits = 0;
  Save(client, visit);
  return WinOf(client, **found);
}

void TableGames::Pay(GatewayClient& client, Visit& visit, std::int64_t triggerTime) {
  const bool isOn = visit.credits.cbResult && visit.credits.cbResult->end == 0;
  const std::int64_t won = isOn ? 0 : Settle(client, visit, triggerTime);
  host_.players.Win(client, won, Players::BalanceReason::ShownLater);
  client.Send(AtTable(CMD_CB_COLLECT_COIN),
              Rsp_CbCollectCoin{
                  .totalWin = won, .curCredits = visit.Progress(), .triggerTime = std::int32_t(triggerTime / 1000)});
  TellWins(client);
}

void TableGames::TellWins(GatewayClient& client) {
  Rsp_GetUserAllSocialWin all;
  EachVisit(client, [&](const Visit& visit) {
    for (const auto& result : visit.Unpaid())
      if (HasWin(client, *result)) all.wins.push_back(InboxEntry(client, visit, *result));
  });
  client.Send(Lobby(GET_USER_ALL_SOCIAL_WIN), all);
}

void TableGames::PayFromInbox(GatewayClient& client, const Req_CollectSocialWin& request) {
  constexpr std::int32_t kAllMachines = -1;
  Rsp_CollectSocialWin paid;
  std::int64_t won = 0;
  EachVisit(client, [&](Visit& visit) {
    const std::int32_t machine = visit.machine->gameType;
    for (const auto& result : visit.Unpaid()) {
      const std::int64_t triggerTime = result->triggerTime;
      const bool isMeant =
          request.themeID == kAllMachines || (request.themeID == machine && request.triggerTime == triggerTime);
      if (!isMeant || !IsOver(triggerTime)) continue;
      won += Settle(client, visit, triggerTime);
      paid.wins.push_back(InboxEntry(client, visit, *result));
    }
  });
  if (won > 0) host_.players.Pay(client, won, Players::BalanceReason::ShownLater);
  client.Send(Lobby(COLLECT_SOCIAL_WIN), paid);
}

bool TableGames::Received(GatewayClient& client, const GatewayMessage& message) {
  if (message.id == MessageId{vexosdk::CMD_ID_LEAVE_TABLE}) visits_.erase(&client);
  if (message.id == Lobby(GET_USER_ALL_SOCIAL_WIN) && host_.players.Of(client)) return TellWins(client), true;
  if (message.id == Lobby(COLLECT_SOCIAL_WIN) && host_.players.Of(client)) {
    const auto request = msg::Parse<Req_CollectSocialWin>(message.body);
    if (request) PayFromInbox(client, *request);
    return request.has();
  }
  Visit* const visit = message.id.command == vexosdk::CMD_ID_GAME_MESSAGE ? VisitOf(client) : nullptr;
  if (!visit) return false;
  if (isSilent_ && (message.id.inner == CMD_CB_COLLECT_COIN || message.id.inner == CMD_CB_PLAYER_PICK)) return true;
  switch (message.id.inner) {
    case CMD_CB_PLAYER_FINISH:
      if (!visit->Unpaid().empty()) visit->Unpaid().back()->end = 1;
      Save(client, *visit);
      client.Send(AtTable(CMD_NOTIFY_CB_FINISH), Rsp_NotifyCbEnd{.end = 1});
      return true;
    case CMD_CB_COLLECT_COIN:
      if (const auto request = msg::Parse<Req_CbCollectCoin>(message.body)) Pay(client, *visit, request->triggerTime);
      return true;
    case CMD_REFRESH_CB_DATA:
      client.Send(message.id, Rsp_RefreshCBData{.cbGame = GameData(*visit)});
      return true;
    case CMD_CB_PICK_START:  // needs no reply; players can only choose after this message
      if (const auto request = msg::Parse<Req_CBPickStart>(message.body)) rounds_[IdOf(client)] = request->round;
      return true;
    case CMD_CB_PLAYER_PICK:
      if (const auto request = msg::Parse<Req_CBPlayerPick>(message.body))
        if (request->round == rounds_[IdOf(client)]) Pick(client, *visit, *request);
      return true;
    default:
      return false;
  }
}

}  // namespace

void AddTableGames(const FeatureHost& host, TableSeats seats) { host.gateway.Add<TableGames>(host, std::move(seats)); }
