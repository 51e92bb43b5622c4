#include "themes/theme10007/ui_theme.h"

#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10007/contest.h"

using enum E_FEATURE_GAME;
using namespace Fishing;

namespace Theme10007 {

namespace {

Symbol SymbolFor(int id) {
  const SymbolType type = id == kWild || IsLine(id) ? SymbolType::Wild
                          : IsFish(id)              ? SymbolType::Bonus
                          : IsCredit(id)            ? SymbolType::Scatter
                                                    : SymbolType::Normal;
  return SymbolOf(kMachine, id, type, IsCoinFish(id) ? kFirstCoinFish : IsCredit(id) ? kFirstCredit : id);
}

}  // namespace

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10007_" + sound); }

void UITheme_10007::OnInit() {
  const AbstractSlotLocalCfg& times = *AbstractSlotLocalCfg::instance;
  bigWin = {
      .sounds = {"reward_big", "Excellent"}, .seconds = 2.5F, .mutesMusic = true, .displayDelay = times["bigWin_big"]};
  niceWinDelay = times["bigWin_Nice"];
  pauseAfterFreeGames = 1;
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  bonus = AddCatch(*this);
  AddPurse(*node);
  meter = tableMeter->Add<TableMeter>();
  meter->Init({.machine = kMachine,
               .collect = {.panel = "theme10007_collect"},
               .interrupts = true,
               .endsMissed = true,
               .showsOwnHead = true,
               .arrivalSound = "collection_hit",
               .won = {"th10007_bonus_end"},
               .play = PlayContest,
               .ends = EndContest});
  jpNode->Add<JackpotBar>()->FillFromLayout();
  for (Element<Node>& scene : hosts) cats.emplace_back(scene->FindDeep("Host")->Get<Skeleton>());
}

std::vector<Ref<SlotGame>> UITheme_10007::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = kRows, .strips = 2001, .lines = 2001},
                                    {.rows = kRows, .strips = 2011, .lines = 2011}};
  std::vector<Symbol> symbols;
  for (int id = 1; id <= kPlainSymbols; ++id) symbols.push_back(SymbolFor(id));
  for (const int id : {kWild, kHookBelow, kHookAbove}) symbols.push_back(SymbolFor(id));
  for (int id = kFirstCoinFish; id <= kLastCredit; ++id) symbols.push_back(SymbolFor(id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) board->WinShowPeriod = 2;
  return boards;
}

MachineState* UITheme_10007::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base.Get()
         : feature == FeatureFreeGame  ? free.Get()
         : feature == FeatureBonusGame ? bonus.Get()
                                       : nullptr;
}

void UITheme_10007::OnBoardShown(int board) {
  freeHook->SetActive(board == FreeBoard);
  spinButtonMask->SetActive(board == BaseBoard);
}

// ---- Effects ----

Task<> UITheme_10007::BigWinEffect() {
  constexpr float kShakeTime = 1;
  ScreenShaker::On(*node, kShakeTime).run();
  return MachineView::BigWinEffect();
}

void UITheme_10007::ThrowHook() {
  constexpr float kShakeTime = 0.5F, kEndTime = 2.217F, kSplashDelay = kEndTime + 1, kSplashTime = 0.7F;
  Delayed(kShakeTime, [] { Play("cat_shake"); })->SetTarget(*this);
  Delayed(kEndTime, [] { Play("cat_finsh"); })->SetTarget(*this);
  Delayed(kSplashDelay, [this] {
    for (Element<Node>& splash : splashes) PunchScale(*splash, {1, 1, 0}, kSplashTime, 1);
  })->SetTarget(*this);
  for (Character& cat : cats) cat.Play("play2");
}

Task<> UITheme_10007::Announce() {
  constexpr float kShowTime = 3;
  Play("reward_transition");
  Play("fish fish fish");
  co_await ShowEffectFor(*preview, kShowTime);
}

}  // namespace Theme10007
