#include "themes/theme10011/ui_theme.h"

#include "engine/random.h"
#include "slot/bars/button_auto_click.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10011 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10011_" + sound); }

// Lets the dialog's button press itself after a while, so that the other players don't wait for long.
static void PressesItself(Node& dialog) {
  dialog.FindDeep("ButtonCollect")->GetOrAdd<ButtonAutoClick>()->needSocialPause = false;
}

void UITheme_10011::OnInit() {
  award = {.sounds = {"MOREPOWER", "reward_tips"}, .seconds = 2.5F};
  bigWin = {.sounds = {"big_reward"},
            .seconds = 3.5F,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  LoadReels(BoardAt(BaseBoard), Random::Int(1001, 1003), 1001);
  LoadReels(BoardAt(FreeBoard), Random::Int(1011, 1013), 1011);
  CycleTips(*tips);
  auto* const jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  respins = AddRespins(*node, BoardAt(RespinBoard));
  meter = tableMeter->Add<TableMeter>();
  const auto ends = [](std::int64_t) -> Task<> {
    SlotSound::Instance().StopAllLoopMusic();
    co_return;
  };
  meter->Init({.machine = kMachine,
               .waiting = "UISocialWaiting_10011",
               .starts = 7,
               .leaves = {.exitTime = 0.4F, .continueDelay = 0},
               .collect = {.panel = "UISocialCollect_10011", .exitTime = 0.9F, .fill = PressesItself},
               .interrupts = true,
               .longestAbsence = 8,
               .flightSound = "coin_collection",
               .arrivalSound = "coin_hit",
               .flightTime = 0.3F,
               .calls =
                   [] {
                     SlotSound::Instance().DealMusic_EnterBonusGame("th10011_feature_bg");
                     Play("bonustriggered");
                     Play("bonus_star");
                   },
               .won = {"th10011_bonus_result"},
               .play = [meter = meter](TableMeter::Result game) { return PlayStorm(meter, std::move(game)); },
               .ends = ends});
}

static Symbol RareSymbol(int id) {
  if (id == kScatter) return SymbolOf(kMachine, id, SymbolType::Scatter, MergedSymbol(id, {1, kScatterRows}));
  if (IsBonus(id) || IsSpecial(id)) return SymbolOf(kMachine, id, SymbolType::Bonus, id);
  if (CoinsOf(id) > 0) return SymbolOf(kMachine, id, SymbolType::BGScatter, kFirstCoin);
  return SymbolOf(kMachine, id, SymbolType::Normal, kBlank);
}

std::vector<Ref<SlotGame>> UITheme_10011::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = kRows},
                                    {.rows = kRows, .strips = 1011, .lines = 1011},
                                    {.rows = kAllRows, .strips = 2001, .lines = 2001, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kPaying) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    // MoveScatter animates landed scatters instead
    board->bShowFirstStop = false;
    for (int level = 0; level < kLevels; ++level)
      for (int rows = 2; rows <= kRows; ++rows) {
        const int tall = MergedSymbol(kBonus + level, {1, rows});
        board->Merged.push_back(SymbolOf(kMachine, tall, SymbolType::Bonus, tall));
      }
    SetSymbolFactory(*board, [](int id) { return RareSymbol(id); });
  }
  return boards;
}

MachineState* UITheme_10011::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respins.Get() : nullptr;
}

void UITheme_10011::OnBoardShown(int board) {
  host->SetActive(board != RespinBoard);
  tips->SetActive(board != RespinBoard);
  sign->SetActive(board != RespinBoard);
  tableMeter->SetActive(board == BaseBoard);
  spinButtonMask->SetActive(board != FreeBoard);
  lockLayer->SetActive(board == RespinBoard);
}

void UITheme_10011::PreviewEffect() {
  constexpr float kQuietTime = 2.5F;
  if (State() == FeatureFreeGame) return;  // the reels only turn longer
  SlotSound::Instance().PlayFadeToMinVlomeMusic();
  After(kQuietTime, [] { SlotSound::Instance().PlayFadeToMaxVlomeMusic(); });
  MachineView::PreviewEffect();
}

// ---- Start of the respins ----

// Starts the transition before the respins. The transition hides how all reels after the first one land.
void UITheme_10011::CoverReels(bool isReEnter) {
  constexpr float kCoverTime = 1.5F;
  curtain_ = Cover({.effect = "UIBonusChange_10011", .sound = "", .coverTime = kCoverTime, .exitTime = 0});
  areCoinsPending_ = Shown() == BaseBoard && !isReEnter;
}
Task<> UITheme_10011::Covered(bool isReEnter) {
  if (!curtain_) CoverReels(isReEnter);
  Task<> curtain = *std::exchange(curtain_, std::nullopt);
  co_await curtain;
}

Task<> UITheme_10011::CollectCoins() {
  return meter->Collect(BoardAt(BaseBoard), [](int symbol) { return CoinsOf(symbol) > 0; });
}

Task<> UITheme_10011::EndTurn(bool isReEnter) {
  if (std::exchange(areCoinsPending_, false)) co_await CollectCoins();
  co_await MachineView::EndTurn(isReEnter);
}

}  // namespace Theme10011
