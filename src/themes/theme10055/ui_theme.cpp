#include "themes/theme10055/ui_theme.h"

#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10055 {

void UITheme_10055::OnInit() {
  constexpr float kTipStayTime = 3;  // seconds
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 2.133F,
            .shakeTime = 1,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  bonus = AddBonus(*this);
  CycleTips(*tips);
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  CycleTips(*jpNode);
  jackpots->Promise(*node->FindDeep("Tip2")->Get<Text>());
  lights = node->Add<SuperMeter>(
      kLights,
      [this] { return int(OwnMessage<Slot2::TBaoZhuMapInfo>(GetModel<ISlotGameModel>()->MapInfo)->mapCredits); },
      BetLock::Parts{.sounds = {"th10055_", "meter_lock", "meter_unlock", "meter_start", "meter_end"},
                     .displayTime = kTipStayTime,
                     .comes = BetLock::AsItCloses,
                     .holds = true,
                     .endsWithSpin = true,
                     .tellsRaised = true});
  wheels = node->Add<Wheels>();
  wheels->Show({});
}

// Makes the boards. A symbol's number includes its value, so many numbers share one picture.
std::vector<Ref<SlotGame>> UITheme_10055::MakeBoards() {
  constexpr BoardSetup kCells{.strips = 1021, .lines = 1021, .isCells = true}, kBoards[] = {{}, kCells, kCells, kCells};
  std::vector<Symbol> symbols;
  for (const int id : kPlainSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      const bool isAlone = CoinOf(id).jackpot >= 0 || id < kCoin;
      const int look = isAlone ? id : ColourOf(id) < 0 ? kCoin : CrackerWith(ColourOf(id), kCoin);
      return SymbolOf(kMachine, id, SymbolType::Bonus, look);
    });
  return boards;
}

MachineState* UITheme_10055::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

void UITheme_10055::OnBoardShown(int board) {
  if (!wheels) return;
  meters->SetActive(board == BaseBoard);
  if (board == BaseBoard) wheels->Show(Levels());
}

std::vector<int> UITheme_10055::WinningColours() const {
  const auto own = OwnMessage<Slot2::TBaoZhuBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  std::vector<int> colours;
  for (const int type : own->type)
    if (type >= 1 && type <= kColours) colours.push_back(type - 1);
  return colours;
}

// Returns the level of each wheel. During a bonus, the wheels that have won the bonus keep the highest level.
Wheels::Levels UITheme_10055::Levels() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TBaoZhuThemeInfo>(slot->MainGame);
  Wheels::Levels levels{};
  for (std::size_t i = 0; i < std::min(levels.size(), own->collectStatus.size()); ++i)
    levels[i] = std::clamp(int(own->collectStatus[i]), 0, kFullLevel - 1);
  for (const int colour : WinningColours()) levels[std::size_t(colour)] = slot->HasBonusGame ? kFullLevel : 0;
  return levels;
}

// ---- Effects ----

void UITheme_10055::Welcome() { StartRoutine(ExplainCrackers()); }

// Explains the crackers in a dialog, and hides the top and bottom bars for this time.
Task<> UITheme_10055::ExplainCrackers() {
  constexpr float kEffectTime = 2.8F, kInputDelay = 0.917F, kPassTime = kInputDelay + 5, kExitTime = 1,
                  kMoveTime = 0.3F;
  const auto move = [this](bool isAway, float seconds) {
    SendCommand<TopBottomMoveDisappearCommand>(BothBars(isAway, seconds));
  };
  Play("openning");
  move(true, 0);
  co_await ShowEffectFor(*opening, kEffectTime);
  Play("opening_popup");
  co_await ShowDialog(
      {.panel = "UIEntryDialog_10055", .inputDelay = kInputDelay, .autoCloseDelay = kPassTime, .exitTime = kExitTime});
  Play("opening_out");
  co_await DelayManager::WaitTimeAsync(kExitTime);
  move(false, kMoveTime);
  lights->Explain();
}

void UITheme_10055::PreviewEffect() {
  constexpr float kShowTime = 2.5F, kShakeTime = 1;
  Play("forecast");
  Play("big_win_clear");
  ShakePosition(*node, kShakeTime, {8, 8, 0});
  StartRoutine(ShowEffectFor(*preview, kShowTime));
}

Task<> UITheme_10055::BigWinEffect() {
  constexpr float kPauseAfterBonus = 1.5F;
  if (State() == FeatureNone && IsBonusOver()) co_await DelayManager::WaitTimeAsync(kPauseAfterBonus);
  co_await MachineView::BigWinEffect();
}

}  // namespace Theme10055
