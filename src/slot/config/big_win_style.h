#pragma once
// A machine's own style of big-win celebrations, from BIG on. See `AbstractSlotLocalCfg::BigWins`.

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
  // Sounds with other names: `music` and `calls` by size, and `end`, which replaces the music when the display closes.
  // Without its own music, the machine has the common one. Without an end, the music goes on, unless the player taps.
  std::array<std::string, 4> music, calls;
  std::string end;
  BySize until = {4, 8, 12, 16};               // seconds that the display lasts
  BySize displayTime = 1;                      // seconds at the end of `until` in which the amount is final
  float callsAfter = 0;                        // seconds until the first size is called
  float inputDelay = 1, inputEndsBefore = 0;   // seconds at the start and at the end in which taps don't count
  float cut = 0.8F;                            // seconds from a tap until the display has closed
  BySize exitTime = {0.2F, 0.2F, 0.2F, 1.4F};  // seconds after `until`, before it closes
  float pauseTime = 0;                         // seconds after closing, before the game goes on
  // A step of the count: `seconds` after the last step, the amount has reached `bets` times the bet, and the next size
  // begins. With `bets` 0, the amount grows evenly.
  struct Stage {
    int bets = 0;
    float seconds = 0;
  };
  std::array<Stage, 3> stages = {};
};
