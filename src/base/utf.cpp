#include "base/utf.h"

namespace {

constexpr char32_t kReplacement = 0xFFFD;

// Removes the next character from the text and returns it. A malformed sequence gives one replacement character.
char32_t Next(std::string_view& text) {
  const auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : 0; };
  const std::uint8_t first = byte(0);
  int more = 0;
  // Allowed range of the second byte; for some first bytes it is narrower, which refuses overlong forms and surrogates.
  std::uint8_t low = 0x80, high = 0xBF;
  char32_t c = first;
  if (first >= 0xC2 && first <= 0xDF)
    more = 1, c = first & 0x1F;
  else if (first >= 0xE0 && first <= 0xEF)
    more = 2, c = first & 0x0F;
  else if (first >= 0xF0 && first <= 0xF4)
    more = 3, c = first & 0x07;
  else if (first >= 0x80)
    c = kReplacement;
  if (first == 0xE0) low = 0xA0;
  if (first == 0xED) high = 0x9F;
  if (first == 0xF0) low = 0x90;
  if (first == 0xF4) high = 0x8F;

  std::size_t used = 1;
  for (; more > 0; --more, ++used, low = 0x80, high = 0xBF) {
    const std::uint8_t next = byte(used);
    if (next < low || next > high) {
      c = kReplacement;
      break;
    }
    c = c << 6 | (next & 0x3F);
  }
  text.remove_prefix(used);
  return c;
}

void Append(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
    return;
  }
  const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  constexpr std::uint8_t kFirstByteMarks[] = {0, 0xC0, 0xE0, 0xF0};
  text += char(kFirstByteMarks[more] | c >> 6 * more);
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (c >> 6 * i & 0x3F));
}

int UnitsOf(char32_t c) { return c < 0x10000 ? 1 : 2; }

}  // namespace

std::string CleanUtf8(std::string_view text) {
  std::string clean;
  clean.reserve(text.size());
  while (!text.empty()) Append(clean, Next(text));
  return clean;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    const char32_t c = Next(text);
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      units += char16_t(0xD7C0 + (c >> 10));
      units += char16_t(0xDC00 + (c & 0x3FF));
    }
  }
  return units;
}

std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    const bool pair =
        c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
    if (pair)
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    else if (c >= 0xD800 && c < 0xE000)
      c = kReplacement;
    Append(text, c);
  }
  return text;
}

int Utf16Length(std::string_view text) {
  int length = 0;
  while (!text.empty()) length += UnitsOf(Next(text));
  return length;
}

std::string Utf16Cut(std::string_view text, int units) {
  std::string_view rest = text;
  std::size_t end = 0;
  while (!rest.empty() && (units -= UnitsOf(Next(rest))) >= 0) end = text.size() - rest.size();
  return std::string(text.substr(0, end));
}
