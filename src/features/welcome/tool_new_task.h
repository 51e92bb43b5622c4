#pragma once

#include "features/welcome/new_task_system.h"
#include "slot/tools/theme_tool_item.h"

// A tip which says that one task is left today, or that all are complete.
class ToolNewTaskTip : public ThemeToolTips {
 public:
  void Fill(const NewTaskSystem::Task& left);

 private:
  Element<Node> nSoonTip{*this, "nSoonTip"}, nFinishTip{*this, "nFinishTip"};
  Element<Text> missionDes{*this, "missionDes"}, missionFillTxt{*this, "missionFillTxt"};
  Element<Image> missionFill{*this, "missionFill"};
};

class ToolNewTask : public ThemeToolItem {
 public:
  void PlayFlyAnim(std::function<void()> callback, float delayTime) override;

 private:
  void InitUI() override;
  void OnListenEvent() override;
  Element<Text> TimeTxt{*this, "TimeTxt"};
  int toldDay_ = -1, toldTasks_ = 0;  // the day, and the number of its complete tasks, when the last tip was shown
};
