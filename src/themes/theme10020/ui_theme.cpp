#include "themes/theme10020/ui_theme.h"

#include "api/bets.h"
#include "engine/random.h"
#include "protocol/Theme1020.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/wins.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using namespace Candies;
using DelayManager::WaitTimeAsync;

namespace Theme10020 {

void UITheme_10020::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 3};
  patch = patchNode->Add<Patch>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  bar = jpNode->Add<JackpotBar>();
  pots = jpNode->Add<Pots>();
  bar->FillFromLayout({0, 1, 2, 3});
  bar->onBet = [this](const BetChangeEvent&) { ShowPumpkins(); };
}

std::vector<Ref<SlotGame>> UITheme_10020::MakeBoards() {
  const BoardSetup setups[kBoards] = {{.strips = Random::Int(1001, 1003)}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  const auto add = [&](int id, SymbolType type) { symbols.push_back(SymbolOf(kMachine, id, type, id)); };
  for (const int id : kPaying) add(id, SymbolType::Normal);
  add(kWild, SymbolType::Wild);
  for (int i = 0; i < kPots; ++i) add(kFirstPot + i, SymbolType::JPPot);
  for (int i = 0; i < kColours; ++i) add(kFirstCandy + i, SymbolType::Scatter);
  add(kStack, SymbolType::Normal);
  return BoardsOf(setups, places, symbols);
}

MachineState* UITheme_10020::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

// ---- What is in the pumpkins ----

Candies::Played UITheme_10020::Played() const {
  return PlayedIn(OwnMessage<Slot2::TDarurEduzFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->fgType);
}

// Pumpkins collect candies, and win free games when they are full. Returns what the pumpkins have collected at the
// current bet.
Candies::Pumpkins UITheme_10020::PumpkinsNow() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  Pumpkins now = PumpkinsAt(*OwnMessage<Slot2::TDarurEduzThemeInfo>(slot->MainGame), bet);
  if (slot->HasFreeGame) {
    const auto game = OwnMessage<Slot2::TDarurEduzFreeGame>(slot->FreeGame);
    for (int i = 0; i < kColours; ++i)
      if (Played()[std::size_t(i)]) now.levels[std::size_t(i)] = 2;
    if (Played()[Green]) now.spins = game->blueFGAccTimes;
    if (Played()[Blue]) now.cuts = CutsAt(game->redFGRemoveLv);
  } else if (slot->FreeGame && slot->FreeGame->bet == bet) {
    now.Empty(Played());
  }
  return now;
}

void UITheme_10020::ShowPumpkins() {
  const Pumpkins now = PumpkinsNow();
  patch->Show(now);
  if (Shown() == FreeBoard) patch->Dim(Played());
  pots->Show(GetSystem<IBetSystem>()->GetCurBet(), now, false);
}

void UITheme_10020::OnBoardShown(int board) {
  if (!pots) return;
  patch->Light();
  ShowPumpkins();
  pots->ShowRows(board == FreeBoard && Played()[Red]);
  pots->Count(OwnMessage<Slot2::TDarurEduzFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->jpAccNum);
}

Task<> UITheme_10020::ShowCuts() {
  constexpr float kPause = 1, kInterval = 1.333F, kRestTime = 0.4F, kExitTime = 0.6F;
  co_await WaitTimeAsync(kPause);
  for (Element<Node>& one : gone) one->SetActive(false);
  FadeIn(*cutStage);
  const int cuts = PumpkinsNow().cuts;
  for (int i = 0; i <= cuts; ++i) {
    gone[i]->SetActive(true);
    PunchScale(*gone[i], {0.6F, 0.6F, 0}, 0.6F, 2);
    SlotSound::Instance().PlaySoundWithInterval("th10020_freegame_x", 1);
    co_await WaitTimeAsync(kInterval);
  }
  co_await WaitTimeAsync(kRestTime);
  FadeOut(*cutStage, kExitTime);
  co_await WaitTimeAsync(kExitTime);
}

// ---- Effects ----

// After free games, pauses before the celebration, so that the player can see the end of the last spin.
Task<> UITheme_10020::BigWinEffect() {
  constexpr float kShowTime = 3, kPauseAfterFreeGames = 1.5F;
  if (State() == FeatureNone && GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    co_await WaitTimeAsync(kPauseAfterFreeGames);
  Play("reward_transition");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  ScreenShaker::On(*bigPrize, 1).run();
  StartRoutine(ShowEffectFor(*bigPrize, kShowTime));
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10020
