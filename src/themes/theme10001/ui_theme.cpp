#include "themes/theme10001/ui_theme.h"

#include "api/guide.h"
#include "engine/effects.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/board_setups.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/symbols.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

// The area of the reels, by number of rows. A tap on this area presses SPIN.
struct Window {
  int rows;
  Vec2 at, size;
  float sparks;  // vertical scale of the falling sparks
  Vec2 sparksAt;
};
constexpr Window kWindows[] = {{3, {1.2734F, -337.374F}, {702, 430}, 1, {723, 78}},
                               {4, {1.2734F, -271.37F}, {702, 562}, 1.4F, {723, 171}},
                               {6, {1.2734F, -133.37F}, {702, 839}, 2, {723, 337}}};
constexpr int kOpenRows = 3;  // rows that are open without boosters

}  // namespace

void UITheme_10001::OnInit() {
  pauseAfterFreeGames = ThemeLocalCfg::Instance()["FG_win_endtowin"];
  GetSystem<IGuideSystem>()->ButtonMask = ButtonMask->GetOrAdd<Button>();
  OpenJackpotBar();
  meter = mResLoader->Instantiate<UICollect_10001>("UICollect_10001", TranCollect.Get());
  meter->flights = ReelCoinFlyLayer.Get();
  auto* const sparks = liziFall->GetOrAdd<ParticleSystem>();
  sparks->perSecond = 8;
  sparks->lifetime = 3;
  sparks->reach = 380;
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  map_ = AddMapSpins(*node);
  wheel_ = AddWheel(*node);
  MachineView::OnInit();
  TapToSpin(*ButtonMask);
}

std::vector<Ref<SlotGame>> UITheme_10001::MakeBoards() { return BoardsOf(kBoards, boards, SymbolTable()); }

MachineState* UITheme_10001::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base_.Get();
  if (feature == FeatureBonusGame) return wheel_.Get();
  if (feature != FeatureFreeGame) return nullptr;
  return FreeGame()->mapFg ? map_.Get() : free_.Get();
}

ReelLight& UITheme_10001::LightOf(int rule) { return rule == kJackpot ? jackpotLight_ : MachineView::LightOf(rule); }

// --- The current board and its surroundings ---

void UITheme_10001::OnBoardShown(int board) {
  if (std::exchange(seen_, board) == board) return;
  const auto type = SpinBoardType(board);
  const bool isBase = type == SpinBoardType::Normal, isFree = type == SpinBoardType::FreeSpin_normal;
  for (int i = 0; i < reelBgList.Count(); ++i) reelBgList[i]->SetActive(i == board);
  meter->node->SetActive(isBase);
  free_bgRoot->SetActive(isFree);
  freeMessageNode->SetActive(isFree);
  bonus_bgRoot->SetActive(!isBase && !isFree);
  LoadBoard(type);

  const int rows = BoardOf(type).rows;
  const Window& window = *std::ranges::find(kWindows, rows, &Window::rows);
  ButtonMask->Place(window.at, window.size);
  liziFall->scale = {0.9F, window.sparks, 1};
  liziFall->anchoredPosition = window.sparksAt;
  // The figure stands on the upper edge of the reels. With six rows, there is no room for the figure.
  role->SetActive(rows < 6);
  role->anchoredPosition.y = window.at.y + window.size.y / 2;
}

void UITheme_10001::LoadBoard(SpinBoardType type) {
  const BoardSetup& setup = BoardOf(type);
  const int locks = setup.rows - kOpenRows, first = locks == 1 ? lockList.Count() - 1 : 0;
  for (int i = 0; i < lockList.Count(); ++i) {
    lockList[i]->Stop();  // resets the opening animation, which an earlier game may have played
    lockList[i]->Show(i >= first + locks - setup.closedRows && i < first + locks);
  }
  if (type == SpinBoardType::Normal) return;  // the base game's reels stay as they were before the feature
  LoadReels(Board(), setup.strips, setup.lines);
  if (type == SpinBoardType::FreeSpin_normal) TextPiggy->SetText(Coins::TransSymbolValue(FreeGame()->perPiggyWin, 3));
}

Task<> UITheme_10001::OpenRows() {
  // Seconds until the locks open, and until they are gone.
  constexpr float kOpenDelay = 2, kOpenTime = 1.534F;
  const BoardSetup& setup = BoardOf(SpinBoardType(Shown()));
  const int locks = setup.rows - kOpenRows, first = locks == 1 ? lockList.Count() - 1 : 0;
  const int opened = locks - setup.closedRows;
  if (opened < 1) co_return;
  for (int i = first; i < first + opened; ++i) lockList[i]->Show(true);
  co_await WaitTimeAsync(kOpenDelay);
  SlotSound::Instance().PlaySound("th10001_supergame_unlock");
  for (int i = first; i < first + opened; ++i) {
    lockList[i]->Set(0, "play", false);
    FadeTo(*lockList[i], 0, kOpenTime);
  }
  co_await WaitTimeAsync(kOpenTime);
}

// --- End of a turn ---

Task<> UITheme_10001::BigWinEffect() {
  if (State() != FeatureFreeGame) co_await WaitTimeAsync(ThemeLocalCfg::Instance()["MG_win_linetobigwin"]);
}

}  // namespace Theme10001
