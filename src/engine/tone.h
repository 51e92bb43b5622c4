#pragma once
// Stand-in sounds, made from notes. The words in a sound's name determine the notes.

#include <cstdint>
#include <string_view>
#include <vector>

inline constexpr int kToneRate = 44100;
inline constexpr int kToneChannels = 2;

struct Tune {
  // How a note sounds. Brass keeps its loudness, Hum swells like a voice, and Breath is noise without a pitch. The
  // others fade out.
  enum class Voice { Pluck, Soft, Bell, Brass, Hum, Breath };
  struct Note {
    float start, length;  // seconds
    float hertz, slideTo;
    float loudness;
    Voice voice;
  };
  // seconds; notes that go beyond the end continue at the start, so that a tune repeats without a gap
  float length = 0;
  std::vector<Note> notes;
};

// `repeats`: the sound is played in a loop. Such sounds are music, except for the sound of a held button.
Tune TuneOf(std::string_view name, bool repeats = false);
std::vector<std::int16_t> Render(const Tune& tune);  // returns the samples; left and right channel alternate
