#pragma once
// The platform: the player's state on the server, and the requests that change it.

struct IPlatSystem {
 protected:
  ~IPlatSystem() = default;
};

struct IPlatModel {
 protected:
  ~IPlatModel() = default;
};

struct IPlatNet {
 protected:
  ~IPlatNet() = default;
};
