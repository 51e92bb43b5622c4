// The other players at a machine's table. They are invented: they come and go, win, chat, and return likes.

#include "base/numbers.h"
#include "gateway/features/features.h"
#include "gateway/features/neighbours.h"
#include "gateway/features/tablemates/table_seats.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "protocol/command_ids.h"

using namespace vexosdk;

namespace {

constexpr MessageId kProfile{CMD_ID_PRIVATE, PlatEvent::GET_USER_STATS_INFO};
constexpr std::int32_t kSeats = 5, kLike = 101;
constexpr std::int32_t kText = 1, kFace = 2;   // kinds of chat
constexpr const char* kLikes = "likes given";  // key under which the player's likes for the neighbours are saved

class TableGuests : public GatewayPart {
  struct Visit;
  using Act = void (TableGuests::*)(GatewayClient&, Visit&);

 public:
  explicit TableGuests(const FeatureHost& host) : host_(host), rng_(host.seed) {
    const auto on = [this](const char* what, Act act) {
      host_.events.On(what, [this, act](GatewayClient& client, const Wish& wish) {
        const auto visit = visits_.find(&client);
        if (visit == visits_.end() || visit->second.guests.empty()) return;
        visit->second.nextWin = wish.Number();
        (this->*act)(client, visit->second);
      });
    };
    on("neighbour says", &TableGuests::Say);
    on("neighbour wins", &TableGuests::Win);
    on("neighbour likes", &TableGuests::Like);
  }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id == MessageId{CMD_ID_ENTER_TABLE}) Enter(client);
    if (message.id == MessageId{CMD_ID_LEAVE_TABLE}) visits_.erase(&client);
    if (message.id != kProfile) return;
    // Sends a neighbour's profile after the general reply, which always has the player's own profile.
    const auto request = msg::Parse<PlatEvent::Req_GetUserStatsInfo>(message.body);
    const std::int64_t who = request ? WrapSub<std::int64_t>(request->userID, Neighbours::kFirstID) : -1;
    if (who >= 0 && who < Neighbours::kCount)
      client.After(0, [this, &client, who = int(who)] {
        client.Send(kProfile, Neighbours::Profile(who, 5 + who * 3 + Likes(client)[std::size_t(who)]));
      });
  }

  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    const Player* const player = host_.players.Of(client);
    if (message.id == MessageId{CMD_ID_CHAT} && player) {
      const auto said = msg::Parse<Req_Pro_Chat>(message.body);
      if (!said) return false;
      client.Send(
          message.id,
          Ans_Pro_Chat{
              .fromUserID = player->userID, .msg = *said->msg, .fromNickName = player->nickName, .type = *said->type});
      Plan(client, 3, *said->type == kText ? &TableGuests::Say : &TableGuests::ShowFace);
      return true;
    }
    if (message.id == MessageId{CMD_ID_INTERACTIVE_EXPR} && player) {
      const auto gift = msg::Parse<Req_Pro_Gift>(message.body);
      if (!gift || gift->pubToUserID.empty()) return false;
      Ans_Pro_Gift told{.fromUserID = player->userID, .id = *gift->id, .fromNickName = player->nickName};
      told.pubToUserID = gift->pubToUserID;
      client.Send(message.id, told);
      const std::int64_t who = WrapSub<std::int64_t>(gift->pubToUserID.front(), Neighbours::kFirstID);
      if (who >= 0 && who < Neighbours::kCount) SaveLike(client, int(who));
      Plan(client, 4, &TableGuests::Like);
      return true;
    }
    return false;
  }
  void Left(GatewayClient& client) override { visits_.erase(&client); }

  std::vector<int> At(const GatewayClient& client) const {
    std::vector<int> seated;
    if (const auto visit = visits_.find(&client); visit != visits_.end())
      for (const auto& [seat, who] : visit->second.guests) seated.push_back(who);
    return seated;
  }

 private:
  struct Visit {
    std::int32_t number = 0, seconds = 0;
    // the other players at the table, by seat; the values are indexes in Neighbours::kNames
    std::map<std::int32_t, int> guests;
    std::multimap<double, Act> plans;  // what the neighbours do next, by the second of the visit
    std::int64_t nextWin = 0;          // the next win, as a multiple of the bet; 0: random
    std::int32_t lastWinner = 0;       // seat of the neighbour who won last
  };

  void Plan(GatewayClient& client, double seconds, Act act) {
    const auto visit = visits_.find(&client);
    if (visit != visits_.end()) visit->second.plans.emplace(visit->second.seconds + seconds, act);
  }
  // Carries out the plans that are due, every second until the player leaves.
  void RunDuePlans(GatewayClient& client, std::int32_t number) {
    const auto found = visits_.find(&client);
    if (found == visits_.end() || found->second.number != number) return;
    Visit& visit = found->second;
    while (!visit.plans.empty() && visit.plans.begin()->first <= visit.seconds) {
      const Act act = visit.plans.extract(visit.plans.begin()).mapped();
      (this->*act)(client, visit);
    }
    ++visit.seconds;
    client.After(1, [this, &client, number] { RunDuePlans(client, number); });
  }
  double RandomPause(double least, double more) { return least + double(rng_() % 1'000) / 1'000 * more; }

  void Enter(GatewayClient& client) {
    constexpr double kDelay = 0.5;
    visits_[&client] = {.number = ++count_};
    Plan(client, 0, &TableGuests::SitDown);
    client.After(kDelay, [this, &client, number = count_] { RunDuePlans(client, number); });
  }
  void SitDown(GatewayClient& client, Visit& visit) {
    // Seats the neighbours who also play the table-wide games. They are the same at each visit.
    for (std::int32_t seat = 1; seat < kSeats - 1; ++seat) SeatNeighbour(client, visit, seat, seat);
    Plan(client, RandomPause(40, 40), &TableGuests::ChangeGuests);
    Plan(client, RandomPause(30, 60), &TableGuests::Win);
    Plan(client, RandomPause(50, 60), &TableGuests::Chatter);
  }
  void SeatNeighbour(GatewayClient& client, Visit& visit, std::int32_t seat, int who) {
    while (std::ranges::any_of(visit.guests, [&](const auto& guest) { return guest.second == who; }))
      who = (who + 1) % Neighbours::kCount;
    visit.guests[seat] = who;
    Ans_Pro_AddTablePlayer notice;
    notice.player =
        Ans_TablePlayerInfo{.seatID = seat,
                            .userID = Neighbours::kFirstID + who,
                            .nickName = Neighbours::kNames[who],
                            .headUrl = Neighbours::Picture(who),
                            .bean = 5'000'000,
                            .points = 0,
                            .sex = who % 2 + 1,
                            .picUrl2 = "1",
                            .ipInfo = std::string(R"({"ipLocation":")") + Neighbours::kCountries[who] + "\"}"};
    client.Send({CMD_ID_ADD_PLAYER}, notice);
    Slot2::TUserPropUses wears{.iUserID = Neighbours::kFirstID + who, .iSeatID = seat};
    wears.propUses = {std::to_string(Neighbours::kFrames[who])};
    Slot2::Rsp_NotifyTUserPropUses looks;
    looks.userPropUses.push_back(std::move(wears));
    client.Send({CMD_ID_GAME_MESSAGE, Slot2::CMD_NOTIFY_TUSER_PROP_USES}, looks);
  }
  // If all seats are taken, a neighbour leaves; else a new one comes.
  void ChangeGuests(GatewayClient& client, Visit& visit) {
    if (visit.guests.size() == kSeats - 1) {
      const auto leaves = std::next(visit.guests.begin(), std::ptrdiff_t(rng_() % visit.guests.size()));
      client.Send({CMD_ID_PLAYER_LEAVE}, Ans_Pro_DelTablePlayer{.userID = Neighbours::kFirstID + leaves->second});
      visit.guests.erase(leaves);
    } else {
      std::int32_t seat = 1;
      while (visit.guests.contains(seat)) ++seat;
      SeatNeighbour(client, visit, seat, int(rng_() % Neighbours::kCount));
    }
    Plan(client, RandomPause(40, 40), &TableGuests::ChangeGuests);
  }

  const std::pair<const std::int32_t, int>& RandomGuest(const Visit& visit) {
    return *std::next(visit.guests.begin(), std::ptrdiff_t(rng_() % visit.guests.size()));
  }
  void SendChat(GatewayClient& client, const Visit& visit, std::string words, std::int32_t type) {
    const int who = RandomGuest(visit).second;
    client.Send({CMD_ID_CHAT}, Ans_Pro_Chat{.fromUserID = Neighbours::kFirstID + who,
                                            .msg = std::move(words),
                                            .fromNickName = Neighbours::kNames[who],
                                            .type = type});
  }
  void ShowFace(GatewayClient& client, Visit& visit) { SendChat(client, visit, std::to_string(rng_() % 10), kFace); }
  void Say(GatewayClient& client, Visit& visit) {
    constexpr const char* kWords[] = {"WOW!", "GOOD LUCK!", "Awesome!", "Cheers~", "Hello everyone!", "Thanks!"};
    if (rng_() % 3 == 0) return ShowFace(client, visit);
    SendChat(client, visit, kWords[rng_() % std::size(kWords)], kText);
  }
  void Chatter(GatewayClient& client, Visit& visit) {
    Say(client, visit);
    Plan(client, RandomPause(50, 60), &TableGuests::Chatter);
  }
  // A neighbour has a big win, or begins a feature, and the game shows it.
  void Win(GatewayClient& client, Visit& visit) {
    constexpr std::int64_t kBet = 30'000;
    enum : std::int32_t { kBigWin = 1, kFeature };
    // Chooses another winner than the last one, whose seat may still show that win.
    const auto* winner = &RandomGuest(visit);
    while (winner->first == visit.lastWinner && visit.guests.size() > 1) winner = &RandomGuest(visit);
    const auto [seat, who] = *winner;
    visit.lastWinner = seat;
    const std::int64_t any = 10 + std::int64_t(rng_() % 45), wished = std::exchange(visit.nextWin, 0);
    Slot2::Rsp_RoomBroadcast news{.userID = Neighbours::kFirstID + who, .seatID = seat, .type = kFeature, .subType = 0};
    if (wished > 0 || rng_() % 3 != 0) {
      news.type = kBigWin;
      news.process = msg::Serialize(Slot2::Rsp_BigWin{.totalWin = kBet * (wished > 0 ? wished : any), .bet = kBet});
    }
    client.Send({CMD_ID_GAME_MESSAGE, Slot2::CMD_ROOM_BROADCAST}, news);
    Plan(client, RandomPause(30, 60), &TableGuests::Win);
  }
  void Like(GatewayClient& client, Visit& visit) {
    const int who = RandomGuest(visit).second;
    Ans_Pro_Gift told{.fromUserID = Neighbours::kFirstID + who, .id = kLike, .fromNickName = Neighbours::kNames[who]};
    told.pubToUserID = {IdOf(client)};
    client.Send({CMD_ID_INTERACTIVE_EXPR}, told);
  }

  std::array<int, Neighbours::kCount> Likes(GatewayClient& client) const {
    std::array<int, Neighbours::kCount> likes{};
    std::istringstream kept(host_.players.LoadValue(IdOf(client), kLikes));
    for (int& each : likes) kept >> each;
    return likes;
  }
  void SaveLike(GatewayClient& client, int who) {
    auto likes = Likes(client);
    likes[std::size_t(who)] += 1;
    std::string text;
    for (const int each : likes) text += std::to_string(each) + " ";
    host_.players.SaveValue(IdOf(client), kLikes, text);
  }

  std::int64_t IdOf(const GatewayClient& client) const { return host_.players.Of(client)->userID; }

  const FeatureHost host_;
  Rng rng_;
  std::map<const GatewayClient*, Visit> visits_;
  std::int32_t count_ = 0;  // number of visits so far
};

}  // namespace

namespace Tablemates {
void Add(const FeatureHost& host) {
  const TableGuests& guests = host.gateway.Add<TableGuests>(host);
  AddTableGames(host, [&guests](const GatewayClient& client) { return guests.At(client); });
}
}  // namespace Tablemates
