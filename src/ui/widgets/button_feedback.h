#pragma once
// How buttons react to a finger.

#include "api/base_classes.h"
#include "engine/frame.h"
#include "engine/ui/controls.h"

enum class UIButtonScaleType { None, Click, Close, Tip };  // the button's sound

// Makes a button shrink and change its colour while it is held, and plays a sound. A second press within 0.2 seconds
// has no effect.
class UIButtonScale : public Component, public PointerDownHandler, public PointerUpHandler {
 public:
  float downScale = 0.9f, upScale = 1;
  float downOpacity = 0.4f, upOpacity = 1;
  float downLight = 1;  // brightness while the button is held; below 1: darker
  bool IsPlaySound = true;
  UIButtonScaleType ButtonType = UIButtonScaleType::Click;
  bool IsChangeChild = true;      // true: everything visible below the button changes its colour, too
  bool IsNeedScaleChange = true;  // false: only plays the sound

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
  std::optional<int> finger_;  // the finger that holds the button
  Vec2 pressedAt_;
  Vec3 initScale{1, 1, 1}, shrunk_{1, 1, 1};
  std::vector<Held> held_;
};

// Adds this feedback to all visible buttons from now on. Close buttons have a sound of their own.
void EnableButtonFeedback();
void KeepOwnSound(Node& button);  // switches off the common sound, for a button that has its own

// True while the finger is still on the node that it has pressed.
bool IsOn(const Node& pressed, const PointerEvent& event);

// Distinguishes clicks from long presses. Sends NotifyBtnPressDownEvent, then NotifyBtnShortClickEvent or
// NotifyBtnLongPressEvent, and NotifyBtnPressUpEvent.
class UIButtonLongPress : public AbstractMonoController, public PointerDownHandler, public PointerUpHandler {
 public:
  float longPressDuration = 2;  // seconds
  float clickInterval = 1.5f;   // minimum time between two clicks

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
  double pointerDownTime = 0, lastClickTime = -1e9;  // -1e9: no click yet
};
