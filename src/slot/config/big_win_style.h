#pragma once
// How a machine shows its wins from BIG on, when it has a way of its own. See `AbstractSlotLocalCfg::BigWins`.

#include <array>
#include <string>

struct BigWinStyle {
  std::string panel;   // when it has a layout of its own: "UIBigWin_10019"
  std::string sounds;  // "th10019_": there is a "th10019_super win_bgm", "th10019_SUPER WIN" and "th10019_big_win_end"
  // Sounds whose names follow no such rule: by size the music while it counts and the call, and the music's end.
  // Without music of its own it has the house's.
  std::array<std::string, 4> music, calls;
  std::string end;
  std::array<float, 4> until = {4, 8, 12, 16};  // seconds, by size
  float stands = 1;                             // the whole amount, before that
  float callsAfter = 0;                         // the first size
  float deaf = 1, deafAtEnd = 0;                // a tap counts neither so soon nor in the last seconds
  float cut = 0.8F;                             // after that it is gone, and the game goes on
  float leaves = 0.2F, leavesLargest = 1.4F;    // after the last second
  float rests = 0;                              // once it has gone, before the game goes on
  // It grows with its count: so many bets after so many seconds, and then the next size. None: it counts evenly.
  struct Stage {
    int bets = 0;
    float seconds = 0;
  };
  std::array<Stage, 3> stages = {};
};
