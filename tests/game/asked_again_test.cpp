// What the game asks once more after a lost connection costs once and is paid once, and its answer is heard after all.

#include "../base/files/temp_folder.h"
#include "api/answers.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "gateway/database.h"
#include "gateway/features/features.h"
#include "gateway/kept.h"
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

constexpr const char* kSilence = "no answer";  // some are empty

struct Heard {
  std::map<std::int32_t, std::string> answers;
  std::vector<std::function<void()>> later;
};
struct Road : GatewayRoad {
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

// A player of level 30 to whom that has happened.
struct Visitor {
  explicit Visitor(const char* events, const std::function<void(const StandIn&)>& first = [](const StandIn&) {}) {
    ReplaceFile(folder / "next_events.txt", events);
    gateway.zipFrom = std::size_t(-1);
    const StandIn parts = AddStandIn(gateway, folder / "players.db", 1);
    first(parts);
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
    const Slot2::Req_EnterExtra city{.islandID = 1, .cityID = 1};  // of his journey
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
  std::vector<Request> requests;                                      // the last one is asked again
  std::function<void(const StandIn&)> first = [](const StandIn&) {};  // before his login
};
auto Buys(int item) {
  return [item](const StandIn& parts) { parts.store.Paid(kPlayer, item); };
}
// In each of the challenge's games: one is open.
template <int kGame>
void HoldsAChest(const StandIn& parts) {
  PipeGame pipes;
  pipes.pipeBoxData.push_back(PipeBoxData{.boxType = 1, .boxMul = 1});
  ChallengeGameInfo game{.gameID = kGame, .multi = 1, .gameMsg = msg::Serialize(pipes)};
  game.box = {1};
  Kept<ChallengeGameInfo>(parts.players, "challenge game").Keep(kPlayer, game);
  parts.players.SetNote(kPlayer, "challenge times", "2000000000 0 1");
}
void HoldsAGem(const StandIn& parts) {
  UserWinBoxInfo gems;
  gems.winBoxData.push_back(WinBoxData{.boxLevel = 1, .createTime = 1, .endTime = 1, .minCoin = 60'000});
  Kept<UserWinBoxInfo>(parts.players, "wish gems").Keep(kPlayer, gems);
}
void WinsACard(const StandIn& parts) { parts.players.SetNote(kPlayer, "machine pass card", "1"); }
std::vector<Case> Cases() {
  constexpr int kLottery = 5, kBingo = 9, kPass = 1, kChallenge = 104;
  const Request wheel = Ask(HOLIDAY_MARBLE_GET_MUL, Req_HolidayMarbleGetMul()),
                shot = Ask(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 2}),
                won = Ask(COLLECT_HOLIDAY_MARBLE_SPIN_REWARD, Req_CollectMarbleSpinReward()),
                card = Ask(OUT_NEW_THEME_PUT_CARD, Req_OutNewThemeCard{.themeID = 1068});
  constexpr std::int64_t kAsksForCoins = 179'845'920'000'007;  // the seventh entry of his club's chat
  Req_GivingMailRewardInfo lounge;
  lounge.mailIDs = lounge.giftPid = {2};  // the mail after the welcome
  const Request stamps = Ask(GIVING_MAIL_REWARD_INFO, lounge);
  const char* const marbles = "holiday 1\nmarbles 20 5\nmarble 5 1 3 2";
  return {
      {"pipe level 5\ntokens 8\npipe turn 5", {Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn())}},
      {"pipe level 1\ntokens 8\npipe turn 1",
       {Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn()),
        Ask(PIPE_COLLECT_REWARD, Req_PipeCollectReward{.colType = 1, .colLv = 1})}},
      {"pipe key 1\ntokens 8\nboosts 1\npipe turn 3",
       {Ask(PIPE_GAME_START_TURN, Req_PipeStartTurn()),
        Ask(PIPE_GAME_CHANGE_COLOR, Req_PipeSetColor{.originColor = 3, .setColor = 3})}},
      {"tokens 8", {Ask(GET_CHALLENGE_GAME_INFO, Req_GetChallengeGameInfo())}},
      {"", {Ask(EXCHANGE_PROP_GEMS, Req_ExchangeProp{.gemsNum = 20})}},
      {"", {Ask(OPEN_TREASURE_CHEST, Req_OpenTreasureChest{.type = 1, .boxType = 1})}, HoldsAChest<0>},
      {"", {Ask(OPEN_PIPE_GAME_BOX, Req_OpenPipeBox{.type = 1, .boxType = 1, .boxMul = 1})}, HoldsAChest<1>},
      {"missions stars 2000", {Ask(OPEN_PASS_TREASURE_CHEST, Req_OpenPassTreasureChest())}},
      {"dream box 1 3", {Ask(OPEN_BOOK_NORMAL_BOX, Req_OpenBookNormalBox{.openType = 100'011})}},
      {"dream box 5 3", {Ask(OPEN_BOOK_WILD_BOX, Req_OpenBookWildBox{.bookID = 1})}},
      {"dream ready", {Ask(COLLECT_BOOK_RANDOM_BOX, Req_ColBookRanBoxReward())}},
      {"", {Ask(SET_DREAM_TOWN_GUIDE, Req_SetDreamTownGuide{.guideBit = 2, .needReward = 1})}},
      {"dream town 1 5\ndream ready", {Ask(COLLECT_BOOK_FREE_AWARD, Req_ColBookFreeReward{.bookID = 1})}},
      {"activity 5\ntickets 3", {Say(kLottery, Ticket())}},
      {"activity 4\nspins 2", {Ask(COLLECT_ACTIVE_REWARD, Req_CollectActiveReward{.type = 4, .order = 0})}},
      {"bingo card 8", {Say(kBingo, LevelRushSend{.acType = 1, .bingoIndex = 1})}},
      {"journey\ncities 6",
       {Ask(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = 1, .islandID = 1, .rewardID = 1})}},
      {"journey\ncities 6",
       {Ask(COLLECT_NEW_ISLAND_REWARD, Req_NewIslandAward{.type = 2, .islandID = 1, .rewardID = 0})}},
      {"journey", {Ask(GET_NEW_ISLAND_CITY_INFO, Req_NewIslandQuest{.type = 2, .islandID = 1})}},
      {"journey", {Ask(GET_NEW_ISLAND_PASS, Req_IslandPass())}},
      {"journey\npass tickets 5", {Ask(UNLOCK_GOLD_PASS, Req_UnlockGoldPass{.passType = 4})}},
      {"journey\nskips 1", {Ask(SKIP_NEW_ISLAND_MISSION, Req_SkipIslandMission{.missionID = 11'010})}},
      {"missions stars 300", {Ask(COLLECT_PASS_AWARD, Req_CollectPassAward{.lv = 1, .plus = 0, .type = kPass})}},
      {"age 8\nsigned 126 29", {Ask(SIGN_AWARD, Req_ReceiveSignAward{.type = 1})}},
      {"lounge 36", {stamps}},
      {"vip 3 3725", {Ask(COLLECT_VIP_DAILY, Req_CollectVipDaily())}},
      {"vip 3 3725", {Ask(COLLECT_VIP_UP_REWARD, Req_CollectVipLvUp{.vipLv = 3})}},
      {"missions 3", {Ask(COLLECT_MISSION_AWARD, Req_CollectMissionAward{.type = 1, .order = 0})}},
      {"welcome day 2 1", {Ask(COLLECT_NEWBIE_AWARD, Req_CollectNewbieMF{.colDay = 1, .missionID = 101})}},
      {"month card 30", {Ask(COLLECT_MONTH_CARD_REWARD, Req_ColMonthCard{.mcType = 0})}},
      {"gift special", {Ask(COLLECT_FIRST_PAY_AWARD, Req_CollectFirstPay{.gear = 0, .day = 0})}, Buys(1001)},
      {"", {Ask(OPEN_WIN_BOX_REWARD, Req_OpenWinBox{.createTime = 1, .boxLevel = 1})}, HoldsAGem},
      {"levels 8", {Ask(COLLECT_ACCEL_UP_AWARD, Req_CollectAccelUpAward{.index = 1})}, Buys(901)},
      {"machine stars 90",
       {Ask(GET_NEW_THEME_MISSION, Req_GetNewThemeMission{.newThemeID = 1068, .taskMill = 1'800'000'000'000}),
        Ask(COLLECT_NT_PASS_REWARD,
            Req_ColNewThemePassReward{.themeID = 1068, .themeOrder = 1, .lv = -1, .plus = -1})}},
      {"", {Ask(UNLOCK_NEW_THEME_PASS, Req_UnlockNewThemePass{.themeID = 1068})}, Buys(2401)},
      {"machine cards 8", {card}, WinsACard},
      {"machine cards 8", {card, Ask(COLLECT_NEW_THEME_CARD_REWARD, Req_ColNMCardReward{.themeID = 1068})}, WinsACard},
      {"", {Ask(COLLECT_NOVICE_REWARD, Req_CollectNoviceReward{.noviceID = 12})}},
      {"", {Ask(GET_USER_DOLLAR_PUR, Req_GetDollarPur())}},
      {"", {Ask(GET_TODAY_ADVERTISEMENT, Req_GetAdvertisement())}},
      {"gift reveal", {Ask(GET_LIMITED_TIME_PACK, Req_GetLimitedTimePack{.isLogin = 0, .choose = 1})}},
      {"", {Ask(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = -1})}},
      {"magic stamp 1",
       {Ask(EXCHANGE_MAGIC_STAMP,
            Req_ExchangeMagicStamp{.magicEx = StampInfo{.season = 3, .stampID = 8, .num = 1}, .highLow = 0})}},
      {"stamp album",
       {Ask(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = -1}),
        Ask(RESET_CUR_SEASON_STAMP, Req_ResetCurSeasonStamp{.clickType = 1})}},
      {"shiny spins 5", {Ask(SPIN_SHINY, Req_SpinShiny{.spinAll = 1})}},
      {"shiny spins 5",
       {Ask(SPIN_SHINY, Req_SpinShiny{.spinAll = 0}), Ask(COLLECT_SHINY_SPIN, Req_CollectShinySpin())}},
      {"club 1\nclub points 590\nclub season",
       {Ask(GET_CLUB_INFO, Req_GetClubInfo()), Ask(COLLECT_CLUB_PASS_AWARD, Req_CollectClubPassAward())}},
      {"club 1", {Ask(OPER_CLUB_CHAT, Req_OperClubChat{.oper = 1, .msgID = kAsksForCoins})}},
      {"treasure day 6\nkey 0 6", {Ask(OPEN_COR_TREASURE_CHEST, Req_OpenCorTreasureChest{.keyType = 0, .index = 6})}},
      {"", {Ask(COLLECT_RANK_REWARD, Req_CollectRankReward{.rankType = kChallenge})}},
      {"journey\ntravel page 0 4\ncases 4 1",
       {Ask(ISLAND_WILD_STAMP_EXCHANGE,
            Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = 109, .num = 1}})}},
      {"journey\ntravel page 0 1\ncases 4 1",
       {Ask(ISLAND_WILD_STAMP_EXCHANGE, Req_UseIslandWildStamp{.stampInfo = IslandStampInfo{.stampID = 110, .num = 1}}),
        Ask(PASS_ISLAND_STAMP_ROUND, Req_PassIslandStampRound())}},
      {"keys 4", {Ask(STORE_OPEN_CHEST, Req_OpenStoreChest())}},
      {"", {Ask(COLLECT_STORE_FREE_COIN, Req_CollectStoreFreeCoin())}},
      {"store points 300", {Ask(EXCHANGE_STORE, Req_exchangePoint{.id = 1, .num = 2})}},
      {"journey\ncases 0 3",
       {Ask(OPEN_ISLAND_STAMP_BAG, Req_OpenIslandStampBag{.stampBagID = 30008, .stampBagNum = 1})}},
      {"holiday 1\nmarbles 50 700", {Ask(EXCHANGE_HOLIDAY_STORE_REWARD, Req_exchangeHolidayStore{.id = 1, .num = 1})}},
      {"", {Ask(RECEIVE_ACCOUNT_BIND_AWARD, Req_AccountBindAward{.bind = 1})}},
      {"", {Ask(LIFT_TIME_AWARD, Req_LiftTimeAward{.type = 4})}},
      {"invited 20000", {Ask(LIMIT_LINK_AWARD, Req_LimitLinkAward{.linkId = "friend"})}},
      {"", {Ask(COLLECT_SOCIAL_WIN, Req_CollectSocialWin{.themeID = -1})}},
      {"holiday 1\nmarbles 50\nmarble 10 1 3 0",
       {wheel, Ask(HOLIDAY_MARBLE_SPIN, Req_HolidayMarbleSpin{.silverNum = 10}), won,
        Ask(COLLECT_HOLIDAY_GOLD_MARBLE_REWARD, Req_CollectGoldMarbleReward{.lv = 1})}},
      {marbles, {Ask(HOLIDAY_GET_FIRST_SEND, Req_HolidaySendMarble())}},
      {marbles, {wheel}},
      {marbles, {wheel, shot}},
      {marbles, {wheel, shot, won}}};
}

// Names of what isn't as it was.
std::vector<std::string> Changed(const Belongings& before, const Belongings& now) {
  std::vector<std::string> changed;
  for (const auto& [name, value] : now)
    if (const auto known = before.find(name); known == before.end() || known->second != value) changed.push_back(name);
  return changed;
}

TEST(AskedAgain, ALostAnswerCostsNothingAndIsHeardAfterAll) {
  for (const auto& [events, requests, first] : Cases()) {
    const Request& last = requests.back();
    SCOPED_TRACE(events + std::string(" ") + std::to_string(last.command));
    Visitor player(events, first);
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

TEST(AskedAgain, AnotherQuestionHasItsOwnAnswer) {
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

// What he presses himself after he has come back is no lost request.
TEST(AskedAgain, WhoGoesOnPaysAgain) {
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

// His place is paid with the first word of it. He shall see it, too.
TEST(AskedAgain, HowASeasonHasEndedIsToldUntilHeHearsIt) {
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

// The book has paid already.
TEST(AskedAgain, WhatItsStampsHaveFilledIsToldWithThem) {
  const Request pack = Ask(EXCHANGE_STAR_HOUSE, Req_ExchangeStarHouse{.type = -1});
  Visitor player("stamp book 0");
  player.LogIn();
  player.Asks(pack);
  const std::string told = player.heard.answers[NOTIFY_ALBUM_COLLECT];
  EXPECT_FALSE(told.empty());
  for (const Request& back : {pack, Ask(VERSION_UPDATE_NOTICE, Req_SendClientVer())}) {  // those of a spin come unasked
    player.client->Left();
    player.LogIn();
    player.Asks(back);
    EXPECT_EQ(player.heard.answers[NOTIFY_ALBUM_COLLECT], told);
  }
}

// Whatever the game marks so has a case above.
TEST_F(WholeGame, AsksOnlyForWhatTheGatewayKnowsToBeAskedAgain) {
  game.Until("BtnLogin");
  std::set<int> known;
  for (const Case& each : Cases()) known.insert(each.requests.back().command);
  for (int command = NOTIFY_USER_DATA_READY; command < NOTIFY_USER_DATA_READY + 1000; ++command)
    if (const PlatHandler* const answer = FindAnswer(command); answer && answer->isAskedAgain)
      EXPECT_TRUE(known.contains(command)) << command;
}

}  // namespace
