#include "themes/theme10005/ui_theme.h"

#include "protocol/ThemeCommon.msg.h"
#include "slot/machine/symbol_looks.h"

using enum E_FEATURE_GAME;

namespace Theme10005 {

void UITheme_10005::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 3};
  bigWin = {.sounds = {"reward_win", "Unbelievable"}, .seconds = 2};
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  MachineView::OnInit();
  bonus_ = AddBonus(*node, BoardAt(LinkBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromScreen();
  meter = meterNode->Add<WitchMeter>();
  meter->flights = node;
}

std::vector<Ref<SlotGame>> UITheme_10005::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf("10005", id,
                               id == kScatter ? SymbolType::Scatter
                               : id == kWild  ? SymbolType::Wild
                                              : SymbolType::Normal,
                               id));
  for (int id = kFirstOrb; id <= kLastOrb; ++id) symbols.push_back(SymbolOf("10005", id, SymbolType::Bonus, id));
  return BoardsOf(kSetups, places, symbols);
}

MachineState* UITheme_10005::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base_.Get()
         : feature == FeatureFreeGame  ? free_.Get()
         : feature == FeatureBonusGame ? bonus_.Get()
                                       : nullptr;
}

bool UITheme_10005::ShowColumns(const std::array<Column, kReels>& columns, bool isNew) {
  bool isAnyFull = false;
  for (int x = 0; x < kReels; ++x) {
    const Column& column = columns[std::size_t(x)];
    spins[x]->SetText(column.isFull ? "WON!" : std::to_string(column.left));
    closed[x]->SetActive(!column.Turns() && !column.isFull);
    if (column.isFull && isNew && !full[x]->ActiveSelf()) {
      isAnyFull = true;
      PunchScale(*spins[x]->node, {0.4F, 0.4F, 0}, 0.5F, 1);
    }
    full[x]->SetActive(column.isFull);
  }
  return isAnyFull;
}

// --- Shows ---

}  // namespace Theme10005
