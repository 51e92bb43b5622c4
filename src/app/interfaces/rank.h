#pragma once
// Ranks and leagues.

struct IRankSystem {
 protected:
  ~IRankSystem() = default;
};

struct IRankModel {
 protected:
  ~IRankModel() = default;
};
