#pragma once

// Labels that a machine's top bar can show beside the player's picture.
enum class EnumUserLabel { User, Rank, GroupRank, Pyramid, Max };

struct NotifyTopLabbelEvent {
  bool bActive = false;
  EnumUserLabel label{};
};
struct NotifyTopTurnEvent {
  float playTime = 1;
  EnumUserLabel label{};
  bool bForce = false;
};
