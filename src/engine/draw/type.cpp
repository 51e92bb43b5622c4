#include "engine/draw/type.h"

#include <charconv>

#include "engine/draw/cache.h"

namespace {

struct Letter {
  char32_t code;
  Face face;
  float size;
  Color color;
  float width;
};

// Removes the next letter from a UTF-8 text, and returns it. A damaged byte becomes a replacement letter.
char32_t TakeLetter(std::string_view& text) {
  const auto first = static_cast<unsigned char>(text[0]);
  const int length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
  char32_t code = length == 1 ? first : first & (0x7f >> length);
  bool sound = length && text.size() >= std::size_t(length);
  for (int i = 1; sound && i < length; ++i) {
    const auto next = static_cast<unsigned char>(text[i]);
    sound = next >> 6 == 2;
    code = code << 6 | (next & 63);
  }
  text.remove_prefix(sound ? length : 1);
  return sound ? code : 0xfffd;
}

void PutLetter(std::string& text, char32_t code) {
  if (code < 0x80) {
    text += char(code);
    return;
  }
  const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  constexpr int kLead[] = {0, 0xc0, 0xe0, 0xf0};
  text += char(kLead[more] | int(code >> 6 * more));
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (code >> 6 * i & 63));
}

// --- Markup ---

struct Look {
  std::vector<Color> colors{Color{}};
  std::vector<float> sizes;
  int bold = 0, italic = 0;
  Face Wanted() const {
    return bold > 0 ? (italic > 0 ? Face::BoldItalic : Face::Bold) : italic > 0 ? Face::Italic : Face::Regular;
  }
};

bool ReadColor(std::string_view text, Color& color) {
  static const std::map<std::string_view, std::uint32_t> kNames = {
      {"white", 0xffffff},  {"black", 0},         {"red", 0xff0000},    {"green", 0x008000}, {"blue", 0x0000ff},
      {"yellow", 0xffff00}, {"orange", 0xffa500}, {"purple", 0x800080}, {"grey", 0x808080},  {"lime", 0x00ff00}};
  while (!text.empty() && (text.front() == '"' || text.front() == '\'')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == '"' || text.back() == '\'')) text.remove_suffix(1);
  if (auto named = kNames.find(text); named != kNames.end()) {
    color = Rgb(named->second);
    return true;
  }
  if (text.size() != 7 && text.size() != 9) return false;
  std::uint32_t value = 0;
  const auto end = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16).ptr;
  if (text[0] != '#' || end != text.data() + text.size()) return false;
  color = text.size() == 7 ? Rgb(value) : Rgb(value >> 8, float(value & 255) / 255);
  return true;
}

// Removes a tag such as "<b>" from the front of the text, and applies it to `look`. Returns false for an unknown tag.
bool TakeTag(std::string_view& text, Look& look) {
  const auto end = text.find('>');
  if (end == text.npos) return false;
  const std::string_view tag = text.substr(1, end - 1);
  Color color;
  float size = 0;
  if (tag == "b" || tag == "/b") {
    look.bold += tag == "b" ? 1 : -1;
  } else if (tag == "i" || tag == "/i") {
    look.italic += tag == "i" ? 1 : -1;
  } else if (tag.starts_with("color=") && ReadColor(tag.substr(6), color)) {
    look.colors.push_back(color);
  } else if (tag == "/color") {
    if (look.colors.size() > 1) look.colors.pop_back();
  } else if (tag.starts_with("size=") && (size = std::strtof(std::string(tag.substr(5)).c_str(), nullptr)) > 0) {
    look.sizes.push_back(std::min(size, 500.f));
  } else if (tag == "/size") {
    if (look.sizes.size() > 1) look.sizes.pop_back();
  } else {
    return false;
  }
  text.remove_prefix(end + 1);
  return true;
}

std::vector<Letter> LettersOf(std::string_view text, const TextStyle& style) {
  Look look;
  look.sizes.push_back(float(style.size));
  look.bold = style.bold, look.italic = style.italic;
  std::vector<Letter> letters;
  letters.reserve(text.size());
  while (!text.empty()) {
    if (style.markup && text[0] == '<' && TakeTag(text, look)) continue;
    const char32_t code = TakeLetter(text);
    if (code == '\r') continue;
    const Face face = FaceFor(code, look.Wanted());
    // Line ends have no width, and neither do characters that only change or join emoji.
    const bool silent = code == '\n' || code == 0xfe0f || code == 0x200d;
    const float size = look.sizes.back();
    letters.push_back({code, face, size, look.colors.back(), silent ? 0 : AdvanceOf(face, code) * size});
  }
  return letters;
}

// --- Lines ---

struct Span {
  std::size_t begin, end;
};

bool IsSpace(char32_t code) { return code == ' ' || code == '\n' || code == 0x3000; }
bool BreaksAnywhere(char32_t code) { return code >= 0x2e80 && code < 0xa000; }

std::vector<Span> Break(const std::vector<Letter>& letters, float room, bool& cutsWords) {
  std::vector<Span> lines;
  std::size_t begin = 0, chance = 0;  // `chance`: the last place where a new line could begin
  float width = 0;
  for (std::size_t i = 0; i < letters.size(); ++i) {
    if (letters[i].code == '\n') {
      lines.push_back({begin, i + 1});
      begin = chance = i + 1;
      width = 0;
      continue;
    }
    width += letters[i].width;
    if (BreaksAnywhere(letters[i].code) && i > begin) chance = i;
    if (width > room + 0.5f && i > begin && !IsSpace(letters[i].code)) {
      const std::size_t next = chance > begin ? chance : i;
      cutsWords |= next == i && next != chance;
      lines.push_back({begin, next});
      begin = chance = next;
      width = 0;
      for (std::size_t j = begin; j <= i; ++j) width += letters[j].width;
    }
    if (IsSpace(letters[i].code)) chance = i + 1;
  }
  lines.push_back({begin, letters.size()});
  return lines;
}

bool SameRun(const Letter& a, const Letter& b) { return a.face == b.face && a.size == b.size && a.color == b.color; }

// Adds the letters of a line to `into`, grouped by their look. Returns the width of the line without the blanks at its
// end.
float AddRuns(TextLines& into, const std::vector<Letter>& letters, Span line) {
  while (line.end > line.begin && IsSpace(letters[line.end - 1].code)) --line.end;
  float x = 0;
  for (std::size_t i = line.begin; i < line.end;) {
    TextRun run{{}, letters[i].face, letters[i].size, letters[i].color, x, 0, 0, into.lines};
    const std::size_t first = i;
    for (; i < line.end && SameRun(letters[first], letters[i]); ++i) PutLetter(run.utf8, letters[i].code);
    run.width = WidthOf(run.face, run.utf8) * run.size;
    x += run.width;
    into.runs.push_back(std::move(run));
  }
  return x;
}

// Converts an anchor into a position in x and y: 0 is left or top, 0.5 the middle, 1 right or bottom.
Vec2 PlaceOf(TextAnchor anchor) { return {float(int(anchor) % 3) / 2, float(int(anchor) / 3) / 2}; }

}  // namespace

TextLines BreakText(Vec2 room, std::string_view text, const TextStyle& style) {
  TextLines result;
  if (text.empty()) return result;
  const std::vector<Letter> letters = LettersOf(text, style);
  const auto spans = Break(letters, style.wrap ? room.x : std::numeric_limits<float>::max(), result.cutsWords);
  const Vec2 place = PlaceOf(style.anchor);
  float y = 0;
  for (Span span : spans) {
    float size = span.begin == span.end ? float(style.size) : 0;
    for (std::size_t i = span.begin; i < span.end; ++i) size = std::max(size, letters[i].size);
    const float height = size * kLineHeight * style.lineSpacing;
    if (!style.overflow && y + height > room.y + 1) break;
    const std::size_t first = result.runs.size();
    const float width = AddRuns(result, letters, span);
    for (std::size_t i = first; i < result.runs.size(); ++i) {
      result.runs[i].x += (room.x - width) * place.x;
      result.runs[i].baseline = y + size * (kLineHeight * (style.lineSpacing - 1) / 2 + kBaseline);
    }
    for (std::size_t i = span.begin; i < span.end; ++i) result.visible += letters[i].code > 0xffff ? 2 : 1;
    result.size = {std::max(result.size.x, width), y + height};
    y += height;
    ++result.lines;
  }
  const float down = (room.y - y) * place.y;
  for (TextRun& run : result.runs) run.baseline += down;
  return result;
}

std::uint64_t KeyOf(Vec2 room, std::string_view text, const TextStyle& style) {
  return Hash() << room.x << room.y << text << std::uint64_t(style.size) << style.lineSpacing
                << std::uint64_t(style.bold | style.italic << 1 | style.markup << 2 | style.wrap << 3 |
                                 style.overflow << 4 | int(style.anchor) << 5);
}

std::shared_ptr<const TextLines> LinesOf(Vec2 room, std::string_view text, const TextStyle& style) {
  static Cache<std::shared_ptr<const TextLines>> known(2000);
  const std::uint64_t key = KeyOf(room, text, style);
  if (auto* lines = known.Find(key)) return *lines;
  known.Trim();
  return known.Add(key, std::make_shared<const TextLines>(BreakText(room, text, style)));
}

Typeset SetInto(Vec2 room, std::string_view text, const TextStyle& style) {
  const TextLines lines = BreakText(room, text, style);
  Typeset set{{}, lines.lines, lines.visible, lines.size};
  for (const TextRun& run : lines.runs) {
    float x = run.x, sum = 0;
    for (std::string_view rest = run.utf8; !rest.empty();) sum += AdvanceOf(run.face, TakeLetter(rest));
    for (std::string_view rest = run.utf8; !rest.empty();) {
      const char32_t code = TakeLetter(rest);
      const float width = sum > 0 ? AdvanceOf(run.face, code) / sum * run.width : 0;
      const float top = room.y - run.baseline + kBaseline * run.size;
      set.glyphs.push_back(
          {code, {x, top - kLineHeight * run.size, width, kLineHeight * run.size}, run.color, int(run.size), run.line});
      x += width;
    }
  }
  return set;
}

// --- Drawing ---

namespace {

struct Drawn {
  Letters letters;
  int x, y;  // position of the upper left corner in the text's area, in pixels
};

Drawn DrawRun(const TextRun& run, float scale, float outline) {
  const int beyond = outline > 0 ? std::max(1, int(std::lround(outline * scale))) : 0;
  Drawn drawn{DrawLetters(run.face, run.utf8, run.size * scale, beyond), 0, 0};
  drawn.x = int(std::lround(run.x * scale)) - beyond;
  drawn.y = int(std::lround(run.baseline * scale)) - drawn.letters.ascent - beyond;
  return drawn;
}

// Draws the letters in these colours. Emoji keep their own colours.
void Paint(Bitmap& into, const Drawn& drawn, int x, int y, const Gradient& paint, Color by, bool ownColors) {
  const Bitmap& shape = drawn.letters.picture;
  for (int row = std::max(0, -y); row < std::min(shape.height, into.height - y); ++row) {
    const float t = std::clamp((float(row) / float(std::max(1, drawn.letters.ascent)) - 0.25f) / 0.75f, 0.f, 1.f);
    const Color color = Lerp(paint.top, paint.bottom, t);
    const Pixel pixel = PixelOf({color.r * by.r, color.g * by.g, color.b * by.b, color.a * by.a});
    const Pixel* from = shape.Row(row);
    Pixel* to = into.Row(y + row) + x;
    for (int column = std::max(0, -x); column < std::min(shape.width, into.width - x); ++column)
      if (from[column])
        to[column] = Over(ownColors ? Scaled(from[column], int(pixel >> 24)) : Scaled(pixel, int(from[column] >> 24)),
                          to[column]);
  }
}

}  // namespace

TextPicture DrawText(const TextLines& lines, const TextLook& look, float scale) {
  struct Layer {
    Drawn drawn;
    Gradient paint;
    Color by;
    bool ownColors;
  };
  std::vector<Layer> layers;
  const int shadowX = int(std::lround(look.shadowOffset.x * scale)),
            shadowY = int(std::lround(-look.shadowOffset.y * scale));
  const auto add = [&](Gradient paint, float outline, int x, int y, bool fill) {
    for (const TextRun& run : lines.runs) {
      const bool emoji = run.face == Face::Emoji;
      if (emoji && !fill) continue;
      Layer layer{DrawRun(run, scale, outline), paint, fill ? run.color : Color{1, 1, 1, run.color.a}, emoji};
      layer.drawn.x += x, layer.drawn.y += y;
      layers.push_back(std::move(layer));
    }
  };
  if (look.shadow.a > 0)
    add(look.shadow, std::max(look.outlineWidth, look.shadowOutlineWidth), shadowX, shadowY, false);
  if (look.outline.a > 0 && look.outlineWidth > 0) add(look.outline, look.outlineWidth, 0, 0, false);
  add(look.fill, 0, 0, 0, true);

  int left = 0, top = 0, right = 0, bottom = 0;
  bool first = true;
  for (const Layer& layer : layers) {
    const Drawn& d = layer.drawn;
    if (d.letters.picture.Empty()) continue;
    left = first ? d.x : std::min(left, d.x), top = first ? d.y : std::min(top, d.y);
    right = std::max(first ? d.x : right, d.x + d.letters.picture.width);
    bottom = std::max(first ? d.y : bottom, d.y + d.letters.picture.height);
    first = false;
  }
  TextPicture result{Bitmap(right - left, bottom - top), left, top};
  for (const Layer& layer : layers)
    Paint(result.picture, layer.drawn, layer.drawn.x - left, layer.drawn.y - top, layer.paint, layer.by,
          layer.ownColors);
  return result;
}
