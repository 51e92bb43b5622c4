#include "themes/theme10003/ui_theme.h"

#include "api/machine_events.h"
#include "engine/random.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10003/marks.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10003 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }
float Pause(const char* key) { return (*AbstractSlotLocalCfg::instance)[key]; }

}  // namespace

void UITheme_10003::OnInit() {
  base_ = AddBaseSpins(*node);
  heist_ = AddHeist(*node);
  MachineView::OnInit();
  free_ = AddFreeSpins(*node, BoardAt(FreeBoard));
  jpNode->Add<JackpotBar>()->FillFromLayout();
  niceWinDelay = Pause("MG_win_linetobigwin");
  person_.emplace(spPerson);
  presonClick->Click([this] {
    if (canClickPerson_ && State() != FeatureFreeGame) Greet();
  });
}

std::vector<Ref<SlotGame>> UITheme_10003::MakeBoards() {
  constexpr int kStrips = 4;  // number of reel strips from which the base game chooses one
  const BoardSetup setups[] = {{.strips = 1001 + Random::Int(0, kStrips)}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  symbols.push_back(SymbolOf(kMachine, kScatter, SymbolType::Scatter, kScatter));
  symbols.push_back(SymbolOf(kMachine, kSafe, SymbolType::Bonus, kSafe));
  return BoardsOf(setups, places, symbols);
}

MachineState* UITheme_10003::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base_.Get()
         : feature == FeatureFreeGame  ? free_.Get()
         : feature == FeatureBonusGame ? heist_.Get()
                                       : nullptr;
}

ReelLight& UITheme_10003::LightOf(int rule) { return rule == kLockLight ? lockLight_ : MachineView::LightOf(rule); }

// --- The figure at the wall ---

void UITheme_10003::Greet() {
  constexpr float kPause = 2;
  person_->Play("play");
  canClickPerson_ = false;
  After(kPause, [this] { canClickPerson_ = true; });
}

// The voice also greets players who return into a feature.
void UITheme_10003::OnListenEvent() {
  MachineView::OnListenEvent();
  Listen<HideLoadingTableEvent>([](const HideLoadingTableEvent&) { PlaySound("th10003_wel_dialog"); });
}

// --- Effects ---

void UITheme_10003::PreviewEffect() {
  PlaySound("th10003_bonus_transiton");
  StartRoutine(ShowEffectFor(*preview, Pause("MG_win_bonus")));
}

Task<> UITheme_10003::BigWinEffect() {
  constexpr float kShowTime = 3;
  Greet();
  StartRoutine(ShowEffectFor(*bigPrize, kShowTime));
  co_await WaitTimeAsync(Pause("BG_beiguang") + Pause("MG_win_linetobigwin"));
}

}  // namespace Theme10003
