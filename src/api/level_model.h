#pragma once
// The player's level, and the multiplier for rewards, which grows with the level.

#include <cstdint>
#include <string>

#include "protocol/message.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

namespace PlatEvent {
struct MachineInfo;
struct MultInfo;
struct Pro_PointLevelUpInfo;
struct Rsp_PointLevelUp;
}  // namespace PlatEvent

struct ILevelModel {
  virtual void SetPointLevelUp(const msg::Sub<PlatEvent::Rsp_PointLevelUp>& msg) = 0;
  virtual msg::Sub<PlatEvent::Rsp_PointLevelUp> LevelUpInfo() const = 0;
  virtual msg::Sub<PlatEvent::MachineInfo> MacInfo() const = 0;
  // The level on the screen. It rises only when the level-up is shown. Returns -1 before the login.
  virtual int PerformLevel() const = 0;
  virtual void PerformLevel(int level) = 0;
  virtual const std::string& Level_S0() const = 0;  // "LV.12"
  virtual int PerformPopLevel() const = 0;          // the level for which pop-ups after a level-up are chosen
  virtual void PerformPopLevel(int level) = 0;
  virtual std::int64_t NeedExp() const = 0;  // at level 5: experience points from level 6 to level 7
  // At level 5: experience points from level 5 to level 6.
  virtual std::int64_t LastNeedExp() const = 0;
  virtual float PerformMult() const = 0;  // the multiplier for bought coins that the level bar shows
  virtual void PerformMult(float mult) = 0;
  virtual bool CheckMultChange(const PlatEvent::Pro_PointLevelUpInfo& info) const = 0;
  virtual msg::Sub<PlatEvent::MultInfo> Mult() const = 0;
  virtual msg::Sub<PlatEvent::MultInfo> LastMult() const = 0;
  // Returns the level from which a feature of the lobby is open, or -1 if this level is unknown.
  virtual int GetModuleLimitLv(Define::C_UILobby::LobbyBtnIDEnum pluginID) const = 0;

 protected:
  ~ILevelModel() = default;
};
