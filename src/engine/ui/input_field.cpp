#include "engine/frame.h"
#include "engine/twin.h"
#include "engine/ui/controls.h"

namespace {

// Helpers for UTF-8 texts; positions are in bytes. Continues is true for a byte that doesn't begin a character.
bool Continues(char c) { return (static_cast<unsigned char>(c) & 0xc0) == 0x80; }
std::size_t Before(std::string_view text, std::size_t at) {
  while (at > 0 && Continues(text[--at])) {
  }
  return at;
}
std::size_t Behind(std::string_view text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}

// Position of the cursor in the text, in bytes. Only the focused field has a cursor.
std::size_t caret = 0;

int CharacterCount(std::string_view text) {
  return int(std::ranges::count_if(text, [](char c) { return !Continues(c); }));
}
// Returns the length of the first `characters` characters, in bytes.
std::size_t EndOf(std::string_view text, int characters) {
  std::size_t end = 0;
  for (int i = 0; i < characters && end < text.size(); ++i) end = Behind(text, end);
  return end;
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
  if (limit > 0) value.resize(EndOf(value, limit));
  if (value == value_) return;
  value_ = std::move(value);
  if (Focused()) caret = value_.size();
  Write();
  if (tell) onChange(value_);
}

void InputField::Write() {
  // The cursor is a character of the shown text. It blinks only at the text's end, so that no letters jump.
  const bool blinks = caret == value_.size() && std::fmod(Time::RealNow(), 1.0) >= 0.5;
  if (placeholder) placeholder->SetEnabled(value_.empty() && !Focused());
  if (!text) return;
  std::string shown = value_;
  std::size_t at = caret;
  if (content == Content::Password) {
    at = std::size_t(CharacterCount(std::string_view(value_).substr(0, caret)));
    shown.assign(std::size_t(CharacterCount(value_)), '*');
  }
  if (Focused() && !blinks) shown.insert(at, "|");
  text->SetText(shown);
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
// Puts the cursor where the player has clicked.
void InputField::OnPointerClick(const PointerEvent& event) {
  const bool wasFocused = Focused();
  Focus();
  caret = value_.size();
  if (!wasFocused || !text || content == Content::Password) return Write();
  TextStyle style = text->style;
  style.size = text->ShownSize();
  const Rect room = text->node->LocalRect();
  const float clicked = event.In(*text->node).x - room.Left();
  std::size_t at = 0;
  for (const Typeset::Glyph& glyph : SetInto(room.Size(), value_, style).glyphs) {
    if (glyph.place.Center().x > clicked) break;
    at = Behind(value_, at);
  }
  caret = at;
  Write();
}

void InputField::OnKey(Key key) {
  const auto erase = [this](std::size_t from, std::size_t to) {
    Set(value_.substr(0, from) + value_.substr(to), true);
    caret = std::min(from, value_.size());
  };
  if (key == Key::Backspace) {
    erase(Before(value_, caret), caret);
  } else if (key == Key::Delete) {
    erase(caret, Behind(value_, caret));
  } else if (key == Key::Left) {
    caret = Before(value_, caret);
  } else if (key == Key::Right) {
    caret = Behind(value_, caret);
  } else if (key == Key::Home) {
    caret = 0;
  } else if (key == Key::End) {
    caret = value_.size();
  } else if (key == Key::Enter && manyLines) {
    OnTyped("\n");
  } else if (key == Key::Enter) {
    onSubmit(value_);
    Unfocus();
  } else if (key == Key::Escape) {
    Unfocus();
  }
}

// Inserts as many letters as the limit allows. A listener of onChange may shorten the text again.
void InputField::OnTyped(const std::string& typed) {
  std::string added;
  for (const char c : typed)
    if (Allowed(content, c, caret == 0 && added.empty()) || (c == '\n' && manyLines)) added += c;
  if (limit > 0) added.resize(EndOf(added, limit - CharacterCount(value_)));
  const std::size_t at = caret + added.size();
  Set(value_.substr(0, caret) + added + value_.substr(caret), true);
  caret = std::min(at, value_.size());
}

void InputField::OnFocus(bool focused) {
  caret = value_.size();
  Write();
  if (!focused) onEnd(value_);
}
