#pragma once
// Entering and leaving tables: each machine is one.

#include "player/net/abstract_net.h"
#include "sdk/modules/gfw_table.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

class TableNet : public AbstractNet {
 public:
  static TableNet& Instance() { return Module<TableNet>(); }

  // Also begins to load the machine's scene, unless it is there. Nothing happens for a machine that is not configured.
  // False when he is on his way to another one, or out of one.
  bool ReqEnterTableEx(int sceneId, bool loadScene, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area);
  void ReqEnterTable(int sceneId, bool autoReady = true, int roomId = -1, int tableId = -1, int seatId = -1,
                     int extend = 0, const std::string& secretKey = {});
  void ReqLeaveTable(bool bForce);
  GFW_Table& Table() { return Module<GFW_Table>(); }  // for all other actions at the table

 private:
  void OnInit() override;
  void OnEntered(const TableInfoRef& table);
};
