#pragma once
// The data with which the journey's panels are opened.

#include "framework/ui_panel.h"

enum class QuestBackKind { NextCity = -1, CityFinished = -2 };
struct UIQuestBackDialogData : UIPanelData {
  QuestBackKind type = QuestBackKind::CityFinished;
};
enum class QuestNewDialogType { Push, Revert, End };
struct UIQuestNewDialogData : UIPanelData {
  QuestNewDialogType type = QuestNewDialogType::Push;
};
struct UIQuestInfoDialogData : UIPanelData {
  int type = 0;  // 0: shows the rules of the islands; else: the rules of the pass
};
struct UIQuestBuyPropDialogData : UIPanelData {
  int skipNum = -1;  // tickets that it costs to skip the mission
  int missionID = -1;
};
struct UIQuestJpDialogData : UIPanelData {
  std::int64_t coin = 0;
};
struct UINewQuestPlayerBoxData : UIPanelData {
  std::int64_t win = 0;
  int index = 0;  // number of the box, from 1
};
struct UIQuestIslandData : UIPanelData {
  bool isPopUp = false;  // true: the page has opened by itself after a spin, and has no buttons for other pages
};
struct UIQuestPassInfoData : UIPanelData {
  bool lvUp = false;  // true: the player has just reached a new level of the pass
};
struct UIQuestPassBuyData : UIPanelData {
  // true: the player has pressed a gift of the gold pass, and a guide explains how to get that pass
  bool ShowGuide = false;
};
struct UIQuestPassBuyCollectData : UIPanelData {
  bool isGold = false;  // which pass was bought: true for gold, false for diamond
};
enum class QuestRankType { Rank, End };  // Rank: ranking of the current season; End: result of the last season
struct UIQuestRankData : UIPanelData {
  QuestRankType type = QuestRankType::Rank;
};

// The last guide that the player has seen about the pass and the album. The server stores it.
enum class EnumQuestGuideStep { None, PassInfo1, PassInfo2, PassInfo3, Collect1, Collect2, Collect3, Collect4 };
EnumQuestGuideStep QuestGuideStep();
struct UIGuideQuestCollect2Data : UIPanelData {
  EnumQuestGuideStep type = EnumQuestGuideStep::Collect2;  // the first step to show
};
