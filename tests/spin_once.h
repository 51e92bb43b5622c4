#pragma once

#include "engine/driver.h"
#include "engine/folders.h"
#include "slot/board/slot_game.h"

// In his next spins, at whichever machine: more than a test plays.
inline void NothingComes() {
  constexpr int kSpins = 50;
  std::string spins;
  for (int i = 0; i < kSpins; ++i) spins += "nothing\n";
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", spins);
}

// A spin, and so many seconds more when its reels stand. It brings nothing unless something is wished for.
inline void SpinOnce(Driver& game, double more = 3) {
  const std::string wishes = Folders::Persistent() + "/next_spins.txt";
  if (!ReadFile(wishes)) ReplaceFile(wishes, "nothing\n");
  game.Tap("ButtonSpin");
  game.Until([] { return SlotGame::instance->InSpin; });
  game.Until([] { return !SlotGame::instance->InSpin; });
  game.Wait(more);
}
