#include "sdk/modules/gfw_table.h"

#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using namespace vexosdk;

namespace {

// Makes a request with the IDs of this table.
template <class Request>
Request AtTable(const TableInfo& table) {
  Request request;
  request.roomID = table.roomID;
  request.tableID = table.tableID;
  return request;
}

// Makes a handler that does nothing but pass the message on to the game. Malformed messages are ignored.
template <class Message, class Call>
auto PassToGame(GFW_Table& table, Call call) {
  return [&table, call](std::string_view bytes) {
    const auto message = msg::Parse<Message>(bytes);
    if (message && table.Game()) call(*table.Game(), message);
  };
}
auto PassToGame(GFW_Table& table, void (IGame::*call)()) {
  return [&table, call](std::string_view) {
    if (table.Game()) (*table.Game().*call)();
  };
}
auto PassResultToGame(GFW_Table& table, GFW_Table::PlayerActionIDEnum action) {
  return PassToGame<Ans_NormalReturn>(table, [action](IGame& game, const auto& result) {
    game.OnActionResult(action, result->retCode, result->retMsg);
  });
}

}  // namespace

// ---- Requests ----

void GFW_Table::ReqEnterTable(std::int32_t secenId, bool autoReady, std::int32_t roomId, std::int32_t tableId,
                              std::int32_t seatId, std::int32_t extend, const std::string& secreKey) {
  if (secenId < 0) return;
  Log->LogDebugFormat("table -> req enter table , secenId = {0}", {secenId});
  Req_EnterTable request;
  request.secenID = secenId;
  request.roomID = roomId;
  request.tableID = tableId;
  request.seatID = seatId;
  request.autoReady = autoReady;
  request.secretKeys = {secreKey};
  request.extend = extend;
  request.userID = GameSDK::GamePlat().UserID();
  request.gameID = GameSDK::GamePlat().GameId();
  wantedScene_ = secenId;
  SendMsg(CMD_ID_ENTER_TABLE, request, secenId);
}

void GFW_Table::ReqChangeTable(std::int32_t secenID, std::int32_t roomID, std::int32_t tableID, std::int32_t extend) {
  Log->LogDebugFormat("table -> req change table , secenId = {0}", {secenID});
  Req_ChangeTable request;
  request.gameID = DataModel().gameId;
  request.roomID = roomID;
  request.tableID = tableID;
  request.secenID = secenID;
  request.extend = extend;
  wantedScene_ = secenID;
  SendMsg(CMD_ID_CHANGE_TABLE, request);
}

void GFW_Table::ReqLeaveTable(bool bForce) {
  Log->LogDebugFormat("table -> req leave table , secenId = {0}", {GetTableInfo()->roomID});
  auto request = AtTable<Req_LeaveTable>(*GetTableInfo());
  request.isForce = bForce;
  SendMsg(CMD_ID_LEAVE_TABLE, request);
}

void GFW_Table::ReqReady() { SendMsg(CMD_ID_PLAT_READY, AtTable<Req_ReadyGame>(*GetTableInfo())); }
void GFW_Table::ReqStandup() { SendMsg(CMD_ID_STAND_UP, AtTable<Req_StandUp>(*GetTableInfo())); }

void GFW_Table::ReqTrustee(bool isTrustee) {
  auto request = AtTable<Req_Trusteeship>(*GetTableInfo());
  request.sign = isTrustee;
  SendMsg(CMD_ID_TRUSTEE, request);
}

void GFW_Table::ReqKickUser(std::int64_t userID, std::int32_t reason, std::int32_t subReason) {
  auto request = AtTable<Req_KickUser>(*GetTableInfo());
  request.kickUserID = userID;
  request.reason = reason;
  request.subReason = subReason;
  SendMsg(CMD_ID_KICKET_USER, request);
}

void GFW_Table::ReqSitdown(std::int32_t seatId, bool autoReady) {
  auto request = AtTable<Req_SitDown>(*GetTableInfo());
  request.seatID = seatId;
  request.autoReady = autoReady;
  SendMsg(CMD_ID_SITE_DOWN, request);
}

void GFW_Table::ReqDissolveTable(std::int32_t sign) {
  auto request = AtTable<Req_Dissolve>(*GetTableInfo());
  request.sign = sign;
  SendMsg(CMD_ID_DISSOLVE, request);
}

void GFW_Table::SendInteractiveExpr(std::int32_t id, const UserIds& pubToUserID, const UserIds& priToUserID) {
  auto request = AtTable<Req_Pro_Gift>(*GetTableInfo());
  request.id = id;
  request.newCmd = 1;
  request.pubToUserID = pubToUserID;
  request.priToUserID = priToUserID;
  SendMsg(CMD_ID_INTERACTIVE_EXPR, request);
}

void GFW_Table::SendChatMessage(const std::string& chatMsg, const UserIds& pubToUserID, const UserIds& priToUserID,
                                std::int32_t type) {
  auto request = AtTable<Req_Pro_Chat>(*GetTableInfo());
  request.msg = chatMsg;
  request.pubToUserID = pubToUserID;
  request.priToUserID = priToUserID;
  request.type = type;
  SendMsg(CMD_ID_CHAT, request);
}

void GFW_Table::SendGameMessage(std::int32_t cmdId, std::string_view bytes) {
  auto envelope = AtTable<Pro_GameMsg>(*GetTableInfo());
  envelope.gameCmdID = cmdId;
  envelope.paramBytes = std::string(bytes);
  SendMsg(CMD_ID_GAME_MESSAGE, envelope);
}

void GFW_Table::SendGameMessage(std::int32_t cmdId, const msg::Message& msg) {
  SendGameMessage(cmdId, msg::Serialize(msg));
}

// ---- The game ----

void GFW_Table::SetGame(Ref<IGame> game) {
  DataModel().game = game;
  if (!game) {
    // The player has left the table. At the next login, the server may put the player into any other one.
    wantedScene_ = 0;
    return;
  }
  GameSDK::Net().Resume();
  OnBrokeBack();
}

void GFW_Table::OnBrokeBack() {
  if (std::exchange(DataModel().isBrokeBack, false)) NotityPlayerEnterTable();
}

void GFW_Table::NotityPlayerEnterTable() {
  for (const PlayerInfoRef& player : std::vector(GetTableInfo()->players))
    if (Game()) Game()->OnPlayerEnter(true, player);
}

bool GFW_Table::CheckGameTopID(std::int32_t, std::string_view bytes) const {
  const auto envelope = NetMsgDeserialize<Pro_GameMsg>(bytes);
  return envelope && std::ranges::count(_arrTopGameID, *envelope->gameCmdID) != 0;
}

// ---- Messages from the gateway ----

void GFW_Table::RegisterNetProcess() {
  const auto expression =
      PassToGame<Ans_Pro_Gift>(*this, [](IGame& game, const auto& gift) { game.OnInteractiveExpr(gift); });
  SystemDicProcess = {
      {CMD_ID_ENTER_TABLE, Handler(&GFW_Table::OnEnterTable)},
      {CMD_ID_ADD_PLAYER, Handler(&GFW_Table::OnPlayerEnter)},
      {CMD_ID_UPDATE_PLAYER, Handler(&GFW_Table::OnUpdatePlayer)},
      {CMD_ID_PLAYER_LEAVE, Handler(&GFW_Table::OnPlayerLeave)},
      {CMD_ID_GAME_MESSAGE, Handler(&GFW_Table::OnGameMessage)},
      {CMD_ID_START_GAME, PassToGame(*this, &IGame::OnGameStart)},
      {CMD_ID_GAME_END, PassToGame(*this, &IGame::OnGameEnd)},
      {CMD_ID_ON_TRUSTEE, PassToGame<Ans_NotifyTrusteeship>(
                              *this, [](IGame& game, const auto& m) { game.OnTrustee(m->userID, m->sign == 1); })},
      {CMD_ID_PLAT_READY,
       PassToGame<Ans_NotifyReady>(*this, [](IGame& game, const auto& m) { game.OnPlayerReady(m->userID); })},
      {CMD_ID_CHAT, Handler(&GFW_Table::OnChat)},
      {CMD_ID_INTERACTIVE_EXPR, expression},
      {CMD_ID_INTERACTIVE_EXPR_EXT, expression},
      {CMD_ID_KICKED,
       PassToGame<Ans_NormalReturn>(*this, [](IGame& game, const auto& m) { game.OnKicked(m->retCode, m->retMsg); })},
      {CMD_ID_DISSOLVE,
       PassToGame<Ans_Dissolve>(*this,
                                [](IGame& game, const auto& m) { game.OnDissolveRet(m->retCode, m->nextNeedTime); })},
      {CMD_ID_ON_DISSOLVE,
       PassToGame<Ans_NotifyDissolve>(
           *this, [](IGame& game, const auto& m) { game.OnNotifyDissolve(m->result, m->dissolveList); })},
      {CMD_ID_SITE_DOWN, PassResultToGame(*this, enumPlayerActionSitDown)},
      {CMD_ID_STAND_UP, PassResultToGame(*this, enumPlayerActionStandup)},
      {CMD_ID_LEAVE_TABLE, PassResultToGame(*this, enumPlayerActionLeave)},
      {CMD_ID_READY, PassResultToGame(*this, enumPlayerActionReady)},
      {CMD_ID_KICKET_USER, PassResultToGame(*this, enumPlayerActionKickUser)},
  };
}

void GFW_Table::OnEnterTable(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Ans_Pro_OnEnterTable>(bytes);
  // This table opens too late: the player has chosen another one meanwhile, whose reply follows.
  if (answer && answer->senceID > 0 && wantedScene_ > 0 && answer->senceID != wantedScene_) return;
  GFW_TableData& data = DataModel();
  data.isSelfInTable = data.isBrokeBack = false;
  if (!answer) return;
  TableInfo& table = *data.tableInfo;
  table = {answer->roomID,    answer->tableID,   answer->gameID,   answer->senceID,
           answer->tableName, answer->tableType, answer->gameType, {}};
  for (const auto* players : {&answer->players, &answer->lookers})
    for (const auto& player : *players)
      if (CreatePlayer(*player)->userID == GameSDK::GamePlat().UserID()) data.isBrokeBack = true;

  // Pauses the delivery of messages until the machine is loaded and can receive them. For a table that the player
  // hasn't requested, no machine loads, and nothing would end the pause.
  if (!Game() && !isTakeOver && wantedScene_ > 0) GameSDK::Net().Pause();
  Log->LogDebug("table -> enter table result");
  DispatchEvent(EVENT_ENTER_TABLE, data.tableInfo);
}

void GFW_Table::OnPlayerEnter(std::string_view bytes) {
  const auto notice = NetMsgDeserialize<Ans_Pro_AddTablePlayer>(bytes);
  if (!notice) return;
  const PlayerInfoRef player = CreatePlayer(*notice->player);
  if (player->userID == GameSDK::GamePlat().UserID())
    NotityPlayerEnterTable();
  else if (DataModel().isSelfInTable && Game())
    Game()->OnPlayerEnter(true, player);
}

void GFW_Table::OnUpdatePlayer(std::string_view bytes) {
  const auto notice = NetMsgDeserialize<Ans_Pro_TablePlayerInfoChange>(bytes);
  if (!notice) return;
  const auto& players = GetTableInfo()->players;
  const auto found = std::ranges::find(players, *notice->userID, &PlayerInfo::userID);
  if (found == players.end()) return Log->LogError(" table get player faild " + TextOf(*notice->userID));
  const auto change = NetMsgDeserialize<Ans_TablePlayerInfo>(*notice->infos);
  if (!change) return;
  const PlayerInfoRef player = *found;
  player->Update(*change);
  if (Game()) Game()->OnPlayerUpdate(player);
}

void GFW_Table::OnPlayerLeave(std::string_view bytes) {
  const auto notice = NetMsgDeserialize<Ans_Pro_DelTablePlayer>(bytes);
  if (!notice) return;
  DelPlayer(notice->userID);
  if (Game()) Game()->OnPlayerLeave(notice->userID);
}

void GFW_Table::OnChat(std::string_view bytes) {
  constexpr std::int32_t kWithoutBubble = 3;
  const auto chat = NetMsgDeserialize<Ans_Pro_Chat>(bytes);
  if (!chat || !Game()) return;
  if (chat->type != kWithoutBubble) Game()->OnPlayerChat(chat->fromUserID, chat->msg);
  if (Game()) Game()->OnChatMessage(chat);
}

void GFW_Table::OnGameMessage(std::string_view bytes) {
  OnBrokeBack();
  const auto envelope = NetMsgDeserialize<Pro_GameMsg>(bytes);
  if (envelope && Game()) Game()->OnGameMessage(envelope->gameCmdID, *envelope->paramBytes);
}

// ---- The players ----

PlayerInfoRef GFW_Table::CreatePlayer(const Ans_TablePlayerInfo& message) {
  const auto player = std::make_shared<PlayerInfo>(message);
  auto& players = GetTableInfo()->players;
  DelPlayer(player->userID);
  const bool self = player->userID == GameSDK::GamePlat().UserID();
  players.insert(self ? players.begin() : players.end(), player);
  if (self) DataModel().isSelfInTable = true;
  return player;
}

void GFW_Table::DelPlayer(std::int64_t userId) {
  auto& players = GetTableInfo()->players;
  const auto found = std::ranges::find(players, userId, &PlayerInfo::userID);
  if (found != players.end()) players.erase(found);
}
