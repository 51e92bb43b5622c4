#pragma once
// Shared by the rules for stand-in sounds. All sounds are in one key, so that they fit together: music has the notes of
// A major, or of F sharp minor, which are the same; effects have only five of them.

#include <cmath>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/tone.h"

inline float Hertz(float halfTones) { return 220 * std::exp2(halfTones / 12); }

// The parts of a sound's name. "th10058_Scatter3" has the text "10058<scatter><scatter3>" and the number 3.
struct SoundName {
  explicit SoundName(std::string_view name);

  std::string text;  // in lower case: the machine, the name without and with its number
  int number = 0;    // at the name's end; 0: none
  std::uint32_t machine = 0;
  bool isSpoken = false;   // speech, e.g. "Free games awarded"
  std::uint32_t seed = 0;  // the same for all numbers of a name

  bool Has(std::initializer_list<std::string_view> words) const;
};

// The first row with a word that the name contains. A row without words fits all names.
template <class Row, std::size_t count>
const Row& FirstFit(const Row (&rows)[count], const SoundName& name) {
  for (const Row& row : rows)
    if (row.words.size() == 0 || name.Has(row.words)) return row;
  return rows[count - 1];
}

Tune MusicOf(const SoundName& name);
Tune EffectOf(const SoundName& name);
