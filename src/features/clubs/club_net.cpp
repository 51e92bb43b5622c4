#include "features/clubs/club_net.h"

#include "api/account.h"
#include "api/club.h"
#include "api/profile_model.h"
#include "features/clubs/club_events.h"
#include "features/clubs/clubs.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "sdk/modules/gfw_game_private.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using msg::Sub;
using PlatMessages::Handle;

namespace {

void Send(int command, const msg::Message& request) {
  BaseModule::Module<GFW_GamePrivate>().SendGamePrivate(command, request);
}
template <class Event>
void Tell(const Event& event) {
  GameApp::Interface().SendEvent(event);
}
std::int64_t OwnID() { return GameApp::Interface().GetModel<IAccountModel>()->UserID(); }

// --- Replies and notices ---

// Sorts clubs: those with free places first, then higher levels, more members, and the player's country.
void SortClubs(std::vector<Sub<ClubInfo>>& clubs) {
  const std::string own = GameApp::Interface().GetModel<IProfileModel>()->Country();
  std::ranges::stable_sort(clubs, {}, [&own](const Sub<ClubInfo>& club) {
    const auto level = Clubs::System().GetClubLevelCfg(club->level);
    const bool isFull = !level || club->memNum >= level->maxNum;
    return std::tuple(isFull, -*club->level, -*club->memNum, *club->country != own, *club->country);
  });
}

void TakeInfo(const Sub<Rsp_GetClubInfo>& answer) {
  SortClubs(answer->recomList);
  ClubModel& model = Clubs::Model();
  model.ClubInfo = answer;
  model.ClubInvitedList = answer->invitedList;
  model.SelfClubInfo(answer->clubInfo);
  Tell(RspGetClubInfoEvent());
}

// After a change of the club's settings, the reply has no members and no chat. They are copied from the cached club.
void TakeOper(const Sub<Rsp_OperClubInfo>& answer) {
  ClubModel& model = Clubs::Model();
  if (const auto& known = model.SelfClubInfo(); answer->oper == ClubOperType::Change && answer->clubInfo && known) {
    auto& members = answer->clubInfo->memList;
    members.insert(members.end(), known->memList.begin(), known->memList.end());
    auto& chats = answer->clubInfo->chats;
    const auto& all = model.GetChatRecordList(EnumClubChatSort::All);
    chats.insert(chats.end(), all.begin(), all.end());
  }
  model.SelfClubInfo(answer->clubInfo);
  Tell(RspOperClubInfoEvent{answer->oper});
}

void TakeMember(const Sub<Rsp_SyncClubMem>& change) {
  Clubs::Model().UpdateMemberInfo(*change, OwnID());
  Tell(RspSyncClubMemEvent{change});
}

void TakeInvitation(const Sub<Rsp_SyncClubInvitenfo>& notice) {
  if (!notice->invitedInfo) return;
  ClubModel& model = Clubs::Model();
  model.RemoveInviteList(notice->invitedInfo->clubId);
  model.ClubInvitedList.push_back(notice->invitedInfo);
  Tell(RspSyncClubInviteInfoEvent());
}

void TakeInviteAnswer(const Sub<Rsp_OperClubInvite>& answer) {
  const bool agree = answer->agree == 1;
  if (agree)
    Clubs::Model().SelfClubInfo(answer->clubInfo);
  else
    Clubs::Model().RemoveInviteList(answer->clubID);
  Tell(RspOperClubInviteEvent{agree});
}

void TakeChat(const Sub<Rsp_SyncClubChat>& change) {
  Clubs::Model().UpdateSyncClubChat(*change);
  Tell(RspSyncClubChatEvent{change});
}

void TakeHelp(const Sub<Rsp_OperClubChat>& answer) {
  ClubModel& model = Clubs::Model();
  if (const auto self = model.Member(OwnID()); self && answer->oper == ClubChatOperType::Help)
    self->help += answer->addHelp;
  // Marks the request as collected now. Otherwise the player could collect it again until the server's update arrives.
  if (answer->oper == ClubChatOperType::Award)
    for (const auto& chat : model.GetChatRecordList(EnumClubChatSort::Request))
      if (chat->msgID == answer->msgID) chat->status = ClubHelpStatus::Collected;
  UnseenRewards::ShowIfPageClosed("UIClubMain", answer->rewardInfo);
  Tell(RspOperClubChatEvent{answer});
}

void TakeHelpState(const Sub<Rsp_NotifyClubHelpSt>& notice) {
  if (const auto& info = Clubs::Model().ClubInfo) {
    info->canSendTime = *notice->canSendTime;
    info->helpSt = notice->helpSt;
  }
  Tell(RspNotifyClubHelpStEvent{notice});
}

void TakePassAward(const Sub<Rsp_CollectClubPassAward>& answer) {
  if (const auto& info = Clubs::Model().ClubInfo) info->awardLv = 0;
  Tell(RspCollectClubPassAwardEvent{answer});
}

// --- Handlers by command ---

constexpr PlatHandler kHandlers[] = {
    {GET_CLUB_INFO, Handle<TakeInfo>},
    {OPER_CLUB_INFO, Handle<TakeOper>},
    {OPER_CLUB_MEM, Handle<Rsp_OperClubMem, [](const auto& answer) { Tell(RspOperClubMemEvent{answer->oper}); }>},
    {SEARCH_CLUB_INFO,
     Handle<Rsp_SearchClubInfo, [](const auto& answer) { Tell(RspSearchClubInfoEvent{answer->clubInfo}); }>},
    {SEARCH_PLAYER, Handle<Rsp_SearchPlayer, [](const auto& answer) { Tell(RspSearchPlayerEvent{answer->player}); }>},
    {SYNC_CLUB_MEM, Handle<TakeMember>},
    {INVITE_CLUB_PLAYER, Handle<Rsp_InviteClubPlayer, [](const auto&) { Tell(RspInviteClubPlayerEvent()); }>},
    {SYNC_CLUB_INVITE_INFO, Handle<TakeInvitation>},
    {OPER_CLUB_INVITE, Handle<TakeInviteAnswer>},
    {SYNC_CLUB_CHAT, Handle<TakeChat>},
    {NOTIFY_CLUB_ADD_SCORE,
     Handle<Rsp_NotifyClubAddPoint, [](const auto& notice) { Tell(RspNotifyClubAddPointEvent{notice}); }>},
    {NOTIFY_CLUB_HELPST, Handle<TakeHelpState>},
};

// Handlers for the replies to requests that PlatMessages::Ask has sent.
constexpr PlatHandler kAnswers[] = {{COLLECT_CLUB_PASS_AWARD, Handle<TakePassAward>},
                                    {OPER_CLUB_CHAT, Handle<TakeHelp>}};

}  // namespace

std::span<const PlatHandler> ClubHandlers() { return kHandlers; }
std::span<const PlatHandler> ClubAnswers() { return kAnswers; }

ClubNet::ClubNet() {
  GFW_GamePrivate::gamePrivateMsgEvent.Add(*this,
                                           [this](int command, std::string_view body) { Receive(command, body); });
}

void ClubNet::Receive(int command, std::string_view body) {
  const auto handler = std::ranges::find(kHandlers, command, &PlatHandler::cmdId);
  if (handler != std::end(kHandlers)) handler->handle(body);
}

// --- Requests ---

void ClubNet::ReqGetClubInfo() { Send(GET_CLUB_INFO, Req_GetClubInfo()); }
// Until the reply, the pages still offer to found, to join or to leave a club.
void ClubNet::ReqOperClubInfo(const Req_OperClubInfo& request) { PlatMessages::AskOnce(OPER_CLUB_INFO, request); }
void ClubNet::ReqJoinClubInfo(std::int64_t clubID) { ReqOperClubInfo({.oper = ClubOperType::Join, .clubID = clubID}); }
void ClubNet::ReqExitClubInfo() { ReqOperClubInfo({.oper = ClubOperType::Exit}); }
void ClubNet::ReqSearchClubInfo(const std::string& text) {
  Send(SEARCH_CLUB_INFO, Req_SearchClubInfo{.searchStr = text});
}
void ClubNet::ReqSearchPlayer(std::int64_t userID) { Send(SEARCH_PLAYER, Req_SearchPlayer{.searchID = userID}); }
void ClubNet::ReqInviteClubPlayer(std::int64_t userID, std::int64_t clubID) {
  Req_InviteClubPlayer request{.clubID = clubID};
  request.userList = {userID};
  Send(INVITE_CLUB_PLAYER, request);
}
void ClubNet::ReqOperClubInvite(bool agree, std::int64_t clubID) {
  Send(OPER_CLUB_INVITE, Req_OperClubInvite{.agree = agree, .clubID = clubID});
}
void ClubNet::ReqOperClubMem(int oper, std::int64_t userID) {
  PlatMessages::Ask(OPER_CLUB_MEM, Req_OperClubMem{.oper = oper, .operUserID = userID});
}
// Sends a chat message. Assigning type and text again makes sure that they are sent even with their default values.
void ClubNet::ReqSyncClubChat(const Req_SyncClubChat& request) {
  Req_SyncClubChat whole{.type = *request.type, .chat = *request.chat};
  whole.itemHelp = request.itemHelp;
  Send(SYNC_CLUB_CHAT, whole);
}
void ClubNet::ReqOperClubChat(int oper, std::int64_t msgID) {
  PlatMessages::Ask(OPER_CLUB_CHAT, Req_OperClubChat{.oper = oper, .msgID = msgID});
}
void ClubNet::ReqCollectClubPassAward() { PlatMessages::Ask(COLLECT_CLUB_PASS_AWARD, Req_CollectClubPassAward()); }
