#include "themes/theme10034/ui_theme.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10034 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10034_" + sound); }

void Smash(SlotGame& board, Vec3 at, float size) {
  constexpr float kGrowTime = 0.2F, kFadeTime = 0.4F;
  Image* const smash = AddImage(board.LineAnim()->Layer(UILineAnimType::KuangAfter).parent.Get(), "Smash", {size, size},
                                Resources::Load<Sprite>("theme10034/breaks"));
  smash->rayTarget = false;
  smash->node->SetPosition(at);
  smash->node->scale = {0.3F, 0.3F, 1};
  Sequence(*smash->node)
      ->Append(ScaleTo(*smash->node, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->Append(FadeTo(*smash, 0, kFadeTime))
      ->AppendCallback([done = smash->node] { done->DestroyLater(); });
}

Task<> CoverReels() {
  Play("freegame_star");
  return Cover({.effect = "UIFgTrans_10034", .sound = ""});
}

void UITheme_10034::OnInit() {
  bigWin = {.sounds = {"reward_transition"}, .seconds = 3, .shakeTime = 3, .mutesMusic = true};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  auto* const jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  respin = AddRespin(*node, BoardAt(RespinBoard), *jackpots);
  constexpr float kTipShowTime = 6;
  CycleTips(*tips, kTipShowTime);
}

// Sets how long the machine's own effect is visible before the big-win celebration covers it.
Task<> UITheme_10034::BigWinEffect() {
  constexpr float kPauseAtTurnsEnd = 2.333F;
  bigWin.displayDelay =
      State() == FeatureNone ? kPauseAtTurnsEnd : (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"];
  After(bigWin.seconds, [] { SlotSound::Instance().StopSound("th10034_reward_transition"); });
  return MachineView::BigWinEffect();
}

std::vector<Ref<SlotGame>> UITheme_10034::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = kRows},
                                    {.rows = kRows, .strips = 1002, .lines = 1002},
                                    {.rows = kRows, .strips = 1010, .lines = 1010, .isCells = true}};
  const auto typeOf = [](int symbol) {
    if (symbol == kScatter || symbol == kDouble) return SymbolType::Scatter;
    return symbol == kBox ? SymbolType::Bonus : symbol == kWild ? SymbolType::Wild : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, typeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    const int tall = MergedSymbol(kWild, {1, kRows});
    board->Merged.push_back(SymbolOf(kMachine, tall, SymbolType::Wild, tall));
    // All coins have the same picture. Each jackpot has its own.
    SetSymbolFactory(*board, [](int id) {
      const bool isJackpot = id >= kFirstJackpot && id < kFirstJackpot + kJackpots;
      return SymbolOf(kMachine, id, SymbolType::Bonus, isJackpot ? id : kCoin);
    });
  }
  return boards;
}

MachineState* UITheme_10034::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

}  // namespace Theme10034
