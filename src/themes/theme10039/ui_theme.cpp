#include "themes/theme10039/ui_theme.h"
#include "ui/panels/panel_transitions.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10039 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

}  // namespace

void UITheme_10039::OnInit() {
  pauseAfterFreeGames = 0.2F;  // until the transition has gone
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  MachineView::OnInit();
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout();
  for (const Element<Skeleton>& uncle : uncles)
    uncle->node->GetOrAdd<Button>()->Click([this] {
      if (!uncle_->IsIdle()) return;
      Sound().PlaySound("th10039_click_transition");
      uncle_->Play("play");
    });
}

std::vector<Ref<SlotGame>> UITheme_10039::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1002}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) {
    const SymbolType type = id == kScatter ? SymbolType::Scatter : id == kBag ? SymbolType::Bonus : SymbolType::Normal;
    symbols.push_back(SymbolOf("10039", id, type, id));
  }
  return BoardsOf(kBoards, places, symbols);
}

MachineState* UITheme_10039::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base_.Get() : feature == FeatureFreeGame ? free_.Get() : nullptr;
}

void UITheme_10039::OnBoardShown(int board) {
  uncle_.emplace(uncles[board]);
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool begins = slot->HasFreeGame && *slot->FreeGame->freeSpins == *slot->FreeGame->totalFreeSpins;
  const bool hasEnded = slot->HasFreeGameInSpin && !slot->HasFreeGame;
  if (board > 0 ? begins : hasEnded) ShowScatters();
}

void UITheme_10039::Welcome() { Sound().PlaySound("th10039_Welcome to Dizido\u2019v Eriri!"); }

// --- Effects ---

void UITheme_10039::PreviewEffect() {
  constexpr float kShowTime = 4;
  Sound().PlaySound("th10039_Wow, lucky clovers!");
  Sound().PlaySound("th10039_reward_tips");
  FadeIn(*preview);
  After(kShowTime, [this] {
    FadeOut(*preview);
    Sound().StopSound("th10039_reward_tips");
  });
}

Task<> UITheme_10039::BigWinEffect() {
  constexpr float kShowTime = 3;
  Sound().DealMusic_MuteLoopMusic();
  Sound().PlaySound("th10039_reward_transition");
  FadeIn(*bigPrize);
  ShakePosition(*node, kShowTime, {10, 10, 0});
  Dance();
  co_await MachineState::SkippableWait(kShowTime);
  FadeOut(*bigPrize);
  Sound().StopSound("th10039_reward_transition");
  Sound().DealMusic_OutMuteLoopMusic();
}

Task<> UITheme_10039::PayJackpot(msg::Sub<Slot2::TJpWin> won, float seconds, bool isForBags) {
  constexpr float kRollTime = 0.6F;
  constexpr int kGrand = 4;
  const int tier = won->jpId;
  Sound().PlaySound("th10039_jackpot_tips");
  Sound().DealMusic_MuteLoopMusic();
  Node* const row = jpNode->Find("Row" + std::to_string(tier));
  const Ref<Node> light = row ? jpeffect.Make(row) : nullptr;
  jackpots_->HighlightJackpot(tier).Detach();
  co_await MachineState::SkippableWait(seconds);
  if (light) light->DestroyLater();
  const bool isCongratulated = isForBags && tier < kGrand;
  if (isCongratulated) Sound().PlaySound("th10039_Congrats!");
  if (isCongratulated)
    co_await ShowJackpot(won, {.panel = "UIPayDialog_10039", .sound = "rap_end"});
  else
    co_await ShowJackpot(won);
  TurnTotal::AddPart(won->jpWin);
  co_await WaitTimeAsync(kRollTime);
}

void UITheme_10039::ShowScatters() {
  ShowMoving(Board(), [](const ResultSymbol& at) { return at.SymbolId == kScatter; });
}

}  // namespace Theme10039
