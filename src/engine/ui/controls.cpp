#include "engine/ui/controls.h"

#include "engine/twin.h"
#include "engine/ui/canvas.h"
#include "engine/ui/press.h"

// --- Control ---

bool Control::Usable() const {
  if (!interactable_ || !Running()) return false;
  const GroupState over = GroupsOver(*node);
  return over.interactable && over.listens;
}

Color Control::Tint() const {
  if (!tints) return {};
  if (!interactable_ || !GroupsOver(*node).interactable) return disabled;
  return held_ ? pressed : normal;
}

void Control::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Control&>(other);
  target = TwinOf(from.target, from, *this);
  normal = from.normal, pressed = from.pressed, disabled = from.disabled, tints = from.tints;
  interactable_ = from.interactable_;
}

// --- Button ---

Button* Button::Click(std::function<void()> call) {
  onClick.Add(std::move(call));
  return this;
}

Button* Button::Click(Object& owner, std::function<void()> call) {
  onClick.Add(owner, std::move(call));
  return this;
}

void Button::FireClick() {
  if (Usable()) onClick();
}

void Button::SetCaption(std::string_view text) {
  if (auto* caption = node->GetBelow<Text>(Inactive::Include)) caption->SetText(text);
}

std::string Button::Caption() const {
  const auto* caption = node->GetBelow<Text>(Inactive::Include);
  return caption ? caption->GetText() : "";
}

void Button::OnPointerDown(const PointerEvent& press) {
  held_ = Usable();
  if (held_ && answerPress) answerPress(*this, press);
}
void Button::OnPointerUp(const PointerEvent&) { held_ = false; }
void Button::OnPointerClick(const PointerEvent&) { FireClick(); }

// --- Toggle ---

void Toggle::Set(bool on, bool tell) {
  if (on == on_) return;
  if (!on && group && !group->allowOff && group->Running()) {
    const auto others = group->Toggles();
    if (std::ranges::none_of(others, [this](Toggle* other) { return other != this && other->on_; })) return;
  }
  on_ = on;
  if (mark) mark->SetEnabled(on);
  if (on && group)
    for (Toggle* other : group->Toggles())
      if (other != this) other->Set(false, tell);
  if (tell) onChange(on);
}

void Toggle::SetOn(bool on) { Set(on, true); }
void Toggle::SetOnQuietly(bool on) { Set(on, false); }

Toggle* Toggle::Change(std::function<void(bool)> call) {
  onChange.Add(std::move(call));
  return this;
}

void Toggle::CopyFrom(const Component& other) {
  Control::CopyFrom(other);
  const auto& from = static_cast<const Toggle&>(other);
  mark = TwinOf(from.mark, from, *this), group = TwinOf(from.group, from, *this);
  on_ = from.on_;
}

void Toggle::OnEnable() {
  if (mark) mark->SetEnabled(on_);
}
void Toggle::OnPointerDown(const PointerEvent&) { held_ = Usable(); }
void Toggle::OnPointerUp(const PointerEvent&) { held_ = false; }
void Toggle::OnPointerClick(const PointerEvent&) {
  if (Usable()) SetOn(!on_);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
  const Node* root = node;
  while (root->Parent()) root = root->Parent();
  std::vector<Toggle*> toggles = root->GetAllBelow<Toggle>();
  std::erase_if(toggles, [this](Toggle* toggle) { return toggle->group.Get() != this; });
  return toggles;
}

Toggle* ToggleGroup::On() const {
  for (Toggle* toggle : Toggles())
    if (toggle->IsOn()) return toggle;
  return nullptr;
}

// --- Slider ---

void Slider::SetRange(float least, float most, bool wholeNumbers) {
  least_ = least, most_ = std::max(least, most), wholeNumbers_ = wholeNumbers;
  Set(value_, false);
  Place();
}

float Slider::NormalizedValue() const { return most_ > least_ ? (value_ - least_) / (most_ - least_) : 0; }

void Slider::SetValue(float value) { Set(value, true); }
void Slider::SetValueQuietly(float value) { Set(value, false); }

Slider* Slider::Change(std::function<void(float)> call) {
  onChange.Add(std::move(call));
  return this;
}

void Slider::Set(float value, bool tell) {
  value = std::clamp(wholeNumbers_ ? std::nearbyint(value) : value, least_, most_);
  if (value == value_) return;
  value_ = value;
  Place();
  if (tell) onChange(value);
}

// Moves the slider's filled part and its handle to the current value.
void Slider::Place() {
  const bool across = direction == Direction::LeftToRight || direction == Direction::RightToLeft;
  const bool back = direction == Direction::RightToLeft || direction == Direction::TopToBottom;
  const float at = back ? 1 - NormalizedValue() : NormalizedValue();
  if (fill) {
    (across ? fill->anchorMin.x : fill->anchorMin.y) = back ? at : 0;
    (across ? fill->anchorMax.x : fill->anchorMax.y) = back ? 1 : at;
  }
  if (handle) {
    (across ? handle->anchorMin.x : handle->anchorMin.y) = at;
    (across ? handle->anchorMax.x : handle->anchorMax.y) = at;
  }
}

void Slider::Follow(const PointerEvent& event) {
  if (!Usable()) return;
  const Rect rect = node->LocalRect();
  const Vec2 at = event.In(*node);
  const bool across = direction == Direction::LeftToRight || direction == Direction::RightToLeft;
  float t = across ? (at.x - rect.x) / std::max(1.f, rect.width) : (at.y - rect.y) / std::max(1.f, rect.height);
  if (direction == Direction::RightToLeft || direction == Direction::TopToBottom) t = 1 - t;
  SetValue(Lerp(least_, most_, std::clamp(t, 0.f, 1.f)));
}

void Slider::CopyFrom(const Component& other) {
  Control::CopyFrom(other);
  const auto& from = static_cast<const Slider&>(other);
  fill = TwinOf(from.fill, from, *this), handle = TwinOf(from.handle, from, *this);
  direction = from.direction, least_ = from.least_, most_ = from.most_, value_ = from.value_;
  wholeNumbers_ = from.wholeNumbers_;
}

void Slider::OnEnable() { Place(); }
void Slider::OnPointerDown(const PointerEvent& event) {
  held_ = Usable();
  Follow(event);
}
void Slider::OnPointerUp(const PointerEvent&) { held_ = false; }
void Slider::OnDrag(const PointerEvent& event) { Follow(event); }
