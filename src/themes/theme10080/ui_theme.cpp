#include "themes/theme10080/ui_theme.h"

#include "protocol/Theme1080.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/cargo_board.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10080 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10080_" + sound); }

void UITheme_10080::OnInit() {
  constexpr float kTipStayTime = 3;  // seconds
  award = {.sounds = {"reward_tips"}, .seconds = 3};
  bigWin = {.sounds = {"reward_transition", "Congratulations"}, .seconds = 5, .mutesMusic = true};
  needsBonusJackpots = true;
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  choice = AddChoice(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout({0, 1});
  jackpots->freezes = JackpotBar::WithBoard;
  jackpots->bringForward = [this](int row) { ShowPair(row / 2); };
  for (std::size_t i = 0; i < heights_.size(); ++i) heights_[i] = rows[int(i)]->anchoredPosition.y;
  ShowPair(0);
  bonus = AddBonus(*this);
  lamps = node->Add<SuperMeter>(
      kLamps, [this] { return Lamps(); },
      BetLock::Parts{.sounds = {"th10080_", "lock", "unlock"},
                     .displayTime = kTipStayTime,
                     .comes = BetLock::OnPress,
                     .holds = true});
}

int UITheme_10080::Lamps() const {
  return OwnMessage<Slot2::TZizovozaRarerMapInfo>(GetModel<ISlotGameModel>()->MapInfo)->wagerCount;
}

std::vector<Ref<SlotGame>> UITheme_10080::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{},
                                    {.strips = 1011, .lines = 1011},
                                    {.strips = 1031, .lines = 1031},
                                    {.strips = 1021, .lines = 1021, .isCells = true},
                                    {.strips = 1022, .lines = 1022, .isCells = true},
                                    {.reels = 7, .strips = 1023, .lines = 1023, .isCells = true},
                                    {.reels = 7, .strips = 1024, .lines = 1024, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id,
                               id == kScatter ? SymbolType::Scatter
                               : id == kWild  ? SymbolType::Wild
                               : IsBonus(id)  ? SymbolType::Bonus
                                              : SymbolType::Normal,
                               id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const int board : {FiveColumns, UpperFive, SevenColumns, UpperSeven})
    CargoBoard::AddBlocks(*boards[std::size_t(board)]);
  return boards;
}

MachineState* UITheme_10080::StateOf(E_FEATURE_GAME feature) {
  switch (feature) {
    case FeatureMainGame:
      return base.Get();
    case FeatureFreeGame:
      return free.Get();
    case FeatureBonusGame:
      return bonus.Get();
    case FeaturePickGame:
      return choice.Get();
    default:
      return nullptr;
  }
}

void UITheme_10080::OnBoardShown(int board) {
  bonusPlace->SetActive(board >= FiveColumns);
  if (jackpots) ShowPair(pair_);
}

// Shows two of the four jackpots, and the other two after five seconds. A bonus with only one board shows all four.
void UITheme_10080::ShowPair(int pair) {
  constexpr double kShowTime = 5;
  constexpr int kTwoBoards = 2;
  pair_ = pair;
  const auto own = OwnMessage<Slot2::TZizovozaRarerBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  const bool areTogether = Shown() >= FiveColumns && own->type != kTwoBoards;
  for (int i = 0; i < int(heights_.size()); ++i) {
    rows[i]->SetActive(areTogether || i / 2 == pair);
    rows[i]->anchoredPosition.y = heights_[areTogether ? std::size_t(i) : 0];
  }
  Cancel(turn_);
  turn_ = After(kShowTime, [this, pair] { ShowPair(1 - pair); });
}

Task<> UITheme_10080::BigWinEffect() {
  constexpr float kPause = 1;
  if (State() == FeatureFreeGame && IsBonusOver()) co_return co_await DelayManager::WaitTimeAsync(kPause);
  co_await MachineView::BigWinEffect();
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

void UITheme_10080::Welcome() { Play("Open"); }

}  // namespace Theme10080
