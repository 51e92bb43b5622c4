#pragma once
// What the server has configured for the machines and their tables.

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
  // None, with a log line, for an unknown id.
  virtual msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SocialCfg> GetSocialCfg(int playID) const = 0;
  virtual msg::Sub<PlatEvent::SceneInfo> GetSceneCfg(int playID, int sceneID) const = 0;  // -1: its last one
  virtual int GetPlayID(int sceneID) const = 0;  // the machine that this kind of table is; 1001 when unknown
  virtual msg::Sub<PlatEvent::JPGroupCfg> GetJPGroupCfg(int jpGroupID) const = 0;

  virtual std::vector<msg::Sub<PlatEvent::TriggerWin>>& TriggerWinsList() = 0;  // wins of table-wide games

 protected:
  ~ITablesModel() = default;
};
