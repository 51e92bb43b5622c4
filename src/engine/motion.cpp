#include "engine/motion.h"

#include "engine/ui/screen.h"

namespace {

using enum MotionFamily;

struct Word {
  std::string_view word;
  MotionFamily family;
};
constexpr Word kWords[] = {{"in", In},       {"start", In},    {"begin", In},    {"show", In},     {"open", In},
                           {"appear", In},   {"enter", In},    {"on", In},       {"out", Out},     {"end", Out},
                           {"close", Out},   {"hide", Out},    {"leave", Out},   {"exit", Out},    {"off", Out},
                           {"idle", Idle},   {"loop", Idle},   {"wait", Idle},   {"sleep", Idle},  {"auto", Idle},
                           {"stand", Idle},  {"back", Idle},   {"normal", Idle}, {"turn", Turn},   {"win", Win},
                           {"bigwin", Win},  {"play", Win},    {"happy", Win},   {"award", Win},   {"celebrate", Win},
                           {"hit", Hit},     {"shake", Hit},   {"click", Hit},   {"land", Hit},    {"press", Hit},
                           {"strike", Hit},  {"break", Break}, {"crack", Break}, {"burst", Break}, {"explode", Break},
                           {"smash", Break}, {"fly", Fly},     {"jump", Fly},    {"run", Fly},     {"plus", Hit}};

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsLarge(char c) { return c >= 'A' && c <= 'Z'; }

// Calls `call` for each word of a name: "BigWin_end2" gives "big", "win" and "end".
template <class Call>
void ForEachWord(std::string_view name, Call call) {
  std::string word;
  for (std::size_t i = 0; i <= name.size(); ++i) {
    const char c = i < name.size() ? name[i] : ' ';
    const bool begins = IsLarge(c) && i > 0 && !IsLarge(name[i - 1]);
    if ((begins || !IsLetter(c)) && !word.empty()) call(std::exchange(word, {}));
    if (IsLetter(c)) word += char(c | 0x20);
  }
}

constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

float Part(float value, float from, float to) { return std::clamp((value - from) / (to - from), 0.F, 1.F); }

// Returns the size of something that appears: it grows slightly beyond its full size (1), and then shrinks back.
float SwingIn(float part) {
  constexpr float kOvershoot = 1.9F, kStartSize = 0.4F;
  const float left = Part(part, 0, 0.45F) - 1;
  return kStartSize + (1 - kStartSize) * (1 + (kOvershoot + 1) * left * left * left + kOvershoot * left * left);
}
Sway Scaled(float size) { return {.stretch = {size, size}}; }

// A character that waits: it breathes, and crouches every 7 seconds.
Sway Idling(float seconds) {
  constexpr float kBreath = 3, kNod = 7;
  const float nod = Part(std::fmod(seconds, kNod), kNod - 0.7F, kNod);
  const float high = 1 + 0.012F * (1 - std::cos(seconds / kBreath * kFullTurn)) - 0.05F * std::sin(nod * kFullTurn / 2);
  return {.stretch = {1, high}};
}
Sway Winning(Vec2 size, float part) {
  const float crouch = std::sin(Part(part, 0, 0.2F) * kFullTurn / 2),
              jump = std::sin(Part(part, 0.2F, 0.65F) * kFullTurn / 2),
              landing = std::sin(Part(part, 0.65F, 0.85F) * kFullTurn / 2);
  const float flat = 0.10F * crouch + 0.07F * landing - 0.06F * jump;
  return {.shift = {0, size.y * (0.11F * jump - flat / 3)},
          .stretch = {1 + flat + 0.06F * jump, 1 - flat + 0.06F * jump}};
}
Sway Struck(Vec2 size, float part) {
  const float fades = (1 - part) * (1 - part);
  return {.shift = {size.x * 0.06F * fades * std::sin(part * 3 * kFullTurn), 0},
          .stretch = Vec2{1, 1} * (1 + 0.16F * fades * std::sin(std::min(part * 4, 1.F) * kFullTurn / 2))};
}
// Something breaks: it trembles more and more, bursts, and disappears.
Sway Breaking(Vec2 size, float part) {
  constexpr float kBursts = 0.6F, kGone = 0.75F;
  if (part >= kGone) return Scaled(0);
  const float strain = Part(part, 0, kBursts), burst = Part(part, kBursts, kGone);
  return {.shift = {size.x * 0.04F * strain * std::sin(part * 9 * kFullTurn), 0},
          .stretch = Vec2{1, 1} * (1 + 0.08F * strain + 0.35F * burst)};
}
Sway Flying(Vec2 size, float part) {
  const float high = std::sin(part * kFullTurn / 2);
  return {.shift = {0, size.y * 0.3F * high}, .stretch = {1 - 0.06F * high, 1 + 0.08F * high}};
}

}  // namespace

MotionFamily FamilyOf(std::string_view name) {
  // An animation called just "start" highlights a symbol. In longer names, "start" means that something appears.
  if (name == "start") return Win;
  std::optional<MotionFamily> family;
  ForEachWord(name, [&](const std::string& word) {
    const auto row = std::ranges::find(kWords, std::string_view(word), &Word::word);
    if (row != std::end(kWords)) family = row->family;
  });
  // "NAME 0" means that something is off or at rest, so nothing moves.
  if (name.ends_with(" 0")) return Still;
  if (family) return *family;
  const auto digits = name.size() - std::min(name.size(), name.find_last_not_of("0123456789") + 1);
  return digits == 0 ? Hit : digits == 1 ? In : Out;
}

Sway SwayOf(MotionFamily family, Vec2 size, float seconds, float part) {
  if (size.x >= kDesign.x * 0.9F && size.y >= kDesign.y * 0.9F) return {};
  switch (family) {
    case Still:
      return {};
    case In:
      return Scaled(SwingIn(part));
    case Out:
      return Scaled(1 + 0.08F * std::sin(Part(part, 0, 0.25F) * kFullTurn / 2) - Part(part, 0.2F, 0.6F));
    case Idle:
      return Idling(seconds);
    case Turn: {
      constexpr float kSeconds = 30;  // seconds for a full turn
      return {.turn = -360 * std::fmod(seconds, kSeconds) / kSeconds};
    }
    case Win:
      return Winning(size, part);
    case Hit:
      return Struck(size, part);
    case Break:
      return Breaking(size, part);
    case Fly:
      return Flying(size, part);
  }
  return {};
}
