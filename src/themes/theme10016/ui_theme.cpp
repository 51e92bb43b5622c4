#include "themes/theme10016/ui_theme.h"

#include "engine/random.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10016 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10016_" + sound); }

void UITheme_10016::OnInit() {
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  LoadReels(BoardAt(BaseBoard), Random::Int(1001, 1004), 1001);
  CycleTips(*tips);
  auto* const jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  respin = AddRespin(*node, BoardAt(RespinBoard), *jackpots);
  meter = tableMeter->Add<TableMeter>();
  meter->Init({.machine = kMachine,
               .waiting = "UICbWaiting_10016",
               .collect = {.panel = "UICbCollect_10016"},
               .tellsProgress = true,
               .longestAbsence = 4,
               .flyingPart = "Amount",
               .pauseTime = 0.1F,
               .flightTime = 0.8F,
               .continueDelay = 1.4F,
               .rises = 1.4F,
               .full = 1.5F,
               .calls =
                   [] {
                     SlotSound::Instance().StopAllLoopMusic();
                     Play("bonus_star");
                     SlotSound::Instance().PlaySound("_Rovuzavazav Ar Bonus _Triggered");
                   },
               .won = {"th10016_respin_end", "Wonderful"},
               .play = [meter = meter](TableMeter::Result game) { return PlayTown(meter, std::move(game)); },
               .ends = EndTown});
}

std::vector<Ref<SlotGame>> UITheme_10016::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = kRows}, {.rows = kRows, .strips = 1010, .lines = 1010, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kPaying) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  for (int i = 0; i < kPots; ++i)
    symbols.push_back(SymbolOf(kMachine, kFirstPot + i, SymbolType::Bonus, kFirstPot + i));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (int symbol = 1; symbol <= kBest; ++symbol)
    for (int reels = 3; reels <= kColumns; ++reels) {
      const int merged = MergedSymbol(symbol, {reels, kRows});
      boards[BaseBoard]->Merged.push_back(SymbolOf(kMachine, merged, SymbolType::Normal, merged));
    }
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      const bool isTicket = TicketsOf(id) > 0;
      return SymbolOf(kMachine, id, isTicket ? SymbolType::BGScatter : SymbolType::Bonus, isTicket ? kTicket : kCoin);
    });
  return boards;
}

MachineState* UITheme_10016::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

void UITheme_10016::OnBoardShown(int board) { tableMeter->SetActive(board == BaseBoard); }

// ---- Effects ----

void UITheme_10016::PreviewEffect() {
  constexpr float kRingTime = 0.5F, kShowTime = 4.467F;
  SlotSound::Instance().PlaySound("Treasure is Coming");
  DelayManager::WaitTime(kRingTime, [] { Play("reward_transition"); });
  StartRoutine(ShowEffectFor(*preview, kShowTime));
}

Task<> UITheme_10016::BigWinEffect() {
  Play("reward_tips");
  SlotSound::Instance().PlaySound("Ha Ha Ha Ha");
  ShakePosition(*node, 1, {10, 10, 0});
  co_await ShowEffectFor(*bigPrize, (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

Task<> UITheme_10016::GrandEffect(float seconds) { return ShowEffectFor(*grandPrize, seconds); }

}  // namespace Theme10016
