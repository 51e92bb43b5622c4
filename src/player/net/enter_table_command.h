#pragma once

#include "base/reflection/members.h"
#include "framework/command.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

// Which machine to enter, and how. The device saves this for the last machine of each player.
struct EnterTable {
  int playID = 0;
  bool loadScene = true;
  // The lowest bet that the player can choose, as a position in the machine's list of bets. If -1, the lobby decides.
  int minPosBet = -1;
  Define::C_UILobby::LobbyEntryAreaEnum area{};  // the area of the lobby in which the player has pressed the machine
  int lounge = 0;                                // 1: the player enters from the lounge
  template <class T>
  using Members =
      MemberTable<Named<"mPlayID", &T::playID>, Named<"mLoadScene", &T::loadScene>, Named<"mMinPosBet", &T::minPosBet>,
                  Named<"mArea", &T::area>, Named<"mLounge", &T::lounge>>;
};

class EnterTableCommand final : public AbstractCommand {
 public:
  explicit EnterTableCommand(const EnterTable& table) : table(table) {}

 private:
  void OnExecute() override;
  EnterTable table;
};

// Ends a season of the ranking. The player is in division `curDan` from now on.
struct NotiffyRankJSEndCommond final : AbstractCommand {
  explicit NotiffyRankJSEndCommond(int curDan) : curDan(curDan) {}
  int curDan;

 private:
  void OnExecute() override;
};

// Enters the machine in which the player was last. If it is locked, enters another one. Does nothing if the player is
// in a machine or a quest already.
class EnterLastTableCommand final : public AbstractCommand {
  void OnExecute() override;
};
