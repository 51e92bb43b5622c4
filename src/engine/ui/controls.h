#pragma once
// Controls: buttons, toggles, sliders, input fields and dropdowns.

#include "engine/input.h"
#include "engine/ui/graphic.h"

// Base class of controls. A control is disabled by its own flag, or by a CanvasGroup on a parent node. Disabled
// controls are drawn pale.
class Control : public Component {
 public:
  Ref<Graphic> target;  // the graphic whose colour shows the control's state; null: the graphic on the same node
  Color normal{1, 1, 1, 1}, pressed{0.78f, 0.78f, 0.78f, 1}, disabled{0.78f, 0.78f, 0.78f, 0.5f};
  bool tints = true;

  void SetInteractable(bool interactable) { interactable_ = interactable; }
  bool Interactable() const { return interactable_; }  // the control's own flag, without the groups above it
  // true if the control can be used now: it is active, and neither it nor a group above it is disabled
  bool Usable() const;
  bool Held() const { return held_; }  // true while a finger presses the control
  Color Tint() const;                  // shows the current state: the graphic's own colour is multiplied by this colour

  void CopyFrom(const Component& other) override;
  void OnDisable() override { held_ = false; }

 protected:
  bool interactable_ = true, held_ = false;
};

class Button : public Control, public PointerDownHandler, public PointerUpHandler, public PointerClickHandler {
 public:
  Notice<> onClick;

  Button* Click(std::function<void()> call);  // calls `call` for each click
  // calls `call` for each click, until `owner` is destroyed
  Button* Click(Object& owner, std::function<void()> call);
  void FireClick();  // does the same as a click; no effect if the button is disabled

  // The text on the button's node, or on a node below it.
  void SetCaption(std::string_view text);
  std::string Caption() const;

  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnPointerClick(const PointerEvent&) override;
};

class ToggleGroup;

class Toggle : public Control, public PointerDownHandler, public PointerUpHandler, public PointerClickHandler {
 public:
  Notice<bool> onChange;
  Ref<Graphic> mark;  // graphic that is visible while the toggle is on
  Ref<ToggleGroup> group;

  bool IsOn() const { return on_; }
  void SetOn(bool on);
  void SetOnQuietly(bool on);  // sets the state without calling onChange
  Toggle* Change(std::function<void(bool)> call);

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnPointerClick(const PointerEvent&) override;

 private:
  void Set(bool on, bool tell);
  bool on_ = false;
};

// A group of toggles, of which at most one is on.
class ToggleGroup : public Component {
 public:
  bool allowOff = false;  // true: the player can switch off the toggle that is on, so that all are off
  std::vector<Toggle*> Toggles() const;
  Toggle* On() const;  // the toggle that is on; null if all are off
};

class Slider : public Control, public PointerDownHandler, public PointerUpHandler, public DragHandler {
 public:
  enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
  Notice<float> onChange;
  Ref<Node> fill, handle;
  Direction direction = Direction::LeftToRight;

  void SetRange(float least, float most, bool wholeNumbers = false);
  float Least() const { return least_; }
  float Most() const { return most_; }
  float Value() const { return value_; }
  float NormalizedValue() const;
  void SetValue(float value);
  void SetValueQuietly(float value);  // sets the value without calling onChange
  Slider* Change(std::function<void(float)> call);

  void CopyFrom(const Component& other) override;
  void OnEnable() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override;
  void OnDrag(const PointerEvent&) override;

 private:
  void Set(float value, bool tell);
  void Follow(const PointerEvent& event);
  void Place();
  float least_ = 0, most_ = 1, value_ = 0;
  bool wholeNumbers_ = false;
};

class InputField : public Control,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerClickHandler,
                   public KeyHandler {
 public:
  enum class Content { Any, WholeNumber, Number, Name, Email, Password };
  Notice<const std::string&> onChange, onSubmit, onEnd;  // `onEnd`: called when the field has lost the focus
  Ref<Text> text, placeholder;
  Content content = Content::Any;
  int limit = 0;  // largest number of characters; 0: no limit
  bool manyLines = false, readOnly = false;

  const std::string& GetText() const { return value_; }
  void SetText(std::string_view value);
  void SetTextQuietly(std::string_view value);
  void Focus();
  void Unfocus();
  bool Focused() const;

  void CopyFrom(const Component& other) override;
  void OnFrame() override;
  void OnDisable() override;
  void OnPointerDown(const PointerEvent&) override {}
  void OnPointerUp(const PointerEvent&) override {}
  void OnPointerClick(const PointerEvent&) override;
  void OnKey(Key key) override;
  void OnTyped(const std::string& typed) override;
  void OnFocus(bool focused) override;

 private:
  void Set(std::string value, bool tell);
  void Write();
  std::string value_;
};

class Dropdown : public Control, public PointerDownHandler, public PointerUpHandler, public PointerClickHandler {
 public:
  Notice<int> onChange;
  Ref<Text> caption;
  std::vector<std::string> options;

  int Value() const { return value_; }
  void SetOptions(std::vector<std::string> texts);
  void SetValue(int index);
  void SetValueQuietly(int index);

  void CopyFrom(const Component& other) override;
  void OnPointerDown(const PointerEvent&) override {}
  void OnPointerUp(const PointerEvent&) override {}
  void OnPointerClick(const PointerEvent&) override;  // opens the list
  void OnDisable() override;

 private:
  void Set(int index, bool tell);
  void Close();
  int value_ = 0;
  Ref<Node> list_;
};
