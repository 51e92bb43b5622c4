#include "engine/tone.h"

#include <complex>
#include <numbers>

#include "engine/tone_rules.h"

// --- Names ---

// Like std::hash, but the same in every build.
static std::uint32_t Seed(std::string_view text) {
  std::uint32_t hash = 2166136261u;
  for (const char c : text) hash = (hash ^ std::uint32_t(std::uint8_t(c))) * 16777619u;
  return hash;
}

static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
static bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }

SoundName::SoundName(std::string_view name) {
  name.remove_prefix(name.rfind('/') + 1);
  if (name.size() > 2 && (name.starts_with("th") || name.starts_with("TH")) && IsDigit(name[2])) {
    std::size_t at = 2;
    for (; at < name.size() && IsDigit(name[at]); ++at) machine = machine * 10 + std::uint32_t(name[at] - '0');
    name.remove_prefix(std::min(at + 1, name.size()));
  }
  std::string whole(name);
  for (char& c : whole) c = c == ' ' ? '_' : IsUpper(c) ? char(c - 'A' + 'a') : c;
  const std::string stem = whole.substr(0, whole.find_last_not_of("0123456789") + 1);
  for (const char c : whole.substr(stem.size()).substr(0, 3)) number = number * 10 + c - '0';
  text = (machine ? std::to_string(machine) : "") + "<" + stem + "><" + whole + ">";
  seed = Seed(stem) + machine;
  // Guesses from the name whether a machine's sound is speech.
  const bool isPlain = name.find(' ') != name.npos || name.find('_') == name.npos;
  isSpoken = machine && (stem.size() < 2 || stem.ends_with("_vo") || (isPlain && IsUpper(name[0])) || IsDigit(name[0]));
}

bool SoundName::Has(std::initializer_list<std::string_view> words) const {
  return std::ranges::any_of(words, [this](std::string_view word) { return text.find(word) != text.npos; });
}

Tune TuneOf(std::string_view name, bool repeats) {
  const SoundName parsed(name);
  // Music is:
  // - a sound that repeats, except for that of a held button
  // - the tune for big wins, although it doesn't repeat
  const bool isMusic = repeats ? !parsed.Has({"hold"}) : parsed.Has({"winbgm>"});
  return isMusic ? MusicOf(parsed) : EffectOf(parsed);
}

// --- Rendering ---

struct Overtone {
  float pitch, loudness;
};
static std::span<const Overtone> OvertonesOf(Tune::Voice voice) {
  static constexpr Overtone kPlucked[] = {{1, 1}, {2, 0.3f}, {3, 0.1f}}, kGentle[] = {{1, 1}, {2, 0.12f}},
                            kRinging[] = {{1, 1}, {2.76f, 0.3f}, {5.4f, 0.1f}},
                            kBlown[] = {{1, 1}, {2, 0.6f}, {3, 0.4f}, {4, 0.25f}, {5, 0.12f}},
                            kHummed[] = {{1, 1}, {2, 0.5f}, {3, 0.3f}, {5, 0.1f}};
  switch (voice) {
    case Tune::Voice::Pluck:
      return kPlucked;
    case Tune::Voice::Soft:
      return kGentle;
    case Tune::Voice::Bell:
      return kRinging;
    case Tune::Voice::Brass:
      return kBlown;
    case Tune::Voice::Hum:
      return kHummed;
    default:
      return {};
  }
}

// Loudness of a note, from 0 to 1, at this fraction of its length.
static float Swell(Tune::Voice voice, float part) {
  const float left = 1 - part;
  if (voice == Tune::Voice::Brass) return std::min({1.0f, 0.6f + 8 * part, 5 * left});
  if (voice == Tune::Voice::Hum) return std::min({1.0f, 6 * part, 6 * left});
  return left * left;
}

// Multiplies two complex numbers. The standard's operator is slower, because it also handles infinite numbers.
static std::complex<double> Product(std::complex<double> point, std::complex<double> by) {
  return {point.real() * by.real() - point.imag() * by.imag(), point.real() * by.imag() + point.imag() * by.real()};
}

static std::vector<float> Sound(const Tune::Note& note) {
  std::vector<float> sound(std::size_t(note.length * kToneRate));
  if (note.voice == Tune::Voice::Breath) {
    std::minstd_rand random(7);
    float smooth = 0;
    for (float& value : sound) {
      const float noise = float(random() & 0xffff) / 32768 - 1;
      smooth += (noise - smooth) * 0.3f;
      value = noise - smooth;
    }
  }
  // The note is a sine wave: the height of a point that rotates around 0. If the note slides to another pitch, the
  // point gets faster or slower.
  for (const Overtone& overtone : OvertonesOf(note.voice)) {
    const double step = 2 * std::numbers::pi / kToneRate * overtone.pitch;
    const std::complex<double> change = std::polar(1.0, step * (note.slideTo - note.hertz) / double(sound.size()));
    std::complex<double> point = 1, turn = std::polar(1.0, step * note.hertz);
    for (float& value : sound) {
      value += overtone.loudness * float(point.imag());
      point = Product(point, turn), turn = Product(turn, change);
    }
  }
  for (std::size_t i = 0; i < sound.size(); ++i) {
    const float attack = std::min(1.0f, float(i) * (200.0f / kToneRate));
    sound[i] *= note.loudness * attack * Swell(note.voice, float(i) / float(sound.size()));
  }
  return sound;
}

// Limits loud chords smoothly instead of cutting off their peaks.
static float SoftLimited(float value) {
  constexpr float kFree = 0.6f, kLoudest = 0.95f;
  const float above = std::abs(value) - kFree;
  return above <= 0 ? value : std::copysign(kFree + (kLoudest - kFree) * std::tanh(above / (kLoudest - kFree)), value);
}

std::vector<std::int16_t> Render(const Tune& tune) {
  std::vector<float> wave(std::size_t(tune.length * kToneRate));
  // Rendered notes, found by their values. A tune repeats most of its notes, so each is rendered once.
  std::map<std::tuple<float, float, float, float, Tune::Voice>, std::vector<float>> sounds;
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
  for (const float value : wave) samples.insert(samples.end(), kToneChannels, std::int16_t(SoftLimited(value) * 32767));
  return samples;
}
