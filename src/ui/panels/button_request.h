#pragma once
// A request that the player sends by pressing a button. The buttons are disabled until the reply arrives or is lost, so
// that a double press sends the request only once. A page that is closed and opened again has enabled buttons, even if
// the reply is still due: PlatMessages::AskOnce prevents a second request then.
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

#include <functional>
#include <vector>

#include "engine/element.h"
#include "engine/frame.h"

class ButtonRequest {
 public:
  ButtonRequest(Object& page, int cmdId, std::vector<const Element<Button>*> buttons = {});

  // Disables the buttons. Returns false if the previous reply is still pending: don't send the request then.
  bool Begin();
  bool End();  // enables the buttons again; returns false if no reply was pending
  explicit operator bool() const { return isOn_; }

  std::function<void()> lost;  // called if the reply doesn't come

 private:
  void Set(bool isOn);
  void Wait();
  void Lose();

  Object& page_;
  const std::vector<const Element<Button>*> buttons_;
  bool isOn_ = false;
  TimerId late_;
};
