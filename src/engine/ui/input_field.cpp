#include "engine/frame.h"
#include "engine/twin.h"
#include "engine/ui/controls.h"

namespace {

// One character from the end of a UTF-8 text.
void DropLast(std::string& text) {
  while (!text.empty() && (static_cast<unsigned char>(text.back()) & 0xc0) == 0x80) text.pop_back();
  if (!text.empty()) text.pop_back();
}

int CharacterCount(std::string_view text) {
  return int(std::ranges::count_if(text, [](char c) { return (static_cast<unsigned char>(c) & 0xc0) != 0x80; }));
}

bool Allowed(InputField::Content content, char c, bool first) {
  const auto byte = static_cast<unsigned char>(c);
  if (byte < 32 || byte == 127) return false;
  const bool digit = c >= '0' && c <= '9';
  switch (content) {
    case InputField::Content::WholeNumber:
      return digit || (first && c == '-');
    case InputField::Content::Number:
      return digit || c == '.' || (first && c == '-');
    case InputField::Content::Name:
      return byte >= 128 || std::isalpha(byte) || c == ' ' || c == '\'' || c == '-';
    case InputField::Content::Email:
      return byte < 128 && c != ' ';
    default:
      return true;
  }
}

}  // namespace

void InputField::SetText(std::string_view value) { Set(std::string(value), true); }
void InputField::SetTextQuietly(std::string_view value) { Set(std::string(value), false); }

void InputField::Set(std::string value, bool tell) {
  while (limit > 0 && CharacterCount(value) > limit) DropLast(value);
  if (value == value_) return;
  value_ = std::move(value);
  Write();
  if (tell) onChange(value_);
}

void InputField::Write() {
  const bool caret = Focused() && std::fmod(Time::RealNow(), 1.0) < 0.5;
  if (placeholder) placeholder->SetEnabled(value_.empty() && !Focused());
  if (!text) return;
  std::string shown = value_;
  if (content == Content::Password) shown.assign(std::size_t(CharacterCount(value_)), '*');
  text->style.markup = false;
  text->SetText(shown + (caret ? "|" : ""));
}

void InputField::Focus() {
  if (Usable() && !readOnly) Input::Focus(this);
}
void InputField::Unfocus() {
  if (Focused()) Input::Focus(nullptr);
}
bool InputField::Focused() const { return Input::Focused() == this; }

void InputField::CopyFrom(const Component& other) {
  Control::CopyFrom(other);
  const auto& from = static_cast<const InputField&>(other);
  text = TwinOf(from.text, from, *this), placeholder = TwinOf(from.placeholder, from, *this);
  content = from.content, limit = from.limit, manyLines = from.manyLines, readOnly = from.readOnly;
  value_ = from.value_;
}

void InputField::OnFrame() {
  if (Focused()) Write();
}
void InputField::OnDisable() {
  Control::OnDisable();
  Unfocus();
}
void InputField::OnPointerClick(const PointerEvent&) { Focus(); }

void InputField::OnKey(Key key) {
  if (key == Key::Backspace || key == Key::Delete) {
    std::string value = value_;
    DropLast(value);
    Set(std::move(value), true);
  } else if (key == Key::Enter && manyLines) {
    Set(value_ + "\n", true);
  } else if (key == Key::Enter) {
    onSubmit(value_);
    Unfocus();
  } else if (key == Key::Escape) {
    Unfocus();
  }
}

void InputField::OnTyped(const std::string& typed) {
  std::string value = value_;
  for (char c : typed)
    if (Allowed(content, c, value.empty())) value += c;
  Set(std::move(value), true);
}

void InputField::OnFocus(bool focused) {
  Write();
  if (!focused) onEnd(value_);
}
