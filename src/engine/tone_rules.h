#pragma once
// Helpers for sounds that replace missing sound files. All are in A major, so that they fit together.

#include <cmath>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/tone.h"

inline float Hertz(float halfTones) { return 220 * std::exp2(halfTones / 12); }

// A sound's name, prepared for the search for words. For "th10058_Scatter3":
// - `text` is "10058<scatter><scatter3>"; "<" and ">" mark the beginning and the end of a name
// - `number` is 3
struct SoundName {
  explicit SoundName(std::string_view name);

  // in lower case: the machine's number, the name without its last number, and the whole name; see the example above
  std::string text;
  int number = 0;  // number at the end of the name; 0: none
  std::uint32_t machine = 0;
  bool isSpoken = false;   // true for recorded speech, such as "Free games awarded"
  std::uint32_t seed = 0;  // number from which the sound's variations are drawn; the same for "Scatter1" and "Scatter2"

  bool Has(std::initializer_list<std::string_view> words) const;
};

// Returns the first row with a word that the name contains. A row without words fits all names.
template <class Row, std::size_t count>
const Row& FirstFit(const Row (&rows)[count], const SoundName& name) {
  for (const Row& row : rows)
    if (row.words.size() == 0 || name.Has(row.words)) return row;
  return rows[count - 1];
}

Tune MusicOf(const SoundName& name);
Tune EffectOf(const SoundName& name);
