#pragma once
// The lobby.

#include "app/define/lobby_modules.h"

struct ILobbySystem {
  virtual bool GetThemeIsLock(int gameType) = 0;                           // by the player's level
  virtual int GetMinPosBet(int gameType) = 0;                              // the lowest bet position of that machine
  virtual bool GetIsLock(Define::C_UILobby::LobbyBtnIDEnum ID) = 0;        // by the player's level
  virtual bool GetIsCloseEntry(Define::C_UILobby::LobbyBtnIDEnum id) = 0;  // switched off
  // Whether that feature's module must still be fetched, or is closed.
  virtual bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum ID, bool bCheckLv, int subType = -1) = 0;

 protected:
  ~ILobbySystem() = default;
};

struct ILobbyModel {
 protected:
  ~ILobbyModel() = default;
};
