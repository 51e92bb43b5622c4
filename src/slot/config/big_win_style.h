#pragma once
// How a machine shows its wins from BIG on, when it has a way of its own. See `AbstractSlotLocalCfg::BigWins`.

#include <array>
#include <string>

// Seconds for BIG, SUPER, MEGA and UNLIMITED WIN.
struct BySize {
  constexpr BySize(float all) : seconds{all, all, all, all} {}
  constexpr BySize(float big, float super, float mega, float unlimited) : seconds{big, super, mega, unlimited} {}
  std::array<float, 4> seconds;
};

struct BigWinStyle {
  std::string panel;   // when it has a layout of its own: "UIBigWin_10019"
  std::string sounds;  // "th10019_": there is a "th10019_super win_bgm", "th10019_SUPER WIN" and "th10019_big_win_end"
  // Sounds whose names follow no such rule: by size the music and the call, and what is heard in place of the music as
  // it closes. Without music of its own it has the house's; without an end its music plays on, unless he taps.
  std::array<std::string, 4> music, calls;
  std::string end;
  BySize until = {4, 8, 12, 16};
  BySize stands = 1;                         // the whole amount, before that
  float callsAfter = 0;                      // seconds, the first size
  float deaf = 1, deafAtEnd = 0;             // a tap counts neither so soon nor in the last seconds
  float cut = 0.8F;                          // after that it is gone, and the game goes on
  BySize leaves = {0.2F, 0.2F, 0.2F, 1.4F};  // after the last second
  float rests = 0;                           // once it has gone, before the game goes on
  // It grows with its count: so many bets after so many seconds, and then the next size. None: it counts evenly.
  struct Stage {
    int bets = 0;
    float seconds = 0;
  };
  std::array<Stage, 3> stages = {};
};
