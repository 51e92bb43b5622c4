#pragma once
// A request that a button sends, one at a time: the buttons are disabled until the reply, so that a double press sends
// it once.
//
//   class UIBonusWheel : public SystemView {
//     Element<Button> btn_spin{*this, "btn_spin"};
//     ButtonRequest spin_{*this, PlatEvent::FIXED_TIME_AWARD, {&btn_spin}};
//
//     btn_spin->Click([this] {
//       if (spin_.Begin()) ReqReceiveFixedTimeAward(kWheelBonus);
//     });
//     Listen<RspReceiveFixedTimeAward>([this](const auto& event) {
//       spin_.End();
//
// If the reply is lost, the buttons are enabled again: when the request is refused, after a new login, or after a
// time-out. If the game repeats the request by itself (api/answers.h), they stay disabled until it has reconnected.

#include <functional>
#include <vector>

#include "engine/element.h"
#include "engine/frame.h"

class ButtonRequest {
 public:
  ButtonRequest(Object& page, int cmdId, std::vector<const Element<Button>*> buttons = {});

  bool Begin();  // false: the last reply is still pending
  bool End();    // the reply is here; false: none was pending
  explicit operator bool() const { return isOn_; }

  std::function<void()> lost;  // called if no reply comes

 private:
  void Set(bool isOn);
  void Wait();
  void Lose();

  Object& page_;
  const std::vector<const Element<Button>*> buttons_;
  bool isOn_ = false;
  TimerId late_;
};
