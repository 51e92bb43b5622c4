#include "themes/theme10013/ui_theme.h"
#include "ui/panels/panel_transitions.h"

#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/cascade.h"
#include "slot/machine/symbol_looks.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10013 {

void UITheme_10013::OnInit() {
  lights_ = collect->Add<UICollect_10013>();
  MachineView::OnInit();
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  for (const Element<Skeleton>& host : hosts)
    host->node->GetOrAdd<Button>()->Click([this] {
      if (penguin_->IsIdle()) penguin_->Play("play");
    });
}

std::vector<Ref<SlotGame>> UITheme_10013::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}};
  constexpr float kAcceleration = 5000;  // units per second squared
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    auto* const falling = board->node->Add<SlotFallGame>();
    falling->slotGame = board;
    falling->acrate = kAcceleration;
    falling_.push_back(falling);
    for (int symbol = kFirstSymbol; symbol <= kLastSymbol; ++symbol)
      for (const Cell size : {Cell{2, 2}, {2, 3}, {3, 2}, {3, 3}}) {
        const int large = MergedSymbol(symbol, size);
        board->Merged.push_back(SymbolOf(kMachine, large, SymbolType::Normal, large));
      }
  }
  return boards;
}

MachineState* UITheme_10013::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base_.Get() : feature == FeatureFreeGame ? free_.Get() : nullptr;
}

void UITheme_10013::OnBoardShown(int board) { penguin_.emplace(hosts[board]); }

// --- Effects ---

void UITheme_10013::PreviewEffect() {
  constexpr float kShowTime = 2;
  penguin_->Play("play3");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("reward_tips");
  FadeIn(*prizeEffect);
  After(kShowTime, [this] {
    FadeOut(*prizeEffect);
    SlotSound::Instance().StopSound("th10013_reward_tips");
    SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  });
}

// Shakes the machine before a big-win celebration.
Task<> UITheme_10013::BigWinEffect() {
  constexpr float kShakeTime = 3, kCoverTime = 0.5F;
  // In the base game, the celebration opens at once, and covers the effect.
  const float seen = State() == FeatureMainGame ? kCoverTime : kShakeTime;
  penguin_->Play("play3");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("reward_transition");
  FadeIn(*bigwinEffectUp);
  ScreenShaker::On(*places[Shown()], kShakeTime).run();
  After(seen, [this] { FadeOut(*bigwinEffectUp); });
  After(kShakeTime, [] { SlotSound::Instance().StopSound("th10013_reward_transition"); });
  if (State() != FeatureMainGame) co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

Task<> UITheme_10013::Freeze(bool isFrozen) {
  constexpr float kFreezeTime = 1.667F, kBreakTime = 0.5F;
  auto* const ice = fgTrans->GetOrAdd<CanvasGroup>();
  if (isFrozen) {
    ice->alpha = 0;
    fgTrans->SetActive(true);
    FadeTo(*ice, 1, kFreezeTime);
    co_await WaitTimeAsync(kFreezeTime);
    Tweens::Kill(ice, Ending::Complete);
  } else {
    Play("ice_break");
    for (Node* const piece : std::vector(fgTrans->Children().begin(), fgTrans->Children().end()))
      Shatter(*node, piece->Position(), kIce);
    co_await FadeTo(*ice, 0, kBreakTime)->Finished();
    fgTrans->SetActive(false);
  }
}

}  // namespace Theme10013
