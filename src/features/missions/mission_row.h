#pragma once
// A mission on its page: its text, progress and rewards.

#include "api/base_classes.h"
#include "api/mission.h"
#include "engine/element.h"

class MissionRow : public AbstractMonoController {
 public:
  std::function<void()> collect;
  bool showsPoints = false;  // also shows the points for the week's chests

  void Show(const msg::Sub<PlatEvent::MissionInfo>& mission, MissionText page);  // null: hides the row
  void ShowExtras(int place, bool isDoubled);  // shows rewards added by events; `place`: the row's index
  void ShowStep(int step, int all);            // for weekly missions: shows the step and a picture
  void Lock(bool locked);                      // shows or fades out the row's cover, if it has one
  const msg::Sub<PlatEvent::MissionInfo>& Mission() const { return mission_; }
  Node& CollectButton() { return *Btn->node; }
  void HideButton() { Btn->Show(false); }
  Ref<Node> TakeStar();   // hides the rewards, and returns a copy of the star that can fly
  Task<> ShowFinished();  // marks the mission as finished, and shrinks the row

  static void PulseChest(Node& chest, bool isReady);  // lets a chest pulse if it can be opened

  static std::string LeftOfWeek();  // time left until the end of Sunday

 private:
  void OnListenButton() override;
  void ShowRewards();
  std::optional<float> LowHeight() const;  // height of a finished row; none: it doesn't shrink

  Element<Node> Award{*this, "Award"}, Energy{*this, "Energy"}, Bar{*this, "Bar"}, FinishTip{*this, "FinishTip"},
      Double{*this, "Double"}, nGood{*this, "nGood"};
  Element<Text> stars_{*this, "Award/Text"}, Confidition{*this, "Confidition"}, Value{*this, "Value"};
  Element<Image> Fill{*this, "Fill"};
  Element<Button> Btn{*this, "Btn"};
  msg::Sub<PlatEvent::MissionInfo> mission_;
  Ref<Tween> opening_;
  float height_ = 0;
};
