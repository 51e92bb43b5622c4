#pragma once
// The lobby.

struct ILobbySystem {
 protected:
  ~ILobbySystem() = default;
};

struct ILobbyModel {
 protected:
  ~ILobbyModel() = default;
};
