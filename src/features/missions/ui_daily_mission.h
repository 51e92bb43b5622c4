#pragma once
// The page of daily missions: three small ones, a large one, at times a legendary one, and the week's chests above
// them.

#include "features/missions/mission_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/pop_up_queue.h"

class UIDailyMission : public AbstractMonoController {
 public:
  Node* FirstButton();  // of the first mission; null if it has no reward to collect
  void ShowLegend();    // scrolls down to the legendary mission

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

  bool IsReady(int chest);
  void Collect(int reward);
  void Refused();
  void Unblock();  // allows other rewards to be requested
  Task<> ShowReward(msg::Sub<PlatEvent::Rsp_CollectMissionAward> answer);
  Task<> ShowCollected(int row);
  Task<> FlyPoints(Node& row);

  enum { kMissions = 4, kLegend = 4, kRows = 5, kChests = 3 };
  Element<Node> rows_[kRows] = {Element<Node>{*this, "item0"}, Element<Node>{*this, "item1"},
                                Element<Node>{*this, "item2"}, Element<Node>{*this, "bigItem"},
                                Element<Node>{*this, "legendItem"}};
  MissionRow& Row(int row) { return *rows_[row]->GetOrAdd<MissionRow>(); }
  Elements<Button> chests_{*this, "Award{}", kChests, 1};
  Elements<Node> collected_{*this, "Award{}Get", kChests, 1};
  Element<Image> Fill{*this, "Track/Fill"};
  Element<Text> Process{*this, "Process"}, DaysLeft{*this, "DaysLeft"}, TimeTips{*this, "TimeTips"};
  Element<ScrollView> list_{*this, "ScrollView"};
  Element<Node> mask{*this, "mask"}, point{*this, "point"}, endPos{*this, "endPos"};
  Prototype<Node> icon{*this, "icon"};

  ButtonRequest mission_{*this, PlatEvent::COLLECT_MISSION_AWARD}, legend_{*this, PlatEvent::COLLECT_ACTIVE_REWARD};
  enum { kChest = 100 };
  int asked_ = 0;                     // the requested reward: a row, or kChest + a chest's index
  bool pointsFly_ = false;            // points are flying to the bar, which doesn't grow before
  std::optional<QueuedPopUp> award_;  // holds other news back until the reward has been seen
};
