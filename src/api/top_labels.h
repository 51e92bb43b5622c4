#pragma once

// What the top bar of a machine shows beside the player.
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
