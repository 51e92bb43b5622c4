// Clubs with invented members, who chat, ask for help and give it. A season lasts a week.

#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/clubs/club_house.h"
#include "gateway/features/neighbours.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace ClubWorld;

ClubHouse::ClubHouse(const FeatureHost& host) : FeaturePart(host), albums_(host) {
  TellAtLogin([this](const Player& player) { return ClubConfig(Worth(player)); });
  AnswerMember(GET_CLUB_INFO, &ClubHouse::TellAll);
  AnswerMember(OPER_CLUB_INFO, &ClubHouse::Operate);
  AnswerMember(OPER_CLUB_MEM, &ClubHouse::OperateMember);
  AnswerMember(SEARCH_CLUB_INFO, &ClubHouse::Search);
  AnswerMember(SEARCH_PLAYER, &ClubHouse::SearchPlayer);
  AnswerMember(INVITE_CLUB_PLAYER, &ClubHouse::Invite);
  AnswerMember(OPER_CLUB_INVITE, &ClubHouse::AnswerInvitation);
  AnswerMember(SYNC_CLUB_CHAT, &ClubHouse::Chat);
  AnswerMember(OPER_CLUB_CHAT, &ClubHouse::Help);
  AnswerMember(COLLECT_CLUB_PASS_AWARD, &ClubHouse::Collect);
  for (const std::int32_t rank : {kClubRank, kMemberRank})
    Answer<Req_GetRankList>(GET_RANK_LIST, rank, [this, rank](GatewayClient& client, Player& player, const auto&) {
      client.Send(Lobby(GET_RANK_LIST), Ranking(player, rank));
    });
  OnStake(&ClubHouse::Count);
  AddWishes();
}

// Sends the profile of an invented member. The general reply to this request only has the player's own profile.
void ClubHouse::Overheard(GatewayClient& client, const GatewayMessage& message) {
  if (message.id != Lobby(GET_USER_STATS_INFO)) return;
  const auto request = msg::Parse<Req_GetUserStatsInfo>(message.body);
  if (request && request->userID >= kFirstMember)
    client.After(0, [this, &client, id = *request->userID] { client.Send(Lobby(GET_USER_STATS_INFO), Profile(id)); });
}

void ClubHouse::Require(bool holds, Refusal otherwise) {
  if (!holds) throw Refused{otherwise};
}

// Calls `call` after `seconds`, if the player is still connected.
void ClubHouse::Later(GatewayClient& client, double seconds, std::function<void(Player&)> call) {
  client.After(seconds, [this, &client, call = std::move(call)] {
    host_.gateway.RunInTransaction(&client, [&] {
      if (Player* const player = host_.players.Of(client)) call(*player);
    });
  });
}

void ClubHouse::AddWishes() {
  OnWish("club", [this](GatewayClient&, Player& player, const Wish& wish) {
    const State state = Load(player);
    JoinClub(player, *state, int(wish.Number(0, 1)) - 1);
    const auto role = std::int32_t(wish.Number(1, kOther));
    if (role == kLeader) state->clubInfo->memList.front()->roleID = kAdmin;
    Self(player, *state)->roleID = role;
    Save(player, *state);
  });
  OnWish("club invitation", [this](GatewayClient& client, Player& player, const Wish& wish) {
    BeInvited(client, player, int(wish.Number(0, 4)) - 1);
  });
  OnWish("club points",
         [this](GatewayClient& client, Player& player, const Wish& wish) { AddPoints(client, player, wish.Number()); });
  OnWish("club asks", [this](GatewayClient&, Player& player, const Wish& wish) {
    const State state = Load(player);
    if (!state->clubInfo) return;
    MemberAsks(player, *state->clubInfo, kStamp, std::int32_t(wish.Number(0, 1)));
    Save(player, *state);
  });
  OnWish("club season", [this](GatewayClient& client, Player& player, const Wish&) {
    const State state = Load(player);
    if (!state->clubInfo) return;
    EndSeason(player, *state);
    Save(player, *state);
    client.Send(Lobby(GET_CLUB_INFO), *state);
  });
}

// --- The player's club ---

msg::Sub<ClubMemberInfo> ClubHouse::Self(const Player& player, const Rsp_GetClubInfo& state) {
  if (state.clubInfo)
    for (const auto& member : state.clubInfo->memList)
      if (member->userID == player.userID) return member;
  return {};
}

State ClubHouse::Load(Player& player) {
  State state = state_.Known(player);
  const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
  if (!state) {
    state = Rsp_GetClubInfo{.canSendTime = 0, .awardLv = 0};
    state->invitedList.push_back(Invitation(1));
    host_.players.SaveValue(player.userID, kInvitedOn, std::to_string(today));
  }
  if (state->helpSt.size() != 2 || state->helpSend.empty() || state->helpSend[0] < today) {
    state->helpSend = {std::int32_t(today)};
    state->helpSt.clear();
    for (const std::int32_t type : {0, 1}) state->helpSt.push_back(HelpSt{.itemType = type, .sendNum = 0});
  }
  if (!state->clubInfo) return state;
  if (Now() >= state->clubInfo->endTime) EndSeason(player, *state);
  UpdateClub(player, *state);
  return state;
}

bool ClubHouse::IsNeighbour(std::int64_t id) {
  return id >= Neighbours::kFirstID && id < Neighbours::kFirstID + Neighbours::kCount;
}
ClubMemberInfo ClubHouse::Person(std::int64_t id, std::int32_t role) const {
  ClubMemberInfo person = Member(id, Now(), role);
  if (!IsNeighbour(id)) return person;
  const int who = int(id - Neighbours::kFirstID);
  person.nickName = Neighbours::kNames[who];
  person.level = Neighbours::Level(who);
  person.picUrl = Neighbours::Picture(who);
  return person;
}
// The points that a member has at `time`, earned in this season and in this club.
std::int64_t ClubHouse::PointsAt(const Player& player, std::int64_t id, std::int64_t time) const {
  const std::int64_t joined = host_.players.Number(player.userID, kJoinedAt + std::to_string(id));
  return PointsAfter(id, time - std::max(joined, EndOf(SeasonAt(time) - 1)));
}
ClubMemberInfo ClubHouse::MemberOf(const Player& player, std::int64_t id, std::int32_t role) {
  ClubMemberInfo member = Person(id, role);
  member.point = PointsAt(player, id, Now());
  return member;
}

// Adds the points that other members have earned since the player was last seen.
void ClubHouse::PlayUntil(const Player& player, Rsp_GetClubInfo& state, std::int64_t time) const {
  PlatEvent::ClubInfo& club = *state.clubInfo;
  const std::int64_t seen = Self(player, state)->lastLogin;
  for (const auto& member : club.memList) {
    if (member->userID == player.userID) continue;
    const std::int64_t earned = PointsAt(player, member->userID, time) - PointsAt(player, member->userID, seen);
    member->point += earned, club.curPoint += earned;
  }
}

// Brings the club up to date: since the last request, its members have won points, helped and chatted.
void ClubHouse::UpdateClub(const Player& player, Rsp_GetClubInfo& state) {
  PlatEvent::ClubInfo& club = *state.clubInfo;
  for (auto& member : club.memList) {
    const std::int64_t earned = member->point;
    if (member->userID != player.userID) {
      const std::int32_t help = member->help;
      member = MemberOf(player, member->userID, member->roleID);
      member->help = help;
    } else {
      member->nickName = player.nickName, member->picUrl = player.picUrl, member->picUrl2 = player.picUrl2;
      member->level = std::int32_t(player.level), member->frame = std::int32_t(player.frame);
      member->online = 1, member->lastLogin = Now();
    }
    club.curPoint += member->point - earned;
  }
  club.memNum = std::int32_t(club.memList.size());
  for (const auto& chat : club.chats) AddHelpers(club, *chat);
  for (const std::int32_t item : {kCoins, kStamp}) {
    const bool isAsked = std::ranges::any_of(club.chats, [&](const auto& chat) {
      return chat->type == kRequest && chat->status == kOpen && chat->sendUserID != player.userID &&
             chat->itemHelp->itemType == item;
    });
    if (isAsked) continue;
    auto place = std::int32_t(Mixed(Now() / kHourSeconds) % StampRules::kAlbum);
    // Shiny stamps can't be given away, so the member asks for the stamp before it in the album.
    if (StampAlbums::Kind(place) == StampRules::kShiny) place -= 1;
    MemberAsks(player, club, item, place + 1);
  }
  MemberTalks(player, club);
  // Deletes the oldest chats, except for help that the player can still collect.
  constexpr std::ptrdiff_t kMaxChats = 60;
  std::ptrdiff_t excess = std::ssize(club.chats) - kMaxChats;
  std::erase_if(club.chats, [&](const auto& chat) {
    const bool isUnclaimed = chat->sendUserID == player.userID && chat->status == kFilled;
    return !isUnclaimed && excess-- > 0;
  });
}

// Adds a request for coins or a stamp by an invented member. Each hour, it is another member's turn.
void ClubHouse::MemberAsks(const Player& player, PlatEvent::ClubInfo& club, std::int32_t item, std::int32_t stamp) {
  const std::size_t members = club.memList.size(), first = Mixed(Now() / kHourSeconds) % members;
  for (std::size_t i = 0; i < members; ++i) {
    const auto& member = club.memList[(first + i) % members];
    if (member->userID == player.userID || member->userID % 2 != item) continue;
    std::erase_if(club.chats, [&](const auto& chat) {
      return chat->type == kRequest && chat->sendUserID == member->userID && chat->status == kCollected;
    });
    ChatInfo chat = NewMessage(*member, kRequest, "", Now() - 60);
    if (item == kStamp) {
      chat.itemHelp = ItemHelp{.itemType = kStamp};
      chat.itemHelp->stamp = StampInfo{.season = albums_.Season(player), .stampID = stamp, .num = 1};
    }
    return club.chats.push_back(std::move(chat));
  }
}

// Adds the members who have helped with a request since the last update.
void ClubHouse::AddHelpers(const PlatEvent::ClubInfo& club, ChatInfo& chat) const {
  if (chat.type != kRequest || chat.status != kOpen) return;
  const bool isInvented = IsInvented(chat.sendUserID);
  if (chat.itemHelp->itemType == kStamp) return GiveStamp(club, chat, isInvented);
  const std::int64_t pause = isInvented ? 1'800 : kHelperPause;
  std::int64_t helpers = std::min<std::int64_t>(kHelpersNeeded, (Now() - chat.sendTime / 1000) / pause);
  for (const auto& member : club.memList) {
    if (std::ssize(chat.process) >= helpers) break;
    const std::int64_t id = member->userID;
    if (IsInvented(id) && id != chat.sendUserID && std::ranges::count(chat.process, id) == 0)
      chat.process.push_back(id);
  }
  if (std::ssize(chat.process) >= kHelpersNeeded) chat.status = isInvented ? kCollected : kFilled;
}

// After 8 quiet hours, a member says something.
void ClubHouse::MemberTalks(const Player& player, PlatEvent::ClubInfo& club) {
  // - kQuietTime: seconds without a message, after which a member writes one
  // - kAge: how many seconds ago this new message seems to have been written
  constexpr std::int64_t kQuietTime = 8 * kHourSeconds, kAge = 300;
  const bool isQuiet = std::ranges::none_of(club.chats, [this](const auto& chat) {
    return chat->type != kRequest && chat->sendTime / 1000 > Now() - kQuietTime;
  });
  const std::uint32_t any = Mixed(Now());
  const auto& member = club.memList[any % club.memList.size()];
  if (isQuiet && member->userID != player.userID)
    club.chats.push_back(NewMessage(*member, kText, kWords[any / 100 % std::size(kWords)], Now() - kAge));
}

void ClubHouse::GiveStamp(const PlatEvent::ClubInfo& club, ChatInfo& chat, bool isInvented) const {
  if (Now() - chat.sendTime / 1000 < (isInvented ? 7'200 : 2 * kHelperPause)) return;
  for (const auto& member : club.memList)
    if (IsInvented(member->userID) && member->userID != chat.sendUserID)
      return Give(*member, chat, isInvented ? kCollected : kFilled);
}

void ClubHouse::Give(const ClubMemberInfo& by, ChatInfo& chat, std::int32_t status) {
  chat.process.push_back(*by.userID);
  chat.giver = Giver{
      .userID = *by.userID, .nickName = *by.nickName, .picUrl = *by.picUrl, .picUrl2 = *by.picUrl2, .frame = *by.frame};
  chat.status = status;
}

ChatInfo ClubHouse::NewMessage(const ClubMemberInfo& by, std::int32_t type, const std::string& text,
                               std::int64_t time) {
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

ClubInvitedInfo ClubHouse::Invitation(int place) {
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

void ClubHouse::BeInvited(GatewayClient& client, Player& player, int place) {
  const State state = Load(player);
  const ClubInvitedInfo invitation = Invitation(place);
  state->invitedList.push_back(msg::Clone(invitation));
  Save(player, *state);
  client.Send(Lobby(SYNC_CLUB_INVITE_INFO), Rsp_SyncClubInvitenfo{.invitedInfo = msg::Clone(invitation)});
}

// Invites a player without a club once a day.
void ClubHouse::AwaitInvitation(GatewayClient& client) {
  constexpr double kDelay = 60;
  constexpr int kOpenClubs = 4;  // the first four clubs accept every player
  Later(client, kDelay, [this, &client](Player& player) {
    const std::int64_t today = Calendar::DayOf(host_.gateway.nowMillis());
    const State state = Load(player);
    if (state->clubInfo || !state->invitedList.empty() || host_.players.Number(player.userID, kInvitedOn) >= today)
      return;
    host_.players.SaveValue(player.userID, kInvitedOn, std::to_string(today));
    BeInvited(client, player, int(today % kOpenClubs));
  });
}

void ClubHouse::TellAll(GatewayClient& client, Player& player, const Req_GetClubInfo&) {
  const State state = Load(player);
  Save(player, *state);
  if (state->clubInfo) {
    AwaitMembers(client, player, *state->clubInfo);
  } else {
    for (int place = 0; place < kClubs; ++place) state->recomList.push_back(Club(place));
    AwaitInvitation(client);
  }
  client.Send(Lobby(GET_CLUB_INFO), *state);
}

// --- Founding, joining, leaving ---

void ClubHouse::BeginSeason(const Player& player, PlatEvent::ClubInfo& club) const {
  const std::int64_t season = SeasonAt(Now());
  club.endTime = EndOf(season);
  club.leagueSeason = std::int32_t(season % 100);
  club.isLeagueOn = 1;
  club.memLeagueCfgs.clear();
  for (std::size_t i = 0; i < std::size(kMemberRanks); ++i)
    club.memLeagueCfgs.push_back(LeagueMemberRankCfg{.rank = kMemberRanks[i], .coin = Worth(player) * kMemberCoins[i]});
}

void ClubHouse::AddSelf(const Player& player, PlatEvent::ClubInfo& club, std::int32_t role) const {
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

void ClubHouse::JoinClub(const Player& player, Rsp_GetClubInfo& state, int place) {
  constexpr std::int64_t kInterval = 1'500;
  PlatEvent::ClubInfo club = Club(std::clamp(place, 0, kClubs - 1));
  for (int i = 0; i < club.memNum; ++i)
    club.memList.push_back(Member(MemberID(club.clubID, i), Now(), i == 0 ? kLeader : i < 3 ? kAdmin : kOther));
  for (int i = 0; i < int(std::size(kWords)); ++i)
    club.chats.push_back(NewMessage(*club.memList[std::size_t(i) % club.memList.size()], kText, kWords[i],
                                    Now() - kInterval * (std::int64_t(std::size(kWords)) - i)));
  club.chats.push_back(NewMessage(*club.memList.front(), kFace, "9", Now() - kInterval / 2));
  for (const auto& member : club.memList) club.curPoint += member->point;
  AddSelf(player, club, kOther);
  BeginSeason(player, club);
  state.clubInfo = std::move(club);
  state.invitedList.clear();
  UpdateClub(player, state);
}

void ClubHouse::Check(const Player& player, const PlatEvent::ClubInfo& club) const {
  Require(player.level >= club.limitLevel, kLowLevel);
  Require(host_.players.vip(player).tier >= club.limitVip, kLowVip);
  Require(club.memNum < MaxMembers(club.level), kClubIsFull);
}

int ClubHouse::PlaceOfClub(std::int64_t clubID) {
  const std::int64_t place = clubID - kFirstClub;
  Require(place >= 0 && place < kClubs, kNoClub);
  return int(place);
}

void ClubHouse::Operate(GatewayClient& client, Player& player, const Req_OperClubInfo& request) {
  const State state = Load(player);
  const bool hasClub = state->clubInfo.has();
  Rsp_OperClubInfo answer;
  answer.oper = request.oper;
  switch (request.oper) {
    case kCreate:
      Require(!hasClub, kInClub);
      FoundClub(client, player, *state, request);
      break;
    case kChange: {
      Require(hasClub, kNoClub);
      const std::int32_t role = Self(player, *state)->roleID;
      Require(role == kLeader || (role == kAdmin && state->clubInfo->auth == 1), kNoRight);
      CheckName(*request.name, *state->clubInfo->name);
      ApplySettings(*state->clubInfo, request);
      break;
    }
    case kJoin: {
      Require(!hasClub, kInClub);
      const int place = PlaceOfClub(request.clubID);
      Check(player, Club(place));
      JoinClub(player, *state, place);
      break;
    }
    case kExit:
      Require(hasClub, kNoClub);
      SendUnclaimedHelp(player, *state->clubInfo);
      state->clubInfo = nullptr;
      break;
    default:
      return;
  }
  Save(player, *state);
  if (state->clubInfo) {
    answer.clubID = *state->clubInfo->clubID;
    answer.clubInfo = msg::Clone(*state->clubInfo);
    if (request.oper == kChange) answer.clubInfo->memList.clear(), answer.clubInfo->chats.clear();
  }
  client.Send(Lobby(OPER_CLUB_INFO), answer);
}

void ClubHouse::CheckName(const std::string& name, const std::string& own) {
  Require(!std::ranges::all_of(name, [](unsigned char c) { return std::isdigit(c) != 0; }), kNumericName);
  Require(name == own || std::ranges::none_of(kSeeds, [&](const Seed& seed) { return name == seed.name; }),
          kNameExists);
}

void ClubHouse::ApplySettings(PlatEvent::ClubInfo& club, const Req_OperClubInfo& request) {
  club.name = *request.name, club.sign = *request.sign, club.country = *request.country;
  club.limitLevel = *request.limitLevel, club.limitVip = *request.limitVip, club.kickDay = *request.kickDay;
  club.st = *request.st, club.icon = *request.icon, club.auth = *request.auth;
}

void ClubHouse::FoundClub(GatewayClient& client, Player& player, Rsp_GetClubInfo& state,
                          const Req_OperClubInfo& request) {
  CheckName(*request.name, "");
  Require(player.diamonds >= kCost, kTooFewDiamonds);
  player.diamonds -= kCost;
  host_.players.Keep(player);
  host_.players.TellAll(client);
  PlatEvent::ClubInfo club{
      .clubID = 50'000 + player.userID % 40'000, .level = 1, .point = 0, .section = 1, .leagueLv = 1};
  ApplySettings(club, request);
  AddSelf(player, club, kLeader);
  BeginSeason(player, club);
  state.clubInfo = std::move(club);
  state.invitedList.clear();
  AwaitMembers(client, player, *state.clubInfo);
}

// Lets invented players join a new club one by one, if they have the required level and VIP tier.
void ClubHouse::AwaitMembers(GatewayClient& client, const Player& player, const PlatEvent::ClubInfo& club) {
  constexpr double kInterval = 6;
  constexpr std::int64_t kCandidates = 500;  // number of invented players to try
  if (club.st == 0) return;                  // members join by invitation only
  const auto canJoin = [&](std::int64_t id) {
    const ClubMemberInfo who = Person(id, kOther);
    return who.level >= club.limitLevel && who.vipLv >= club.limitVip &&
           host_.players.Number(player.userID, kJoinedAt + std::to_string(id)) == 0;
  };
  const int wanted = 1 + kHelpersNeeded + 2 * (club.level - 1), members = int(club.memList.size());
  const std::int64_t first = MemberID(club.clubID % 997, 0);
  int joiningCount = 0;
  for (std::int64_t id = first; members + joiningCount < wanted && id < first + kCandidates; ++id)
    if (canJoin(id))
      Later(client, kInterval * ++joiningCount, [this, &client, id](Player& self) { AddMember(client, self, id); });
}

bool ClubHouse::IsMember(const State& state, std::int64_t id) {
  return state->clubInfo &&
         std::ranges::any_of(state->clubInfo->memList, [id](const auto& each) { return each->userID == id; });
}
void ClubHouse::AddMember(GatewayClient& client, Player& player, std::int64_t id) {
  const State state = Load(player);
  if (!state->clubInfo || std::ssize(state->clubInfo->memList) >= MaxMembers(state->clubInfo->level) ||
      IsMember(state, id))
    return;
  host_.players.SaveValue(player.userID, kJoinedAt + std::to_string(id), std::to_string(Now()));
  ClubMemberInfo member = MemberOf(player, id, kOther);
  state->clubInfo->memList.push_back(msg::Clone(member));
  const ChatInfo hello = NewMessage(member, kText, kReplies[std::size_t(id) % std::size(kReplies)], Now());
  state->clubInfo->chats.push_back(msg::Clone(hello));
  Save(player, *state);
  client.Send(Lobby(SYNC_CLUB_MEM), Rsp_SyncClubMem{.oper = kJoined, .userID = id, .memberInfo = std::move(member)});
  client.Send(Lobby(SYNC_CLUB_CHAT), Rsp_SyncClubChat{.chatInfo = msg::Clone(hello), .oper = 0});
}

void ClubHouse::Search(GatewayClient& client, Player&, const Req_SearchClubInfo& request) {
  const auto small = [](std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
  };
  Rsp_SearchClubInfo answer;
  const std::string wanted = small(*request.searchStr);
  for (int place = 0; place < kClubs && !answer.clubInfo; ++place)
    if (wanted == std::to_string(kFirstClub + place) || small(kSeeds[place].name).find(wanted) != std::string::npos)
      answer.clubInfo = Club(place);
  client.Send(Lobby(SEARCH_CLUB_INFO), answer);
}

void ClubHouse::AnswerInvitation(GatewayClient& client, Player& player, const Req_OperClubInvite& request) {
  const State state = Load(player);
  Rsp_OperClubInvite answer{.agree = *request.agree, .clubID = *request.clubID};
  std::erase_if(state->invitedList, [&](const auto& each) { return each->clubId == request.clubID; });
  if (request.agree == 1) {
    Require(!state->clubInfo, kInClub);
    JoinClub(player, *state, PlaceOfClub(request.clubID));
    answer.clubInfo = msg::Clone(*state->clubInfo);
  }
  Save(player, *state);
  client.Send(Lobby(OPER_CLUB_INVITE), answer);
}

namespace Clubs {
void Add(const FeatureHost& host) { host.gateway.Add<ClubHouse>(host); }
}  // namespace Clubs
