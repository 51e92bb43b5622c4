#pragma once
// The table at which the player sits. A slot machine counts as a table, too.

#include "sdk/modules/base_game.h"
#include "sdk/modules/base_module.h"
#include "sdk/modules/table_info.h"

namespace vexosdk {
struct Ans_TablePlayerInfo;
}

struct GFW_TableData : BaseModuleData {
  std::int32_t gameId = 0;
  // The table that was entered last, even after the player has left it.
  TableInfoRef tableInfo = std::make_shared<TableInfo>();
  Ref<IGame> game;
  bool isSelfInTable = false;
  // Despite its name: true while the game still has to be notified of the players at the table.
  bool isBrokeBack = false;
};

class GFW_Table : public BaseTModule<GFW_TableData> {
 public:
  static constexpr ModuleEvent<TableInfoRef> EVENT_ENTER_TABLE{"EVENT_ENTER_TABLE"};

  enum PlayerActionIDEnum {
    enumPlayerActionSitDown = 1,
    enumPlayerActionStandup = 2,
    enumPlayerActionLeave = 3,
    enumPlayerActionReady = 4,
    enumPlayerActionKickUser = 5,
  };

  // --- Requests. Without a table as argument, they are about the current table. ---
  void ReqEnterTable(std::int32_t secenId, bool autoReady, std::int32_t roomId, std::int32_t tableId,
                     std::int32_t seatId, std::int32_t extend, const std::string& secreKey);
  void ReqChangeTable(std::int32_t secenID, std::int32_t roomID, std::int32_t tableID, std::int32_t extend);
  void ReqLeaveTable(bool bForce);
  void ReqReady();
  void ReqTrustee(bool isTrustee);
  void ReqKickUser(std::int64_t userID, std::int32_t reason, std::int32_t subReason);
  void ReqStandup();
  void ReqSitdown(std::int32_t seatId, bool autoReady);
  void ReqDissolveTable(std::int32_t sign);
  using UserIds = std::vector<std::int64_t>;
  void SendInteractiveExpr(std::int32_t id, const UserIds& pubToUserID = {}, const UserIds& priToUserID = {});
  void SendChatMessage(const std::string& chatMsg, const UserIds& pubToUserID, const UserIds& priToUserID,
                       std::int32_t type);
  void SendGameMessage(std::int32_t cmdId, std::string_view bytes);
  void SendGameMessage(std::int32_t cmdId, const msg::Message& msg);

  const TableInfoRef& GetTableInfo() { return DataModel().tableInfo; }

  // The game that is played at the table. Until SetGame, messages for the table are held back.
  const Ref<IGame>& Game() { return DataModel().game; }
  void SetGame(Ref<IGame> game);
  // Entering a table pauses the delivery of messages until SetGame is called. Set this to true to prevent the pause.
  bool isTakeOver = false;

  // Sets which of the game's messages are delivered even while the network is paused. Also needs
  // NetWork::RegIngorePauseCmdId(CMD_ID_GAME_MESSAGE).
  void SetGameTopToId(std::vector<std::int32_t> arrGameId) { _arrTopGameID = std::move(arrGameId); }
  bool CheckGameTopID(std::int32_t cmdId, std::string_view bytes) const;

 private:
  void RegisterNetProcess() override;
  void OnEnterTable(std::string_view bytes);
  void OnPlayerEnter(std::string_view bytes);
  void OnUpdatePlayer(std::string_view bytes);
  void OnPlayerLeave(std::string_view bytes);
  void OnChat(std::string_view bytes);
  void OnGameMessage(std::string_view bytes);
  PlayerInfoRef CreatePlayer(const vexosdk::Ans_TablePlayerInfo& player);
  void DelPlayer(std::int64_t userId);
  void OnBrokeBack();
  void NotityPlayerEnterTable();

  std::vector<std::int32_t> _arrTopGameID;
  std::int32_t wantedScene_ = 0;  // scene of the last requested table; 0: none, or the player has left it
};
