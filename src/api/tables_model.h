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
  // Unknown ID: none, and a log line.
  virtual msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SocialCfg> GetSocialCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SceneInfo> GetSceneCfg(int playID, int sceneID) const = 0;  // -1: the machine's last one
  virtual int GetPlayID(int sceneID) const = 0;  // the machine of this kind of table; unknown: 1001
  virtual msg::Sub<PlatEvent::JPGroupCfg> GetJPGroupCfg(int jpGroupID) const = 0;

  virtual std::vector<msg::Sub<PlatEvent::TriggerWin>>& TriggerWinsList() = 0;  // wins in table-wide games

 protected:
  ~ITablesModel() = default;
};
