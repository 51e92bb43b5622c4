#pragma once
// Panel data of the journey.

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
  int type = 0;  // 0: islands; else: the pass
};
struct UIQuestBuyPropDialogData : UIPanelData {
  int skipNum = -1;  // price in tickets
  int missionID = -1;
};
struct UIQuestJpDialogData : UIPanelData {
  std::int64_t coin = 0;
};
struct UINewQuestPlayerBoxData : UIPanelData {
  std::int64_t win = 0;
  int index = 0;  // number of the box, from 1
};
struct UIQuestPassInfoData : UIPanelData {
  bool lvUp = false;  // a level has just been reached
};
struct UIQuestPassBuyData : UIPanelData {
  bool ShowGuide = false;  // the player has pressed a gift of the gold pass
};
struct UIQuestPassBuyCollectData : UIPanelData {
  bool isGold = false;  // false: the diamond pass
};
enum class QuestRankType { Rank, End };  // current season; result of the last one
struct UIQuestRankData : UIPanelData {
  QuestRankType type = QuestRankType::Rank;
};

// The last guide about pass and album that the player has seen. The server stores it.
enum class EnumQuestGuideStep { None, PassInfo1, PassInfo2, PassInfo3, Collect1, Collect2, Collect3, Collect4 };
EnumQuestGuideStep QuestGuideStep();
// Opens the guide to the new players' island on the player's first visit; else null.
Ref<UIPanel> OpenRookieGuide();
struct UIGuideQuestCollect2Data : UIPanelData {
  EnumQuestGuideStep type = EnumQuestGuideStep::Collect2;  // the first step to show
};
