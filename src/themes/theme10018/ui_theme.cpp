#include "themes/theme10018/ui_theme.h"

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10018 {

constexpr BoardSetup kSetups[kBoards] = {
    {}, {.rows = kFreeRows, .strips = kFreeStrips, .lines = kFreeStrips}, {.strips = 1011, .lines = 1011}};

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10018_" + sound); }

void UITheme_10018::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 2};
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 2,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  wildGame = AddWildGames(*node);
  jars = AddJars(*node);
  diamonds = AddDiamonds(*node);
  MachineView::OnInit();
  wilds_.emplace(BoardAt(WildBoard), *wildStrip, kTallWild);
  windows_.emplace(BoardAt(FreeBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  doors = doorsNode->Add<Doors>();
  doors->Lay();
  for (const int board : {BaseBoard, WildBoard})
    for (Node* const part : {places[board].Get(), rims[board].Get()})
      boardsHomes_.emplace_back(part, part->anchoredPosition);
  for (Node* const part : {jpNode.Get(), doorsNode.Get()}) aboveHomes_.emplace_back(part, part->anchoredPosition);
}

std::vector<Ref<SlotGame>> UITheme_10018::MakeBoards() {
  const auto typeOf = [](int id) {
    return id == kWild        ? SymbolType::Wild
           : id == kScatter   ? SymbolType::Scatter
           : id == kSunSymbol ? SymbolType::Bonus
                              : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, typeOf(id), id));
  for (int id = kWild + 1; id <= kTallWild; ++id)
    symbols.push_back(SymbolOf(kMachine, id, SymbolType::Wild, kTallWild));
  auto boards = BoardsOf(kSetups, places, symbols);
  const int tall = MergedSymbol(kTallWild, {1, kRows});
  boards[WildBoard]->Merged.push_back(SymbolOf(kMachine, tall, SymbolType::Wild, tall));
  return boards;
}

MachineState* UITheme_10018::StateOf(E_FEATURE_GAME feature) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (feature == FeatureMainGame) return base.Get();
  if (feature == FeatureFreeGame)
    return (OwnMessage<Slot2::TEgyptFreeGame>(slot->FreeGame)->trWildFG ? wildGame : free).Get();
  return (OwnMessage<Slot2::TEgyptBonusGame>(slot->BonusGame)->trDiamondRush ? diamonds : jars).Get();
}

// Hides the doors above the reels during free games, because the free games' board is taller.
void UITheme_10018::OnBoardShown(int board) {
  doorsNode->SetActive(board != FreeBoard);
  host_.reset();
  if (board != FreeBoard) host_.emplace((board == BaseBoard ? host : wildHost).Get());
}

// --- The higher board ---

void UITheme_10018::LowerRows() {
  for (int reel = 0; reel < kReels; ++reel) windows_->Open(reel, kRows);
  lid->anchoredPosition = {0, 0};
  lid->SetActive(true);
}

Task<> UITheme_10018::OpenRows(bool isAtOnce) {
  constexpr float kGrowTime = 0.375F, kPause = 0.625F;
  const float seconds = isAtOnce ? 0 : kGrowTime;
  for (int reel = 0; reel < kReels; ++reel) windows_->Open(reel, kFreeRows, seconds);
  if (!isAtOnce) {
    Play("axle_add");
    AnchorMoveTo(*lid, {0, lid->Size().y}, kGrowTime);
    co_await MachineState::SkippableWait(kGrowTime);
  }
  lid->SetActive(false);
  if (!isAtOnce) co_await MachineState::SkippableWait(kPause);
}

// --- Effects ---

void UITheme_10018::LightReel(int reel, int rule, bool isOn) {
  MachineView::LightReel(reel, rule, isOn);
  if (!isOn) return;
  constexpr float kShakeTime = 0.1F, kInterval = 0.267F;
  constexpr int kShakeCount = 6;
  GetSystem<ISlotGameSystem>()->DoShakeBell(kShakeTime, kInterval, kShakeCount);
  if (host_) host_->Play("play2");
}

Task<> UITheme_10018::ShowTreasure(float longer) {
  constexpr float kShowTime = 2.2F;
  SlotSound::Instance().PlayCommonBell();
  StartRoutine(ShowEffectFor(*treasure, kShowTime + longer));
  co_await WaitTimeAsync(kShowTime);
}

void UITheme_10018::Slide(float down, float up, float seconds) {
  for (const auto& [part, home] : boardsHomes_)
    AnchorMoveTo(*part, {home.x, home.y - down}, seconds)->SetEase(Ease::InOutSine);
  for (const auto& [part, home] : aboveHomes_)
    AnchorMoveTo(*part, {home.x, home.y + up}, seconds)->SetEase(Ease::InOutSine);
}

void UITheme_10018::ShakePhone() {
  constexpr float kShakeTime = 0.2F;
  GetSystem<ISlotGameSystem>()->DoShakeBell(kShakeTime, 0, 1);
}

Task<> UITheme_10018::BigWinEffect() {
  constexpr float kPauseAfterBonus = 1.5F;
  if (State() == FeatureNone && IsBonusOver()) co_await WaitTimeAsync(kPauseAfterBonus);
  co_await MachineView::BigWinEffect();
}

void UITheme_10018::Welcome() {
  Play("titles_star");
  StartRoutine(ShowDialog({.panel = "UIEnterDialog_10018", .exitTime = 1.5F}));
}

// Some free games begin when the doors above the reels are open. Closes the doors after these free games.
Task<> UITheme_10018::EndTurn(bool isReEnter) {
  if (isReEnter)
    doors->ShowAtOnce();
  else
    co_await doors->CloseAgain();
  doors->ShowLamps();
  co_await MachineView::EndTurn(isReEnter);
}

}  // namespace Theme10018
