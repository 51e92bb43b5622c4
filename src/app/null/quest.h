#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/quest.h"
#include "framework/architecture.h"

class NullQuestSystem : public AbstractSystem, public IQuestSystem {
  void EnterTableExtra() override {}
  void LeaveMachine() override {}
  void ArriveFromMachine() override {}
  void CheckSpinFinsh() override {}
  void OnInit() override {}
  void LoadRookieIslandFinished() override {}
  bool CheckIsNew() override { return false; }
  void OpenQuestChapter() override {}
  std::string GetIconPath() override { return "19"; }
};

class NullQuestModel : public AbstractModel, public IQuestModel {
  void OnInit() override {}
  bool IsInQuest() const override { return false; }
  bool IsInQuestRookie() const override { return false; }
  void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>&) override {}
  std::int64_t& QuestRookieTime() override { return questRookieTime_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return {}; }
  std::int64_t questRookieTime_ = 0;
  bool OpenChapter() const override { return false; }
  int& OpenQuestGuide() override { return openQuestGuide_; }
  int openQuestGuide_ = 0;
  bool& FinishedRookieIsland() override { return finishedRookieIsland_; }
  bool finishedRookieIsland_ = false;
};
