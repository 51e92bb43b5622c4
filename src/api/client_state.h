#pragma once
// What the game knows of the player's state: finished guides, seen notices, badges in the top bar.

namespace Define::C_Common {
enum class ClientStatusType;
}

struct IClientState {
  // returns a flag that the server saves for the player
  virtual bool GetClientStatus(Define::C_Common::ClientStatusType type) const = 0;
  // Returns true once after a new run of the world hunt or the 3D extra bet has begun.
  virtual bool TakeNewHuntRun(int huntID) = 0;
  virtual bool AutoLogin() const = 0;  // true: the login screen may log in without a press
  virtual void AutoLogin(bool allowed) = 0;
  virtual int BindPlatType() const = 0;  // the account that is being bound: Define::C_UILogin::LoginBindType
  virtual void BindPlatType(int platform) = 0;
  virtual int MissionGude() const = 0;  // the current step of the missions' guide; -1: none
  virtual void MissionGude(int step) = 0;
  virtual int PiggyBankGuide() const = 0;  // the current step of the piggy bank's guide; -1: none
  virtual void PiggyBankGuide(int step) = 0;
  virtual bool BShowLevelRush() const = 0;  // true: the top bar shows the badge of the level rush
  virtual void BShowLevelRush(bool show) = 0;
  virtual bool BShowNewLevelRush() const = 0;
  virtual void BShowNewLevelRush(bool show) = 0;
  virtual void ClearLevelRushInfo() = 0;
  virtual bool testDelay() const = 0;  // developer switch: payment results arrive a second later
  virtual void testDelay(bool delay) = 0;

 protected:
  ~IClientState() = default;
};
