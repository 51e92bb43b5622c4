#pragma once
// The page of the week: missions of several steps, and a chest for all of them.

#include "features/missions/mission_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/one_at_a_time.h"
#include "ui/panels/turns.h"

class UIWeeklyMission : public AbstractMonoController {
 public:
  Node& GuideTarget();  // what the guide frames: the rows that are seen

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnEnable() override;
  void OnDisable() override;

  void ShowAll(bool moves = false);  // its bar
  void ShowTime();
  void ShowTip(bool show);

  bool HasStep();  // whose reward waits
  bool Ask();
  void Collect(int order);
  void OpenChest();
  void Free();  // other rewards can be asked for
  Task<> ShowReward(msg::Sub<PlatEvent::Rsp_CollectMissionAward> reward);
  Task<> FlyStar(Ref<MissionRow> row);

  enum { kRows = 6 };
  Elements<Node> rows_{*this, "item{}", kRows};
  MissionRow& Row(int row) { return *rows_[row]->GetOrAdd<MissionRow>(); }
  Element<Image> Fill{*this, "Track/Fill"};
  Element<Text> Process{*this, "Process"}, TimeValue{*this, "TimeValue"};
  Element<Button> Award{*this, "WeekChest"}, IconBtn{*this, "IconBtn"}, CollectAll{*this, "CollectAll"};
  Element<Node> collected_{*this, "WeekChestGet"}, TipsText{*this, "TipsText"}, list_{*this, "ScrollView"};

  OneAtATime answer_{*this, PlatEvent::COLLECT_MISSION_AWARD};
  enum { kAll = -1, kChest = 100 };
  int asked_ = kAll;             // or a mission, or the chest
  std::vector<int> collecting_;  // the rows whose rewards were asked for
  std::optional<Turn> award_;    // what it leads to waits until it has been seen
  Ref<Tween> tip_;
};
