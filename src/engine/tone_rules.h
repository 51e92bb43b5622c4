#pragma once
// What the rules for stand-in sounds share. All of them are in one key, so that whatever is heard together fits: music
// has the notes of A major, or of F sharp minor, which are the same, and effects the five of them that always agree.

#include <cmath>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/tone.h"

inline float Hertz(float halfTones) { return 220 * std::exp2(halfTones / 12); }

// What a name says: "th10058_Scatter3" is "10058<scatter><scatter3>", the third of its kind.
struct SoundName {
  explicit SoundName(std::string_view name);

  std::string text;  // in lower case, without and with the number at its end
  int number = 0;    // that one; 0: none
  std::uint32_t machine = 0;
  bool isSpoken = false;   // "Free games awarded"
  std::uint32_t seed = 0;  // the same for all numbers

  bool Has(std::initializer_list<std::string_view> words) const;
};

// A row without words fits all names.
template <class Row, std::size_t count>
const Row& FirstFit(const Row (&rows)[count], const SoundName& name) {
  for (const Row& row : rows)
    if (row.words.size() == 0 || name.Has(row.words)) return row;
  return rows[count - 1];
}

Tune MusicOf(const SoundName& name);
Tune EffectOf(const SoundName& name);
