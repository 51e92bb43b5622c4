#include "engine/draw/faces.h"

#include <SDL_ttf.h>

#include "engine/folders.h"
#include "engine/log.h"

namespace {

constexpr int kMeasured = 128;   // font size at which widths are measured
constexpr int kEmojiSize = 109;  // the only font size that the emoji font has

struct Files {
  Face face;
  std::initializer_list<const char*> names;
};
// Font files for each face. The first one that is installed is used.
const Files kFiles[] = {
    {Face::Regular, {"lato/Lato-Bold.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
    {Face::Bold, {"lato/Lato-Black.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
    {Face::Italic, {"lato/Lato-BoldItalic.ttf", "dejavu/DejaVuSans-BoldOblique.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
    {Face::BoldItalic,
     {"lato/Lato-BlackItalic.ttf", "dejavu/DejaVuSans-BoldOblique.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
    {Face::Symbols, {"dejavu/DejaVuSans-Bold.ttf"}},
    {Face::Chinese, {"wqy/wqy-microhei.ttc", "../opentype/noto/NotoSansCJK-Bold.ttc"}},
    {Face::Emoji, {"noto/NotoColorEmoji.ttf"}},
    {Face::Serif, {"dejavu/DejaVuSerif-Bold.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
    {Face::Mono, {"dejavu/DejaVuSansMono-Bold.ttf", "dejavu/DejaVuSans-Bold.ttf"}},
};

// Locks the shared fonts: only one thread at a time can use a font.
std::recursive_mutex& Library() {
  static std::recursive_mutex lock;
  return lock;
}

struct CloseFont {
  void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using Font = std::unique_ptr<TTF_Font, CloseFont>;

// A font file's content, cached in memory, because letters are read one by one while they are drawn.
std::string_view BytesOf(const std::string& path) {
  static std::map<std::string, std::optional<std::string>> files;
  const auto [file, isNew] = files.try_emplace(path);
  if (isNew) file->second = ReadFile(path);
  return file->second ? std::string_view(*file->second) : std::string_view();
}

Font Open(Face face, int size, int outline) {
  static const bool ready = TTF_Init() == 0;
  if (!ready) return {};
  for (const char* name : kFiles[int(face)].names) {
    const std::string_view bytes = BytesOf(std::string("/usr/share/fonts/truetype/") + name);
    if (bytes.empty()) continue;
    constexpr int kFreeSource = 1;
    Font font(TTF_OpenFontRW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), kFreeSource, size));
    if (!font) continue;
    if (face != Face::Emoji) TTF_SetFontHinting(font.get(), TTF_HINTING_LIGHT_SUBPIXEL);
    if (outline) TTF_SetFontOutline(font.get(), outline);
    return font;
  }
  return {};
}

struct Measured {
  Font font;
  std::unordered_map<char32_t, float> advances;
};
Measured& MeasuredFace(Face face) {
  static Measured faces[int(Face::Count)];
  static bool opened[int(Face::Count)];
  if (!std::exchange(opened[int(face)], true)) {
    faces[int(face)].font = Open(face, face == Face::Emoji ? kEmojiSize : kMeasured, 0);
    if (!faces[int(face)].font)
      LogWarning("no font for " + std::string(kFiles[int(face)].names.begin()[0]) + ": ./setup installs it");
  }
  return faces[int(face)];
}

bool Has(Face face, char32_t letter) {
  TTF_Font* font = MeasuredFace(face).font.get();
  return font && TTF_GlyphIsProvided32(font, letter);
}

bool IsEmoji(char32_t letter) { return letter >= 0x1f000 && letter < 0x1fb00; }

// Returns the factor that converts measured widths into fractions of the font size.
float SizeFactor(Face face) { return face == Face::Emoji ? 1.f / 136 * 1.17f : 1.f / kMeasured; }

// An open font. Each face is open in several sizes, because changing a font's size drops its drawn letters.
struct OpenFont {
  Face face;
  int size, outline;
  std::uint64_t lastUse;
  TTF_Font* font;
};
struct OpenFonts : std::vector<OpenFont> {
  ~OpenFonts() {
    const std::lock_guard guard(Library());
    for (const OpenFont& open : *this) TTF_CloseFont(open.font);
  }
};
TTF_Font* FontFor(Face face, int size, int outline) {
  constexpr int kMaxSizes = 8;
  thread_local OpenFonts fonts;
  thread_local std::uint64_t now = 0;
  OpenFont* oldest = nullptr;
  int count = 0;
  for (OpenFont& open : fonts) {
    if (open.face != face || (open.outline > 0) != (outline > 0)) continue;
    if (open.size == size && open.outline == outline) return open.lastUse = ++now, open.font;
    if (!oldest || open.lastUse < oldest->lastUse) oldest = &open;
    ++count;
  }
  if (count < kMaxSizes) {
    const std::lock_guard guard(Library());
    TTF_Font* const font = Open(face, size, outline).release();
    if (!font && !oldest) return nullptr;
    if (font) return fonts.push_back({face, size, outline, ++now, font}), font;
  }
  TTF_SetFontSize(oldest->font, size);
  if (oldest->outline != outline) TTF_SetFontOutline(oldest->font, outline);
  oldest->size = size, oldest->outline = outline, oldest->lastUse = ++now;
  return oldest->font;
}

}  // namespace

Face FaceFor(char32_t letter, Face wanted) {
  const std::lock_guard guard(Library());
  if (IsEmoji(letter) && Has(Face::Emoji, letter)) return Face::Emoji;
  if (letter < 128 || Has(wanted, letter)) return wanted;
  for (Face other : {Face::Symbols, Face::Chinese, Face::Emoji})
    if (Has(other, letter)) return other;
  return wanted;
}

float AdvanceOf(Face face, char32_t letter) {
  const std::lock_guard guard(Library());
  Measured& measured = MeasuredFace(face);
  auto [at, added] = measured.advances.try_emplace(letter, 0.5f);
  if (added && measured.font) {
    int advance = 0;
    TTF_GlyphMetrics32(measured.font.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
    at->second = float(advance) * SizeFactor(face);
  }
  return at->second;
}

float WidthOf(Face face, std::string_view utf8) {
  const std::lock_guard guard(Library());
  Measured& measured = MeasuredFace(face);
  int width = 0;
  if (!measured.font) return 0.5f * float(utf8.size());
  TTF_SizeUTF8(measured.font.get(), std::string(utf8).c_str(), &width, nullptr);
  return float(width) * SizeFactor(face);
}

float AscentOf(Face face) {
  const std::lock_guard guard(Library());
  if (face == Face::Emoji) return 0.93f;
  Measured& measured = MeasuredFace(face);
  return measured.font ? float(TTF_FontAscent(measured.font.get())) / kMeasured : 1;
}

Letters DrawLetters(Face face, std::string_view utf8, float pixels, int outline) {
  const bool emoji = face == Face::Emoji;
  const int size = std::max(1, int(std::lround(pixels)));
  TTF_Font* font = FontFor(face, emoji ? kEmojiSize : size, emoji ? 0 : outline);
  if (!font || (emoji && outline)) return {};
  SDL_Surface* drawn = TTF_RenderUTF8_Blended(font, std::string(utf8).c_str(), {255, 255, 255, 255});
  if (!drawn) return {};
  Letters letters;
  // the font library's ascent includes the outline, which `letters.ascent` leaves out
  letters.ascent = TTF_FontAscent(font) - 2 * outline;
  letters.picture = Bitmap(drawn->w, drawn->h);
  for (int y = 0; y < drawn->h; ++y) {
    const auto* row = reinterpret_cast<const Pixel*>(static_cast<const char*>(drawn->pixels) + y * drawn->pitch);
    for (int x = 0; x < drawn->w; ++x)
      letters.picture.Row(y)[x] = (row[x] & 0xff000000) | (Scaled(row[x] | 0xff000000, int(row[x] >> 24)) & 0xffffff);
  }
  SDL_FreeSurface(drawn);
  if (emoji) {
    const float scale = pixels * SizeFactor(face);
    letters.picture = Resized(letters.picture, std::max(1, int(float(letters.picture.width) * scale)),
                              std::max(1, int(float(letters.picture.height) * scale)));
    letters.ascent = int(pixels * AscentOf(face));
  }
  return letters;
}
