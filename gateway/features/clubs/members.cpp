#include "gateway/features/clubs/club_house.h"
#include "gateway/features/neighbours.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using namespace ClubWorld;

void ClubHouse::OperateMember(GatewayClient& client, Player& player, const Req_OperClubMem& request) {
  const State state = Load(player);
  Require(state->clubInfo.has(), kNoClub);
  const std::int32_t role = Self(player, *state)->roleID;
  auto& members = state->clubInfo->memList;
  const auto other =
      std::ranges::find_if(members, [&](const auto& each) { return each->userID == request.operUserID; });
  Require(other != members.end(), kNoPlayer);
  Require(role < (*other)->roleID && (role == kLeader || request.oper == kKickOut), kNoRight);
  if (request.oper == kKickOut)
    members.erase(other);
  else
    (*other)->roleID = request.oper == kBindAdmin ? kAdmin : kOther;
  Save(player, *state);
  client.Send(Lobby(OPER_CLUB_MEM), Rsp_OperClubMem{.oper = *request.oper});
  client.Send(Lobby(SYNC_CLUB_MEM), Rsp_SyncClubMem{.oper = *request.oper, .userID = *request.operUserID});
}

void ClubHouse::SearchPlayer(GatewayClient& client, Player& player, const Req_SearchPlayer& request) {
  const std::int64_t id = request.searchID;
  const State state = Load(player);
  const bool isInClub = IsMember(state, id);
  Rsp_SearchPlayer answer;
  if (IsInvented(id)) answer.player = Person(id, kOther);
  if (IsNeighbour(id) && !isInClub) {
    answer.player->clubID = 0;
  } else if (IsInvented(id)) {
    const std::int64_t place = std::clamp<std::int64_t>((id - kFirstMember) / 100 - kFirstClub, 0, kClubs - 1);
    answer.player->clubID = isInClub ? *state->clubInfo->clubID : kFirstClub + place;
    answer.player->clubName = isInClub ? *state->clubInfo->name : std::string(kSeeds[place].name);
  }
  client.Send(Lobby(SEARCH_PLAYER), answer);
}
void ClubHouse::Invite(GatewayClient& client, Player&, const Req_InviteClubPlayer& request) {
  client.Send(Lobby(INVITE_CLUB_PLAYER), Rsp_InviteClubPlayer());
  for (const std::int64_t id : request.userList)
    if (IsNeighbour(id)) Later(client, 4, [this, &client, id](Player& player) { AddMember(client, player, id); });
}
Rsp_GetUserStatsInfo ClubHouse::Profile(std::int64_t userID) const {
  const ClubMemberInfo member = Member(userID, Now(), kOther);
  return Neighbours::ProfileAfter(400 + Mixed(userID) % 20'000, {.vipLv = *member.vipLv,
                                                                 .lv = *member.level,
                                                                 .nickName = *member.nickName,
                                                                 .userID = userID,
                                                                 .ipInfo = "US",
                                                                 .picUrl = *member.picUrl,
                                                                 .frame = 0});
}
