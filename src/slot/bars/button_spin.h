#pragma once
// The SPIN button: a short press spins, a long one opens the menu of automatic spins.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/input.h"

class ButtonSpin : public AbstractMonoController, public PointerDownHandler, public PointerUpHandler {
 public:
  void SetAllowLongPress(bool allow) { bAllowLongPress_ = allow; }  // false while a guide points at the button

  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnFrame() override;
  void OnEnable() override;

 private:
  void HideEffects();

  bool bAllowLongPress_ = true;
  bool isDown_ = false, isTimed_ = false, isMenuOpen_ = false;
  std::int64_t pressTime_ = 0;  // in milliseconds since 1970
  std::size_t nextStep_ = 0;    // index in kHoldSteps: what happens next while the player holds the button
};

// The menu with the number of automatic spins.
class BottomTimes : public AbstractMonoController {
 public:
  void OnFrame() override;

 protected:
  void OnInit() override;
  void OnListenEvent() override;

 private:
  // numbers of automatic spins to choose from; -1: until the player stops
  static constexpr int kTimes[] = {10, 20, 50, 100, 500, -1};

  Element<Node> InfoBg{*this, "InfoBg"}, spSelect{*this, "spSelect"};
  Elements<Button> buttons{*this, "Button{}", int(std::size(kTimes))};
  Element<CanvasGroup> group{*this};

  void Open();
  void HideAnim();
  void Choose(int index);

  bool isOpen_ = false, canClose_ = false;
  bool isHeld_ = false;  // the finger that opened the menu is still down
};
