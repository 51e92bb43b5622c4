#pragma once

#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/mission.h"

enum class PopScene;

namespace PlatEvent {
struct NewbieTaskInfo;
}

struct UINewTaskData : UIPanelData {
  int from = 0;  // 1: the page has opened by itself, as a pop-up
};

class NewTaskModel : public AbstractModel {
 public:
  bool IsShowNewTask() const { return isShown_; }
  void IsShowNewTask(bool show);  // sends ShowNewTaskChangeEvent if this changes

 private:
  void OnInit() override {}
  bool isShown_ = false;
};

class NewTaskSystem : public AbstractSystem, public INewTaskSystem {
 public:
  static constexpr int kDays = 7;
  using Task = msg::Sub<PlatEvent::MissionInfo>;
  static NewTaskSystem& Instance();

  bool CheckIsShowNewTask();  // true if the player takes part, and the week isn't over
  void SetShowNewTask() override;
  int GetAllCollectNum() override;
  void UpdateMission() override;

  msg::Sub<PlatEvent::NewbieTaskInfo> Week() const;  // returns null if the player doesn't take part
  int GetCurDay() const;  // The week's current day, counted from 0. A day begins at the hour at which the week began.
  std::vector<Task> Tasks(int day) const;  // `day` counts from 1; today: GetCurDay() + 1
  int UnclaimedOn(int day) const;          // number of unclaimed rewards; 0 for future days
  int GetFinishtNum(int day) const;
  Task GetUnFinishTask(int day) const;  // the day's first open task, or null if all are complete
  // Returns what the player has to do for a task. Unlike the mission system's text, all of it has the same color.
  static std::string PlainTextOf(const PlatEvent::MissionInfo& task);

  void GoToTask(Define::C_UILobby::LobbyBtnIDEnum ID, int subType);  // opens the place where a task can be done

  // Opens the page by itself, once a day, if at least four rewards are unclaimed. Returns true if the page was opened.
  bool ShowRewards(PopScene at);

 private:
  void OnInit() override;
  bool IsFirstToday();
};
