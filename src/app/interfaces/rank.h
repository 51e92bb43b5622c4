#pragma once
// Ranks and leagues.

struct IRankSystem {
  virtual void UpdateLastRank(int rankType) = 0;  // notes down the player's place

 protected:
  ~IRankSystem() = default;
};

struct IRankModel {
  virtual void ClearRankEnd() = 0;  // the settled season has been shown

 protected:
  ~IRankModel() = default;
};
