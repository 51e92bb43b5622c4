#include "themes/theme10057/ui_theme.h"

#include "api/bets.h"
#include "engine/tween.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/bars.h"
#include "slot/events/wins.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10057 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10057_" + sound); }

void UITheme_10057::OnInit() {
  award = {.sounds = {"forecast"}, .seconds = 2.333F};
  bigWin = {.sounds = {"win_congrats"}, .seconds = 3, .shakeTime = 3, .mutesMusic = true};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->onBet = [this, before = jackpots->Locked()](const BetChangeEvent& event) mutable {
    const std::vector<bool> was = std::exchange(before, jackpots->Locked());
    for (std::size_t i = 0; i < was.size(); ++i)
      if (was[i] != before[i] && !event.IsInit)
        Play(std::string(before[i] ? "dollar_lock" : "dollar_unlock") + (i > 0 ? "_up" : ""));
  };
  prizes = jpNode->Add<PrizeBar>();
  meters = meterNode->Add<ColourMeters>();
  meters->ShowAtOnce();
  // Six lamps count how often free games were won. The seventh is lit while super free games begin.
  constexpr int kLights = 7;
  constexpr float kTipStayTime = 2;
  super = node->Add<SuperMeter>(
      kLights,
      [this] {
        const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
        const bool isSuper = OwnMessage<Slot2::TDider777FreeGame>(slot->FreeGame)->isSFG == 1;
        const bool begins = isSuper && slot->HasFreeGame && Shown() == BaseBoard;
        return OwnMessage<Slot2::TDider777ThemeInfo>(slot->MainGame)->fgTimes + begins;
      },
      BetLock::Parts{.sounds = {"th10057_", "meter_lock", "meter_unlock", "meter_open", "meter_close"},
                     .displayTime = kTipStayTime,
                     .comes = BetLock::OnPress,
                     .holds = true});
}

std::vector<Ref<SlotGame>> UITheme_10057::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011}, {.rows = 6, .strips = 1002, .lines = 1002}};
  std::vector<Symbol> symbols;
  for (const int id : kPayingSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // All quick-hit symbols share one picture.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      return IsQuick(id) ? SymbolOf(kMachine, id, SymbolType::Bonus, kQuick)
                         : SymbolOf(kMachine, id, SymbolType::Normal, id);
    });
  return boards;
}

MachineState* UITheme_10057::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

void UITheme_10057::OnBoardShown(int board) {
  meterNode->SetActive(board == BaseBoard);
  if (board != BaseBoard || !meters) return;
  meters->ShowAtOnce();
  prizes->Show(GetSystem<IBetSystem>()->GetCurBet());
}

// --- Effects ---

void UITheme_10057::MoveBars(bool away) { SendCommand<TopBottomMoveDisappearCommand>(BothBars(away)); }

// When the player enters, the reels grow to their full size. The top and bottom bars are hidden until then.
void UITheme_10057::Welcome() {
  constexpr float kShowTime = 3, kFarScale = 0.8F;
  Play("intro_yu");
  MoveBars(true);
  const Vec3 size = places[BaseBoard]->scale;
  places[BaseBoard]->scale = size * kFarScale;
  ScaleTo(*places[BaseBoard], size, kShowTime);
  After(kShowTime, [this] { MoveBars(false); });
}

Task<> UITheme_10057::BigWinEffect() {
  co_await MachineView::BigWinEffect();
  SlotSound::Instance().StopSound("th10057_win_congrats");
  Play("win_congrats_end");
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

}  // namespace Theme10057
