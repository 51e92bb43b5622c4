#pragma once
// One row on a page of missions: the mission's text, progress and rewards.

#include "api/base_classes.h"
#include "api/mission.h"
#include "engine/element.h"

class MissionRow : public AbstractMonoController {
 public:
  std::function<void()> collect;
  bool showsPoints = false;  // true: also shows the points that the mission adds for the week's chests

  void Show(const msg::Sub<PlatEvent::MissionInfo>& mission, MissionText page);  // hides the row if `mission` is null
  // shows rewards that events add to this mission; `place`: the row's index
  void ShowExtras(int place, bool isDoubled);
  void ShowStep(int step, int all);  // weekly missions have several steps: shows "( 2/3 )" and a picture
  void Lock(bool locked);            // covers a locked row, or fades the cover out
  const msg::Sub<PlatEvent::MissionInfo>& Mission() const { return mission_; }
  Node& CollectButton() { return *Btn->node; }
  void HideButton() { Btn->Show(false); }
  Ref<Node> TakeStar();  // hides the row's rewards, and returns a copy of their star, which can fly to the pass
  Task<> ShowFinished(bool isHeard = true);  // marks the mission as finished, and shrinks the row

  static void PulseChest(Node& chest, bool isReady);

  static std::string LeftOfWeek();  // time left until the week ends on Sunday night, as text

 private:
  void OnListenButton() override;
  void ShowRewards();
  // height of the row once its mission is finished; none: the height doesn't change
  std::optional<float> LowHeight() const;

  Element<Node> Award{*this, "Award"}, Energy{*this, "Energy"}, Bar{*this, "Bar"}, FinishTip{*this, "FinishTip"},
      Double{*this, "Double"}, nGood{*this, "nGood"};
  Element<Text> stars_{*this, "Award/Text"}, Confidition{*this, "Confidition"}, Value{*this, "Value"};
  Element<Image> Fill{*this, "Fill"};
  Element<Button> Btn{*this, "Btn"};
  msg::Sub<PlatEvent::MissionInfo> mission_;
  Ref<Tween> opening_;
  float height_ = 0;
};
