#pragma once
// What the journey's panels are opened with.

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
  int type = 0;  // 0 the islands, else the pass
};
struct UIQuestBuyPropDialogData : UIPanelData {
  int skipNum = -1;  // tickets that it costs
  int missionID = -1;
};
struct UIQuestJpDialogData : UIPanelData {
  std::int64_t coin = 0;
};
struct UINewQuestPlayerBoxData : UIPanelData {
  std::int64_t win = 0;
  int index = 0;  // the box, from 1 on
};
struct UIQuestPassInfoData : UIPanelData {
  bool lvUp = false;  // a level has just been reached
};
struct UIQuestPassBuyData : UIPanelData {
  bool ShowGuide = false;  // he has pressed a gift that needs it
};
struct UIQuestPassBuyCollectData : UIPanelData {
  bool isGold = false;  // else it is the diamond pass
};
enum class QuestRankType { Rank, End };  // the running season, or the one that was settled
struct UIQuestRankData : UIPanelData {
  QuestRankType type = QuestRankType::Rank;
};

// What the pass and the album have explained to him. The server keeps it.
enum class EnumQuestGuideStep { None, PassInfo1, PassInfo2, PassInfo3, Collect1, Collect2, Collect3, Collect4 };
EnumQuestGuideStep QuestGuideStep();
// Shows a new player the boxes of his island and its first city, on his first visit; else there is none.
Ref<UIPanel> OpenRookieGuide();
struct UIGuideQuestCollect2Data : UIPanelData {
  EnumQuestGuideStep type = EnumQuestGuideStep::Collect2;  // what it begins with
};
