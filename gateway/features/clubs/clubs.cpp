// Clubs. Each player has his own, among members that are invented: they chat, ask for help and give it. A season lasts
// a week; then its pass and the league pay, and the league's tiers are mixed anew.

#include "gateway/features/calendar.h"
#include "gateway/features/clubs/club_rules.h"
#include "gateway/features/features.h"
#include "gateway/features/neighbours.h"
#include "gateway/features/stamps/stamp_albums.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;
using namespace ClubWorld;

namespace {

constexpr MessageId Private(std::int32_t command) { return {vexosdk::CMD_ID_PRIVATE, command}; }
constexpr const char *kNote = "club", *kAwards = "club awards";  // a Rsp_GetClubInfo, a Rsp_CollectClubPassAward
const std::string kJoinedAt = "club joined ";                    // and who: in seconds
constexpr std::int32_t kClubRank = 106, kMemberRank = 107;
constexpr std::int32_t kFromClub = -2;                          // stamps in a package
constexpr std::int64_t kHelpCoins = 100'000, kHelperPause = 5;  // seconds between two helpers
constexpr std::int64_t kMemberCoins[] = {1'000'000, 500'000, 200'000};
constexpr std::int32_t kMemberRanks[] = {1, 3, 10};
constexpr const char* kWords[] = {"Good luck everyone!", "Who is close to a jackpot?", "Just got free games, wow",
                                  "Thanks for the coins!", "We can win this season"};
constexpr const char* kReplies[] = {"Hello!",      "Nice :)",         "Good luck!",
                                    "Let us spin", "Haha, same here", "Welcome back"};

enum Oper { kCreate = 1, kChange, kJoin, kExit };
enum MemberOper { kBindAdmin = 1, kUnBindAdmin, kKickOut, kJoined, kSelfKickOut };
enum ChatKind { kText, kFace, kRequest };
enum HelpOper { kHelp = 1, kAward };
enum Role { kLeader, kAdmin, kOther };
enum Status { kOpen, kFilled, kCollected };
enum Item { kCoins, kStamp };
enum Refusal {
  kNoClub = 24,
  kInClub = 25,
  kNoPlayer = 26,
  kNameExists = 28,
  kNoRight = 31,
  kNothingSaid = 32,
  kNumericName = 33,
  kFewDiamonds = 34,
  kNoSuchChat = 35,
  kFull = 36,
  kHelpIsOver = 37,
  kFewStamps = 38,
  kNothingToTake = 39,
  kLowLevel = 40,
  kLowVip = 41,
  kNoHelp = 42,
  kAskedOften = 43,
  kVipTooLow = 45,
  kHasHelped = 47
};

using State = msg::Sub<Rsp_GetClubInfo>;

class ClubHouse : public MessageTable {
 public:
  explicit ClubHouse(const FeatureHost& host) : host_(host), albums_(host) {
    host.gateway.additions.emplace(Private(GET_PLAT_INFO), [](const GatewayClient&) { return ClubConfig(); });
    Answer<Req_GetClubInfo>(GET_CLUB_INFO, &ClubHouse::TellAll);
    Answer<Req_OperClubInfo>(OPER_CLUB_INFO, &ClubHouse::Operate);
    Answer<Req_OperClubMem>(OPER_CLUB_MEM, &ClubHouse::OperateMember);
    Answer<Req_SearchClubInfo>(SEARCH_CLUB_INFO, &ClubHouse::Search);
    Answer<Req_SearchPlayer>(SEARCH_PLAYER, &ClubHouse::SearchPlayer);
    Answer<Req_InviteClubPlayer>(INVITE_CLUB_PLAYER, &ClubHouse::Invite);
    Answer<Req_OperClubInvite>(OPER_CLUB_INVITE, &ClubHouse::AnswerInvitation);
    Answer<Req_SyncClubChat>(SYNC_CLUB_CHAT, &ClubHouse::Chat);
    Answer<Req_OperClubChat>(OPER_CLUB_CHAT, &ClubHouse::Help);
    Answer<Req_CollectClubPassAward>(COLLECT_CLUB_PASS_AWARD, &ClubHouse::Collect);
    host.tables.OnStake({.paid = [this](GatewayClient& client, const Seat&, std::int64_t bet) { Count(client, bet); }});
    AddWishes();
  }

  // Other rankings come by the same command.
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    Player* const player = host_.players.Of(client);
    if (player && message.id == Private(GET_RANK_LIST)) {
      const auto request = msg::Parse<Req_GetRankList>(message.body);
      if (request && (request->rankType == kClubRank || request->rankType == kMemberRank))
        return client.Send(message.id, Ranking(*player, request->rankType)), true;
    }
    return MessageTable::Received(client, message);
  }
  // The platform answers with his own profile; that of a member follows.
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != Private(GET_USER_STATS_INFO)) return;
    const auto request = msg::Parse<Req_GetUserStatsInfo>(message.body);
    if (request && request->userID >= kFirstMember)
      client.After(0,
                   [this, &client, id = *request->userID] { client.Send(Private(GET_USER_STATS_INFO), Profile(id)); });
  }

 private:
  struct Refused {
    Refusal why;
  };
  template <class Request>
  void Answer(std::int32_t command, void (ClubHouse::*answer)(GatewayClient&, Player&, const Request&)) {
    On<Request>(Private(command), [this, command, answer](GatewayClient& client, const Request& request) {
      Player* const player = host_.players.Of(client);
      if (!player) return;
      try {
        (this->*answer)(client, *player, request);
      } catch (const Refused& refused) {
        client.Send(Private(NOTIFY_EXCEPTION), Rsp_Exception{.cmd = command, .code = refused.why});
      }
    });
  }
  static void Need(bool holds, Refusal otherwise) {
    if (!holds) throw Refused{otherwise};
  }
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  // Something happens by itself while he is here.
  void Later(GatewayClient& client, double seconds, std::function<void(Player&)> call) {
    client.After(seconds, [this, &client, call = std::move(call)] {
      host_.gateway.AsOne(&client, [&] {
        if (Player* const player = host_.players.Of(client)) call(*player);
      });
    });
  }

  void AddWishes() {
    const auto on = [this](const char* what, std::function<void(GatewayClient&, Player&, const Wish&)> grant) {
      host_.events.On(what, [this, grant = std::move(grant)](GatewayClient& client, const Wish& wish) {
        if (Player* const player = host_.players.Of(client)) grant(client, *player, wish);
      });
    };
    on("club", [this](GatewayClient&, Player& player, const Wish& wish) {
      const State state = Load(player);
      Enter(player, *state, int(wish.Number(0, 1)) - 1);
      const auto role = std::int32_t(wish.Number(1, kOther));
      if (role == kLeader) state->clubInfo->memList.front()->roleID = kAdmin;
      Self(player, *state)->roleID = role;
      Keep(player, *state);
    });
    on("club invitation", [this](GatewayClient& client, Player& player, const Wish& wish) {
      const State state = Load(player);
      const ClubInvitedInfo invitation = Invitation(int(wish.Number(0, 4)) - 1);
      state->invitedList.push_back(msg::Clone(invitation));
      Keep(player, *state);
      client.Send(Private(SYNC_CLUB_INVITE_INFO), Rsp_SyncClubInvitenfo{.invitedInfo = msg::Clone(invitation)});
    });
    on("club points",
       [this](GatewayClient& client, Player& player, const Wish& wish) { AddPoints(client, player, wish.Number()); });
    on("club asks", [this](GatewayClient&, Player& player, const Wish& wish) {
      const State state = Load(player);
      if (!state->clubInfo) return;
      MemberAsks(player, *state->clubInfo, kStamp, std::int32_t(wish.Number(0, 1)));
      Keep(player, *state);
    });
    on("club season", [this](GatewayClient& client, Player& player, const Wish&) {
      const State state = Load(player);
      if (!state->clubInfo) return;
      Settle(player, *state);
      Keep(player, *state);
      client.Send(Private(GET_CLUB_INFO), *state);
    });
  }

  // --- How he stands ---

  static msg::Sub<ClubMemberInfo> Self(const Player& player, const Rsp_GetClubInfo& state) {
    if (state.clubInfo)
      for (const auto& member : state.clubInfo->memList)
        if (member->userID == player.userID) return member;
    return {};
  }
  void Keep(const Player& player, const Rsp_GetClubInfo& state) {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(state));
  }

  State Load(Player& player) {
    const std::string kept = host_.players.Note(player.userID, kNote);
    State state = msg::Parse<Rsp_GetClubInfo>(kept);
    if (!state) state = Rsp_GetClubInfo{.canSendTime = 0, .awardLv = 0};
    if (kept.empty()) state->invitedList.push_back(Invitation(1));
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    if (state->helpSt.size() != 2 || state->helpSend.empty() || state->helpSend[0] != today) {
      state->helpSend = {std::int32_t(today)};
      state->helpSt.clear();
      for (const std::int32_t type : {0, 1}) state->helpSt.push_back(HelpSt{.itemType = type, .sendNum = 0});
    }
    if (!state->clubInfo) return state;
    if (Now() >= state->clubInfo->endTime) Settle(player, *state);
    GoOn(player, *state);
    return state;
  }

  static bool IsNeighbour(std::int64_t id) {
    return id >= Neighbours::kFirstID && id < Neighbours::kFirstID + Neighbours::kCount;
  }
  static bool IsInvented(std::int64_t id) { return id >= kFirstMember || IsNeighbour(id); }
  ClubMemberInfo Person(std::int64_t id, std::int32_t role) const {
    ClubMemberInfo person = Member(id, Now(), role);
    if (!IsNeighbour(id)) return person;
    const int who = int(id - Neighbours::kFirstID);
    person.nickName = Neighbours::kNames[who];
    person.level = Neighbours::Level(who);
    person.picUrl = Neighbours::Picture(who);
    return person;
  }
  // Who joined during the season has points since then only.
  ClubMemberInfo MemberOf(const Player& player, std::int64_t id, std::int32_t role) {
    ClubMemberInfo member = Person(id, role);
    const std::int64_t joined = host_.players.Number(player.userID, kJoinedAt + std::to_string(id));
    if (joined > EndOf(SeasonAt(Now()) - 1)) member.point = PointsAfter(id, Now() - joined);
    return member;
  }

  // Members play and help while nobody looks.
  void GoOn(const Player& player, Rsp_GetClubInfo& state) {
    PlatEvent::ClubInfo& club = *state.clubInfo;
    club.curPoint = 0;
    for (auto& member : club.memList) {
      if (member->userID != player.userID) {
        const std::int32_t help = member->help;
        member = MemberOf(player, member->userID, member->roleID);
        member->help = help;
      } else {
        member->nickName = player.nickName, member->picUrl = player.picUrl, member->picUrl2 = player.picUrl2;
        member->level = std::int32_t(player.level), member->frame = std::int32_t(player.frame);
        member->online = 1, member->lastLogin = Now();
      }
      club.curPoint += member->point;
    }
    club.memNum = std::int32_t(club.memList.size());
    for (const auto& chat : club.chats) Progress(club, *chat);
    for (const std::int32_t item : {kCoins, kStamp}) {
      const bool isAsked = std::ranges::any_of(club.chats, [&](const auto& chat) {
        return chat->type == kRequest && chat->status == kOpen && chat->sendUserID != player.userID &&
               chat->itemHelp->itemType == item;
      });
      if (!isAsked) MemberAsks(player, club, item, std::int32_t(Mixed(Now() / 3'600) % StampRules::kAlbum) + 1);
    }
    constexpr std::size_t kRemembered = 60;
    if (club.chats.size() > kRemembered) club.chats.erase(club.chats.begin(), club.chats.end() - kRemembered);
  }

  void MemberAsks(const Player& player, PlatEvent::ClubInfo& club, std::int32_t item, std::int32_t stamp) {
    for (const auto& member : club.memList) {
      if (member->userID == player.userID || member->userID % 2 != item) continue;
      ChatInfo chat = Entry(*member, kRequest, "", Now() - 60);
      if (item == kStamp) {
        chat.itemHelp = ItemHelp{.itemType = kStamp};
        chat.itemHelp->stamp = StampInfo{.season = albums_.Season(player), .stampID = stamp, .num = 1};
      }
      return club.chats.push_back(std::move(chat));
    }
  }

  // One helper after the other.
  void Progress(const PlatEvent::ClubInfo& club, ChatInfo& chat) const {
    if (chat.type != kRequest || chat.status != kOpen) return;
    const bool isInvented = IsInvented(chat.sendUserID);
    if (chat.itemHelp->itemType == kStamp) return GiveStamp(club, chat, isInvented);
    const std::int64_t pause = isInvented ? 1'800 : kHelperPause;
    std::int64_t helpers = std::min<std::int64_t>(kNeeds, (Now() - chat.sendTime / 1000) / pause);
    for (const auto& member : club.memList) {
      if (std::ssize(chat.process) >= helpers) break;
      const std::int64_t id = member->userID;
      if (IsInvented(id) && id != chat.sendUserID && std::ranges::count(chat.process, id) == 0)
        chat.process.push_back(id);
    }
    if (std::ssize(chat.process) >= kNeeds) chat.status = isInvented ? kCollected : kFilled;
  }

  void GiveStamp(const PlatEvent::ClubInfo& club, ChatInfo& chat, bool isInvented) const {
    if (Now() - chat.sendTime / 1000 < (isInvented ? 7'200 : 2 * kHelperPause)) return;
    for (const auto& member : club.memList)
      if (IsInvented(member->userID) && member->userID != chat.sendUserID)
        return Give(*member, chat, isInvented ? kCollected : kFilled);
  }
  static void Give(const ClubMemberInfo& by, ChatInfo& chat, std::int32_t status) {
    chat.process.push_back(*by.userID);
    chat.giver = Giver{.userID = *by.userID,
                       .nickName = *by.nickName,
                       .picUrl = *by.picUrl,
                       .picUrl2 = *by.picUrl2,
                       .frame = *by.frame};
    chat.status = status;
  }

  ChatInfo Entry(const ClubMemberInfo& by, std::int32_t type, const std::string& text, std::int64_t time) {
    ChatInfo chat{.type = type,
                  .sendTime = time * 1000,
                  .sendUserID = *by.userID,
                  .nickName = *by.nickName,
                  .picUrl = *by.picUrl,
                  .picUrl2 = *by.picUrl2,
                  .status = kOpen,
                  .chat = text,
                  .msgID = host_.gateway.nowMillis() * 100 + ++entries_ % 100,
                  .frame = *by.frame};
    if (type == kRequest) chat.itemHelp = ItemHelp{.itemType = 0};
    return chat;
  }

  static ClubInvitedInfo Invitation(int place) {
    const PlatEvent::ClubInfo club = Club(std::clamp(place, 0, kClubs - 1));
    const std::int64_t by = MemberID(club.clubID, 0);
    return {.clubId = *club.clubID,
            .level = *club.level,
            .icon = *club.icon,
            .name = *club.name,
            .limitLv = *club.limitLevel,
            .limitVip = *club.limitVip,
            .st = 1,
            .memNum = *club.memNum,
            .nickName = NameOf(by),
            .userID = by,
            .sign = *club.sign,
            .section = *club.section,
            .lealv = *club.leagueLv};
  }

  void TellAll(GatewayClient& client, Player& player, const Req_GetClubInfo&) {
    const State state = Load(player);
    Keep(player, *state);
    if (!state->clubInfo)
      for (int place = 0; place < kClubs; ++place) state->recomList.push_back(Club(place));
    client.Send(Private(GET_CLUB_INFO), *state);
  }

  // --- Founding, joining, leaving ---

  void BeginSeason(PlatEvent::ClubInfo& club) const {
    const std::int64_t season = SeasonAt(Now());
    club.endTime = EndOf(season);
    club.leagueSeason = std::int32_t(season % 100);
    club.isLeagueOn = 1;
    club.memLeagueCfgs.clear();
    for (std::size_t i = 0; i < std::size(kMemberRanks); ++i)
      club.memLeagueCfgs.push_back(LeagueMemberRankCfg{.rank = kMemberRanks[i], .coin = kMemberCoins[i]});
  }
  void AddSelf(const Player& player, PlatEvent::ClubInfo& club, std::int32_t role) const {
    club.memList.push_back(ClubMemberInfo{.userID = player.userID,
                                          .nickName = player.nickName,
                                          .level = std::int32_t(player.level),
                                          .point = 0,
                                          .help = 0,
                                          .lastLogin = Now(),
                                          .online = 1,
                                          .vipLv = 0,
                                          .picUrl = player.picUrl,
                                          .picUrl2 = player.picUrl2,
                                          .roleID = role,
                                          .frame = std::int32_t(player.frame)});
  }
  void Enter(const Player& player, Rsp_GetClubInfo& state, int place) {
    constexpr std::int64_t kApart = 1'500;
    PlatEvent::ClubInfo club = Club(std::clamp(place, 0, kClubs - 1));
    for (int i = 0; i < club.memNum; ++i)
      club.memList.push_back(Member(MemberID(club.clubID, i), Now(), i == 0 ? kLeader : i < 3 ? kAdmin : kOther));
    for (int i = 0; i < int(std::size(kWords)); ++i)
      club.chats.push_back(Entry(*club.memList[std::size_t(i) % club.memList.size()], kText, kWords[i],
                                 Now() - kApart * (std::int64_t(std::size(kWords)) - i)));
    club.chats.push_back(Entry(*club.memList.front(), kFace, "9", Now() - kApart / 2));
    AddSelf(player, club, kOther);
    BeginSeason(club);
    state.clubInfo = std::move(club);
    state.invitedList.clear();
    GoOn(player, state);
  }
  void Check(const Player& player, const PlatEvent::ClubInfo& club) const {
    Need(player.level >= club.limitLevel, kLowLevel);
    Need(host_.players.vip(player).tier >= club.limitVip, kLowVip);
    Need(club.memNum < MostMembers(club.level), kFull);
  }
  static int PlaceOfClub(std::int64_t clubID) {
    const std::int64_t place = clubID - kFirstClub;
    Need(place >= 0 && place < kClubs, kNoClub);
    return int(place);
  }

  void Operate(GatewayClient& client, Player& player, const Req_OperClubInfo& request) {
    const State state = Load(player);
    const bool hasClub = state->clubInfo.has();
    Rsp_OperClubInfo answer;
    answer.oper = request.oper;
    switch (request.oper) {
      case kCreate:
        Need(!hasClub, kInClub);
        Found(client, player, *state, request);
        break;
      case kChange: {
        Need(hasClub, kNoClub);
        const std::int32_t role = Self(player, *state)->roleID;
        Need(role == kLeader || (role == kAdmin && state->clubInfo->auth == 1), kNoRight);
        CheckName(*request.name, *state->clubInfo->name);
        Set(*state->clubInfo, request);
        break;
      }
      case kJoin: {
        Need(!hasClub, kInClub);
        const int place = PlaceOfClub(request.clubID);
        Check(player, Club(place));
        Enter(player, *state, place);
        break;
      }
      case kExit:
        Need(hasClub, kNoClub);
        state->clubInfo = nullptr;
        break;
      default:
        return;
    }
    Keep(player, *state);
    if (state->clubInfo) {
      answer.clubID = *state->clubInfo->clubID;
      answer.clubInfo = msg::Clone(*state->clubInfo);
      if (request.oper == kChange) answer.clubInfo->memList.clear(), answer.clubInfo->chats.clear();
    }
    client.Send(Private(OPER_CLUB_INFO), answer);
  }

  static void CheckName(const std::string& name, const std::string& own) {
    Need(!std::ranges::all_of(name, [](unsigned char c) { return std::isdigit(c) != 0; }), kNumericName);
    Need(name == own || std::ranges::none_of(kSeeds, [&](const Seed& seed) { return name == seed.name; }), kNameExists);
  }
  static void Set(PlatEvent::ClubInfo& club, const Req_OperClubInfo& request) {
    club.name = *request.name, club.sign = *request.sign, club.country = *request.country;
    club.limitLevel = *request.limitLevel, club.limitVip = *request.limitVip, club.kickDay = *request.kickDay;
    club.st = *request.st, club.icon = *request.icon, club.auth = *request.auth;
  }
  // The first members come soon, as many as it needs to fill a request.
  void Found(GatewayClient& client, Player& player, Rsp_GetClubInfo& state, const Req_OperClubInfo& request) {
    CheckName(*request.name, "");
    Need(player.diamonds >= kCost, kFewDiamonds);
    player.diamonds -= kCost;
    host_.players.Keep(player);
    host_.players.TellAll(client);
    PlatEvent::ClubInfo club{
        .clubID = 50'000 + player.userID % 40'000, .level = 1, .point = 0, .section = 1, .leagueLv = 1};
    Set(club, request);
    AddSelf(player, club, kLeader);
    BeginSeason(club);
    state.clubInfo = std::move(club);
    state.invitedList.clear();
    const std::int64_t first = MemberID(state.clubInfo->clubID % 997, 0);
    for (int i = 0; i < kNeeds; ++i)
      Later(client, 6 * (i + 1), [this, &client, id = first + i](Player& he) { Joins(client, he, id); });
  }
  static bool IsMember(const State& state, std::int64_t id) {
    return state->clubInfo &&
           std::ranges::any_of(state->clubInfo->memList, [id](const auto& each) { return each->userID == id; });
  }
  void Joins(GatewayClient& client, Player& player, std::int64_t id) {
    const State state = Load(player);
    if (!state->clubInfo || std::ssize(state->clubInfo->memList) >= MostMembers(state->clubInfo->level) ||
        IsMember(state, id))
      return;
    host_.players.SetNote(player.userID, kJoinedAt + std::to_string(id), std::to_string(Now()));
    ClubMemberInfo member = MemberOf(player, id, kOther);
    state->clubInfo->memList.push_back(msg::Clone(member));
    const ChatInfo hello = Entry(member, kText, kReplies[std::size_t(id) % std::size(kReplies)], Now());
    state->clubInfo->chats.push_back(msg::Clone(hello));
    Keep(player, *state);
    client.Send(Private(SYNC_CLUB_MEM),
                Rsp_SyncClubMem{.oper = kJoined, .userID = id, .memberInfo = std::move(member)});
    client.Send(Private(SYNC_CLUB_CHAT), Rsp_SyncClubChat{.chatInfo = msg::Clone(hello), .oper = 0});
  }

  void Search(GatewayClient& client, Player&, const Req_SearchClubInfo& request) {
    const auto small = [](std::string text) {
      std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
      return text;
    };
    Rsp_SearchClubInfo answer;
    const std::string wanted = small(*request.searchStr);
    for (int place = 0; place < kClubs && !answer.clubInfo; ++place)
      if (wanted == std::to_string(kFirstClub + place) || small(kSeeds[place].name).find(wanted) != std::string::npos)
        answer.clubInfo = Club(place);
    client.Send(Private(SEARCH_CLUB_INFO), answer);
  }

  void AnswerInvitation(GatewayClient& client, Player& player, const Req_OperClubInvite& request) {
    const State state = Load(player);
    Rsp_OperClubInvite answer{.agree = *request.agree, .clubID = *request.clubID};
    std::erase_if(state->invitedList, [&](const auto& each) { return each->clubId == request.clubID; });
    if (request.agree == 1) {
      Need(!state->clubInfo, kInClub);
      Enter(player, *state, PlaceOfClub(request.clubID));
      answer.clubInfo = msg::Clone(*state->clubInfo);
    }
    Keep(player, *state);
    client.Send(Private(OPER_CLUB_INVITE), answer);
  }

  // --- Members ---

  void OperateMember(GatewayClient& client, Player& player, const Req_OperClubMem& request) {
    const State state = Load(player);
    Need(state->clubInfo.has(), kNoClub);
    const std::int32_t role = Self(player, *state)->roleID;
    auto& members = state->clubInfo->memList;
    const auto other =
        std::ranges::find_if(members, [&](const auto& each) { return each->userID == request.operUserID; });
    Need(other != members.end(), kNoPlayer);
    Need(role < (*other)->roleID && (role == kLeader || request.oper == kKickOut), kNoRight);
    if (request.oper == kKickOut)
      members.erase(other);
    else
      (*other)->roleID = request.oper == kBindAdmin ? kAdmin : kOther;
    Keep(player, *state);
    client.Send(Private(OPER_CLUB_MEM), Rsp_OperClubMem{.oper = *request.oper});
    client.Send(Private(SYNC_CLUB_MEM), Rsp_SyncClubMem{.oper = *request.oper, .userID = *request.operUserID});
  }

  // Neighbours at the tables have no club; members have theirs.
  void SearchPlayer(GatewayClient& client, Player& player, const Req_SearchPlayer& request) {
    const std::int64_t id = request.searchID;
    const State state = Load(player);
    const bool isOfHis = IsMember(state, id);
    Rsp_SearchPlayer answer;
    if (IsInvented(id)) answer.player = Person(id, kOther);
    if (IsNeighbour(id) && !isOfHis) {
      answer.player->clubID = 0;
    } else if (IsInvented(id)) {
      const std::int64_t place = std::clamp<std::int64_t>((id - kFirstMember) / 100 - kFirstClub, 0, kClubs - 1);
      answer.player->clubID = isOfHis ? *state->clubInfo->clubID : kFirstClub + place;
      answer.player->clubName = isOfHis ? *state->clubInfo->name : std::string(kSeeds[place].name);
    }
    client.Send(Private(SEARCH_PLAYER), answer);
  }
  void Invite(GatewayClient& client, Player&, const Req_InviteClubPlayer& request) {
    client.Send(Private(INVITE_CLUB_PLAYER), Rsp_InviteClubPlayer());
    for (const std::int64_t id : request.userList)
      if (IsNeighbour(id)) Later(client, 4, [this, &client, id](Player& player) { Joins(client, player, id); });
  }
  Rsp_GetUserStatsInfo Profile(std::int64_t userID) const {
    const ClubMemberInfo member = Member(userID, Now(), kOther);
    return Neighbours::ProfileAfter(400 + Mixed(userID) % 20'000, {.vipLv = *member.vipLv,
                                                                   .lv = *member.level,
                                                                   .nickName = *member.nickName,
                                                                   .userID = userID,
                                                                   .ipInfo = "US",
                                                                   .picUrl = *member.picUrl,
                                                                   .frame = 0});
  }

  // --- Chat and help ---

  void Say(GatewayClient& client, const ChatInfo& chat, bool isNew) {
    client.Send(Private(SYNC_CLUB_CHAT), Rsp_SyncClubChat{.chatInfo = msg::Clone(chat), .oper = isNew ? 0 : 1});
  }

  void Chat(GatewayClient& client, Player& player, const Req_SyncClubChat& request) {
    const State state = Load(player);
    Need(state->clubInfo.has(), kNoClub);
    const bool asks = request.type == kRequest;
    Need(asks || !request.chat->empty(), kNothingSaid);
    if (asks) {
      Need(request.itemHelp.has(), kNothingToTake);
      const bool isStamp = request.itemHelp->itemType == kStamp;
      Need(!isStamp || IsAsked(player, request.itemHelp->stamp), kNothingToTake);
      const bool isRoyal = isStamp && StampAlbums::Kind(request.itemHelp->stamp->stampID - 1) == StampRules::kRoyal;
      Need(!isRoyal || host_.players.vip(player).tier >= kRoyalTier, kVipTooLow);
      Need(!isRoyal || state->canSendTime <= Now(), kNoHelp);
      HelpSt& asked = *state->helpSt[isStamp ? 1 : 0];
      Need(asked.sendNum < kAsksADay, kAskedOften);
      asked.sendNum += 1;
      if (isRoyal) state->canSendTime = std::int32_t(Now() + kRoyalPause);
      Rsp_NotifyClubHelpSt notice{.canSendTime = *state->canSendTime};
      for (const auto& each : state->helpSt) notice.helpSt.push_back(msg::Clone(*each));
      client.Send(Private(NOTIFY_CLUB_HELPST), notice);
    }
    ChatInfo chat = Entry(*Self(player, *state), request.type, *request.chat, Now());
    if (asks) chat.itemHelp = msg::Clone(*request.itemHelp);
    state->clubInfo->chats.push_back(msg::Clone(chat));
    Keep(player, *state);
    Say(client, chat, true);
    if (asks)
      AwaitHelp(client, *chat.msgID, 0);
    else
      Later(client, 3, [this, &client](Player& he) { Reply(client, he); });
  }
  // He sees each helper, also those who join the club later.
  void AwaitHelp(GatewayClient& client, std::int64_t msgID, std::size_t known) {
    Later(client, double(kHelperPause) + 0.5,
          [this, &client, msgID, known](Player& he) { Helped(client, he, msgID, known); });
  }
  // One of this season that he lacks; shiny ones are never given.
  bool IsAsked(const Player& player, const msg::Sub<StampInfo>& stamp) const {
    if (!stamp || stamp->season != albums_.Season(player)) return false;
    const int place = stamp->stampID - 1;
    return place >= 0 && place < StampRules::kAlbum && StampAlbums::Kind(place) != StampRules::kShiny &&
           albums_.Counts(player)[std::size_t(place)] == 0;
  }
  void Helped(GatewayClient& client, Player& player, std::int64_t msgID, std::size_t known) {
    const State state = Load(player);
    if (!state->clubInfo) return;
    for (const auto& chat : state->clubInfo->chats) {
      if (chat->msgID != msgID || chat->status == kCollected) continue;
      if (chat->process.size() > known) Say(client, *chat, false);
      if (chat->status == kOpen) AwaitHelp(client, msgID, chat->process.size());
    }
    Keep(player, *state);
  }
  void Reply(GatewayClient& client, Player& player) {
    const State state = Load(player);
    if (!state->clubInfo) return;
    for (const auto& member : state->clubInfo->memList) {
      if (member->userID == player.userID || (Now() + member->userID) % 3 != 0) continue;
      const ChatInfo chat = Entry(*member, kText, kReplies[std::size_t(Now()) % std::size(kReplies)], Now());
      state->clubInfo->chats.push_back(msg::Clone(chat));
      Keep(player, *state);
      return Say(client, chat, true);
    }
  }

  void Help(GatewayClient& client, Player& player, const Req_OperClubChat& request) {
    const State state = Load(player);
    Need(state->clubInfo.has(), kNoClub);
    auto& chats = state->clubInfo->chats;
    const auto found = std::ranges::find_if(chats, [&](const auto& each) { return each->msgID == request.msgID; });
    Need(found != chats.end(), kNoSuchChat);
    ChatInfo& chat = **found;
    Rsp_OperClubChat answer{.oper = *request.oper, .msgID = *request.msgID};
    if (request.oper == kHelp) {
      Need(chat.status == kOpen && chat.sendUserID != player.userID, kHelpIsOver);
      Need(std::ranges::count(chat.process, player.userID) == 0, kHasHelped);
      if (chat.itemHelp->itemType == kStamp) {
        const int place = chat.itemHelp->stamp->stampID - 1;
        Need(albums_.Counts(player).at(std::size_t(place)) >= 2, kFewStamps);
        albums_.Change(player, {{place, -1}});
        Give(*Self(player, *state), chat, kCollected);
      } else {
        chat.process.push_back(player.userID);
        if (std::ssize(chat.process) >= kNeeds) chat.status = kCollected;
      }
      Self(player, *state)->help += 1;
      answer.addHelp = 1;
    } else {
      Need(chat.sendUserID == player.userID && chat.status == kFilled, kNothingToTake);
      chat.status = kCollected;
      answer.rewardInfo = RewardInfo();
      if (chat.itemHelp->itemType == kStamp) {
        answer.rewardInfo->stamp = StampPackage{.type = kFromClub};
        answer.rewardInfo->stamp->stampList.push_back(msg::Clone(*chat.itemHelp->stamp));
        albums_.Change(player, {{chat.itemHelp->stamp->stampID - 1, 1}});
      } else {
        answer.rewardInfo->coin = kHelpCoins * kNeeds;
      }
    }
    Keep(player, *state);
    Say(client, chat, false);
    if (answer.rewardInfo) host_.goods.Give(player, *answer.rewardInfo);
    client.Send(Private(OPER_CLUB_CHAT), answer);
  }

  // --- Points, the pass and the league ---

  void AddPoints(GatewayClient& client, Player& player, std::int64_t points) {
    const State state = Load(player);
    const auto self = Self(player, *state);
    if (!self) return;
    PlatEvent::ClubInfo& club = *state->clubInfo;
    self->point += points, club.curPoint += points, club.point += points;
    while (club.level < kLevels && club.point >= PointsForLevel(club.level))
      club.point -= PointsForLevel(club.level), club.level += 1;
    Keep(player, *state);
    client.Send(Private(NOTIFY_CLUB_ADD_SCORE),
                Rsp_NotifyClubAddPoint{.addPoint = points, .point = *self->point, .clubCurPt = *club.curPoint});
  }
  // Told for several spins at once. A tier of the VIP club adds parts of points.
  void Count(GatewayClient& client, std::int64_t bet) {
    constexpr std::int64_t kTold = 50, kMost = 10, kPerPoint = 200'000;
    Player& player = *host_.players.Of(client);
    double& points = earned_[player.userID];
    points += double(std::min(kMost, 2 + bet / kPerPoint)) * host_.players.vip(player).clubPoints;
    if (const auto whole = std::int64_t(points); whole >= kTold) {
      points -= double(whole);
      AddPoints(client, player, whole);
    }
  }
  Rsp_GetRankList Ranking(Player& player, std::int32_t type) {
    const State state = Load(player);
    Rsp_GetRankList answer{.rankType = type};
    if (!state->clubInfo) return answer;
    if (type == kMemberRank) {
      answer.rankInfoList = MemberStandings(*state->clubInfo);
      return answer;
    }
    LeagueRankMsg league;
    league.rankList = Standings(*state->clubInfo, Now());
    if (const auto before = msg::Parse<LeagueRankMsg>(host_.players.Note(player.userID, "club before")))
      league.lastRankInfo = before->lastRankInfo;
    answer.teamMsg = msg::Serialize(league);
    return answer;
  }

  template <class List, class Is>
  static std::int32_t PlaceIn(const List& list, Is is) {
    return std::int32_t(std::ranges::find_if(list, is) - list.begin()) + 1;
  }

  // The season is over: its rewards wait for him, and the next one has begun.
  void Settle(Player& player, Rsp_GetClubInfo& state) {
    PlatEvent::ClubInfo& club = *state.clubInfo;
    const std::int64_t end = std::min(Now(), *club.endTime);
    const auto clubs = Standings(club, end - 1);
    const auto members = MemberStandings(club);
    const std::int32_t tier = club.leagueLv;
    const std::int32_t rank = PlaceIn(clubs, [&](const auto& each) { return each->clubID == club.clubID; });
    const std::int32_t own = PlaceIn(members, [&](const auto& each) { return each->userID == player.userID; });
    const std::int64_t points = Self(player, state)->point;

    Rsp_CollectClubPassAward awards;
    std::int32_t grade = 1;
    while (grade < std::ssize(kPassPoints) && points >= kPassPoints[grade]) ++grade;
    awards.award = ClubAward{.gradeLv = grade};
    awards.award->rewardInfo = RewardInfo{.coin = kPassCoins[grade - 1]};
    awards.awardLeague = ClubAward{.gradeLv = tier, .rank = rank};
    awards.awardLeague->goodsCfg = LeagueGoods(tier, rank);
    const auto& goods = awards.awardLeague->goodsCfg;
    awards.awardLeague->rewardInfo = RewardInfo{.gold = goods.empty() ? 0 : std::int32_t(goods.front()->num)};
    const auto* const band = std::ranges::find_if(kMemberRanks, [own](std::int32_t last) { return own <= last; });
    const bool isPaid = band != std::end(kMemberRanks) && points > 0;
    awards.awardLeagueMem = ClubAward{.coins = isPaid ? kMemberCoins[band - kMemberRanks] : 0, .rank = own};
    host_.players.SetNote(player.userID, kAwards, msg::Serialize(awards));
    state.awardLv = grade;

    LeagueRankMsg before;
    before.lastRankInfo = members;
    host_.players.SetNote(player.userID, "club before", msg::Serialize(before));
    LeagueHistoryInfo history{.season = *club.leagueSeason,
                              .startMill = (club.endTime - kSeason) * 1000,
                              .endMill = end * 1000,
                              .leaLv = tier,
                              .rank = rank,
                              .point = *club.curPoint,
                              .championPt = *members.front()->score};
    history.champion = BaseHead{.userID = *members.front()->userID,
                                .nickName = *members.front()->nickName,
                                .picUrl = *members.front()->picUrl,
                                .picUrl2 = *members.front()->picUrl2,
                                .frame = *members.front()->frame};
    club.historyList.insert(club.historyList.begin(), std::move(history));
    club.highLeaLv = std::max(*club.highLeaLv, tier);
    club.highLeaRank = club.highLeaRank == 0 ? rank : std::min(*club.highLeaRank, rank);
    club.highLeaPt = std::max(*club.highLeaPt, *club.curPoint);

    if (rank <= kUp && tier < kTiers) club.leagueLv = tier + 1;
    if (rank > kDown && tier > 1) club.leagueLv = tier - 1;
    club.section = *club.leagueLv;
    Self(player, state)->point = 0;
    const std::int32_t season = club.leagueSeason;
    BeginSeason(club);
    club.leagueSeason = season + 1;
    GoOn(player, state);
  }

  void Collect(GatewayClient& client, Player& player, const Req_CollectClubPassAward&) {
    const State state = Load(player);
    const auto awards = msg::Parse<Rsp_CollectClubPassAward>(host_.players.Note(player.userID, kAwards));
    Need(state->awardLv != 0 && awards && awards->award, kNothingToTake);
    state->awardLv = 0;
    Keep(player, *state);
    host_.players.SetNote(player.userID, kAwards, "");
    RewardInfo all{.coin = awards->award->rewardInfo->coin + awards->awardLeagueMem->coins,
                   .gold = *awards->awardLeague->rewardInfo->gold};
    host_.goods.Give(player, all);
    client.Send(Private(COLLECT_CLUB_PASS_AWARD), *awards);
  }

  const FeatureHost host_;
  StampAlbums albums_;
  std::map<std::int64_t, double> earned_;  // points that are still to be told, by player
  std::int64_t entries_ = 0;
};

}  // namespace

namespace Clubs {
void Add(const FeatureHost& host) { host.gateway.Add<ClubHouse>(host); }
}  // namespace Clubs
