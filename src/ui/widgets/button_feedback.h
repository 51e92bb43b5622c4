#pragma once
// What a button does under the finger.

#include "api/bases.h"
#include "engine/frame.h"
#include "engine/ui/controls.h"

enum class UIButtonScaleType { None, Click, Close, Tip };  // its sound

// Shrinks and pales or darkens while it is held, and sounds. A press that follows another one within 0.2 seconds shows
// nothing.
class UIButtonScale : public Component, public PointerDownHandler, public PointerUpHandler {
 public:
  float downScale = 0.9f, upScale = 1;
  float downOpacity = 0.4f, upOpacity = 1;
  float downLight = 1;  // below 1 it darkens
  bool IsPlaySound = true;
  UIButtonScaleType ButtonType = UIButtonScaleType::Click;
  bool IsChangeChild = true;      // so does all that is seen below it
  bool IsNeedScaleChange = true;  // false: it only sounds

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
  std::optional<int> finger_;  // that holds it
  Vec2 pressedAt_;
  Vec3 initScale{1, 1, 1}, shrunk_{1, 1, 1};
  std::vector<Held> held_;
};

// From now on every button that has a face does so, and crosses have the closing sound.
void AnswerPresses();
void KeepOwnSound(Node& button);  // it plays another one than the common click

// The finger hasn't slid off what it has pressed.
bool IsOn(const Node& pressed, const PointerEvent& event);

// Tells a click from a long press: NotifyBtnPressDownEvent, NotifyBtnShortClickEvent or NotifyBtnLongPressEvent,
// NotifyBtnPressUpEvent.
class UIButtonLongPress : public AbstractMonoController, public PointerDownHandler, public PointerUpHandler {
 public:
  float longPressDuration = 2;  // seconds
  float clickInterval = 1.5f;   // between two clicks that count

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
  double pointerDownTime = 0, lastClickTime = -1e9;  // none yet
};
