#pragma once
// A machine's own style for the celebration of big wins. See `AbstractSlotLocalCfg::BigWins`.

#include <array>
#include <string>

// Seconds for BIG, SUPER, MEGA and UNLIMITED WIN.
struct BySize {
  constexpr BySize(float all) : seconds{all, all, all, all} {}
  constexpr BySize(float big, float super, float mega, float unlimited) : seconds{big, super, mega, unlimited} {}
  std::array<float, 4> seconds;
};

struct BigWinStyle {
  std::string panel;  // own layout, such as "UIBigWin_10019"; empty: the common one
  // Prefix of the sounds: with "th10019_", they are "th10019_super win_bgm", "th10019_SUPER WIN" and
  // "th10019_big_win_end".
  std::string sounds;
  // Sounds with names of their own, in place of those with the prefix `sounds`. For BIG, SUPER, MEGA and UNLIMITED WIN:
  //  music: while the win is counted
  //  calls: voices that say the size of the win
  //  end: when the display closes
  std::array<std::string, 4> music, calls;
  std::string end;
  BySize until = {4, 8, 12, 16};  // seconds from the opening until the closing animation begins
  BySize displayTime = 1;         // seconds before the closing animation for which the final amount is shown
  float callsAfter = 0;           // seconds until a voice calls the first size, "BIG WIN"
  float inputDelay = 1, inputEndsBefore = 0;   // seconds at the start and at the end in which taps don't count
  float cut = 0.8F;                            // seconds from a tap until the celebration has closed
  BySize exitTime = {0.2F, 0.2F, 0.2F, 1.4F};  // seconds of the closing animation
  float pauseTime = 0;                         // seconds after closing, before the game goes on
  bool paysFirst = false;  // true: the bars count the win before the closing animation, not after it
  // How the counted amount grows: after `seconds`, the amount is `bets` times the bet.
  struct Stage {
    int bets = 0;
    float seconds = 0;
  };
  std::array<Stage, 3> stages = {};
};
