#pragma once

#include "base/reflection/members.h"
#include "framework/command.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

// How to enter a machine. The last choice is saved for each player.
struct EnterTable {
  int playID = 0;
  bool loadScene = true;
  int minPosBet = -1;  // position of the lowest bet that can be chosen; -1: the lobby's value for the machine
  Define::C_UILobby::LobbyEntryAreaEnum area{};  // the area of the lobby from which the player comes
  int lounge = 0;                                // 1: as a machine of the lounge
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

// Ends a rank season: from now on, the player is in division `curDan`.
struct NotiffyRankJSEndCommond final : AbstractCommand {
  explicit NotiffyRankJSEndCommond(int curDan) : curDan(curDan) {}
  int curDan;

 private:
  void OnExecute() override;
};

// Enters the player's last machine, or another one if that is locked. Does nothing in a machine or a quest.
class EnterLastTableCommand final : public AbstractCommand {
  void OnExecute() override;
};
