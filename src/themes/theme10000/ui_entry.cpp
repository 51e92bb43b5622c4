#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10000/ui_theme.h"
#include "themes/themes.h"

namespace Theme10000 {

// Registers the machine when the game starts.
void Add() {
  // Scatters (20) and bonus symbols (21) share one picture, which has the symbol number 0.
  std::vector<SymbolLook> looks = {{.symbol = 0, .sprite = "theme10000/symbol_20"}};
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols("10000", std::move(looks));
  AddMachine<MachineEntry<UITheme_10000>>(
      "10000", {.jackpotUnlocks = MachineSetup::JackpotUnlocks::OneMore,
                .jackpot = "jp_popup",
                .dialogTimes = {.jackpot = {.inputDelay = 0.75F, .exitTime = 0.25F, .continueDelay = 0}},
                .autoPause = {.lines = 3.2F, .none = 0.5F}});
}

}  // namespace Theme10000
