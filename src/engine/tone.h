#pragma once
// Stand-in sounds: a short figure for an effect, a tune for music. They depend on the words in the sound's name, and
// are always the same for the same name.

#include <cstdint>
#include <string_view>
#include <vector>

inline constexpr int kToneRate = 44100;
inline constexpr int kToneChannels = 2;

struct Tune {
  // Brass keeps its loudness, Hum swells like a voice, Breath is noise without a pitch. The others fade.
  enum class Voice { Pluck, Soft, Bell, Brass, Hum, Breath };
  struct Note {
    float start, length;  // seconds
    float hertz, slideTo;
    float loudness;
    Voice voice;
  };
  float length = 0;  // notes that go beyond the end continue at the start, so that a tune repeats without a gap
  std::vector<Note> notes;
};

Tune TuneOf(std::string_view name, bool repeats = false);  // a sound that repeats is music, whatever its name
std::vector<std::int16_t> Render(const Tune& tune);        // left and right channel alternate
