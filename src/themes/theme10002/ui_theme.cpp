#include "themes/theme10002/ui_theme.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10002/skills.h"

using enum E_FEATURE_GAME;

namespace Theme10002 {

void UITheme_10002::OnInit() {
  base_ = AddBaseSpins(*node);
  pies_ = AddPieStep(*node);
  MachineView::OnInit();
  free_ = AddFreeSpins(*node, BoardAt(FreeBoard));
  house_ = AddHouseSpins(*node, BoardAt(FreeBoard));
  respins_ = AddRespins(*node, BoardAt(RespinBoard));
  respinWilds.emplace(BoardAt(BaseBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  meter = meterNode->Add<RedcapMeter>();
  meter->flights = node;
  btn_wolf->Click([this] { wolf_->Play("play"); });
  niceWinDelay = (*AbstractSlotLocalCfg::instance)["bigWin_Nice"];
  pauseAfterFreeGames = 2.5F;
}

std::vector<Ref<SlotGame>> UITheme_10002::MakeBoards() {
  // IDs of reel strips. The paylines of a board have the same ID.
  constexpr int kBaseStrips = 2001, kFreeStrips = 2011;
  constexpr BoardSetup kSetups[] = {{.strips = kBaseStrips, .lines = kBaseStrips},
                                    {.strips = kFreeStrips, .lines = kFreeStrips},
                                    {.strips = kFreeStrips, .lines = kFreeStrips}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (int id = kWild; id <= kLastJackpotWild; ++id) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Wild, id));
  symbols.push_back(SymbolOf(kMachine, kScatter, SymbolType::Scatter, kScatter));
  return BoardsOf(kSetups, places, symbols);
}

MachineState* UITheme_10002::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base_.Get();
  if (feature == FeatureBonusGame) return (BonusGame()->respinBonus ? respins_ : pies_).Get();
  if (feature != FeatureFreeGame) return nullptr;
  return (OwnMessage<Slot2::THoodFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->mapFg ? house_ : free_).Get();
}

ReelLight& UITheme_10002::LightOf(int rule) { return rule == Wilds ? wildLight_ : MachineView::LightOf(rule); }

void UITheme_10002::OnBoardShown(int board) {
  wolf_.emplace(wolves[board]);
  meterNode->SetActive(board == BaseBoard);
  // A tap on the reels presses SPIN or STOP, but only in the base game.
  spinButtonMask->SetActive(board == BaseBoard);
  if (board == BaseBoard) GetArchitecture().SendEvent(MapStepEvent{});
}

// --- Effects ---

void UITheme_10002::PreviewEffect() {
  constexpr float kShowTime = 6.16F;
  SlotSound::Instance().PlaySound("th10002_goodhappen");
  SlotSound::Instance().PlaySound("th10002_reward_tips");
  wolf_->Play("play2");
  StartRoutine(ShowEffectFor(*preview, kShowTime));
}

Task<> UITheme_10002::BigWinEffect() {
  constexpr float kHowlTime = 0.5F;
  After(kHowlTime, [this] {
    SlotSound::Instance().DealMusic_MuteLoopMusic();
    SlotSound::Instance().PlaySound("th10002_reward_transition");
    wolf_->Play("play");
  });
  co_await ShowEffectFor(*bigPrize, (*AbstractSlotLocalCfg::instance)["bigWin_big"]);
}

}  // namespace Theme10002
