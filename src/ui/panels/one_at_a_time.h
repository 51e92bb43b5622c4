#pragma once
// What a press asks of the server, one at a time: the buttons are off until the answer, and pressed twice it is asked
// once.
//
//   class UIBonusWheel : public SystemView {
//     Element<Button> btn_spin{*this, "btn_spin"};
//     OneAtATime spin_{*this, PlatEvent::FIXED_TIME_AWARD, {&btn_spin}};
//
//     btn_spin->Click([this] {
//       if (spin_.Begin()) ReqReceiveFixedTimeAward(kWheelBonus);
//     });
//     Listen<RspReceiveFixedTimeAward>([this](const auto& event) {
//       spin_.End();
//
// A lost answer holds nobody for ever. The buttons are on again when the request is refused, after a new login, or when
// none can come any more. What the game itself asks for again (api/answers.h) is awaited until it has a line once more.

#include <functional>
#include <vector>

#include "engine/element.h"
#include "engine/frame.h"

class OneAtATime {
 public:
  OneAtATime(Object& page, int cmdId, std::vector<const Element<Button>*> buttons = {});

  bool Begin();  // false: the last one still waits
  bool End();    // the answer has come; false: nothing waited for one
  explicit operator bool() const { return isOn_; }

  std::function<void()> lost;  // when it ends without an answer

 private:
  void Set(bool isOn);
  void Wait();
  void Lose();

  Object& page_;
  const std::vector<const Element<Button>*> buttons_;
  bool isOn_ = false;
  TimerId late_;
};
