#pragma once
// Flags that the server saves for each player: finished guides and seen notices.

namespace Define::C_Common {

enum class PluginBootState {
  StampBagGuide = 6,
  JouneyGuide = 8,
  QuestGuide,
  StampBookFullGuide = 11,
  StampBookGuide = 14,
  RankGuide,
  QuestPush
};

// Flags that are set once. Each value is a bit number.
enum class ClientStatusType {
  SET_HEAD = 1,
  QUEST_PUSH,
  QUEST_WILDGUIDE,
  QUEST_NEXTROUND,
  QUEST_ROOKIEGUIDE,
  LOUNGE_PASS,
  FBINVITE,
  RAZOVOSPIN,
  RAZOVOWILD,
  RAZOVOGOLDWILD,
  NewVipTip,
  WaterPipeSpin,
  WaterPipeChange,
  ClubRankPop,
  VVipInvite,
  WishGemGetGuide,
  WishGemThemeGuide,
  WishGemMainGuide,
  WishGemUnlockGuide,
  MissionNotice,
  ServerUse1,
  ServerUse2,
  UIStampTip,
  UIGashaponPop,
  UIStampGuide,
  UIHalloweenMarble
};

}  // namespace Define::C_Common
