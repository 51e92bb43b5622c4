#pragma once
// What the game knows of the player's state: finished guides, seen notices, badges in the top bar.

#include <cstdint>
#include <map>

#include "framework/bindable_property.h"

namespace Define::C_Common {
enum class ClientStatusType;
}

// The timed feature (world hunt or 3D extra bet) that the player has seen last. Saved on the device.
struct LocalUserHuntInfoCfg {
  int huntID = 0;
  std::int64_t endTime = 0;
  bool bNext = false;  // true: the next run has begun, but the player hasn't been told yet
};

struct IClientState {
  // returns a flag that the server saves for the player
  virtual bool GetClientStatus(Define::C_Common::ClientStatusType type) const = 0;
  virtual std::map<int, LocalUserHuntInfoCfg>& LocalUserHuntInfos() = 0;
  virtual bool& AutoLogin() = 0;    // true: the login screen may log in without a press
  virtual int& BindPlatType() = 0;  // the account that is being bound: Define::C_UILogin::LoginBindType
  virtual int& MissionGude() = 0;
  virtual int& PiggyBankGuide() = 0;
  virtual BindableProperty<bool>& BShowLevelRush() = 0;  // true: the top bar shows the badge of the level rush
  virtual BindableProperty<bool>& BShowNewLevelRush() = 0;
  virtual void ClearLevelRushInfo() = 0;
  virtual bool& testDelay() = 0;  // developer switch: payment results arrive a second later

 protected:
  ~IClientState() = default;
};
