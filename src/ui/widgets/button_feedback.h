#pragma once
// What a button does under the finger.

#include "api/bases.h"
#include "engine/frame.h"
#include "engine/ui/controls.h"

enum class UIButtonScaleType { None, Click, Close, Tip };  // its sound

// Shrinks and pales while it is held, and sounds. A press that follows another one within 0.2 seconds shows nothing.
class UIButtonScale : public Component, public PointerDownHandler, public PointerUpHandler {
 public:
  float downScale = 0.9f, upScale = 1;
  float downOpacity = 0.4f, upOpacity = 1;
  bool IsPlaySound = true;
  UIButtonScaleType ButtonType = UIButtonScaleType::Click;
  bool IsChangeChild = true;      // all images and texts below it pale as well
  bool IsNeedScaleChange = true;  // false: it only sounds

  void UpdateOpacity(float alpha);          // of its own image and text
  void UpdateChildrenOpacity(float alpha);  // of all that is seen below it, too
  bool IsCanScale() const { return IsNeedScaleChange && MayPress(); }
  bool IsCanChangeChild() const { return IsChangeChild && MayPress(); }

  void CopyFrom(const Component& other) override;
  void OnWake() override;
  void OnStart() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;

 private:
  bool MayPress() const { return !mBtn || mBtn->Interactable(); }
  bool UnderFinger() const;
  void Look(float scale, float opacity);
  void Release();

  Ref<Button> mBtn;
  Vec3 initScale{1, 1, 1};
  bool bIgnore = false;
  TimerId guard_;
  std::optional<int> finger_;  // that holds it
};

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
