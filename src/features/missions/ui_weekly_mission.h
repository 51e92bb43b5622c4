#pragma once
// The page of weekly missions. Each mission has several steps. A chest opens when all missions are finished.

#include "features/missions/mission_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/pop_up_queue.h"

namespace PlatEvent {
struct Rsp_CollectMissionAward;
}

class UIWeeklyMission : public AbstractMonoController {
 public:
  Node& GuideTarget();  // returns the visible part of the list, around which the guide draws its frame

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnEnable() override;
  void OnDisable() override;

  void ShowAll(bool moves = false);  // `moves`: animates the bar
  void ShowChest(bool moves);
  void ShowTime();
  void ShowTip(bool show);

  bool HasStep();        // true: a step of some mission is done, and its reward can be collected
  bool Ask(int reward);  // returns false if no reward can be requested now
  void Collect(int order);
  void OpenChest();
  void Unblock();  // allows the player to collect other rewards again
  Task<> ShowReward(msg::Sub<PlatEvent::Rsp_CollectMissionAward> reward);
  Task<> ShowCollected(std::vector<int> rows, bool isAll, std::optional<QueuedPopUp>& award);
  Task<> FlyStar(Ref<MissionRow> row, bool isHeard);

  enum { kRows = 6 };
  Elements<Node> rows_{*this, "item{}", kRows};
  MissionRow& Row(int row) { return *rows_[row]->GetOrAdd<MissionRow>(); }
  Element<Image> Fill{*this, "Track/Fill"};
  Element<Text> Process{*this, "Process"}, TimeValue{*this, "TimeValue"};
  Element<Button> Award{*this, "WeekChest"}, IconBtn{*this, "IconBtn"}, CollectAll{*this, "CollectAll"};
  Element<Node> collected_{*this, "WeekChestGet"}, TipsText{*this, "TipsText"}, list_{*this, "ScrollView"};

  ButtonRequest answer_{*this, PlatEvent::COLLECT_MISSION_AWARD};
  enum { kAll = -1, kChest = 100 };
  int asked_ = kAll;             // the requested reward: kAll for all steps, a mission's row, or kChest
  int rewards_ = 0;              // number of rewards that are requested or shown
  std::vector<int> collecting_;  // rows of the missions whose rewards were requested
  // keeps other pop-ups closed until the player has seen the reward
  std::optional<QueuedPopUp> award_;
  Ref<Tween> tip_;
};
