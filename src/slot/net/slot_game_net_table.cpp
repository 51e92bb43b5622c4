// The other players at the table, and table-wide games.

#include <algorithm>

#include "api/account.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/social.h"
#include "api/table.h"
#include "engine/log.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "protocol/payloads.h"
#include "sdk/modules/table_info.h"
#include "slot/events/table.h"
#include "slot/net/slot_game_net.h"

bool SlotGameNet::IsLocalUser(std::int64_t userID) const { return userID == GetModel<IAccountModel>()->UserID(); }

void SlotGameNet::OnPlayerEnter(bool, const PlayerInfoRef& player) {
  const Ref<IPlayerModel> players = GetModel<IPlayerModel>();
  players->TotalPlayer = GetModel<ITableModel>()->GetMaxPlayerCount();
  const bool isLocal = IsLocalUser(player->userID);
  if (isLocal) {
    const Ref<IAccountModel> user = GetModel<IAccountModel>();
    players->ResetData();
    player->nickName = user->NickName();
    player->headUrl = user->PicUrl();
    player->picUrl = user->PicUrl2();
  }
  players->OnPlayerEnter(player, isLocal);
  SendEvent(OnPlayerEnterEvent{});
}

void SlotGameNet::OnPlayerUpdate(const PlayerInfoRef& player) { GetModel<IPlayerModel>()->OnPlayerUpdate(player); }
void SlotGameNet::OnTrustee(std::int64_t userId, bool) { GetModel<IPlayerModel>()->OnTrustee(userId); }
void SlotGameNet::OnPlayerReady(std::int64_t userId) { GetModel<IPlayerModel>()->OnPlayerReady(userId); }

void SlotGameNet::OnPlayerLeave(std::int64_t userId) {
  const Ref<IPlayerModel> players = GetModel<IPlayerModel>();
  const int view = players->GetViewIDByUserID(userId);
  const bool isLocal = IsLocalUser(userId);
  if (view < 0) {
    if (isLocal) GetSystem<IMachineSystem>()->ReqLeaveTable(false);
    return;
  }
  if (!isLocal) SendEvent(OnPlayerLeaveEvent{.nUserID = userId, .nViewID = view});
  players->OnPlayerLeave(userId, isLocal);
}

void SlotGameNet::OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg) {
  if (const PlayerInfoRef player = GetModel<IPlayerModel>()->GetPlayerInfoByUserID(msg->fromUserID))
    GetSystem<IChatSystem>()->OnChatMessage(msg, player);
}

void SlotGameNet::OnInteractiveExpr(const msg::Sub<vexosdk::Ans_Pro_Gift>& msg) {
  if (msg->pubToUserID.empty()) return;
  const Ref<IPlayerModel> players = GetModel<IPlayerModel>();
  const std::int64_t to = msg->pubToUserID.front();
  const ChatInteractiveData data{.fromViewID = players->GetViewIDByUserID(msg->fromUserID),
                                 .toViewID = players->GetViewIDByUserID(to),
                                 .fromUserID = msg->fromUserID,
                                 .toUserID = to,
                                 .id = msg->id};
  if (data.fromViewID != -1 && data.toViewID != -1) SendEvent(OnInteractiveExprEvent{data});
}

// --- Wins of other players ---

void SlotGameNet::RspNotifyWinContent(const msg::Sub<Slot2::Rsp_RoomBroadcast>& broadcast) {
  const int view = GetModel<IPlayerModel>()->GetViewIDByUserID(broadcast->userID);
  if (view < 0 || IsLocalUser(broadcast->userID)) return;
  HandleWinContentMsg(*broadcast);
  SendEvent(RspNotifyWinContentEvent{.nUserID = broadcast->userID, .nViewID = view});
}

void SlotGameNet::HandleWinContentMsg(const Slot2::Rsp_RoomBroadcast& broadcast) {
  constexpr int kBigWin = 1;
  PlayerWinContentData data{
      .seatID = broadcast.seatID, .userID = broadcast.userID, .type = broadcast.type, .subType = broadcast.subType};
  if (data.type == kBigWin) data.extraMsg = msg::Parse<Slot2::Rsp_BigWin>(*broadcast.process);
  GetModel<IPlayerModel>()->OnNotifyWinContent(data);
}

// --- Table-wide games ---

// Returns the configuration of a table-wide game that starts when enough players have joined; else none.
static msg::Sub<PlatEvent::SocialCfg> CommonGame(const INet& net) {
  constexpr int kByPlayers = 1;
  const auto cfg = net.GetSystem<ISocialSystem>()->GetSocialCfg();
  return cfg && cfg->progressType == kByPlayers ? cfg : nullptr;
}

// Reads the data of the table-wide game, and prepares the last game for a replay.
void SlotGameNet::ParseSocialTCbGame(const msg::Sub<Slot2::TCbGame>& cbGame) {
  const auto cfg = CommonGame(*this);
  if (!cfg) return;
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  const msg::Sub<Slot2::TSocialGameType1> game =
      msg::Parse<Slot2::TSocialGameType1>(cbGame ? *cbGame->msgBytes : std::string());
  if (!game) return LogError("The table's common game is damaged.");
  LogInfo("ParseSocialTCbGame TSocialGameType1:" + msg::ToText(*game));
  social->SocialGameType1 = game;
  social->CBResultList = game->cbResult;
  std::ranges::stable_sort(social->CBResultList, std::greater(),
                           [](const auto& result) { return *result->triggerTime; });
  for (const auto& result : social->CBResultList)
    if (GetSystem<ILobbySystem>()->CheckIsSocialFinish(result->triggerTime))
      return ParseSocialResult(result, cfg->socialID, true);
}

static msg::Any PlayOf(const std::string& fullName, const std::string& bytes) {
  const msg::MessageType* const type = FindPlay(fullName);
  return type ? msg::Parse(*type, bytes) : msg::Any();
}

void SlotGameNet::ParseSocialResult(const msg::Sub<Slot2::TCbResult>& cbResult, int socialID, bool bReplay) {
  const std::string fullName = "slot2.TPlaySocial" + std::to_string(socialID);
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  social->CBResult = cbResult;
  social->CBPlay = cbResult ? PlayOf(fullName, *cbResult->cbPlays) : msg::Any();
  if (bReplay) {
    social->CBResult_Replay = social->CBResult;
    social->CBPlay_Replay = social->CBPlay;
  }
  LogInfo("ParseSocialResult fullName:" + fullName + ",isExist:" + (cbResult ? "True" : "False"));
}

void SlotGameNet::ParseSocialNotifyCbSync(const Slot2::Rsp_NotifyCbSync& notice) {
  const auto cfg = CommonGame(*this);
  if (!cfg) return;
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  const auto& running = social->SocialGameType1;
  // On a new table, the server doesn't send yet how many players are needed. Then the configuration's number counts.
  const int needed = running && running->needProgress > 0 ? *running->needProgress : *cfg->needProgress;
  if (running && int(running->socialUsers.size()) < needed) return running->socialUsers.push_back(notice.master);
  social->CBUserCacheList.push_back(notice.master);
  LogError("ParseSocialNotifyCbSync OverFlow");
}

void SlotGameNet::SetCBGameResult(const msg::Sub<Slot2::Rsp_NotifyCbTrigger>& notice) {
  GetModel<ISlotGameModel>()->CBGameResult = notice;
  const auto cfg = CommonGame(*this);
  if (!cfg) return;
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  const auto& result = notice->cbResult;
  const bool isWinner =
      result && std::ranges::any_of(result->usersWin, [&](const auto& win) { return IsLocalUser(win->userID); });
  social->IsTrigger = isWinner && !Define::C_Common::IsEnterSocial;
  if (social->IsTrigger)
    ParseSocialResult(result, cfg->socialID, false);
  else if (social->SocialGameType1)
    social->SocialGameType1->socialUsers.clear();
  social->CBUserCacheList.clear();
}
