#pragma once
// The journey's button beside the reels, which shows the player's progress.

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

// Shows how many of the newest island's stars the player has won, in percent.
class ToolQuest : public QuestTool {
  void InitUI() override;
  void Refresh() override;
};

// Shows the progress on the new players' island, and the time left for it.
class ToolQuestRookie : public QuestTool {
  void InitUI() override;
  void Refresh() override;
  Element<Text> time{*this, "time"};
};
