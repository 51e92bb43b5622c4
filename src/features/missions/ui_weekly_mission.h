#pragma once
// The page of weekly missions: each has several steps, and a chest is for all of them.

#include "features/missions/mission_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/pop_up_queue.h"

class UIWeeklyMission : public AbstractMonoController {
 public:
  Node& GuideTarget();  // the visible rows, which the guide frames

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnEnable() override;
  void OnDisable() override;

  void ShowAll(bool moves = false);  // `moves`: animates the bar
  void ShowTime();
  void ShowTip(bool show);

  bool HasStep();  // true: a reward can be collected
  bool Ask();
  void Collect(int order);
  void OpenChest();
  void Unblock();  // allows other rewards to be requested
  Task<> ShowReward(msg::Sub<PlatEvent::Rsp_CollectMissionAward> reward);
  Task<> FlyStar(Ref<MissionRow> row);

  enum { kRows = 6 };
  Elements<Node> rows_{*this, "item{}", kRows};
  MissionRow& Row(int row) { return *rows_[row]->GetOrAdd<MissionRow>(); }
  Element<Image> Fill{*this, "Track/Fill"};
  Element<Text> Process{*this, "Process"}, TimeValue{*this, "TimeValue"};
  Element<Button> Award{*this, "WeekChest"}, IconBtn{*this, "IconBtn"}, CollectAll{*this, "CollectAll"};
  Element<Node> collected_{*this, "WeekChestGet"}, TipsText{*this, "TipsText"}, list_{*this, "ScrollView"};

  ButtonRequest answer_{*this, PlatEvent::COLLECT_MISSION_AWARD};
  enum { kAll = -1, kChest = 100 };
  int asked_ = kAll;                  // the requested reward: kAll, a row, or kChest
  std::vector<int> collecting_;       // rows whose rewards were requested
  std::optional<QueuedPopUp> award_;  // holds other news back until the reward has been seen
  Ref<Tween> tip_;
};
