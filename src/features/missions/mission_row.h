#pragma once
// A mission on its page: what to do, how far it is, and what it brings.

#include "api/bases.h"
#include "api/mission.h"
#include "engine/element.h"
#include "protocol/PlatData.msg.h"

class MissionRow : public AbstractMonoController {
 public:
  std::function<void()> collect;

  // `place`: among all rows, for what an event adds to it.
  void Show(const msg::Sub<PlatEvent::MissionInfo>& mission, int place, bool isDoubled);
  void Lock(bool locked);  // only where the row has a cover
  const msg::Sub<PlatEvent::MissionInfo>& Mission() const { return mission_; }
  Node& CollectButton() { return *Btn->node; }
  void HideButton() { Btn->Show(false); }
  Ref<Node> TakeStar();   // a copy of it that can fly
  Task<> ShowFinished();  // its mark comes

 private:
  void OnListenButton() override;
  void ShowRewards();
  void ShowExtraGood(int place);

  Element<Node> Award{*this, "Award"}, Energy{*this, "Energy"}, Bar{*this, "Bar"}, FinishTip{*this, "FinishTip"},
      Double{*this, "Double"}, nGood{*this, "nGood"};
  Element<Text> stars_{*this, "Award/Text"}, Confidition{*this, "Confidition"}, Value{*this, "Value"};
  Element<Image> Fill{*this, "Fill"};
  Element<Button> Btn{*this, "Btn"};
  msg::Sub<PlatEvent::MissionInfo> mission_;
};
