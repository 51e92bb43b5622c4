#include "themes/theme10011/ui_theme.h"

#include "engine/random.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10011 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10011_" + sound); }

void UITheme_10011::OnInit() {
  award = {.sounds = {"MOREPOWER", "reward_tips"}, .seconds = 2.5F};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  LoadReels(BoardAt(BaseBoard), Random::Int(1001, 1003), 1001);
  LoadReels(BoardAt(FreeBoard), Random::Int(1011, 1013), 1011);
  TakeTurns(*tips);
  auto* const jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromScreen();
  respins = AddRespins(*node, BoardAt(RespinBoard), *jackpots);
  meter = tableMeter->Add<TableMeter>();
  meter->Init({.machine = kMachine,
               .waiting = "UISocialWaiting_10011",
               .collect = "UISocialCollect_10011",
               .starts = 7,
               .endsAutoSpin = true,
               .flies = "coin_collection",
               .arrives = "coin_hit",
               .calls = {"th10011_bonustriggered", "th10011_bonus_star"},
               .won = {"th10011_bonus_result"},
               .play = [meter = meter](TableMeter::Result game) { return PlayStorm(meter, std::move(game)); }});
}

static Symbol RareSymbol(int id) {
  if (id == kScatter) return SymbolOf(kMachine, id, SymbolType::Scatter, MergedSymbol(id, {1, kTall}));
  if (IsBonus(id) || IsSpecial(id)) return SymbolOf(kMachine, id, SymbolType::Bonus, id);
  if (CoinsOf(id) > 0) return SymbolOf(kMachine, id, SymbolType::BGScatter, kFirstCoin);
  return SymbolOf(kMachine, id, SymbolType::Normal, kBlank);
}

// What stands in the board's own table also rolls by.
std::vector<Ref<SlotGame>> UITheme_10011::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = kRows},
                                    {.rows = kRows, .strips = 1011, .lines = 1011},
                                    {.rows = kAllRows, .strips = 2001, .lines = 2001, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kPaying) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    board->bShowFirstStop = false;  // a tall scatter may land half outside of the window
    for (int level = 0; level < kLevels; ++level)
      for (int rows = 2; rows <= kRows; ++rows) {
        const int tall = MergedSymbol(kBonus + level, {1, rows});
        board->Merged.push_back(SymbolOf(kMachine, tall, SymbolType::Bonus, tall));
      }
    MakeOthers(*board, [](int id) { return RareSymbol(id); });
  }
  return boards;
}

MachineState* UITheme_10011::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respins.Get() : nullptr;
}

void UITheme_10011::BoardShown(int board) {
  host->SetActive(board != RespinBoard);
  tips->SetActive(board != RespinBoard);
  sign->SetActive(board != RespinBoard);
  tableMeter->SetActive(board != RespinBoard);
  lockLayer->SetActive(board == RespinBoard);
}

Task<> UITheme_10011::BigWinEffect() {
  constexpr float kSeen = 2.5F;
  Play("big_reward");
  ShakePosition(*node, 1, {10, 10, 0});
  co_await SeenFor(*bigPrize, kSeen + (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10011
