#pragma once

#include "api/game_app.h"
#include "api/lobby_modules.h"
#include "api/mission.h"

enum class PopScene;

namespace PlatEvent {
struct NewbieTaskInfo;
}

struct UINewTaskData : UIPanelData {
  int from = 0;  // 1: it came by itself
};

class NewTaskModel : public AbstractModel, public INewTaskModel {
 public:
  bool IsShowNewTask() const override { return isShown_; }
  void IsShowNewTask(bool show) override;

 private:
  void OnInit() override {}
  bool isShown_ = false;
};

class NewTaskSystem : public AbstractSystem, public INewTaskSystem {
 public:
  static constexpr int kDays = 7;
  using Task = msg::Sub<PlatEvent::MissionInfo>;
  static NewTaskSystem& Instance();

  bool CheckIsShowNewTask();  // he takes part, and the week runs
  void SetShowNewTask() override;
  int GetAllCollectNum() override;
  void UpdateMission() override;

  msg::Sub<PlatEvent::NewbieTaskInfo> Week() const;  // none: he has no part in it
  int GetCurDay() const;                             // from 0 on; they begin at the hour at which he began
  std::vector<Task> Tasks(int day) const;            // days are counted from 1 on
  int WaitingOn(int day) const;                      // rewards; none on a day that is still to come
  int GetFinishtNum(int day) const;
  Task GetUnFinishTask(int day) const;  // the first one; none when all are done

  void GoToTask(Define::C_UILobby::LobbyBtnIDEnum ID, int subType);  // to where it can be done

  bool ShowRewards(PopScene at);  // when some wait

 private:
  void OnInit() override;
  bool IsFirstToday();
};
