#pragma once
// Enters and leaves tables. On the server, each machine is a table.

#include "player/net/abstract_net.h"
#include "sdk/modules/gfw_table.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

class TableNet : public AbstractNet {
 public:
  static TableNet& Instance() { return Module<TableNet>(); }

  // Enters a machine, and also loads its scene if `loadScene` is true. Returns false if this isn't possible now.
  bool ReqEnterTableEx(int sceneId, bool loadScene, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area);
  void ReqEnterTable(int sceneId, bool autoReady = true, int roomId = -1, int tableId = -1, int seatId = -1,
                     int extend = 0, const std::string& secretKey = {});
  void ReqLeaveTable(bool bForce);
  // The SDK's module, for everything else that players do at a table.
  GFW_Table& Table() { return Module<GFW_Table>(); }

 private:
  void OnInit() override;
  void OnEntered(const TableInfoRef& table);
};
