#include "player/net/table_net.h"

#include "api/downloads.h"
#include "api/game_config.h"
#include "api/lobby_areas.h"
#include "api/machine_events.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/slot.h"
#include "api/table.h"
#include "base/texts.h"
#include "engine/log.h"
#include "protocol/SDK_LoadAllGameCfg.msg.h"

void TableNet::OnInit() {
  Table().AddListenerEvent(GFW_Table::EVENT_ENTER_TABLE, [this](const TableInfoRef& table) { OnEntered(table); });
}

bool TableNet::ReqEnterTableEx(int sceneId, bool loadScene, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area) {
  if (loadScene) {
    const auto cfg = GetModel<IGameModel>()->GetSceneCfg(sceneId);
    if (!cfg) return true;
    TableInfo table;
    table.gameType = *cfg->gameType;
    if (!GetSystem<ISceneSystem>()->LoadTheme(table, minPosBet, area)) return false;
  }
  ReqEnterTable(sceneId);
  return true;
}

void TableNet::ReqEnterTable(int sceneId, bool autoReady, int roomId, int tableId, int seatId, int extend,
                             const std::string& secretKey) {
  constexpr int kLounge = 1 << 25;
  LogInfo("请求进桌: " + TextOf(sceneId));
  if (GetModel<ISlotGameModel>()->Lounge == 1) extend = kLounge;
  Table().ReqEnterTable(sceneId, autoReady, roomId, tableId, seatId, extend, secretKey);
  GetSystem<IReportSystem>()->ReportUserAction(Define::C_Report::UserAction::RequestEnterTable);
}

void TableNet::ReqLeaveTable(bool bForce) {
  LogInfo("请求离桌:" + TextOf(bForce));
  Table().ReqLeaveTable(bForce);
}

void TableNet::OnEntered(const TableInfoRef& table) {
  GetSystem<IXZSystem>()->ClearRecord();
  GetModel<ITableModel>()->InitTableInfo(table, GetModel<IGameModel>()->GetSceneCfg(table->senceID));
  LogInfo("进桌回调成功 " + table->tableName + ",senceID = " + TextOf(table->senceID));
  SendEvent(EnterTableEvent{table});
}
