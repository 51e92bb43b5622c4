#pragma once
// The server's configuration of machines and their tables.

#include <vector>

#include "protocol/message.h"

namespace PlatEvent {
struct HallPlayCfg;
struct JPGroupCfg;
struct SceneInfo;
struct SocialCfg;
struct TriggerWin;
}  // namespace PlatEvent

struct ITablesModel {
  // GetPlayCfg and GetSocialCfg return none for an unknown ID, and log this.
  virtual msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SocialCfg> GetSocialCfg(int playID) const = 0;
  // Returns one kind of table of a machine, which can have several kinds. A `sceneID` of -1 stands for the last kind.
  virtual msg::Sub<PlatEvent::SceneInfo> GetSceneCfg(int playID, int sceneID) const = 0;
  // returns the machine that has this kind of table; if `sceneID` is unknown, machine 1001
  virtual int GetPlayID(int sceneID) const = 0;
  virtual msg::Sub<PlatEvent::JPGroupCfg> GetJPGroupCfg(int jpGroupID) const = 0;

  // the player's unclaimed wins in table-wide games
  virtual const std::vector<msg::Sub<PlatEvent::TriggerWin>>& TriggerWinsList() const = 0;
  virtual void TriggerWinsList(std::vector<msg::Sub<PlatEvent::TriggerWin>> wins) = 0;

 protected:
  ~ITablesModel() = default;
};
