#pragma once
// The lobby.

#include "app/define/lobby_modules.h"

struct ILobbySystem {
  // Whether that feature's module must still be fetched, or is closed.
  virtual bool IsNeedXZModule(Define::C_UILobby::LobbyBtnIDEnum ID, bool bCheckLv, int subType = -1) = 0;

 protected:
  ~ILobbySystem() = default;
};

struct ILobbyModel {
 protected:
  ~ILobbyModel() = default;
};
