#include "tools/regular_player.h"

#include <random>

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mission_counts.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "gateway/goods.h"
#include "gateway/stand_in.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Mail.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/SDK_Game.msg.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"
#include "protocol/payloads.h"
#include "rules/mail_status.h"
#include "sdk/net/net_msg.h"

using namespace PlatEvent;

namespace {

constexpr std::int64_t kUser = 7;
constexpr MessageId AtTable(std::int32_t command) { return {vexosdk::CMD_ID_GAME_MESSAGE, command}; }

}  // namespace

// The player's connection to the gateway. Stores the last reply of each kind, and the calls that the gateway wants to
// make later.
class RegularPlayer::Connection : public GatewayTransport {
 public:
  explicit Connection(std::set<std::int32_t>& given) : given_(given) {}
  void Write(std::string_view bytes) override {
    NetMsg frame;
    while (!bytes.empty() && frame.BytesToObject(false, bytes) == NetMsg::Cut::Whole) {
      MessageId id{frame.msgHead.mCmd};
      std::string body = std::move(frame.msgBody);
      const auto open = [&]<class Envelope>(std::type_identity<Envelope>) {
        const auto envelope = msg::Parse<Envelope>(body);
        if (!envelope) return;
        id.inner = envelope->gameCmdID;
        body = std::string(*envelope->paramBytes);
      };
      if (id.command == vexosdk::CMD_ID_PRIVATE) open(std::type_identity<vexosdk::GamePrivateMsg>());
      if (id.command == vexosdk::CMD_ID_GAME_MESSAGE) open(std::type_identity<vexosdk::Pro_GameMsg>());
      if (id.command == vexosdk::CMD_ID_USER_CHG)
        if (const auto change = msg::Parse<vexosdk::Ans_UserInfoChg>(body))
          changes[*change->subreason] += *change->chgcoin;
      if (id == Lobby(GET_ALL_PROP_INFO)) NoteProps(body);
      answers[id] = std::move(body);
    }
  }
  void Close() override {}
  void After(double, std::function<void()> call) override { later.push_back(std::move(call)); }

  std::map<MessageId, std::string> answers;
  std::map<int, std::int64_t> changes;  // changes of the player's balance, by their reason
  std::vector<std::function<void()>> later;

 private:
  void NoteProps(const std::string& body) {
    if (const auto news = msg::Parse<Rsp_PropInfo>(body))
      for (const auto& entry : news->prop)
        if (const auto prop = ReadProp(*entry).as<ExpireProp>(); prop && prop->totalNum > 0)
          given_.insert(*prop->propID);
  }
  std::set<std::int32_t>& given_;
};

RegularPlayer::RegularPlayer(const std::string& files, const std::optional<RegularStart>& start, std::uint64_t seed)
    : seed_(seed) {
  gateway_.zipFrom = std::size_t(-1);
  gateway_.nowMillis = [this] { return now_; };
  players_ = &AddStandIn(gateway_, files + "/players.db", seed).players;
  player_ = &players_->Known(kUser);
  if (!start) return;
  player_->createTime = now_ / kSecondMillis - 60 * kDaySeconds;
  player_->SkipGuides();
  player_->level = start->level, player_->coins = start->coins, player_->usualBet = start->bet;
  players_->Keep(*player_);
}
RegularPlayer::~RegularPlayer() {
  if (client_) client_->Left();
}

template <class T>
msg::Sub<T> RegularPlayer::Answer(MessageId id) const {
  const auto found = connection_->answers.find(id);
  return found == connection_->answers.end() ? nullptr : msg::Parse<T>(found->second);
}

void RegularPlayer::Ask(MessageId id, const msg::Message& request) {
  connection_->answers.erase(id);
  gateway_.Answer(*client_, {id, msg::Serialize(request)});
}
void RegularPlayer::Collect(const char* from, MessageId id, const msg::Message& request) {
  const std::int64_t before = player_->coins;
  Ask(id, request);
  earned_[from] += player_->coins - before;
}
void RegularPlayer::Wait(std::int64_t seconds) {
  now_ += seconds * kSecondMillis;
  const std::int64_t before = player_->coins;
  for (const auto& call : std::exchange(connection_->later, {})) call();
  earned_["by itself"] += player_->coins - before;
}

// --- A day ---

void RegularPlayer::PlayDay() {
  constexpr std::int64_t kMorning = 8 * kHourMillis, kVisitInterval = 5 * kHourMillis;
  constexpr int kVisits = 3, kSpins = 42;
  const std::int64_t day = kStartTime + (now_ - kStartTime + kDayMillis - 1) / kDayMillis * kDayMillis;
  for (int visit = 0; visit < kVisits; ++visit) {
    now_ = day + kMorning + visit * kVisitInterval;
    Visit(kSpins);
  }
  now_ = day + kDayMillis;
}

void RegularPlayer::Visit(int spins) {
  constexpr std::int64_t kSecondsEach = 4;
  LogIn();
  CollectAll();
  SitDown(Machine());
  Play(spins, kSecondsEach);
  CollectAll();
  ++visits_;
}
void RegularPlayer::LogIn() {
  if (client_) client_->Left();
  auto made = std::make_unique<Connection>(given_);
  connection_ = made.get();
  client_ = gateway_.Welcome(std::move(made));
  Ask({vexosdk::CMD_ID_LOGIN}, vexosdk::Req_Login{.userID = kUser});
  Wait(1);
  Ask(Lobby(GET_PLAT_INFO), Req_GetPlatInfo());
  Wait(5);
}
void RegularPlayer::Play(int spins, std::int64_t secondsEach) {
  for (int spin = 0; spin < spins; ++spin) {
    ChooseBet();
    Spin();
    Wait(secondsEach);
  }
}

// --- An evening ---

void RegularPlayer::TryMachine(int spins) {
  // `kSecondsEach` is the time for a spin. It includes the time in which a new player looks around.
  constexpr std::int64_t kEvening = 19 * kHourMillis, kSecondsEach = 7;
  if (!client_) now_ += kEvening, LogIn();
  SitDown(NextInLobby());
  Play(spins, kSecondsEach);
  Ask({vexosdk::CMD_ID_LEAVE_TABLE}, vexosdk::Req_LeaveTable());
  Ask(Lobby(GET_PLAT_INFO), Req_GetPlatInfo());
  CollectWelcome();
  CollectAll();
  ++visits_;
}

// Returns the machine that the player tries next. All players begin with the same machine. The others come in random
// order.
std::int32_t RegularPlayer::NextInLobby() {
  constexpr std::int32_t kFirstMachine = 1001, kHuntMachine = 1070;
  const auto told = Answer<Rsp_GetPlatInfo>(Lobby(GET_PLAT_INFO));
  std::vector<std::int32_t> others;
  for (const auto& machine : told->cfg->hallPlayCfg) {
    if (machine->playID == kFirstMachine && visits_ == 0) return machine->sceneInfo.front()->sceneID;
    if (machine->playID != kFirstMachine && machine->playID != kHuntMachine)
      others.push_back(machine->sceneInfo.front()->sceneID);
  }
  std::ranges::shuffle(others, std::mt19937_64(seed_));
  return others[std::size_t(visits_) % others.size()];
}

// --- Collecting rewards ---

void RegularPlayer::CollectAll() {
  constexpr std::int32_t kCalendar = 1;
  Collect("login", Lobby(SIGN_AWARD), Req_ReceiveSignAward{.type = kCalendar});
  for (const auto& [name, type] : {std::pair("eggs", 1), {"eggs", 2}, {"mini slot", 1001}, {"wheel", 1002}}) {
    Ask(Lobby(FIXED_TIME_AWARD), Req_ReceiveFixedTimeAward{.type = type});
    if (const auto drawn = Answer<Rsp_ReceiveFixedTimeAward>(Lobby(FIXED_TIME_AWARD)); drawn && drawn->ret == 0)
      Collect(name, Lobby(FIXED_TIME_COLLECT_AWARD), Req_ReceiveFixedTimeAwardCollect{.type = type});
  }
  Collect("free coins", Lobby(COLLECT_STORE_FREE_COIN), Req_CollectStoreFreeCoin());
  Collect("VIP club", Lobby(COLLECT_VIP_DAILY), Req_CollectVipDaily());
  for (const std::int32_t order : {0, 1, 2, 3})
    Collect("daily missions", Lobby(COLLECT_MISSION_AWARD), Req_CollectMissionAward{.type = 1, .order = order});
  Collect("weekly missions", Lobby(COLLECT_MISSION_AWARD), Req_CollectMissionAward{.type = 2, .order = -1});
  for (const std::int32_t order : {0, 1, 2})
    Collect("mission chests", Lobby(COLLECT_MISSION_AWARD), Req_CollectMissionAward{.type = 3, .order = order});
  Collect("weekly missions", Lobby(COLLECT_MISSION_AWARD), Req_CollectMissionAward{.type = 4});
  const std::pair<const char*, int> passes[] = {{"mission pass", 1}, {"challenge pass", 3}, {"quest pass", 4},
                                                {"growth fund", 6},  {"pyramid", 7},        {"welcome week", 8},
                                                {"fest pass", 9},    {"other passes", 5},   {"other passes", 10}};
  for (const auto& [name, type] : passes)
    Collect(name, Lobby(COLLECT_PASS_AWARD), Req_CollectPassAward{.lv = -1, .plus = 0, .type = type});
  constexpr std::int32_t kLeague = 101;
  Collect("league", Lobby(GET_RANK_LIST), Req_GetRankList{.rankType = kLeague});
  CollectGems();
  CollectStamps();
  CollectJourney();
  PlayPipes();
  CollectMails();
}

void RegularPlayer::CollectMails() {
  Ask({basehall::CmdIDMailsListMsg}, basehall::Req_MailsListMsg());
  const auto mails = Answer<basehall::Rsp_MailsListMsg>({basehall::CmdIDMailsListMsg});
  if (!mails) return;
  for (const auto& mail : mails->mail)
    if (MailStatus::CanCollect(mail->status)) {
      basehall::Req_GetMailGiving request;
      request.mailIDs = {*mail->mailID};
      Collect(("mail: " + std::string(*mail->title)).c_str(), {basehall::CmdIDGetMailGivingMsg}, request);
    }
}

void RegularPlayer::CollectGems() {
  if (const auto news = Answer<Rsp_OutWinBox>(Lobby(OUT_ONE_WIN_BOX)))
    Ask(Lobby(ACCEPT_PASS_WIN_BOX),
        Req_AcceptPassWinBox{
            .createTime = *news->winBoxData->createTime, .boxLevel = *news->winBoxData->boxLevel, .acceptType = 0});
  connection_->answers.erase(Lobby(OUT_ONE_WIN_BOX));
  Ask(Lobby(GET_PLAT_INFO), Req_GetPlatInfo());
  const auto told = Answer<Rsp_GetPlatInfo>(Lobby(GET_PLAT_INFO));
  if (!told || !told->info || !told->info->userWinBoxInfo) return;
  for (const auto& gem : told->info->userWinBoxInfo->winBoxData) {
    if (gem->endTime > 0 && gem->endTime <= now_)
      Collect("gems", Lobby(OPEN_WIN_BOX_REWARD),
              Req_OpenWinBox{.createTime = *gem->createTime, .boxLevel = *gem->boxLevel, .upTime = now_});
    else
      Ask(Lobby(UNLOCK_WIN_PASS), Req_UnlockWinBox{.createTime = *gem->createTime, .boxLevel = *gem->boxLevel});
  }
}

// Exchanges duplicate stamps for magic stamps. Then exchanges each magic stamp for the best stamp that the player
// lacks.
void RegularPlayer::CollectStamps() {
  constexpr std::int32_t kFreePack = -1, kMagicStamp = -3;
  Collect("stamps", Lobby(EXCHANGE_STAR_HOUSE), Req_ExchangeStarHouse{.type = kFreePack});
  Collect("shiny slot", Lobby(SPIN_SHINY), Req_SpinShiny{.spinAll = 1});
  Ask(Lobby(GET_PLAT_INFO), Req_GetPlatInfo());
  const auto told = Answer<Rsp_GetPlatInfo>(Lobby(GET_PLAT_INFO));
  const std::int32_t season = told->info->userStampInfo->season;
  std::vector<std::int32_t> album(StampRules::kAlbum);
  std::array<int, 2> magic{};  // number of magic stamps that can replace any stamp, and of those for common stamps only
  for (const auto& entry : told->info->userPropInfo) {
    const msg::Any held = ReadProp(*entry);
    if (const auto stamp = held.as<StampProp>(); stamp && stamp->stampSeason == season)
      album.at(std::size_t(*stamp->arrPos)) = stamp->totalNum;
    if (const auto prop = held.as<ExpireProp>())
      for (const std::int32_t kind : {GoodsLists::kMagicStamp, GoodsLists::kMysticStamp})
        magic[kind == GoodsLists::kMysticStamp] += prop->propID == kind;
  }
  stamps_ = int(std::ranges::count_if(album, [](int copies) { return copies > 0; }));
  for (std::int32_t kind = 0; kind < std::ssize(magic); ++kind)
    for (int place = StampRules::kAlbum - 1; place >= 0 && magic[std::size_t(kind)] > 0; --place) {
      const bool isFor = kind == 0 ? StampAlbums::Stars(place) > 3 : StampAlbums::Kind(place) == StampRules::kCommon;
      if (album[std::size_t(place)] > 0 || !isFor) continue;
      Req_ExchangeMagicStamp request{.highLow = kind};
      request.magicEx = StampInfo{.season = season, .stampID = place + 1};
      Collect("stamps", Lobby(EXCHANGE_MAGIC_STAMP), request);
      magic[std::size_t(kind)] -= 1;
    }
  Req_ExchangeStarHouse trade{.type = kMagicStamp};
  const auto& wares = told->cfg->stampSystemCfg->exGoodList;
  int price = *(*std::ranges::find(wares, kMagicStamp, [](const auto& ware) { return *ware->type; }))->star;
  for (std::int32_t place = 0; place < StampRules::kAlbum; ++place) {
    const int stars = StampRules::StarsOf(StampAlbums::Kind(place), StampAlbums::Stars(place));
    const int given = std::clamp((price + stars - 1) / stars, 0, std::max(0, album[std::size_t(place)] - 1));
    if (given > 0) trade.exStamp.push_back(StampInfo{.season = season, .stampID = place + 1, .num = given});
    price -= given * stars;
  }
  if (price <= 0) Collect("stamps", Lobby(EXCHANGE_STAR_HOUSE), trade);
}

void RegularPlayer::CollectJourney() {
  constexpr std::int32_t kWholeQuest = 1, kChest = 1, kWheel = 2, kFirstCase = 30'008, kCases = 4;
  Ask(Lobby(GET_NEW_ISLAND_CITY_INFO), Req_NewIslandQuest{.type = kWholeQuest, .islandID = 1});
  auto quest = Answer<Rsp_NewIslandQuest>(Lobby(GET_NEW_ISLAND_CITY_INFO));
  if (!quest) return;
  Ask(Lobby(GET_NEW_ISLAND_CITY_INFO), Req_NewIslandQuest{.type = kWholeQuest, .islandID = *quest->lastIsland});
  quest = Answer<Rsp_NewIslandQuest>(Lobby(GET_NEW_ISLAND_CITY_INFO));
  for (std::int32_t city = 1; city <= std::ssize(quest->city); ++city)
    Collect("quest", Lobby(COLLECT_NEW_ISLAND_REWARD),
            Req_NewIslandAward{.type = kChest, .islandID = *quest->islandID, .rewardID = city});
  for (std::int32_t spin = 0; spin < 6; ++spin)
    Collect("quest", Lobby(COLLECT_NEW_ISLAND_REWARD),
            Req_NewIslandAward{.type = kWheel, .islandID = *quest->islandID, .rewardID = spin});
  for (std::int32_t kind = 0; kind < kCases; ++kind)
    Collect("travel album", Lobby(OPEN_ISLAND_STAMP_BAG),
            Req_OpenIslandStampBag{.stampBagID = kFirstCase + kind, .stampBagNum = -1});
}

void RegularPlayer::CollectWelcome() {
  const auto told = Answer<Rsp_GetPlatInfo>(Lobby(GET_PLAT_INFO));
  if (!told->info->userNewbieTaskInfo) return;
  for (const auto& day : told->info->userNewbieTaskInfo->dayMissionInfo)
    for (const auto& task : day->missionInfo)
      if (task->status == MissionCounts::kDone)
        Collect("welcome week", Lobby(COLLECT_NEWBIE_AWARD),
                Req_CollectNewbieMF{.colDay = *day->day, .missionID = *task->missionID});
}

// Plays the pipe game with all tokens that the player has. The challenge is this game only in some weeks.
void RegularPlayer::PlayPipes() {
  constexpr std::int32_t kPipes = 1, kLevel = 1, kFinal = 2, kByKey = 2;
  const auto collect = [this](MessageId id, const msg::Message& request) {
    Collect("pipes", id, request);
    return connection_->answers.contains(id);
  };
  for (;;) {
    Ask(Lobby(GET_CHALLENGE_GAME_INFO), Req_GetChallengeGameInfo());
    const auto told = Answer<Rsp_GetChallengeGameInfo>(Lobby(GET_CHALLENGE_GAME_INFO));
    if (!told || told->gameInfo->gameID != kPipes) return;
    if (told->gameInfo->needMulti != 0) {
      Ask(Lobby(GET_CHALLENGE_MULTI), Req_ChallengeMulti());
      Ask(Lobby(SET_CHALLENGE_MULTI), Req_ChooseMulti{.multi = 1});
    }
    while (collect(Lobby(PIPE_GAME_START_TURN), Req_PipeStartTurn()))
      if (const auto turn = Answer<Rsp_PipeStartTurn>(Lobby(PIPE_GAME_START_TURN)); turn->keyType > 0)
        collect(Lobby(OPEN_PIPE_GAME_BOX), Req_OpenPipeBox{.type = kByKey, .boxType = *turn->keyType});
    const auto pipes = msg::Parse<PipeGame>(*told->gameInfo->gameMsg);
    const std::int32_t level = pipes ? std::max(*pipes->curLv, 1) : 1;
    if (!collect(Lobby(PIPE_COLLECT_REWARD), Req_PipeCollectReward{.colType = kLevel, .colLv = level}) &&
        !collect(Lobby(PIPE_COLLECT_REWARD), Req_PipeCollectReward{.colType = kFinal}))
      return;
  }
}

// --- At the machines ---

// Returns the machine for this visit: the one where the player's quest continues. Every third visit is to some other
// machine.
std::int32_t RegularPlayer::Machine() {
  constexpr std::int32_t kMachines[] = {1000, 1003, 1005, 1008, 1015, 1025, 1034, 1056};
  const auto any = kMachines[(std::size_t(visits_) * 5 + seed_) % std::size(kMachines)];
  const auto quest = Answer<Rsp_NewIslandQuest>(Lobby(GET_NEW_ISLAND_CITY_INFO));
  if (!quest || visits_ % 3 == 2) return any;
  for (const auto& city : quest->city)
    if (city->cityStatus == 1) return *city->sceneID;
  return any;
}

void RegularPlayer::SitDown(std::int32_t scene) {
  constexpr MessageId kEntered = AtTable(Slot2::CMD_NOTIFY_ENTER_GAME);
  connection_->answers.erase(kEntered);
  Ask({vexosdk::CMD_ID_ENTER_TABLE}, vexosdk::Req_EnterTable{.secenID = scene});
  for (int i = 0; i < 100 && !connection_->answers.contains(kEntered); ++i)
    Wait(0);  // the gateway may let other (simulated) players play first
  const auto entered = Answer<Slot2::Rsp_NotifyEnterTheme>(kEntered);
  if (!entered) throw std::runtime_error("no machine " + std::to_string(scene));
  bets_.assign(entered->betList.begin(), entered->betList.end());
  bet_ = *entered->defaultBet;
  if (const auto quest = Answer<Rsp_NewIslandQuest>(Lobby(GET_NEW_ISLAND_CITY_INFO)))
    for (const auto& city : quest->city)
      if (city->sceneID == scene && city->cityStatus == 1)
        Ask(AtTable(Slot2::CMD_ENTER_EXTRA),
            Slot2::Req_EnterExtra{.islandID = *quest->islandID, .cityID = *city->cityID});
  EndTurn();  // finishes a turn that the player left unfinished at the last visit
}

// Chooses a lower bet if the player's coins pay for less than 60 spins, and a higher bet if they pay for more than 250.
void RegularPlayer::ChooseBet() {
  constexpr std::int64_t kMinSpins = 60, kMaxSpins = 250;
  const auto place = std::ranges::find(bets_, bet_);
  if (player_->coins < kMinSpins * bet_ && place != bets_.begin()) {
    bet_ = *std::prev(place);
    ++lowered_;
  } else if (player_->coins >= kMaxSpins * bet_ && place + 1 < bets_.end()) {
    bet_ = *std::next(place);
  }
}

// Plays a turn to its end. Of the coins that it brings, those for new levels and for features of the lobby aren't
// counted as the machine's win.
void RegularPlayer::Spin() {
  if (player_->coins < bets_.front()) {
    ++broke_;
    Collect("help", AtTable(Slot2::CMD_BANKRUPTCY_PROTECTION), Slot2::Req_Spin());
  }
  const std::int64_t coins = player_->coins;
  connection_->changes.clear();
  if (const std::int32_t refused = Ask(bet_); refused != 0)
    throw std::runtime_error("a spin is refused: " + std::to_string(refused));
  EndTurn();
  constexpr int kSpin = int(Players::BalanceReason::Spin), kLevelUp = int(Players::BalanceReason::LevelUp);
  constexpr std::int64_t kSmallestJackpot = 500;  // larger wins are counted as jackpots; in bets
  const std::int64_t atMachine = connection_->changes[kSpin], levels = connection_->changes[kLevelUp];
  earned_[atMachine > kSmallestJackpot * bet_ ? "jackpots" : "machines"] += atMachine;
  earned_["levels"] += levels;
  earned_["while playing"] += player_->coins - coins - atMachine - levels;
}
std::int32_t RegularPlayer::Ask(std::int64_t bet) {
  const MessageId error = AtTable(Slot2::CMD_NOTIFY_ERROR_MSG);
  connection_->answers.erase(error);
  Ask(AtTable(Slot2::CMD_SPIN), Slot2::Req_Spin{.betCoin = bet});
  const auto refusal = Answer<Slot2::Rsp_NotifyErrorMsg>(error);
  return refusal ? *refusal->errCode : 0;
}
// Finishes the turn. Asks for a spin with an invalid bet: during free games, the bet doesn't matter, and the next free
// spin is played; otherwise, the gateway refuses the request. Then collects other features, or makes the choices that
// they need.
void RegularPlayer::EndTurn() {
  constexpr std::int64_t kNoBet = 1;
  constexpr int kTries = 5000;
  for (int i = 0; i < kTries; ++i) {
    const std::int32_t refused = Ask(kNoBet);
    if (refused == Slot2::BET_COIN_ERROR) return;
    if (refused == 0) continue;
    for (const std::int32_t type : {0, 1})
      Ask(AtTable(Slot2::CMD_COLLECT_COIN), Slot2::Req_CollectCoin{.collectType = type});
    Ask(AtTable(Slot2::CMD_DO_PICK), Slot2::Req_DoPick{.featureGame = 2 + i % 2, .pickType = i / 2 % 8});
  }
  throw std::runtime_error("a feature doesn't end");
}
