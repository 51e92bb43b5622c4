#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/quest.h"
#include "framework/architecture.h"

class NullQuestSystem : public AbstractSystem, public IQuestSystem {
  void EnterTableExtra() override {}
  void LeaveMachine() override {}
  void ArriveFromMachine() override {}
  void OnInit() override {}
  void LoadRookieIslandFinished() override {}
};

class NullQuestModel : public AbstractModel, public IQuestModel {
  void OnInit() override {}
  bool IsInQuest() const override { return false; }
  bool IsInQuestRookie() const override { return false; }
  void QuestData(const msg::Sub<PlatEvent::Rsp_NewIslandQuest>&) override {}
  std::int64_t& QuestRookieTime() override { return questRookieTime_; }
  msg::Sub<PlatEvent::UserPassInfo> UserPassInfo() const override { return {}; }
  std::int64_t questRookieTime_ = 0;
};
