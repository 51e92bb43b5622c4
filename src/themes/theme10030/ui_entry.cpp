#include "slot/machine/plain_entry.h"
#include "themes/theme10030/ui_theme.h"
#include "themes/themes.h"

namespace Theme10030 {

namespace {

// All jackpots are open; the lowest level opens the bank with its lamps.
class UIEntry_10030 : public PlainEntry<UITheme_10030> {
  void SetUnlockBets(ISlotGameModel& slot, const std::vector<std::int64_t>& levels) override {
    UnlockOnlyMeter(slot, levels.size() > 1 ? levels[1] : 0, slot.JpMultiple.size());
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  const auto add = [&](int from, int to) {
    for (int id = from; id <= to; ++id) looks.push_back({.symbol = id});
  };
  add(1, kPlain), add(kWild, kLastSmallWild), add(kScatter, kScatter), add(kFirstBonus, kFirstBonus);
  add(kRapid, kWildRapid);
  AddSymbols("10030", std::move(looks));
  AddPlainMachine<UIEntry_10030>("10030");
}

}  // namespace Theme10030
