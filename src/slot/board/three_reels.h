#pragma once
// A small slot of three reels and one row, as bonuses play it inside a panel: it is no machine's, and asks nobody.

#include <array>

#include "slot/board/slot_game.h"

struct ThreeReels {
  // Symbols 1 to `symbols`, each on a template of its own: "Symbol_BonusSlot_1". Not before the panel has opened, which
  // makes all boards pause that are there.
  static Ref<SlotGame> Make(Node& place, const std::string& symbol, int symbols, const Ref<ResLoader>& loader,
                            int lowest = 1);

  std::array<int, 3> items{};    // on which the reels land; 0: any
  int lowest = 1, highest = 1;   // of the symbols that pass by
  float suspense = 0;            // seconds that the last reel goes on turning
  bool isQuick = false;          // for many turns in a row: all is over after 2 seconds
  std::array<bool, 3> locked{};  // reels that stand still, as they are

  static void Show(SlotGame& board, const std::array<int, 3>& items);  // at once

  // Ends when the reels are told to stop: 0.9, 2.1 and 3.3 seconds and the suspense later they stand; quick ones
  // within 1.7.
  static Task<> Spin(Ref<SlotGame> board, ThreeReels spin);
};
