#include "themes/theme10053/ui_theme.h"

#include "protocol/Theme1053.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10053/staying_cells.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10053 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10053_" + sound); }
void PlayMusic(const std::string& name) { SlotSound::Instance().DealMusic_EnterBonusGame("th10053_" + name); }

void PlayLastCellSound(const std::string& sound) {
  SlotSound::Instance().StopAllLoopMusic();
  SlotSound::Instance().PlaySound("th10053_" + sound, false, true);
}
void EndLastCellSound(const std::string& sound) { SlotSound::Instance().StopSound("th10053_" + sound); }

void UITheme_10053::OnInit() {
  constexpr float kTipStayTime = 3;  // seconds
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 5,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  staying = node->Add<StayingCells>();
  MachineView::OnInit();
  staying->Lay(BoardAt(FreeBoard), BoardAt(StayingBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  bonus = AddBonus(*this);
  lights = node->Add<SuperMeter>(
      kGamesForSuper,
      [this] { return int(OwnMessage<Slot2::TTrainMapInfo>(GetModel<ISlotGameModel>()->MapInfo)->mapCredits); },
      BetLock::Parts{
          .sounds = {"th10053_", "jp_lock", "jp_unlock"}, .displayTime = kTipStayTime, .comes = BetLock::OnPress});
}

std::vector<Ref<SlotGame>> UITheme_10053::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{},
                                    {.strips = 1011, .lines = 1011},
                                    {.strips = 1021, .lines = 1021, .isCells = true},
                                    {.strips = 1031, .lines = 1031, .isCells = true},
                                    {.reels = 3, .strips = 1041, .lines = 1041, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id,
                               id == kScatter ? SymbolType::Scatter
                               : id == kWild  ? SymbolType::Wild
                                              : SymbolType::Normal,
                               id));
  for (int id = kTrain; id <= kTrain + kJackpotSymbols; ++id)
    symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // All coins have the same picture.
  for (const Ref<SlotGame>& board : boards) {
    MergedWilds::AddTo(*board, kMachine, kWild);
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, kCoin); });
  }
  return boards;
}

MachineState* UITheme_10053::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

void UITheme_10053::OnBoardShown(int board) {
  staying->Show(board == FreeBoard);
  // The small board of the bonus can only win one of the jackpots.
  for (int row = 0; row < jackpotRows.Count(); ++row)
    jackpotRows[row]->SetActive(board != RingBoard || row == kFortune);
}

void UITheme_10053::Welcome() { Play("Welcome"); }

void UITheme_10053::PreviewEffect() { StartRoutine(PassBy()); }

Task<> UITheme_10053::BigWinEffect() {
  constexpr float kPause = 1, kShakeTime = 5;
  if (State() == FeatureFreeGame && IsBonusOver()) co_return co_await DelayManager::WaitTimeAsync(kPause);
  ScreenShaker::On(*node, kShakeTime).run();
  co_await MachineView::BigWinEffect();
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

Task<> UITheme_10053::PassBy() {
  constexpr float kPassTime = 2.2F, kStartX = 750, kEndX = -1350;
  train->SetActive(true);
  train->anchoredPosition.x = kStartX;
  AnchorMoveTo(*train, {kEndX, train->anchoredPosition.y}, kPassTime)->SetEase(Ease::InOutQuad);
  co_await ShowEffectFor(*train, kPassTime);
}

}  // namespace Theme10053
