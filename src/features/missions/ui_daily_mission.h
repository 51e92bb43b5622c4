#pragma once
// The page of the day: three missions, a greater one, at times a legendary one, and the week's chests above them.

#include "features/missions/mission_row.h"
#include "ui/panels/turns.h"

class UIDailyMission : public AbstractMonoController {
 public:
  Node* FirstButton();  // of the first mission, when its reward waits

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void OnEnable() override;
  void OnDisable() override;

  void ShowAll();
  void ShowChests(bool moves);
  void ShowTime();
  void Guide();

  void Collect(int row);
  void OpenChest(int chest);
  void CollectLegend();
  bool Ask();
  void Refused();
  void Free();  // other rewards can be asked for
  Task<> ShowReward(Ref<MissionRow> row, msg::Sub<PlatEvent::Rsp_CollectMissionAward> reward, bool isLegend);
  Task<> FlyPoints();
  void End();

  enum { kMissions = 4, kLegend = 4, kRows = 5, kChests = 3 };
  Element<Node> rows_[kRows] = {Element<Node>{*this, "item0"}, Element<Node>{*this, "item1"},
                                Element<Node>{*this, "item2"}, Element<Node>{*this, "bigItem"},
                                Element<Node>{*this, "legendItem"}};
  MissionRow& Row(int row) { return *rows_[row]->GetOrAdd<MissionRow>(); }
  Elements<Button> chests_{*this, "Award{}", kChests, 1};
  Elements<Node> collected_{*this, "Award{}Get", kChests, 1};
  Element<Image> Fill{*this, "Track/Fill"};
  Element<Text> Process{*this, "Process"}, DaysLeft{*this, "DaysLeft"}, TimeTips{*this, "TimeTips"};
  Element<Node> mask{*this, "mask"}, point{*this, "point"}, endPos{*this, "endPos"};
  Prototype<Node> icon{*this, "icon"};

  enum { kNothing = -1, kChest = 100 };
  int asked_ = kNothing;       // the row whose reward was asked for, or a chest
  std::optional<Turn> award_;  // what it leads to waits until it has been seen
};
