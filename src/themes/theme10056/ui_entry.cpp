#include "slot/machine/plain_entry.h"
#include "themes/theme10056/ui_theme.h"
#include "themes/themes.h"

namespace Theme10056 {

// The first level opens the two highest jackpots; the others are always open.
class Entry_10056 : public PlainEntry<UITheme_10056> {
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    if (!levels.empty()) slot.UnLockJPList = {0, 0, 0, levels.front(), levels.front()};
  }
};

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols(kMachine, std::move(looks));
  AddPlainMachine<Entry_10056>(kMachine);
}

}  // namespace Theme10056
