#include "themes/theme10058/ui_theme.h"

#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10058 {

static constexpr float kShakeTime = 1;
static constexpr Vec3 kShakeWay{8, 8, 0};

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10058_" + sound); }

void UITheme_10058::OnInit() {
  award = {.sounds = {"win_forecast_sfx"}, .seconds = 2.733F};
  bigWin = {.sounds = {"win_congrats"},
            .seconds = 3.133F,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  needsBonusJackpots = true;
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout({0, 1});
  jackpots->freezes = JackpotBar::WithBoard;
  bonus = AddBonus(*node, BoardAt(BonusBoard));
}

std::vector<Ref<SlotGame>> UITheme_10058::MakeBoards() {
  constexpr BoardSetup kBoards[] = {
      {}, {.strips = 1011, .lines = 1011}, {.strips = 1021, .lines = 1021, .isCells = true}};
  const auto typeOf = [](int symbol) {
    return symbol == kScatter ? SymbolType::Scatter : symbol == kWild ? SymbolType::Wild : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, typeOf(id), id));
  for (int i = 0; i < kJackpots; ++i)
    symbols.push_back(SymbolOf(kMachine, kFirstJackpot + i, SymbolType::Bonus, kFirstJackpot + i));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    MergedWilds::AddTo(*board, kMachine, kWild);
    // All coins share one picture.
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, kBonus); });
  }
  return boards;
}

MachineState* UITheme_10058::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

void UITheme_10058::PreviewEffect() {
  if (State() != FeatureMainGame) return;
  MachineView::PreviewEffect();
  ShakePosition(*node, kShakeTime, kShakeWay);
}

Task<> UITheme_10058::BigWinEffect() {
  constexpr float kPause = 1;
  if (IsBonusOver()) co_return co_await DelayManager::WaitTimeAsync(kPause);
  ShakePosition(*node, kShakeTime, kShakeWay);
  After(bigWin.seconds, [] { SlotSound::Instance().StopSound("th10058_win_congrats"); });
  co_await MachineView::BigWinEffect();
}

}  // namespace Theme10058
