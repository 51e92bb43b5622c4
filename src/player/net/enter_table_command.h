#pragma once

#include "base/reflection/members.h"
#include "framework/command.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

// How a machine is entered. The last one is remembered for each player.
struct EnterTable {
  int playID = 0;
  bool loadScene = true;
  int minPosBet = -1;                            // the lowest bet position to begin with; -1: the machine's own
  Define::C_UILobby::LobbyEntryAreaEnum area{};  // where in the lobby he came from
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

// A rank season was settled: the player stands in that division from now on.
struct NotiffyRankJSEndCommond final : AbstractCommand {
  explicit NotiffyRankJSEndCommond(int curDan) : curDan(curDan) {}
  int curDan;

 private:
  void OnExecute() override;
};

// The machine that he was in last, or another one when that is locked. Nothing in a machine or a quest.
class EnterLastTableCommand final : public AbstractCommand {
  void OnExecute() override;
};
