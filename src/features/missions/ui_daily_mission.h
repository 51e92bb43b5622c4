#pragma once
// The page of daily missions. The chests above them open with the points of the whole week.

#include "features/missions/mission_row.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/pop_up_queue.h"

namespace PlatEvent {
struct RewardInfo;
struct Rsp_CollectMissionAward;
}  // namespace PlatEvent

class UIDailyMission : public AbstractMonoController {
 public:
  Node* FirstButton();  // button that collects the first mission's reward, or null if there is no reward yet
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
  void Unblock();  // allows the player to collect all rewards again
  Task<> ShowReward(msg::Sub<PlatEvent::Rsp_CollectMissionAward> answer);
  Task<> ShowCollected(int row, std::optional<QueuedPopUp>& award);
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
  int asked_ = 0;           // the requested reward: a mission's row, or kChest plus the index of a chest
  int rewards_ = 0;         // number of rewards that are requested or shown; small missions don't wait for each other
  bool pointsFly_ = false;  // true: points are flying to the bar, which only grows when they arrive
  // keeps other pop-ups closed until the player has seen the requested reward
  std::optional<QueuedPopUp> award_;
  msg::Sub<PlatEvent::RewardInfo> stamps_;  // the legendary mission's stamps, until they are shown; null: none
};
