#include "slot/bars/bottom_bar.h"

#include "api/auto_spin.h"
#include "api/bets.h"
#include "api/free_games.h"
#include "api/gifts.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/lobby_changes.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/sdk_system.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/input.h"
#include "engine/log.h"
#include "slot/bars/bet_gear_bar.h"
#include "slot/commands.h"
#include "slot/config/local_cfg.h"
#include "slot/events/auto_play.h"
#include "slot/events/bars.h"
#include "slot/events/board.h"
#include "slot/events/wins.h"
#include "slot/net/slot_game_net.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/widgets/skin/auto_skin_change.h"

using enum BettingDisplayStatus;

void OpenBottomBar() { UIKit::OpenPanel<UIBottomNormalNode>(UILevel::PopUI); }

void PutUnderBottomBar(Node& tools) {
  const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
  if (Node* const place = bar ? bar->node->FindDeep("Tools") : nullptr) tools.SetParent(place, Keep::Local);
}

void UIBottomNormalNode::OnInit() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  AutoSkinChange::AddTo(*Back, EnumSkinType::Theme);
  isMonthCardMode_ = GetModel<IQHModel>()->GetShowAutoSpinCfg();
  GetSystem<IAutoSpinSystem>()->ShowAutoSpin = isMonthCardMode_;
  for (Element<Node>* const part : {&infoFast, &effectAutospin1, &effectAutospin2}) (*part)->SetActive(false);
  buttonSpinMask->Show(false);
  buttonStopMask->Show(false);
  superBetAnimation->Show(false);
  ButtonSpin();
  bottomTimes->GetOrAdd<BottomTimes>();
  buttonBar->GetOrAdd<ButtonBar>();
  if (AbstractSlotLocalCfg::instance) textTips->SetText(AbstractSlotLocalCfg::instance->GetLocalThemeLine());
  infoTips->SetActive(true);
  if (slot->SelectSpinIndex == -1) GetSystem<ISlotGameSystem>()->InitSelectSpinIndex();
  ChangeSelectFast(slot->SelectSpinIndex);
  UpdateMonthCardMode();
  ShowFreeGame(false, false, false);
  ShowTotalBet(true);
  ChangeButtonState(BottomButtonState::Default);
  ChangeLeftTime(0, false);
  ShowTotalWin();
}

void UIBottomNormalNode::OnOpen() { InitAutoSpinEntry(); }

void UIBottomNormalNode::OnHide() {
  if (GetModel<ISlotGameModel>()->IsAutoSpin()) SetAutoSpin(false);
}

void UIBottomNormalNode::OnListenButton() {
  buttonTipBet->Click([this] { SendCommand<OnShowButtonBarCommand>(); });
  buttonReduceBet->Click([this] { StepBet(1, &IBetSystem::ChangeToDownBet); });
  buttonAddBet->Click([this] { StepBet(2, &IBetSystem::ChangeToUpBet); });
  buttonMaxBet->Click([this] { OnMenuMaxBet(); });
  buttonStop->Click([this] { OnMenuStop(); });
  for (const Element<Button>* const mask : {&buttonSpinMask, &buttonStopMask})
    (*mask)->Click([this] { SendCommand<BigWinQuickCommand>(); });
  for (const Element<Button>* const fast : {&buttonFast, &buttonFreeFast}) (*fast)->Click([this] { ToggleSpeeds(); });
  for (int i = 0; i < speeds.Count(); ++i)
    speeds[i]->Click([this, i] {
      GetSystem<ISlotGameSystem>()->SetSelectSpinIndex(i);
      ChangeSelectFast(i);
    });
  btnAutoSpinEntry->Click([this] { GetSystem<IGiftSystem>()->OpenUIThemeAutoSpin(); });
  btnAutoSpinStop->Click([this] { SendCommand<AutoSpinCommnad>(false); });
}

void UIBottomNormalNode::OnListenEvent() {
  ListenToSpins();
  ListenToAutoSpin();
  ListenToWins();
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { UpdateUI(true, true); });
  Listen<BetChangeEvent>([this](const BetChangeEvent&) { UpdateUI(true, false); });
  // With a new level, a higher bet than the last maximum may be open.
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) {
    if (SlotGame::instance && !SlotGame::instance->InSpin) BetButtonEnable(true);
  });
  Listen<HuntStakeEvent>([this](const HuntStakeEvent&) { UpdateUI(true, false); });
  Listen<RspGetUserHuntInfoEvent>([this](const RspGetUserHuntInfoEvent&) { UpdateUI(true, false); });
  Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
    if (event.IsBottom) SetMoveDisappear(event);
  });
  Listen<ChangeUserParentEvent>([this](const ChangeUserParentEvent& event) {
    if (!event.nUser || !event.nUser->Parent()) return;
    event.nUser->Parent()->SetParent(nUser.Get());
    event.nUser->SetLocalPosition({});
  });
}

void UIBottomNormalNode::ListenToSpins() {
  Listen<InitStartCfgEvent>([this](const InitStartCfgEvent& event) { startSpinCfgs_ = event.slotStartSpins; });
  Listen<BottomSpinResultEvent>([this](const BottomSpinResultEvent& event) {
    HandleServerSpinResult(BettingDisplayStatus(event.State), event.SlotBetCfg);
  });
  Listen<BottomSpinEndEvent>([this](const BottomSpinEndEvent& event) {
    const auto state = BettingDisplayStatus(event.State);
    if (state == Last) return;
    GetSystem<ISlotGameSystem>()->BettingDisplayStatus = state;
    ChangeSpinBoard(state, event.CanUpdateFreeGameTime);
  });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) {
    BettingDisplayStatus& shown = GetSystem<ISlotGameSystem>()->BettingDisplayStatus;
    // The server has refused an automatic spin, so no spin is running any more.
    if (shown == Normal) shown = Empty;
    SetAutoSpin(false);
    wasFreeSpinRefused_ = GetSystem<IFreeGameSystem>()->InFreeSpin();
  });
  Listen<OnNotifyBottomSpinClickEvent>(
      [this](const OnNotifyBottomSpinClickEvent& event) { Press(event.CanClickSpin); });
  Listen<BottomButtonChangeEvent>([this](const BottomButtonChangeEvent& event) { ChangeButtonState(event.State); });
  Listen<SetButtonSpinFirstEffectEvent>(
      [this](const SetButtonSpinFirstEffectEvent& event) { effectAutospin1->SetActive(event.IsVisiable); });
  Listen<SetButtonSpinSecondEffectEvent>(
      [this](const SetButtonSpinSecondEffectEvent& event) { effectAutospin2->SetActive(event.IsVisiable); });
  Listen<UpdateBottomFreeGameTimeEvent>([this](const UpdateBottomFreeGameTimeEvent&) { UpdateFreeGameTime(); });
  Listen<PreUpDateFreeEvent>(
      [this](const PreUpDateFreeEvent& event) { PreUpDateFreeTimes(event.remain, event.total); });
  Listen<ShowFreeEvent>([this](const ShowFreeEvent& event) { ShowFreeGame(event.show, false, true); });
}

void UIBottomNormalNode::ListenToAutoSpin() {
  Listen<OnNotifyBottomAutoSpinEvent>([this](const OnNotifyBottomAutoSpinEvent&) { ChooseAutoSpin(); });
  Listen<AutoSpinTrigCompleteEvent>([this](const AutoSpinTrigCompleteEvent&) { SetAutoSpin(false); });
  Listen<AutoSpinEvent>([this](const AutoSpinEvent& event) {
    if (!event.bAutoSpin) return OnMenuStop();
    if (IsLocked()) return LogInfo("AutoSpinEvent forbid");
    ChangeSelectFast(GetModel<ISlotGameModel>()->SelectSpinIndex);
    SetAutoSpin(true);
  });
  Listen<NormalAutoSpinTimesEvent>(
      [this](const NormalAutoSpinTimesEvent& event) { ChangeLeftTime(event.iTimes, event.isLoop); });
  Listen<MonthCardChangeEvent>([this](const MonthCardChangeEvent&) { UpdateMonthCardMode(); });
}

void UIBottomNormalNode::ListenToWins() {
  Listen<NottfiyBigWinShowEvent>([this](const NottfiyBigWinShowEvent& event) { textTotalWin->Show(event.ShowWin); });
  Listen<AddTotalWinEvent>([this](const AddTotalWinEvent& event) { AddTotalWinShown(event); });
  Listen<ClearTotalWinEvent>([this](const ClearTotalWinEvent&) { ShowFastCoinAnimation(); });
  Listen<BottomRollingEvent>([this](const BottomRollingEvent& event) {
    ShowCoinAnimation(curTotalWin_, GetModel<ISlotGameModel>()->GetTotalWin(), event.RollingTime, true);
  });
  Listen<FlyToBottomCoinEvent>([this](const FlyToBottomCoinEvent& event) { FlyToBottomCoin(event); });
  Listen<ShowBigWinEvent>([this](const ShowBigWinEvent& event) {
    const bool showsSpin = state_ <= BottomButtonState::ForbidSpin;
    buttonSpinMask->Show(event.IsStart && showsSpin);
    buttonStopMask->Show(event.IsStart && !showsSpin);
    if (event.IsStart) infoFast->SetActive(false);
  });
}

// --- Spins ---

bool UIBottomNormalNode::CanStopEarly() const {
  return state_ == BottomButtonState::Stop && SlotGame::instance && !SlotGame::instance->IsCovered();
}

void UIBottomNormalNode::Press(bool canClickSpin) {
  if (CanStopEarly())
    SendCommand<ButtomStopCommand>();
  else if (canClickSpin)
    OnButtonSpin();
}

bool UIBottomNormalNode::CanPay() {
  if (GetSystem<IFreeGameSystem>()->InFreeSpin() || GetSystem<IReSpinGameSystem>()->InEpicSpin()) return true;
  return GetModel<IUserModel>()->Gold() >= GetSystem<IBetSystem>()->GetTotalBet(false);
}

// Starts a spin if possible. Returns true if a request was sent.
bool UIBottomNormalNode::OnButtonSpin() {
  if (!SlotGameNet::Instance || !GetSystem<ISlotGameSystem>()->CanStartSpin()) return false;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const Ref<SlotGame> board = SlotGame::instance;
  EndRollupSound(true);
  textTotalWin->Show(true);
  if (!CanPay()) {
    GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Bankruptcy);
    SetAutoSpin(false);
    return false;
  }
  if (board->LineAnim()) board->LineAnim()->ClearType(UILineAnimType::SymbolBefore, false);
  switch (board->StartSpin(startSpinCfgs_.empty() ? nullptr : &startSpinCfgs_)) {
    case SlotReturnCode::Success:
      break;
    case SlotReturnCode::NoGold:
      LogError("Error Not enough gold.");
      return false;
    case SlotReturnCode::InSpin:
      LogError("Error Slot is in spin now.");
      return false;
    default:
      return false;
  }
  GetModel<IQuestModel>()->IsRookieGuide = false;
  SendCommand<ClearTotalWinCommand>();
  const bool isAuto = slot->IsAutoSpin();
  SlotGameNet::Instance->ReqCommonSpin(GetSystem<IBetSystem>()->GetCurBet(), slot->SpinSpeed(), isAuto);
  sinceSpin_ = 0;
  BetButtonEnable(false);
  auto& shown = GetSystem<ISlotGameSystem>()->BettingDisplayStatus;
  if (!isAuto) {
    ChangeButtonState(BottomButtonState::ForbidSpin);
  } else if (shown == Empty || shown == Normal) {
    shown = Normal;
    ChangeButtonState(BottomButtonState::Stop);
  }
  UpdateUI(true, false);
  return true;
}

// During automatic play, the first press of STOP only ends automatic play. The current spin goes on.
void UIBottomNormalNode::OnMenuStop() {
  SendCommand<StopButtonClickCommand>();
  if (GetModel<ISlotGameModel>()->IsAutoSpin()) return SetAutoSpin(false);
  if (CanStopEarly())
    SendCommand<ButtomStopCommand>();
  else
    ChangeBtnAutoSpinState(false);
}

// Disables SPIN while no spin can begin. Waits a moment first, so that the button doesn't flicker between turns.
void UIBottomNormalNode::UpdateSpinButton() {
  constexpr float kDelay = 0.2F;  // seconds without a possible spin, after which the button is disabled
  if (state_ != BottomButtonState::Spin) return;
  blockedFor_ = GetSystem<ISlotGameSystem>()->CanStartSpin() ? 0 : blockedFor_ + Time::Delta();
  const bool isUsable = blockedFor_ < kDelay;
  if (isUsable != buttonSpin->Interactable()) SetUsable(*buttonSpin, isUsable);
}

void UIBottomNormalNode::OnFrame() {
  // Closes the menu of reel speeds if the player touches any other place.
  if (const auto touches = Input::Touches();
      !touches.empty() && infoFast->Active() && touches.front().phase == TouchPhase::Began) {
    const Vec2 at = touches.front().position;
    const Node* const over = Input::At(at);
    const bool isOnButton = over && (over->name == "ButtonFast" || over->IsBelow(infoFast.Get()));
    if (!isOnButton) infoFast->SetActive(false);
  }
  sinceSpin_ += Time::Delta();
  // STOP is shown once the server has sent the result.
  if (state_ == BottomButtonState::ForbidSpin && sinceSpin_ >= AbstractSlotLocalCfg::ReceiveServerToCanCrashStop() &&
      GetSystem<ISlotGameSystem>()->CheckHasSpinBack())
    ChangeButtonState(BottomButtonState::Stop);
  UpdateSpinButton();
  const Ref<SlotGame> board = SlotGame::instance;
  if (!board || !board->Spinable()) return;
  PaceFreeSpins();
  PaceAutoSpin(*board);
}

void UIBottomNormalNode::PaceFreeSpins() {
  constexpr float kUntilFirst = 1;  // seconds until the first free spin begins
  const Ref<IFreeGameSystem> free = GetSystem<IFreeGameSystem>();
  if (!free->InFreeSpin() || GetSystem<IReSpinGameSystem>()->InEpicSpin()) return;
  startingFreeSpin_ = 1;
  UpdateFreeGameTime();
  if (!free->IsFirstFreeSpin() && !wasFreeSpinRefused_) {
    OnButtonSpin();
  } else if (!std::exchange(isFirstFreeSpinDue_, true)) {
    DelayManager::WaitTime(kUntilFirst, [self = Ref(this)] {
      if (!self) return;
      self->OnButtonSpin();
      self->isFirstFreeSpinDue_ = self->wasFreeSpinRefused_ = false;
    });
  }
}

void UIBottomNormalNode::PaceAutoSpin(const SlotGame& board) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (GetSystem<ISlotGameSystem>()->BettingDisplayStatus != Empty || !slot->IsAutoSpin()) return;
  // The turn of an automatic spin has just ended. If the balance is too low for another spin, automatic play ends.
  if (!autoSpinWait_) {
    if (!CanPay()) return SetAutoSpin(false);
    autoSpinWait_ = 0;
    return;
  }
  const auto& cfg = AbstractSlotLocalCfg::instance;
  if (*autoSpinWait_ < (cfg ? cfg->GetShowLineTime(board) : 1) || QueuedPopUp::IsDue()) {
    *autoSpinWait_ += Time::Delta();
    return;
  }
  autoSpinWait_.reset();
  const Ref<IAutoSpinSystem> automatic = GetSystem<IAutoSpinSystem>();
  if (OnButtonSpin()) automatic->AutoSpinTimes(automatic->AutoSpinTimes() + 1);
}
