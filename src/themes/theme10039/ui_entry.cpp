#include "slot/config/config_rows.h"
#include "slot/machine/machine_entry.h"
#include "slot/machine/symbol_looks.h"
#include "themes/theme10039/ui_theme.h"
#include "themes/themes.h"

namespace Theme10039 {

namespace {

// All boards use the same three lists of the configuration: 1001, 2021 and 2022.
class Cfg_10039 : public MachineCfg {
  std::string GetLocalThemeLine() const override { return "9 LINES"; }
  std::vector<BaseUpDownConfig> GetBaseUpDownConfig(int) const override {
    return MachineCfg::GetBaseUpDownConfig(1001);
  }
  std::vector<ReelReplaceWeight> GetSymbolReplaceList(int) const override {
    std::vector<ReelReplaceWeight> rules = MachineCfg::GetSymbolReplaceList(2021);
    for (ReelReplaceWeight& rule : MachineCfg::GetSymbolReplaceList(2022)) rules.push_back(std::move(rule));
    return rules;
  }
};

}  // namespace

void Add() {
  std::vector<SymbolLook> looks;
  for (const int symbol : kSymbols) looks.push_back({.symbol = symbol});
  AddSymbols("10039", std::move(looks));
  AddMachine<MachineEntry<UITheme_10039, Cfg_10039>>(
      "10039", {.jackpotUnlocks = MachineSetup::JackpotUnlocks::Sorted,
                .jackpots = {"MINI JACKPOT", "minor jackpot", "MAJOR JACKPOT", "MEGA JACKPOT!", "GRAND JACKPOT"},
                .dialogTimes = {.start = {.exitTime = 0.35F, .continueDelay = 0},
                                .collect = {.exitTime = 0.584F},
                                .jackpot = {.exitTime = 0.9F},
                                .jackpotMusic = DialogMusic::Fades},
                .autoPause = {2.4F, 1}});
}

}  // namespace Theme10039
