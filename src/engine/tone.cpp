#include "engine/tone.h"

#include <numbers>

namespace {

using Voice = Tune::Voice;
using Words = std::initializer_list<std::string_view>;

// Like std::hash, but the same in every build.
std::uint32_t Seed(std::string_view name) {
  std::uint32_t hash = 2166136261u;
  for (unsigned char c : name) hash = (hash ^ c) * 16777619u;
  return hash;
}

bool Has(std::string_view lower, Words words) {
  return std::ranges::any_of(words, [&](std::string_view word) { return lower.find(word) != lower.npos; });
}

template <class Row, std::size_t count>
const Row& FirstFit(const Row (&rows)[count], std::string_view lower) {
  return *std::ranges::find_if(rows, [&](const Row& row) { return row.words.size() == 0 || Has(lower, row.words); });
}

float Hertz(float halfTones) { return 220 * std::exp2(halfTones / 12); }

// --- Music: sixteen bars of eight steps ---

constexpr int kSteps = 8;
constexpr std::string_view kBars = "ABACABADEFEGABAD";  // equal letters, equal melodies
constexpr int kMajor[] = {0, 2, 4, 5, 7, 9, 11}, kMinor[] = {0, 2, 3, 5, 7, 8, 10};

struct Manner {
  Words words;
  float step;  // seconds
  const int (&scale)[7];
  int key;        // half-tones above the lowest
  int chords[4];  // steps of the scale on which they stand; one a bar
  std::string_view bass, chord, drum;
  std::string_view melody[2];  // in turns
  Voice lead;
};
const Manner kManners[] = {
    {{"free", "bonus"},
     0.17f,
     kMajor,
     5,
     {0, 4, 5, 3},
     "x.xx..x.",
     "..x..x.x",
     "..x...x.",
     {"x.xx.xx.", "xx.x.x.."},
     Voice::Pluck},
    {{"map"},
     0.27f,
     kMinor,
     0,
     {0, 5, 3, 4},
     "x.......",
     "xxxxxxxx",
     "........",
     {"x.....x.", "x..x...."},
     Voice::Bell},
    {{"base"},
     0.21f,
     kMajor,
     3,
     {0, 3, 4, 0},
     "x...x...",
     "..x...x.",
     "........",
     {"x.x.xxx.", "x.xxx..."},
     Voice::Pluck},
    {{"win"},
     0.15f,
     kMajor,
     7,
     {0, 3, 0, 4},
     "x.x.x.x.",
     "x..x..x.",
     "..x...x.",
     {"xxx.x.x.", "x.x.xxx."},
     Voice::Bell},
    {{}, 0.26f, kMajor, 0, {0, 5, 3, 4}, "x.......", "..x.x.x.", "........", {"x..x..x.", "x...x..."}, Voice::Soft},
};

Tune Music(const Manner& manner, std::uint32_t seed) {
  const float key = float(manner.key) + float(seed % 3);
  const auto pitch = [&](int step) { return Hertz(key + float(manner.scale[step % 7] + step / 7 * 12)); };
  Tune tune;
  float now = 0;
  const auto add = [&](float steps, float hertz, float loudness, Voice voice) {
    tune.notes.push_back({now, steps * manner.step, hertz, hertz, loudness, voice});
  };
  for (std::size_t bar = 0; bar < kBars.size(); ++bar) {
    std::minstd_rand random(seed + std::uint32_t(kBars[bar]));
    random.discard(3);
    const int root = manner.chords[bar % 4];
    int at = 7 + int(random() % 5);
    for (std::size_t i = 0; i < kSteps; ++i, now += manner.step) {
      if (manner.bass[i] == 'x') add(4, pitch(i < kSteps / 2 ? root : root + 4) / 2, 0.2f, Voice::Soft);
      if (manner.chord[i] == 'x') {
        const int third = int(i) / 2 % 3 * 2;  // one note after the other
        add(3, pitch(root + third), 0.07f, Voice::Pluck), add(3, pitch(root + (third + 2) % 6), 0.05f, Voice::Pluck);
      }
      if (manner.drum[i] == 'x') add(0.5f, 0, 0.05f, Voice::Breath);
      if (manner.melody[bar % 2][i] != 'x') continue;
      constexpr int kWays[] = {-2, -1, -1, 1, 1, 2};
      at = std::clamp(at + kWays[random() % std::size(kWays)], 6, 16);
      // On the beat it belongs to the chord, whose notes lie no further than one step away, or two above.
      constexpr int kToChord[] = {0, 1, 0, -1, 0, -1, 1};
      if (i % 4 == 0) at += kToChord[(at - root + 7) % 7];
      add(4, pitch(at), 0.17f, manner.lead);
    }
  }
  tune.length = now;
  return tune;
}

// --- Effects ---

struct Part {
  float start, length;
  float from, to;  // half-tones
  float loudness = 0.25f;
  Voice voice = Voice::Pluck;
};
struct Figure {
  Words words;
  std::vector<Part> parts;
};
constexpr Voice kBell = Voice::Bell, kSoft = Voice::Soft, kBreath = Voice::Breath;

// A wheel's nails pass ever more slowly.
std::vector<Part> Ticks() {
  std::vector<Part> ticks;
  for (float at = 0, pause = 0.07f; at < 6; at += pause, pause *= 1.06f) ticks.push_back({at, 0.05f, 14, 11, 0.2f});
  return ticks;
}
// Higher and higher: something is about to happen.
std::vector<Part> Climb() {
  std::vector<Part> notes;
  for (int i = 0; i < 16; ++i) notes.push_back({float(i) * 0.1f, 0.2f, float(i), float(i) + 0.5f, 0.16f});
  return notes;
}

const Figure kFigures[] = {
    {{"click", "btn", "button", "tick", "choose"}, {{0, 0.09f, 19, 22}, {0, 0.03f, 0, 0, 0.1f, kBreath}}},
    {{"unlock"},
     {{0, 0.05f, 0, 0, 0.2f, kBreath},
      {0.06f, 0.3f, 12, 12},
      {0.14f, 0.3f, 16, 16},
      {0.22f, 0.5f, 24, 24, 0.2f, kBell}}},
    {{"lock"}, {{0, 0.06f, 0, 0, 0.2f, kBreath}, {0, 0.16f, 7, 3}, {0.12f, 0.3f, 0, -4, 0.3f}}},
    {{"close", "_out"}, {{0, 0.2f, 16, 14}, {0.08f, 0.3f, 9, 4}}},
    {{"smart", "symbol_jackpot"},
     {{0, 0.12f, -5, -17, 0.4f, kSoft}, {0.02f, 0.35f, 16, 16}, {0.09f, 0.5f, 23, 23, 0.2f, kBell}}},
    {{"stop"}, {{0, 0.12f, -3, -15, 0.45f, kSoft}, {0, 0.04f, 0, 0, 0.1f, kBreath}}},
    {{"bell"},
     {{0, 0.5f, 24, 24, 0.25f, kBell}, {0.14f, 0.5f, 24, 24, 0.25f, kBell}, {0.28f, 0.9f, 24, 24, 0.3f, kBell}}},
    {{"building"},
     {{0, 0.25f, -8, -20, 0.45f, kSoft},
      {0.2f, 0.25f, -8, -20, 0.45f, kSoft},
      {0.4f, 0.4f, 12, 12},
      {0.48f, 0.4f, 16, 16},
      {0.56f, 0.8f, 19, 19, 0.25f, kBell}}},
    {{"dialog", "popup", "intro", "trigger", "bonus"},
     {{0, 0.4f, 7, 7},
      {0.1f, 0.4f, 12, 12},
      {0.2f, 0.4f, 16, 16},
      {0.34f, 0.8f, 19, 19, 0.22f, kBell},
      {0.34f, 0.8f, 12, 12, 0.2f}}},
    {{"celebration", "award", "reward", "level"},
     {{0, 0.2f, 12, 12},
      {0.12f, 0.2f, 12, 12},
      {0.24f, 0.3f, 16, 16},
      {0.36f, 0.3f, 19, 19},
      {0.5f, 1, 24, 24, 0.25f, kBell},
      {0.5f, 1, 16, 16, 0.2f, kBell}}},
    {{"fly", "transition"}, {{0, 0.45f, 4, 24, 0.16f, kSoft}, {0, 0.4f, 0, 0, 0.07f, kBreath}}},
    {{"move", "jump"}, {{0, 0.24f, 3, 15, 0.3f, kSoft}, {0.42f, 0.12f, -5, -12, 0.35f, kSoft}}},
    {{"open", "show", "start", "_in"},
     {{0, 0.18f, 0, 0, 0.06f, kBreath}, {0, 0.2f, 7, 9}, {0.08f, 0.25f, 12, 14}, {0.16f, 0.4f, 19, 19}}},
    {{"end"},
     {{0, 0.9f, 12, 12}, {0, 0.9f, 16, 16, 0.2f}, {0, 0.9f, 19, 19, 0.2f}, {0.03f, 0.9f, 24, 24, 0.2f, kBell}}},
    {{"win"}, {{0, 0.2f, 12, 12}, {0.1f, 0.2f, 16, 16}, {0.2f, 0.2f, 19, 19}, {0.3f, 0.1f, 24, 24, 0.2f, kBell}}},
    {{"coin", "collect", "value"}, {{0, 0.08f, 19, 19, 0.2f, kBell}, {0.07f, 0.45f, 26, 26, 0.25f, kBell}}},
    {{"wheel"}, Ticks()},
    {{"anticipation"}, Climb()},
    {{"spin"}, {{0, 0.3f, 0, 12, 0.2f, kSoft}, {0, 0.25f, 0, 0, 0.08f, kBreath}}},
    {{}, {{0, 0.3f, 12, 12}, {0.09f, 0.4f, 19, 19}}},
};

Tune Effect(const Figure& figure, std::uint32_t seed) {
  const float higher = float(seed % 6) - 2;
  Tune tune;
  for (const Part& part : figure.parts) {
    tune.notes.push_back(
        {part.start, part.length, Hertz(part.from + higher), Hertz(part.to + higher), part.loudness, part.voice});
    tune.length = std::max(tune.length, part.start + part.length);
  }
  return tune;
}

// --- Their sound ---

struct Overtone {
  float pitch, loudness;
};
std::span<const Overtone> OvertonesOf(Voice voice) {
  static constexpr Overtone kPlucked[] = {{1, 1}, {2, 0.3f}, {3, 0.1f}}, kGentle[] = {{1, 1}, {2, 0.12f}},
                            kRinging[] = {{1, 1}, {2.76f, 0.3f}, {5.4f, 0.1f}};
  switch (voice) {
    case Voice::Pluck:
      return kPlucked;
    case Voice::Soft:
      return kGentle;
    case Voice::Bell:
      return kRinging;
    default:
      return {};
  }
}

std::vector<float> Sound(const Tune::Note& note) {
  std::vector<float> sound(std::size_t(note.length * kToneRate));
  if (note.voice == Voice::Breath) {
    std::minstd_rand random(7);
    float smooth = 0;
    for (float& value : sound) {
      const float noise = float(random() & 0xffff) / 32768 - 1;
      smooth += (noise - smooth) * 0.3f;
      value = noise - smooth;
    }
  }
  // A point that turns around the middle, ever faster or slower while the note slides.
  for (const Overtone& overtone : OvertonesOf(note.voice)) {
    const double step = 2 * std::numbers::pi / kToneRate * overtone.pitch;
    const double change = step * (note.slideTo - note.hertz) / double(sound.size());
    double x = 1, y = 0, turn = step * note.hertz, c = std::cos(turn), s = std::sin(turn);
    for (float& value : sound) {
      value += overtone.loudness * float(y);
      const double wasX = x;
      x = x * c - y * s, y = wasX * s + y * c;
      if (change != 0) turn += change, c = std::cos(turn), s = std::sin(turn);
    }
  }
  for (std::size_t i = 0; i < sound.size(); ++i) {
    const float attack = std::min(1.0f, float(i) * (200.0f / kToneRate)), left = 1 - float(i) / float(sound.size());
    sound[i] *= note.loudness * attack * left * left;
  }
  return sound;
}

}  // namespace

Tune TuneOf(std::string_view name) {
  std::string lower(name);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  if (Has(lower, {"bgm", "music", "loop"}) && !lower.ends_with("end"))
    return Music(FirstFit(kManners, lower), Seed(name));
  return Effect(FirstFit(kFigures, lower), Seed(name));
}

std::vector<std::int16_t> Render(const Tune& tune) {
  std::vector<float> wave(std::size_t(tune.length * kToneRate));
  std::map<std::tuple<float, float, float, float, Voice>, std::vector<float>> sounds;  // a tune repeats most notes
  for (const Tune::Note& note : tune.notes) {
    std::vector<float>& sound = sounds[{note.length, note.hertz, note.slideTo, note.loudness, note.voice}];
    if (sound.empty()) sound = Sound(note);
    std::size_t at = std::size_t(note.start * kToneRate);
    for (const float value : sound) {
      if (at >= wave.size()) at = 0;
      wave[at++] += value;
    }
  }
  std::vector<std::int16_t> samples;
  samples.reserve(wave.size() * kToneChannels);
  for (float value : wave)
    samples.insert(samples.end(), kToneChannels, std::int16_t(std::clamp(value, -1.0f, 1.0f) * 32767));
  return samples;
}
