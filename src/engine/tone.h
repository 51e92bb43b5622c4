#pragma once
// Stand-in sounds: a short figure for an effect, a tune for music, always the same for the same name. The words in the
// name say what it is like.

#include <cstdint>
#include <string_view>
#include <vector>

inline constexpr int kToneRate = 44100;
inline constexpr int kToneChannels = 2;

struct Tune {
  // Brass sounds on as long as a note lasts, Hum swells like a voice; Breath is noise, without a pitch.
  enum class Voice { Pluck, Soft, Bell, Brass, Hum, Breath };
  struct Note {
    float start, length;  // seconds
    float hertz, slideTo;
    float loudness;
    Voice voice;
  };
  float length = 0;  // a note that lasts longer sounds on at the beginning, so that tunes repeat without a seam
  std::vector<Note> notes;
};

Tune TuneOf(std::string_view name, bool repeats = false);  // what repeats is music, whatever its name
std::vector<std::int16_t> Render(const Tune& tune);        // for both ears in turn
