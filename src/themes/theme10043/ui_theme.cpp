#include "themes/theme10043/ui_theme.h"

#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10043 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10043_" + sound); }

void UITheme_10043::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 3};
  bigWin = {.sounds = {"reward_transition"},
            .seconds = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"],
            .mutesMusic = true};
  cart = node->Add<Cart>();
  wheel = node->Add<Wheel>();
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  bonus_ = AddBonus(*node, BoardAt(RespinBoard));
}

std::vector<Ref<SlotGame>> UITheme_10043::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}, {.strips = 1010, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) {
    const SymbolType type = id == kScatter ? SymbolType::Scatter : id == kWild ? SymbolType::Wild : SymbolType::Normal;
    symbols.push_back(SymbolOf(kMachine, id, type, id));
  }
  symbols.push_back(SymbolOf(kMachine, kGold, SymbolType::Bonus, kGold));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (int width = 1; width <= 5; ++width)
    for (int height = 1; height <= 3; ++height) {
      const int block = MergedSymbol(kGold, {width, height});
      if (block != kGold) boards[RespinBoard]->Merged.push_back(SymbolOf(kMachine, block, SymbolType::Bonus, block));
    }
  return boards;
}

MachineState* UITheme_10043::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base_.Get();
  return feature == FeatureFreeGame ? free_.Get() : feature == FeatureBonusGame ? bonus_.Get() : nullptr;
}

void UITheme_10043::OnBoardShown(int) {
  if (const auto& game = GetModel<ISlotGameModel>()->MainGame)
    cart->Show(OwnMessage<Slot2::TDezov2ThemeInfo>(game)->wildCollectLv);
}

void UITheme_10043::PreviewEffect() {
  if (State() != FeatureFreeGame) MachineView::PreviewEffect();
}

}  // namespace Theme10043
