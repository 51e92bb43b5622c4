#pragma once
// The lobby.

#include "app/define/lobby_modules.h"

struct ILobbySystem {
  virtual bool CheckIsSocialFinish(std::int64_t triggerTime) = 0;          // that common game of a table is over
  virtual bool GetThemeIsLock(int gameType) = 0;                           // by the player's level
  virtual int GetMinPosBet(int gameType) = 0;                              // the lowest bet position of that machine
  virtual bool GetIsLock(Define::C_UILobby::LobbyBtnIDEnum ID) = 0;        // by the player's level
  virtual bool GetIsCloseEntry(Define::C_UILobby::LobbyBtnIDEnum id) = 0;  // switched off
  // Whether that feature's module must still be fetched, or is closed.
  virtual bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum ID, bool bCheckLv, int subType = -1) = 0;
  virtual void UpdateRedTip(Define::C_UILobby::LobbyBtnIDEnum id) = 0;  // counts that button's rewards again
  virtual void UpdateMailSocialRedNum() = 0;                            // the wins of table-wide games, at the inbox
  virtual void SetIsShowGrowthFund() = 0;                               // finds out whether the growth fund is offered

 protected:
  ~ILobbySystem() = default;
};

struct ILobbyModel {
  virtual bool& IsTrigGrowthFund() = 0;  // the growth fund was offered by a pop-up

  int BackToLobbyTimes = 0;  // how often he came back from a machine
 protected:
  ~ILobbyModel() = default;
};
