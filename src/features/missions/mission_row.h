#pragma once
// A mission on its page: what to do, how far it is, and what it brings.

#include "api/bases.h"
#include "api/mission.h"
#include "engine/element.h"

class MissionRow : public AbstractMonoController {
 public:
  std::function<void()> collect;
  bool tellsPoints = false;  // what it brings for the week's chests, too

  void Show(const msg::Sub<PlatEvent::MissionInfo>& mission, MissionText page);  // hidden without one
  void ShowExtras(int place, bool isDoubled);  // what events add to the row at that place
  void ShowStep(int step, int all);            // of a mission of the week, with its picture
  void Lock(bool locked);                      // only where the row has a cover; an open one is seen to go
  const msg::Sub<PlatEvent::MissionInfo>& Mission() const { return mission_; }
  Node& CollectButton() { return *Btn->node; }
  void HideButton() { Btn->Show(false); }
  Ref<Node> TakeStar();   // a copy of it that can fly
  Task<> ShowFinished();  // its mark comes, and the row closes up to what is left

  static void Beckon(Node& chest, bool isReady);  // one that can be opened moves

  static std::string LeftOfWeek();  // it ends with its Sunday

 private:
  void OnListenButton() override;
  void ShowRewards();
  std::optional<float> LowHeight() const;  // of one that is finished; none: it keeps its height

  Element<Node> Award{*this, "Award"}, Energy{*this, "Energy"}, Bar{*this, "Bar"}, FinishTip{*this, "FinishTip"},
      Double{*this, "Double"}, nGood{*this, "nGood"};
  Element<Text> stars_{*this, "Award/Text"}, Confidition{*this, "Confidition"}, Value{*this, "Value"};
  Element<Image> Fill{*this, "Fill"};
  Element<Button> Btn{*this, "Btn"};
  msg::Sub<PlatEvent::MissionInfo> mission_;
  Ref<Tween> opening_;
  float height_ = 0;
};
