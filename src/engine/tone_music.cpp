#include "engine/tone_rules.h"

namespace {

using Voice = Tune::Voice;

constexpr int kSteps = 8;                               // number of steps in a bar
constexpr std::string_view kBars = "ABACABADEFEGABAD";  // bars with the same letter have the same melody
constexpr int kPhrase = 8;       // number of bars in a phrase; a tune always ends with a whole phrase
constexpr float kShortest = 22;  // shortest length of a tune in seconds; a shorter one would repeat too soon

constexpr int kMajor[] = {0, 2, 4, 5, 7, 9, 11}, kMinor[] = {-3, -1, 0, 2, 4, 5, 7};
// The root notes of the chords, as steps of the scale, one chord per bar.
using Chords = std::array<int, 4>;
constexpr Chords kMajorChords[] = {{0, 3, 4, 0}, {0, 5, 3, 4}, {0, 4, 5, 3}, {0, 2, 3, 4}, {0, 3, 0, 4}};
constexpr Chords kMinorChords[] = {{0, 5, 2, 6}, {0, 3, 6, 2}, {0, 6, 5, 6}, {0, 5, 3, 6}, {0, 2, 5, 6}};

struct Style {
  std::initializer_list<std::string_view> words;
  float step;  // length of a step in seconds
  bool isMinor;
  std::string_view bass, chord, drum;
  std::string_view melody[2];  // two rhythms, which the bars use in turn
};
const Style kStyles[] = {
    {{"respin", "link", "wheel", "pick", "train", "bgbgm", "<cb>"},
     0.16f,
     true,
     "x.xxx.x.",
     "..x..x.x",
     "x.x.x.xx",
     {"x..x..x.", "x..xx.x."}},
    {{"map"}, 0.27f, true, "x.......", "xxxxxxxx", "........", {"x.....x.", "x..x...."}},
    {{"base", "ngbgm", "_ng>"}, 0.21f, false, "x...x...", "..x...x.", "........", {"x.x.xxx.", "x.xxx..."}},
    // for all other names: free games and bonuses
    {{}, 0.17f, false, "x.xx..x.", "..x..x.x", "..x...x.", {"x.xx.xx.", "xx.x.x.."}},
};
const Style kLobby = {{}, 0.26f, false, "x.......", "..x.x.x.", "........", {"x..x..x.", "x...x..."}};
const Style kWin = {{}, 0.15f, false, "x.x.x.x.", "x..x..x.", "..x...x.", {"xxx.x.x.", "x.x.xxx."}};

// Writes a tune bar by bar.
struct Writer {
  const Style& style;
  Voice lead;
  std::uint32_t seed;
  float step = style.step;
  // `higher`: by how many half-tones the tune is raised; `louder`: factor for its loudness
  float higher = 0, louder = 1;
  Tune tune = {};
  int bars = 0;

  void AddBar(char letter, int root) {
    std::minstd_rand random(seed + std::uint32_t(letter));
    random.discard(3);
    const std::string_view melody = style.melody[bars++ % 2];
    int at = 7 + int(random() % 5);
    for (int i = 0; i < kSteps; ++i, tune.length += step) {
      const auto sounds = [i](std::string_view row) { return row[std::size_t(i)] == 'x'; };
      if (sounds(style.bass)) Add(4, Pitch(i < kSteps / 2 ? root : root + 4) / 2, 0.2f, Voice::Soft);
      if (sounds(style.chord)) {
        const int third = i / 2 % 3 * 2;  // plays the notes of the chord one after the other
        Add(3, Pitch(root + third), 0.07f, Voice::Pluck), Add(3, Pitch(root + (third + 2) % 6), 0.05f, Voice::Pluck);
      }
      if (sounds(style.drum)) Add(0.5f, 0, 0.05f, Voice::Breath);
      if (!sounds(melody)) continue;
      constexpr int kWays[] = {-2, -1, -1, 1, 1, 2};
      at = std::clamp(at + kWays[random() % std::size(kWays)], 6, 16);
      // On the beat, moves the melody to the nearest note of the chord.
      constexpr int kToChord[] = {0, 1, 0, -1, 0, -1, 1};
      if (i % 4 == 0) at += kToChord[(at - root + 7) % 7];
      Add(4, Pitch(at), 0.17f, lead);
    }
  }

  float Pitch(int at) const {
    const int(&scale)[7] = style.isMinor ? kMinor : kMajor;
    return Hertz(higher + float(scale[at % 7] + at / 7 * 12));
  }
  void Add(float steps, float hertz, float loudness, Voice voice) {
    tune.notes.push_back({tune.length, steps * step, hertz, hertz, loudness * louder, voice});
  }
};

// Returns the music for counting up a big win. `isCommon`: for the celebration that most machines share, which is
// longer.
Tune WinTune(bool isCommon) {
  constexpr float kKeys[] = {0, 5, 7, 12};
  constexpr int kAllBars = 24;
  const int barsEach = isCommon ? 5 : 3;
  Writer writer{kWin, Voice::Bell, 1};
  for (int bar = 0; bar < kAllBars; ++bar) {
    const int climbed = std::min(bar / barsEach, int(std::size(kKeys)) - 1);
    writer.higher = kKeys[climbed];
    writer.louder = isCommon ? 1.05f * std::pow(1.07f, float(climbed)) : 0.91f * std::pow(1.15f, float(climbed));
    writer.AddBar(kBars[std::size_t(bar) % kBars.size()], kMajorChords[4][std::size_t(bar % 4)]);
  }
  return writer.tune;
}

}  // namespace

Tune MusicOf(const SoundName& name) {
  if (name.Has({"win"})) return WinTune(name.Has({"winbgm>"}));
  constexpr Voice kLeads[] = {Voice::Pluck, Voice::Bell, Voice::Soft};
  const std::uint32_t machine = name.machine;
  const Style& style = machine ? FirstFit(kStyles, name) : kLobby;
  Writer writer{style, machine ? kLeads[machine % 3] : Voice::Soft, name.seed};
  if (!machine) writer.louder = 0.75f;  // quieter, since music outside of machines is played at full volume
  writer.step *= 0.85f + 0.05f * float((machine ? machine * 3 : name.seed) % 7);
  const auto& rows = style.isMinor ? kMinorChords : kMajorChords;
  const Chords& chords = rows[(machine + name.seed) % std::size(rows)];
  for (std::size_t bar = 0; bar % kPhrase != 0 || writer.tune.length < kShortest; ++bar)
    writer.AddBar(kBars[bar % kBars.size()], chords[bar % 4]);
  return writer.tune;
}
