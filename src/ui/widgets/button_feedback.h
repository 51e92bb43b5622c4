#pragma once
// How buttons react when the player presses them.

#include "api/base_classes.h"
#include "engine/frame.h"
#include "engine/ui/controls.h"

enum class UIButtonScaleType { None, Click, Close, Tip };  // kind of button, which decides on its sound

// Makes a button smaller and darker or paler while it is held, and plays a sound.
class UIButtonScale : public Component, public PointerDownHandler, public PointerUpHandler {
 public:
  float downScale = 0.9f, upScale = 1;
  float downOpacity = 0.4f, upOpacity = 1;
  float downLight = 1;  // brightness while the button is held; below 1: darker
  bool IsPlaySound = true;
  UIButtonScaleType ButtonType = UIButtonScaleType::Click;
  bool IsChangeChild = true;      // true: the colours of all visible elements below the button change, too
  bool IsNeedScaleChange = true;  // true: the button gets smaller; false: it only plays its sound

  void CopyFrom(const Component& other) override;
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override { Release(); }
  void OnFrame() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override { Release(); }

 private:
  struct Held {
    Ref<Graphic> graphic;
    Color before, now;
  };
  bool MayPress() const { return !mBtn || mBtn->Usable(); }
  bool UnderFinger() const;
  void Shrink();
  void Dim();
  void Release();

  Ref<Button> mBtn;
  bool bIgnore = false;
  TimerId guard_;
  std::optional<int> finger_;  // number of the finger that holds the button; none: nobody presses it
  Vec2 pressedAt_;
  Vec3 initScale{1, 1, 1}, shrunk_{1, 1, 1};
  std::vector<Held> held_;
};

// From now on, all visible buttons react to a press: they shrink and play a sound.
void EnableButtonFeedback();
void KeepOwnSound(Node& button);  // switches off the common sound of a button that plays its own

// True while the finger is on the node that was pressed.
bool IsOn(const Node& pressed, const PointerEvent& event);

// Distinguishes clicks from long presses. Sends these events:
// - NotifyBtnPressDownEvent
// - NotifyBtnShortClickEvent or NotifyBtnLongPressEvent
// - NotifyBtnPressUpEvent
class UIButtonLongPress : public AbstractMonoController, public PointerDownHandler, public PointerUpHandler {
 public:
  float longPressDuration = 2;  // seconds after which a press is a long one
  float clickInterval = 1.5f;   // seconds after a click in which another click has no effect

  void CopyFrom(const Component& other) override;
  void OnFrame() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;

 protected:
  virtual void TellClick();
  virtual void TellLongPress();

 private:
  void OnClick();
  void OnLongPress();
  bool isPointerDown = false;
  double pointerDownTime = 0, lastClickTime = -1e9;  // in seconds; lastClickTime is -1e9 before the first click
};
