#include "themes/theme10001/ui_theme.h"

#include "api/guide.h"
#include "engine/effects.h"
#include "framework/ui_kit.h"
#include "slot/commands.h"
#include "slot/machine/ui_pay_table.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/dialogs.h"

using enum E_FEATURE_GAME;

namespace Theme10001 {

namespace {

// Where the reels lie, by their rows: a tap there is a press of the spin button, and sparks fall there.
struct Window {
  int rows;
  Vec2 at, size;
  float sparks;  // how far they fall
  Vec2 sparksAt;
};
constexpr Window kWindows[] = {{3, {1.2734F, -337.374F}, {702, 430}, 1, {723, 78}},
                               {4, {1.2734F, -271.37F}, {702, 562}, 1.4F, {723, 171}},
                               {6, {1.2734F, -133.37F}, {702, 839}, 2, {723, 337}}};

}  // namespace

// --- Setting up ---

void UITheme_10001::OnInit() {
  GetSystem<IGuideSystem>()->ButtonMask = ButtonMask.Get();
  OpenJackpotBar();
  UICollect = mResLoader->Instantiate<UICollect_10001>("UICollect_10001", TranCollect.Get());
  UICollect->ReelCoinFlyLayer = ReelCoinFlyLayer.Get();
  auto* const sparks = liziFall->GetOrAdd<ParticleSystem>();
  sparks->perSecond = 8;
  sparks->lifetime = 3;
  sparks->reach = 380;
  mapBasePanel->SetActive(false);
  base_bgRoot->SetActive(true);
  UISlotGame = slotGame->GetOrAdd<UISlotGame_10001>();
  UISlotGame->InitUI();
  SetFreeSceneState(SpinBoardType::Normal);
}

void UITheme_10001::OnListenButton() {
  ButtonMask->Click([this] { SendCommand<OnNotifyBottomSpinClickCommand>(canClickSpin, false); });
}

void UITheme_10001::OnListenEvent() {
  Listen<OpenTableRuleEvent>(
      [](const OpenTableRuleEvent&) { UIKit::OpenPanel<UIPayTable>(UILevel::PopUI, {}, {}, "UIPayTable_10001"); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { HandleSpinStart(CurState); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    StartRoutine(SlotGame::Held(HandleServerSpinResult(event.State, event.IsReEnter, event.TurnState)));
  });
  Listen<RspNotifyCommonSpinErrorEvent>([](const RspNotifyCommonSpinErrorEvent&) { SlotGame::instance->CancelSpin(); });
  Listen<SpinEndEvent>([this](const SpinEndEvent& event) {
    // A refused spin won nothing; in a free game the win before it would count again.
    if (event.IsReEnter || GetModel<ISlotGameModel>()->SpinResult)
      StartRoutine(SlotGame::Held(HandleSpinEnd(CurState, event.IsReEnter)));
  });
  Listen<BottomStopEvent>([](const BottomStopEvent&) { SlotGame::instance->QuickStop(); });
  Listen<ReelFallBottomEvent>([this](const ReelFallBottomEvent& event) { OnReelFallBottom(event.ActiveReel); });
  Listen<ReelFastFallBottomEvent>(
      [this](const ReelFastFallBottomEvent& event) { OnReelFastFallBottom(event.ActiveReel); });
}

// --- The board, and what stands around it ---

void UITheme_10001::SetFreeSceneState(SpinBoardType type) {
  ChangeSpinBoard(type);
  UISlotGame->ChangeSpinBoard(type);
}

void UITheme_10001::ChangeSpinBoard(SpinBoardType type) {
  const bool isBase = type == SpinBoardType::Normal, isFree = type == SpinBoardType::FreeSpin_normal;
  for (int i = 0; i < reelBgList.Count(); ++i) reelBgList[i]->SetActive(i == int(type));
  progressiveParent->SetActive(true);
  UICollect->SetCollectNodeInGoldSpin(isBase);
  free_bgRoot->SetActive(isFree);
  freeMessageNode->SetActive(isFree);
  bonus_bgRoot->SetActive(!isBase && !isFree);
  if (isBase)
    for (Element<Skeleton>& lock : lockList) lock->Show(false);

  const int rows = BoardOf(type).rows;
  const Window& window = *std::ranges::find(kWindows, rows, &Window::rows);
  ButtonMask->node->Place(window.at, window.size);
  liziFall->scale = {0.9F, window.sparks, 1};
  liziFall->anchoredPosition = window.sparksAt;
  // He stands on the reels, and the highest leave him no room.
  role->SetActive(rows < 6);
  role->anchoredPosition.y = window.at.y + window.size.y / 2;
}

// --- The steps of a turn ---

void UITheme_10001::HandleSpinStart(E_FEATURE_GAME state) {
  _isShowTingPaiVoice = false;
  if (state == FeatureNone) SlotSound::Instance().DealMusic_PlayBaseGameLoopMusic("th10001_base_bgm");
  if (state == FeatureNone || state == FeatureFreeGame)
    SlotGame::instance->LineAnim()->ClearType(UILineAnimType::SymbolAfter1, false);
}

Task<> UITheme_10001::HandleServerSpinResult(E_FEATURE_GAME state, bool isReEnter, TURN_SPIN_STATUS turnState) {
  CurState = state;
  TurnState = turnState;
  if (state == FeatureNone) {
    co_await CycleEnd(isReEnter, turnState);
  } else if (state == FeatureMainGame) {
    canClickSpin = false;
    SetFreeSceneState(SpinBoardType::Normal);
    GetSystem<IThemeSystem>()->HandleServerSpinResult(state, isReEnter, turnState);
    UISlotGame->HandleServerSpinResult(state, isReEnter);
  } else if (state == FeatureFreeGame) {
    if (InSuperFree())
      co_await SuperFreeResult(isReEnter, turnState);
    else
      co_await FreeResult(isReEnter, turnState);
  } else if (state == FeatureBonusGame) {
    co_await WheelResult(turnState);
  }
}

Task<> UITheme_10001::HandleSpinEnd(E_FEATURE_GAME state, bool isReEnter) {
  if (state == FeatureMainGame) {
    co_await BaseSpinEnd(isReEnter);
  } else if (state == FeatureFreeGame) {
    if (InSuperFree())
      co_await SuperFreeSpinEnd(isReEnter);
    else
      co_await FreeSpinEnd(isReEnter);
  }
}

}  // namespace Theme10001
