// Games that whole tables play together (table_game.h). The neighbours are invented: they leave the last step to the
// player, unless somebody wishes otherwise.

#include "gateway/table_game.h"

#include "gateway/features/features.h"
#include "gateway/features/neighbours.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/command_ids.h"

using namespace Slot2;

namespace {

constexpr MessageId AtTable(std::int32_t command) { return {vexosdk::CMD_ID_GAME_MESSAGE, command}; }

TCbUser Neighbour(std::size_t number, std::int64_t credit) {
  const int who = int(number % Neighbours::kCount);
  return {.userID = Neighbours::kFirstID + who,
          .nickName = Neighbours::kNames[who],
          .level = Neighbours::Level(who),
          .credit = credit,
          .picUrl = Neighbours::Picture(who),
          .picUrl2 = "1"};
}

class TableGames : public GatewayPart {
 public:
  explicit TableGames(const FeatureHost& host) : host_(host), chance_(host.seed) {
    host.tables.OnAnswer([this](GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew) {
      Hear(client, machine, answer, isNew);
    });
    // "table game": the player's next step fills the meter. "table game other": a neighbour fills it now.
    host.events.On("table game", [this](GatewayClient& client, const Wish&) { FillUp(client); });
    host.events.On("table game other", [this](GatewayClient& client, const Wish&) {
      FillUp(client);
      if (Visit* const visit = VisitOf(client)) NeighbourAdds(client, *visit), Begin(client, *visit, false);
    });
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override { visits_.erase(&client); }

 private:
  // A player at a machine with such a game. Its message for him is all that is kept.
  struct Visit {
    const SlotMachine* machine = nullptr;
    const TableGame* game = nullptr;
    std::int32_t number = 0;
    TCbType1Game credits;
    TSocialGameType1 places;
    bool HasPlaces() const { return game->meter == TableGame::Meter::Places; }
    std::int32_t Progress() const {
      return HasPlaces() ? std::int32_t(places.socialUsers.size()) : *credits.curCredits;
    }
  };
  Visit* VisitOf(const GatewayClient& client) {
    const auto visit = visits_.find(&client);
    return visit == visits_.end() ? nullptr : &visit->second;
  }
  static std::string NoteOf(const Visit& visit) { return "table game " + std::to_string(visit.machine->gameType); }
  static TCbGame Told(const Visit& visit) {
    return {.msgBytes = visit.HasPlaces() ? msg::Serialize(visit.places) : msg::Serialize(visit.credits)};
  }
  void Keep(const GatewayClient& client, const Visit& visit) {
    host_.players.SetNote(host_.players.Of(client)->userID, NoteOf(visit), *Told(visit).msgBytes);
  }

  void Hear(GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew);
  void SitDown(GatewayClient& client, const SlotMachine& machine);
  void Add(GatewayClient& client, Visit& visit, TCbUser who, TableGame::Added added);
  void NeighbourAdds(GatewayClient& client, Visit& visit);
  void WaitForNeighbours(GatewayClient& client, std::int32_t number);
  void FillUp(GatewayClient& client);
  void Begin(GatewayClient& client, Visit& visit, bool isOwn);
  void BeginSoon(GatewayClient& client, std::int32_t number);
  void Pay(GatewayClient& client, Visit& visit, std::int64_t triggerTime);
  void Pick(GatewayClient& client, Visit& visit, const Req_CBPlayerPick& pick);
  static TCbResult* Running(Visit& visit);

  TCbUser Himself(const GatewayClient& client, std::int64_t credit) const {
    const Player& player = *host_.players.Of(client);
    return {.userID = player.userID,
            .nickName = player.nickName,
            .level = std::int32_t(player.level),
            .credit = credit,
            .picUrl = player.picUrl,
            .picUrl2 = player.picUrl2,
            .frame = std::int32_t(player.frame)};
  }

  const FeatureHost host_;
  Chance chance_;
  std::map<const GatewayClient*, Visit> visits_;
  std::int32_t visitors_ = 0;
};

// ---- The meter ----

void TableGames::SitDown(GatewayClient& client, const SlotMachine& machine) {
  visits_.erase(&client);
  const TableGame* const game = machine.CommonGame();
  if (!game) return;
  Visit& visit = visits_[&client];
  visit.machine = &machine, visit.game = game, visit.number = ++visitors_;
  const std::string kept = host_.players.Note(host_.players.Of(client)->userID, NoteOf(visit));
  if (const auto credits = msg::Parse<TCbType1Game>(kept); credits && !visit.HasPlaces())
    visit.credits = std::move(*credits);
  if (const auto places = msg::Parse<TSocialGameType1>(kept); places && visit.HasPlaces())
    visit.places = std::move(*places);
  visit.credits.needCredits = visit.places.needProgress = game->needed;
  WaitForNeighbours(client, visit.number);
  if (!visit.HasPlaces()) BeginSoon(client, visit.number);  // he was gone when the meter was full
}

void TableGames::Hear(GatewayClient& client, const SlotMachine& machine, Rsp_Spin& answer, bool isNew) {
  if (!isNew) SitDown(client, machine);
  Visit* const visit = VisitOf(client);
  if (!visit) return;
  const TableGame::Added added = isNew && !Running(*visit) ? visit->game->Adds(answer) : TableGame::Added{};
  if (added.progress > 0) {
    visit->credits.credits += added.credit;
    Add(client, *visit, Himself(client, visit->HasPlaces() ? added.credit : *visit->credits.credits), added);
    // A meter of places has to know before the reels stop; one of credits is told after the answer.
    if (visit->HasPlaces())
      Begin(client, *visit, true);
    else
      BeginSoon(client, visit->number);
    Keep(client, *visit);
  }
  answer.cbGame = Told(*visit);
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
  const std::int64_t credit = visit.game->CreditFor(visit.machine->defaultBet * std::int64_t(1 + chance_() % 5));
  Add(client, visit, Neighbour(chance_(), credit), {.progress = 1, .credit = credit});
  Keep(client, visit);
}

void TableGames::WaitForNeighbours(GatewayClient& client, std::int32_t number) {
  constexpr double kLeast = 15, kMore = 30;
  client.After(kLeast + double(chance_() % std::uint64_t(kMore)), [this, &client, number] {
    Visit* const visit = VisitOf(client);
    if (!visit || visit->number != number) return;
    if (!Running(*visit) && visit->Progress() + 1 < visit->game->needed) NeighbourAdds(client, *visit);
    WaitForNeighbours(client, number);
  });
}

void TableGames::FillUp(GatewayClient& client) {
  Visit* const visit = VisitOf(client);
  while (visit && !Running(*visit) && visit->Progress() + 1 < visit->game->needed) NeighbourAdds(client, *visit);
}

// ---- The game ----

TCbResult* TableGames::Running(Visit& visit) {
  if (visit.HasPlaces()) return visit.places.cbResult.empty() ? nullptr : visit.places.cbResult.back().get();
  return visit.credits.cbResult.get();
}

void TableGames::Begin(GatewayClient& client, Visit& visit, bool isOwn) {
  if (Running(visit) || visit.Progress() < visit.game->needed) return;
  TCbResult result{.end = 0, .triggerTime = host_.gateway.nowMillis()};
  if (visit.HasPlaces()) {
    result.users = std::exchange(visit.places.socialUsers, {});
  } else {
    result.users.push_back(Himself(client, visit.credits.credits));
    for (std::size_t i = 1; i < visit.game->players; ++i)
      result.users.push_back(Neighbour(i, visit.machine->defaultBet * std::int64_t(1 + chance_() % 20)));
  }
  visit.game->Play(result, chance_);
  const std::int64_t master = isOwn ? host_.players.Of(client)->userID : *result.users.back()->userID;
  const msg::Sub<TCbResult> shared = std::move(result);
  client.Send(AtTable(CMD_NOTIFY_CB_TRIGGER),
              Rsp_NotifyCbTrigger{.master = master, .totalCredit = visit.game->needed, .cbResult = shared});
  if (visit.HasPlaces())
    visit.places.cbResult.push_back(shared);
  else
    visit.credits.cbResult = shared;
  Keep(client, visit);
}

void TableGames::BeginSoon(GatewayClient& client, std::int32_t number) {
  client.After(0, [this, &client, number] {
    if (Visit* const still = VisitOf(client); still && still->number == number) Begin(client, *still, true);
  });
}

void TableGames::Pay(GatewayClient& client, Visit& visit, std::int64_t triggerTime) {
  const TCbResult* const result = Running(visit);
  std::int64_t won = 0;
  if (result && result->triggerTime == triggerTime) {
    const std::int64_t userID = host_.players.Of(client)->userID;
    const auto own = std::ranges::find(result->usersWin, userID, [](const auto& user) { return *user->userID; });
    if (own != result->usersWin.end()) won = (*own)->win;
    visit.places.cbResult.clear(), visit.credits.cbResult = nullptr;
    visit.credits.curCredits = 0, visit.credits.credits = 0;
    Keep(client, visit);
    if (won > 0) host_.players.Win(client, won, Players::Why::ShownLater);
  }
  client.Send(AtTable(CMD_CB_COLLECT_COIN),
              Rsp_CbCollectCoin{
                  .totalWin = won, .curCredits = visit.Progress(), .triggerTime = std::int32_t(triggerTime / 1000)});
}

void TableGames::Pick(GatewayClient& client, Visit& visit, const Req_CBPlayerPick& pick) {
  TCbResult* const result = Running(visit);
  if (!result) return;
  double after = 0;
  for (const auto& told : visit.game->Picked(*result, pick, host_.players.Of(client)->userID, chance_))
    client.After(after++, [&client, told] { client.Send(AtTable(CMD_CB_PLAYER_PICK), *told); });
  Keep(client, visit);
}

bool TableGames::Received(GatewayClient& client, const GatewayMessage& message) {
  if (message.id == MessageId{vexosdk::CMD_ID_LEAVE_TABLE}) visits_.erase(&client);
  Visit* const visit = message.id.command == vexosdk::CMD_ID_GAME_MESSAGE ? VisitOf(client) : nullptr;
  if (!visit) return false;
  switch (message.id.inner) {
    case CMD_CB_PLAYER_FINISH:
      if (TCbResult* const result = Running(*visit)) result->end = 1;
      Keep(client, *visit);
      client.Send(AtTable(CMD_NOTIFY_CB_FINISH), Rsp_NotifyCbEnd{.end = 1});
      return true;
    case CMD_CB_COLLECT_COIN:
      if (const auto request = msg::Parse<Req_CbCollectCoin>(message.body)) Pay(client, *visit, request->triggerTime);
      return true;
    case CMD_REFRESH_CB_DATA:
      client.Send(message.id, Rsp_RefreshCBData{.cbGame = Told(*visit)});
      return true;
    case CMD_CB_PICK_START:  // wants no answer
      return true;
    case CMD_CB_PLAYER_PICK:
      if (const auto request = msg::Parse<Req_CBPlayerPick>(message.body)) Pick(client, *visit, *request);
      return true;
    default:
      return false;
  }
}

}  // namespace

namespace Table_games {
void Add(const FeatureHost& host) { host.gateway.Add<TableGames>(host); }
}  // namespace Table_games
