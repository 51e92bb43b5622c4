// A request that the game repeats after a lost connection costs and pays only once, and its reply arrives in the end.

#include "../base/files/temp_folder.h"
#include "api/answers.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/features/features.h"
#include "gateway/player_record.h"
#include "gateway/stand_in.h"
#include "gateway/store.h"
#include "protocol/Club.msg.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/client.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/SDK_Game.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/net_msg.h"

using namespace PlatEvent;

namespace {

constexpr std::int64_t kPlayer = 7;

constexpr const char* kSilence = "no answer";  // means that the server has sent no reply; an empty text is a reply

struct Heard {
  std::map<std::int32_t, std::string> answers;
  std::vector<std::function<void()>> later;
};
struct Road : GatewayTransport {
  explicit Road(Heard& heard) : heard(heard) {}
  void Write(std::string_view bytes) override {
    NetMsg frame;
    while (!bytes.empty() && frame.BytesToObject(false, bytes) == NetMsg::Cut::Whole)
      if (frame.msgHead.mCmd == vexosdk::CMD_ID_PRIVATE)
        if (const auto envelope = msg::Parse<vexosdk::GamePrivateMsg>(frame.msgBody))
          heard.answers[*envelope->gameCmdID] = *envelope->paramBytes;
  }
  void Close() override {}
  void After(double, std::function<void()> call) override { heard.later.push_back(std::move(call)); }
  Heard& heard;
};

struct Request {
  std::int32_t command;
  std::string body;
};
Request Ask(std::int32_t command, const msg::Message& request) { return {command, msg::Serialize(request)}; }
Request Say(int activity, const msg::Message& data) {
  return Ask(ACTIVE_OF_C_SEND, Req_ActiveSend{.type = activity, .data = msg::Serialize(data)});
}
LuckyLotterySend Ticket() {
  LuckyLotterySend ticket;
  ticket.number = {3, 7, 11};
  return ticket;
}

using Belongings = std::map<std::string, Database::Value>;

// A player of level 30. `events`: what has happened to the player before the test, in the words of next_events.txt.
struct Visitor {
  explicit Visitor(const char* events) {
    ReplaceFile(folder / "next_events.txt", events);
    gateway.zipFrom = std::size_t(-1);
    const StandIn parts = AddStandIn(gateway, folder / "players.db", 1);
    Player& player = parts.players.Known(kPlayer);
    gateway.nowMillis = [this] { return now; };
    player.SkipGuides();
    player.level = 30;
  }
  void LogIn() {
    client = gateway.Welcome(std::make_unique<Road>(heard));
    gateway.Answer(*client, {{vexosdk::CMD_ID_LOGIN}, msg::Serialize(vexosdk::Req_Login{.userID = kPlayer})});
    for (const auto& call : std::exchange(heard.later, {})) call();
    Asks({GET_PLAT_INFO, ""});
    // enters the city in which the player's journey goes on
    const Slot2::Req_EnterExtra city{.islandID = 1, .cityID = 1};
    gateway.Answer(*client, {{vexosdk::CMD_ID_GAME_MESSAGE, Slot2::CMD_ENTER_EXTRA}, msg::Serialize(city)});
  }
  std::string Asks(const Request& request) {
    heard.answers.clear();
    gateway.Answer(*client, {Lobby(request.command), request.body});
    const auto answer = heard.answers.find(request.command);
    return answer == heard.answers.end() ? kSilence : answer->second;
  }
  Belongings Has() {
    Belongings all;
    Database base(folder / "players.db");
    all["coins"] = base.Run("SELECT coins FROM players WHERE userID = ?", {kPlayer}).front().front();
    for (const auto& row : base.Run("SELECT name, bytes FROM notes WHERE userID = ?", {kPlayer}))
      all[std::get<std::string>(row[0])] = row[1];
    return all;
  }

  TempFolder folder;
  Gateway gateway;
  Heard heard;
  std::shared_ptr<GatewayClient> client;
  std::int64_t now = 1'798'459'200'000;
};

struct Case {
  const char* events;
  std::vector<Request> requests;  // sent in this order; then the last one is sent again
};
std::vector<Case> Cases() {
  constexpr int kLottery = 5, kBingo = 9, kPass = 1;
  const Request wheel = Ask(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul()),
                shot = Ask(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 2}),
                won = Ask(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Req_CollectMarbleSpinReward());
  const char* const marbles = "holiday 1\nmarbles 20 5\nmarble 5 1 3 2";
  return {{"pipe level 5\ntokens 8\npipe turn 5", {Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn())}},
          {"tokens 8", {Ask(GET_CHALLENGE_GAME_INFO, Req_GetChallengeGameInfo())}},
          {"dream box 1 3", {Ask(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = 100'011})}},
          {"dream box 5 3", {Ask(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = 1})}},
          {"dream ready", {Ask(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward())}},
          {"dream town 1 5\ndream ready", {Ask(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = 1})}},
          {"activity 5\ntickets 3", {Say(kLottery, Ticket())}},
          {"bingo card 8", {Say(kBingo, LevelRushSend{.acType = 1, .bingoIndex = 1})}},
          {"journey\ncities 6",
           {Ask(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = 1, .islandID = 1, .rewardID = 1})}},
          {"journey\ncities 6",
           {Ask(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = 2, .islandID = 1, .rewardID = 0})}},
          {"journey", {Ask(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = 2, .islandID = 1})}},
          {"missions stars 300", {Ask(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = 1, .plus = 0, .type = kPass})}},
          {marbles, {wheel}},
          {marbles, {wheel, shot}},
          {marbles, {wheel, shot, won}}};
}

// Returns the names of everything that has changed.
std::vector<std::string> Changed(const Belongings& before, const Belongings& now) {
  std::vector<std::string> changed;
  for (const auto& [name, value] : now)
    if (const auto known = before.find(name); known == before.end() || known->second != value) changed.push_back(name);
  return changed;
}

TEST(AskedAgain, ALostReplyCostsNothingAndArrivesInTheEnd) {
  for (const auto& [events, requests] : Cases()) {
    const Request& last = requests.back();
    SCOPED_TRACE(events + std::string(" ") + std::to_string(last.command));
    Visitor player(events);
    player.LogIn();
    std::string answer;
    for (const Request& request : requests) answer = player.Asks(request);
    EXPECT_NE(answer, kSilence);
    for (const bool isClosed : {false, true}) {
      if (isClosed) player.client->Left();
      player.LogIn();
      const Belongings had = player.Has();
      EXPECT_EQ(player.Asks(last), answer);
      EXPECT_THAT(Changed(had, player.Has()), testing::IsEmpty());
    }
  }
}

TEST(AskedAgain, ADifferentRequestHasItsOwnReply) {
  const auto collects = [](int kind, int reward) {
    return Ask(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = kind, .islandID = 1, .rewardID = reward});
  };
  Visitor player("journey\ncities 6");
  player.LogIn();
  const std::string first = player.Asks(collects(1, 1));
  player.client->Left();
  player.LogIn();
  const Belongings had = player.Has();
  EXPECT_NE(player.Asks(collects(2, 0)), first);
  EXPECT_FALSE(Changed(had, player.Has()).empty());
}

// A press after the reconnect is a new request, not a repeated one.
TEST(AskedAgain, APressAfterTheReconnectCostsAgain) {
  const Request spin = Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn());
  Visitor player("pipe level 5\ntokens 30\npipe turn 5");
  player.LogIn();
  std::set<Belongings> seen;
  for (const bool speaks : {true, false}) {
    player.Asks(spin);
    seen.insert(player.Has());
    player.now += 2'000;
    if (speaks) player.gateway.Answer(*player.client, {{vexosdk::CMD_ID_ALIVE}, ""});
    player.client->Left();
    player.LogIn();
    if (!speaks) player.Asks(Ask(VERSION_UPDATE_NOTICE, Req_SendClientVer()));
  }
  player.Asks(spin);
  seen.insert(player.Has());
  EXPECT_EQ(seen.size(), 3);
}

// The server repeats the notice of a season's result until the player has seen the result. The prize is paid only once.
TEST(AskedAgain, ASeasonsResultIsSentUntilItArrives) {
  constexpr int kLeague = 101, kAll = 1;
  const struct {
    const char* events;
    Request request;
    std::int32_t notice;
  } cases[] = {
      {"season over 2", Ask(GET_RANK_LIST, Req_GetRankList{.rankType = kLeague}), RANK_END},
      {"journey\njourney ends 2", Ask(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = kAll}), RANK_COMMON_END}};
  for (const auto& [events, request, notice] : cases) {
    SCOPED_TRACE(events);
    Visitor player(events);
    player.LogIn();
    player.Asks(request);
    const std::string told = player.heard.answers[notice];
    EXPECT_FALSE(told.empty());
    for (const bool isLost : {true, true, false}) {
      if (!isLost) player.now += 2'000, player.Asks(request);
      player.client->Left();
      player.LogIn();
      const auto coins = player.Has()["coins"];
      player.Asks(Ask(VERSION_UPDATE_NOTICE, Req_SendClientVer()));
      EXPECT_EQ(player.heard.answers[notice], isLost ? told : "");
      EXPECT_EQ(player.Has()["coins"], coins);
    }
  }
}

TEST(AskedAgain, ACompletedBookIsAnnouncedUntilTheNoticeArrives) {
  const Request pack = Ask(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = -1});
  Visitor player("stamp book 0");
  player.LogIn();
  player.Asks(pack);
  const std::string told = player.heard.answers[NOTIFY_ALBUM_COLLECT];
  EXPECT_FALSE(told.empty());
  player.client->Left();
  player.LogIn();
  player.Asks(Ask(VERSION_UPDATE_NOTICE, Req_SendClientVer()));
  EXPECT_EQ(player.heard.answers[NOTIFY_ALBUM_COLLECT], told);
}

// Each request that the game repeats must be in the list of Cases().
TEST_F(GameFixture, RepeatsOnlyRequestsThatTheGatewayRecognises) {
  game.Until("BtnLogin");
  std::set<int> known;
  for (const Case& each : Cases()) known.insert(each.requests.back().command);
  for (int command = NOTIFY_USER_DATA_READY; command < NOTIFY_USER_DATA_READY + 1000; ++command)
    if (const PlatHandler* const answer = FindPlatHandler(command); answer && answer->isResent)
      EXPECT_TRUE(known.contains(command)) << command;
}

}  // namespace
