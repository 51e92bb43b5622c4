#include "engine/tone.h"

#include <numbers>

namespace {

// Any of these sound well together.
constexpr int kScale[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};

float Hertz(int step, float base) { return base * std::pow(2.0f, float(kScale[step % std::size(kScale)]) / 12); }

// Like std::hash, but the same in every build.
std::uint32_t Seed(std::string_view name) {
  std::uint32_t hash = 2166136261u;
  for (unsigned char c : name) hash = (hash ^ c) * 16777619u;
  return hash;
}

bool Has(std::string_view name, std::initializer_list<std::string_view> words) {
  std::string lower(name);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
  return std::ranges::any_of(words, [&](std::string_view word) { return lower.find(word) != lower.npos; });
}

}  // namespace

Tune TuneOf(std::string_view name) {
  std::minstd_rand random(Seed(name));
  auto pick = [&](int below) { return int(random() % unsigned(below)); };
  Tune tune;
  if (Has(name, {"bgm", "music", "loop"})) {
    constexpr float kBeat = 0.4f;
    constexpr int kBeats = 32;
    const float base = 196 + float(pick(5)) * 11;
    int step = pick(6);
    for (int beat = 0; beat < kBeats; ++beat) {
      if (beat % 8 == 0) tune.notes.push_back({float(beat) * kBeat, 3, Hertz(pick(4), base / 2), 0.25f});
      if (pick(4) == 0) continue;
      step = std::clamp(step + pick(5) - 2, 0, int(std::size(kScale)) - 1);
      tune.notes.push_back({float(beat) * kBeat, 0.9f, Hertz(step, base), 0.16f});
    }
    tune.length = kBeat * kBeats;
    return tune;
  }
  const bool brief = Has(name, {"click", "close", "btn", "button", "tick", "stop", "choose"});
  const bool rising = Has(name, {"win", "coin", "collect", "award", "reward", "level"});
  const int notes = brief ? 1 : 2 + pick(3);
  const int first = pick(5);
  for (int i = 0; i < notes; ++i) {
    const int step = rising ? first + i * 2 : first + pick(5);
    tune.notes.push_back({float(i) * 0.09f, brief ? 0.09f : 0.35f, Hertz(step, brief ? 660 : 440), 0.3f});
  }
  tune.length = tune.notes.back().start + tune.notes.back().length;
  return tune;
}

std::vector<std::int16_t> Render(const Tune& tune) {
  const auto count = std::size_t(tune.length * kToneRate);
  std::vector<float> wave(count);
  for (const auto& note : tune.notes) {
    const auto start = std::size_t(note.start * kToneRate);
    const auto length = std::size_t(note.length * kToneRate);
    for (std::size_t i = 0; i < length; ++i) {
      const float at = float(i) / kToneRate, left = 1 - float(i) / float(length);
      const float turn = 2 * std::numbers::pi_v<float> * note.hertz * at;
      const float attack = std::min(1.0f, at / 0.005f);
      wave[(start + i) % count] += note.loudness * attack * left * left *
                                   (std::sin(turn) + 0.3f * std::sin(2 * turn) + 0.1f * std::sin(3 * turn));
    }
  }
  std::vector<std::int16_t> samples;
  samples.reserve(count * kToneChannels);
  for (float value : wave)
    samples.insert(samples.end(), kToneChannels, std::int16_t(std::clamp(value, -1.0f, 1.0f) * 32767));
  return samples;
}
