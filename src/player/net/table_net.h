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

  // Enters a machine, and also loads its scene if `loadScene` is true. Does nothing if the machine isn't configured.
  // False: another machine is being entered, the player is logging out, or there is no such scene.
  bool ReqEnterTableEx(int sceneId, bool loadScene, int minPosBet, Define::C_UILobby::LobbyEntryAreaEnum area);
  void ReqEnterTable(int sceneId, bool autoReady = true, int roomId = -1, int tableId = -1, int seatId = -1,
                     int extend = 0, const std::string& secretKey = {});
  void ReqLeaveTable(bool bForce);
  GFW_Table& Table() { return Module<GFW_Table>(); }  // for all other actions at the table

 private:
  void OnInit() override;
  void OnEntered(const TableInfoRef& table);
};
