#pragma once
// The journey beside the reels: how far he is, until he goes on with it.

#include "slot/tools/theme_tool_item.h"

class QuestTool : public ThemeToolItem {
 protected:
  void InitUI() override { Refresh(); }
  void OnListenEvent() override;
  virtual void Refresh() = 0;
  void ShowPart(float part);

 private:
  Element<Image> Progress{*this, "Progress"};
  Element<Text> ProTxt{*this, "ProTxt"};
};

// The stars of the island that he has come to.
class ToolQuest : public QuestTool {
  void InitUI() override;
  void Refresh() override;
};

// New players have an island with missions of its own, and a few days for it.
class ToolQuestRookie : public QuestTool {
  void InitUI() override;
  void Refresh() override;
  Element<Text> time{*this, "time"};
};
