#pragma once
// What the client remembers of the player: how far he has been guided, what he has seen, what is shown.

#include <cstdint>
#include <map>

#include "framework/bindable_property.h"

namespace Define::C_Common {
enum class ClientStatusType;
}

// A run of the world hunt or of the 3D extra bet, as the player last knew it.
struct LocalUserHuntInfoCfg {
  int huntID = 0;
  std::int64_t endTime = 0;
  bool bNext = false;  // the next run has been announced, and its tip is still to be shown
};

struct IClientState {
  virtual bool GetClientStatus(Define::C_Common::ClientStatusType type) const = 0;  // kept by the server
  virtual std::map<int, LocalUserHuntInfoCfg>& LocalUserHuntInfos() = 0;
  virtual bool& AutoLogin() = 0;    // the login screen may log in by itself
  virtual int& BindPlatType() = 0;  // the account that is being bound: Define::C_UILogin::LoginBindType
  virtual int& MissionGude() = 0;
  virtual int& PiggyBankGuide() = 0;
  virtual BindableProperty<bool>& BShowLevelRush() = 0;  // the badges in the top bar
  virtual BindableProperty<bool>& BShowNewLevelRush() = 0;
  virtual void ClearLevelRushInfo() = 0;
  virtual bool& testDelay() = 0;  // developers' switch: results of payments are told a second later

 protected:
  ~IClientState() = default;
};
