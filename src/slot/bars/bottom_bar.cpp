#include "slot/bars/bottom_bar.h"

#include "app/define/report.h"
#include "app/delay_manager.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/pop_ui.h"
#include "app/interfaces/quest.h"
#include "app/interfaces/report.h"
#include "app/interfaces/scene.h"
#include "app/interfaces/sdk_system.h"
#include "app/interfaces/storage.h"
#include "app/interfaces/switches.h"
#include "app/interfaces/theme_features.h"
#include "app/interfaces/user.h"
#include "app/panels/layer_manager.h"
#include "app/panels/shared_panels.h"
#include "engine/log.h"
#include "framework/ui_kit.h"
#include "slot/commands.h"
#include "slot/config/local_cfg.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"

using enum BettingDisplayStatus;

namespace {

constexpr int kBetDigits = 9, kWinDigits = 12;
constexpr float kFirstFreeSpin = 1;  // seconds until it begins by itself

}  // namespace

void OpenBottomBar(UIBottomNormalNodeData data) {
  UIKit::OpenPanel<UIBottomNormalNode>(UILevel::PopUI, std::move(data));
}

void UIBottomNormalNode::OnInit() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto data = Data<UIBottomNormalNodeData>();
  slot->WaitingPopUI = false;
  GetSystem<IAutoSpinSystem>()->ShowAutoSpin = GetModel<IQHModel>()->GetShowAutoSpinCfg();
  if (!data->OnTopOfBottomUIName.empty()) LoadPrefabSync(data->OnTopOfBottomUIName, node);
  buttonSpinMask->Show(false);
  buttonStopMask->Show(false);
  infoFast->SetActive(false);
  superBet->SetActive(false);
  effectAutospin1->SetActive(false);
  effectAutospin2->SetActive(false);
  if (AbstractSlotLocalCfg::instance) textTips->SetText(AbstractSlotLocalCfg::instance->GetLocalThemeLine());
  if (slot->SelectSpinIndex == -1) GetSystem<ISlotGameSystem>()->InitSelectSpinIndex();
  ChangeSelectFast(slot->SelectSpinIndex);
  ShowFreeGame(false, false);
  ChangeButtonState(BottomButtonState::Default);
  textTotalWin->SetText("");
  textLeft->SetText("");
  loopSign->SetActive(false);
}

void UIBottomNormalNode::OnHide() {
  if (GetModel<ISlotGameModel>()->IsAutoSpin()) SetAutoSpin(false);
}

void UIBottomNormalNode::OnListenButton() {
  buttonTipBet->Click([this] { SendCommand<OnShowButtonBarCommand>(); });
  const auto step = [this](int report, void (IBetSystem::*change)()) {
    return [this, report, change] {
      ReportBet(report);
      GetModel<IWorldHuntModel>()->CurBet = -1;
      (*GetSystem<IBetSystem>().*change)();
      UpdateUI(true, false);
    };
  };
  buttonReduceBet->Click(step(1, &IBetSystem::ChangeToDownBet));
  buttonAddBet->Click(step(2, &IBetSystem::ChangeToUpBet));
  buttonMaxBet->Click([this] { OnMenuMaxBet(); });
  buttonSpin->Click([this] {
    SlotSound::Instance().PlaySound("spin_click");
    SendCommand<OnNotifyBottomSpinClickCommand>(true, true);
  });
  buttonStop->Click([this] { OnMenuStop(); });
  for (const Element<Button>* const mask : {&buttonSpinMask, &buttonStopMask})
    (*mask)->Click([this] { SendCommand<BigWinQuickCommand>(); });
  buttonFast->Click([this] { infoFast->SetActive(!infoFast->ActiveSelf()); });
  for (int i = 0; i < speeds.Count(); ++i)
    speeds[i]->Click([this, i] {
      GetSystem<ISlotGameSystem>()->SetSelectSpinIndex(i);
      ChangeSelectFast(i);
    });
}

void UIBottomNormalNode::OnListenEvent() {
  Listen<InitStartCfgEvent>([this](const InitStartCfgEvent& event) { startSpinCfgs_ = event.slotStartSpins; });
  Listen<SlotCanQuickStopEvent>([this](const SlotCanQuickStopEvent& event) { canQuickStop_ = event.canQuickStop; });
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { UpdateUI(true, true); });
  Listen<BetChangeEvent>([this](const BetChangeEvent&) { UpdateUI(true, false); });
  Listen<BottomSpinResultEvent>([this](const BottomSpinResultEvent& event) { HandleServerSpinResult(event); });
  Listen<BottomSpinEndEvent>([this](const BottomSpinEndEvent& event) {
    const auto state = BettingDisplayStatus(event.State);
    if (state == Last) return;
    GetSystem<ISlotGameSystem>()->BettingDisplayStatus = state;
    ChangeSpinBoard(state, event.CanUpdateFreeGameTime);
  });
  Listen<OnNotifyBottomSpinClickEvent>(
      [this](const OnNotifyBottomSpinClickEvent& event) { Press(event.CanClickSpin); });
  Listen<OnNotifyBottomAutoSpinEvent>([this](const OnNotifyBottomAutoSpinEvent&) {
    if (GetSystem<ISlotGameSystem>()->BettingDisplayStatus != Empty) return;
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::BtnAutoSpinTrig);
    autoSpinWait_ = 1000;  // the first one begins at once
    SetAutoSpin(true);
  });
  Listen<NottfiyBigWinShowEvent>([this](const NottfiyBigWinShowEvent& event) { textTotalWin->Show(event.ShowWin); });
  Listen<BottomButtonChangeEvent>([this](const BottomButtonChangeEvent& event) { ChangeButtonState(event.State); });
  Listen<UpdateBottomFreeGameTimeEvent>([this](const UpdateBottomFreeGameTimeEvent&) { UpdateFreeGameTime(); });
  Listen<SetButtonSpinFirstEffectEvent>(
      [this](const SetButtonSpinFirstEffectEvent& event) { effectAutospin1->SetActive(event.IsVisiable); });
  Listen<SetButtonSpinSecondEffectEvent>(
      [this](const SetButtonSpinSecondEffectEvent& event) { effectAutospin2->SetActive(event.IsVisiable); });
  Listen<PreUpDateFreeEvent>(
      [this](const PreUpDateFreeEvent& event) { PreUpDateFreeTimes(event.remain, event.total); });
  Listen<ShowFreeEvent>([this](const ShowFreeEvent& event) { ShowFreeGame(event.show, true); });
  Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
    if (event.IsBottom) SetMoveDisappear(event);
  });
  Listen<AddTotalWinEvent>([this](const AddTotalWinEvent& event) { AddTotalWinShown(event); });
  Listen<ClearTotalWinEvent>([this](const ClearTotalWinEvent&) { ShowFastCoinAnimation(); });
  Listen<BottomRollingEvent>([this](const BottomRollingEvent& event) {
    ShowCoinAnimation(curTotalWin_, GetModel<ISlotGameModel>()->GetTotalWin(), event.RollingTime, true);
  });
  Listen<ShowBigWinEvent>([this](const ShowBigWinEvent& event) {
    const bool showsSpin = state_ <= BottomButtonState::ForbidSpin;
    buttonSpinMask->Show(event.IsStart && showsSpin);
    buttonStopMask->Show(event.IsStart && !showsSpin);
    infoFast->SetActive(false);
  });
  Listen<AutoSpinTrigCompleteEvent>([this](const AutoSpinTrigCompleteEvent&) { SetAutoSpin(false); });
  Listen<AutoSpinEvent>([this](const AutoSpinEvent& event) { event.bAutoSpin ? SetAutoSpin(true) : OnMenuStop(); });
  Listen<NormalAutoSpinTimesEvent>([this](const NormalAutoSpinTimesEvent& event) {
    textLeft->SetText(event.iTimes > 0 ? std::to_string(event.iTimes) : "");
    loopSign->SetActive(event.isLoop);
  });
}

// --- Spins ---

void UIBottomNormalNode::Press(bool canClickSpin) {
  if (state_ == BottomButtonState::Stop && canQuickStop_)
    SendCommand<ButtomStopCommand>();
  else if (canClickSpin && SlotGame::instance && SlotGame::instance->Spinable())
    OnButtonSpin();
}

bool UIBottomNormalNode::CanPay() {
  if (GetSystem<IFreeGameSystem>()->InFreeSpin() || GetSystem<IReSpinGameSystem>()->InEpicSpin()) return true;
  return GetModel<IUserModel>()->Gold() >= GetSystem<IBetSystem>()->GetTotalBet(false);
}

// True when a request went out.
bool UIBottomNormalNode::OnButtonSpin() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const Ref<SlotGame> board = SlotGame::instance;
  if (!board || !SlotGameNet::Instance || slot->WaitingSocial || slot->WaitingPopUI) return false;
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

// In a run of automatic spins the first press ends the run, and the spin plays out.
void UIBottomNormalNode::OnMenuStop() {
  SendCommand<StopButtonClickCommand>();
  if (GetModel<ISlotGameModel>()->IsAutoSpin()) return SetAutoSpin(false);
  if (state_ == BottomButtonState::Stop && canQuickStop_) SendCommand<ButtomStopCommand>();
}

void UIBottomNormalNode::SetAutoSpin(bool on) {
  if (on) {
    GetSystem<IAutoSpinSystem>()->StartAutoSpin();
  } else {
    textLeft->SetText("");
    loopSign->SetActive(false);
  }
  GetModel<ISlotGameModel>()->IsAutoSpin(on);
  const BettingDisplayStatus shown = GetSystem<ISlotGameSystem>()->BettingDisplayStatus;
  SendCommand<AutoSpinChangeCommand>(on, shown);
  if (on || shown != Empty) return;
  BetButtonEnable(true);
  ChangeButtonState(BottomButtonState::Spin);
}

void UIBottomNormalNode::OnFrame() {
  sinceSpin_ += Time::Delta();
  // The stop is offered once there is something to stop on.
  if (state_ == BottomButtonState::ForbidSpin && sinceSpin_ >= AbstractSlotLocalCfg::ReceiveServerToCanCrashStop() &&
      GetSystem<ISlotGameSystem>()->CheckHasSpinBack())
    ChangeButtonState(BottomButtonState::Stop);
  const Ref<SlotGame> board = SlotGame::instance;
  if (!board || !board->Spinable()) return;
  PaceFreeSpins(*board);
  PaceAutoSpin(*board);
}

void UIBottomNormalNode::PaceFreeSpins(SlotGame&) {
  const Ref<IFreeGameSystem> free = GetSystem<IFreeGameSystem>();
  if (!free->InFreeSpin() || GetModel<ISlotGameModel>()->IsSocialGame || GetSystem<IReSpinGameSystem>()->InEpicSpin())
    return;
  startingFreeSpin_ = 1;
  UpdateFreeGameTime();
  if (!free->IsFirstFreeSpin()) {
    OnButtonSpin();
  } else if (!std::exchange(isFirstFreeSpinDue_, true)) {
    DelayManager::WaitTime(kFirstFreeSpin, [self = Ref(this)] {
      if (!self) return;
      self->OnButtonSpin();
      self->isFirstFreeSpinDue_ = false;
    });
  }
}

void UIBottomNormalNode::PaceAutoSpin(const SlotGame& board) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (GetSystem<ISlotGameSystem>()->BettingDisplayStatus != Empty || !slot->IsAutoSpin()) return;
  if (!autoSpinWait_) {
    autoSpinWait_ = 0;
    return;
  }
  const auto& cfg = AbstractSlotLocalCfg::instance;
  if (*autoSpinWait_ < (cfg ? cfg->GetShowLineTime(board) : 1) || slot->IsTopNormalGoldValueMoving ||
      slot->IsPauseAutoSpin) {
    *autoSpinWait_ += Time::Delta();
    return;
  }
  autoSpinWait_.reset();
  const Ref<IAutoSpinSystem> automatic = GetSystem<IAutoSpinSystem>();
  if (OnButtonSpin()) automatic->AutoSpinTimes(automatic->AutoSpinTimes() + 1);
}

// --- What it shows ---

void UIBottomNormalNode::ChangeButtonState(BottomButtonState state) {
  state_ = state;
  GetModel<ISlotGameModel>()->BottomBtnState = state;
  const bool isStop = state >= BottomButtonState::ForbidStop;
  buttonSpin->Show(!isStop);
  buttonStop->Show(isStop);
  buttonSpin->SetInteractable(state == BottomButtonState::Spin);
  buttonStop->SetInteractable(state == BottomButtonState::Stop);
}

void UIBottomNormalNode::BetButtonEnable(bool enabled) {
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const bool can = enabled && GetSystem<ISlotGameSystem>()->BettingDisplayStatus == Empty;
  buttonAddBet->SetInteractable(can);
  buttonReduceBet->SetInteractable(can);
  buttonMaxBet->SetInteractable(can && bets->GetCurBet() != bets->GetMaxBet());
}

void UIBottomNormalNode::UpdateUI(bool withBet, bool withReward) {
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  if (withBet) {
    UpdateShowBet(bet);
    superBet->SetActive(bet > GetModel<ISlotGameModel>()->CurMaxBet && !textAvgBet->node->ActiveSelf());
    if (SlotGame::instance && !SlotGame::instance->InSpin) BetButtonEnable(true);
  }
  if (!withReward || GetSystem<ISlotGameSystem>()->BettingDisplayStatus != Empty) return;
  curTotalWin_ = shownTotalWin_ = 0;
  textTotalWin->SetText("");
}

void UIBottomNormalNode::UpdateShowBet(std::int64_t bet) {
  using Define::C_Common::EnumCollectSys;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  std::int64_t total = bet;
  if (!GetSystem<ISceneSystem>()->IsInFeatureTheme())
    total +=
        bets->GetExtraBet(EnumCollectSys::WorldHunt, false) + bets->GetExtraBet(EnumCollectSys::ThreeDExtraBet, false);
  textTotalBet->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(total, kBetDigits));
  textFreeTotalBet->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(bet, kBetDigits));
}

void UIBottomNormalNode::HandleServerSpinResult(const BottomSpinResultEvent& event) {
  const auto state = BettingDisplayStatus(event.State);
  LogInfo("UIBottomNormalNode HandleServerSpinResult eState + " + std::to_string(event.State));
  if (state == Last) return;
  GetSystem<ISlotGameSystem>()->BettingDisplayStatus = state;
  if (state == Empty && !GetModel<ISlotGameModel>()->IsAutoSpin()) {
    BetButtonEnable(true);
    ChangeButtonState(BottomButtonState::Spin);
  } else {
    infoTips->SetActive(false);
  }
  ChangeSpinBoard(state, true);
  textAvgBet->Show(event.SlotBetCfg.isAvg);
  textTotalBet->Show(!event.SlotBetCfg.isAvg);
  if (event.SlotBetCfg.bet > 0) UpdateShowBet(event.SlotBetCfg.bet);
}

void UIBottomNormalNode::ChangeSpinBoard(BettingDisplayStatus state, bool canUpdate) {
  startingFreeSpin_ = 0;
  const bool isNormal = state == Normal || state == BonusNormal;
  if (state == FreeSpin || state == SpecialFreeSpin) return ShowFreeGame(true, canUpdate);
  if (!isNormal && state != Empty) return;
  if (state != Normal || GetModel<IFreeGameModel>()->RemainTimes < 1) ShowFreeGame(false, true);
  if (isNormal) {
    BetButtonEnable(false);
    if (state_ == BottomButtonState::Default || state_ == BottomButtonState::Spin)
      ChangeButtonState(BottomButtonState::Stop);
  } else if (!GetModel<ISlotGameModel>()->IsAutoSpin()) {
    BetButtonEnable(true);
  }
}

void UIBottomNormalNode::ShowFreeGame(bool active, bool canUpdate) {
  nodeFree->SetActive(active);
  nodeMain->SetActive(!active);
  if (!active) return;
  if (canUpdate) UpdateFreeGameTime();
  UpdateUI(true, true);
}

void UIBottomNormalNode::UpdateFreeGameTime() {
  const Ref<IFreeGameModel> free = GetModel<IFreeGameModel>();
  PreUpDateFreeTimes(std::min(startingFreeSpin_ + free->TotalTimes - free->RemainTimes, free->TotalTimes),
                     free->TotalTimes);
}
void UIBottomNormalNode::PreUpDateFreeTimes(int curTimes, int totalTimes) {
  textFreeGame->SetText(std::to_string(std::max(curTimes, 1)) + " / " + std::to_string(totalTimes));
}

void UIBottomNormalNode::ChangeSelectFast(int index) {
  infoFast->SetActive(false);
  const auto& speeds = GetModel<ISlotGameModel>()->ListSpinSpeed;
  if (index >= 0 && std::size_t(index) < speeds.size()) textFast->SetText("x" + std::to_string(index + 1));
}

// --- The largest bet, which may be more than the player means ---

void UIBottomNormalNode::OnMenuMaxBet() {
  constexpr const char* kAskedAt = "MaxBetTipShow";
  const auto cfg = GetModel<IQHModel>()->GetMaxBetTipCfg();
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const bool asks = cfg.bDKShow && GetModel<IPlatModel>()->PerformLevel() >= cfg.lv &&
                    cfg.times * GetSystem<IBetSystem>()->GetTotalBet(true) > GetModel<IUserModel>()->Gold() &&
                    GetSystem<IPlatSystem>()->CheckIsDiffDay(storage->GetDataByIdOr<std::int64_t>(kAskedAt), now, true);
  if (!asks) return GoToMaxBet();
  LayerManager::OpenPanel(
      Define::C_Layer::LayerID::UITip,
      UITipData{.title = "FRIENDLY REMINDER",
                .context = "You are about to place \nthe max bet. Are you \nsure you want to continue?",
                .sureTip = "MAX BET",
                .cancelTip = "CANCEL",
                .sureClose = [self = Ref(this), now] {
                  if (!self) return;
                  self->GetSystem<IStorageSystem>()->SetDataById(kAskedAt, now);
                  self->GoToMaxBet();
                }});
}

void UIBottomNormalNode::GoToMaxBet() {
  ReportBet(3);
  GetModel<IWorldHuntModel>()->CurBet = -1;
  GetSystem<IBetSystem>()->SetMaxBet();
  UpdateUI(true, false);
}

void UIBottomNormalNode::ReportBet(int type) {
  Define::C_Report::ReportData report = Define::C_Report::ClickAction::ChangeBetAction;
  const std::string name = std::to_string(type) + '-' + std::to_string(GetSystem<IBetSystem>()->GetCurBet()) + '-' +
                           std::to_string(GetModel<IUserModel>()->Gold());
  report.Name = name;
  GetSystem<IReportSystem>()->ReportClickAction(report);
}

void UIBottomNormalNode::SetMoveDisappear(const TopBottomMoveDisappearEvent& event) {
  constexpr int kMove = 1, kFade = 2;
  constexpr float kOut = -550;
  if (event.Type == kMove) AnchorMoveTo(*node, {0, event.Disappear ? kOut : 0}, event.DisappearTime);
  if (event.Type != kFade) return;
  auto* const group = node->GetOrAdd<CanvasGroup>();
  FadeTo(*group, event.Disappear ? 0 : 1, event.DisappearTime);
  group->interactable = group->blocksRays = !event.Disappear;
}

// --- The turn's win ---

void UIBottomNormalNode::AddTotalWinShown(const AddTotalWinEvent& event) {
  const std::int64_t total = GetModel<ISlotGameModel>()->GetTotalWin();
  if (curTotalWin_ + event.AddWin != total) {
    LogError("addTotalWinError:  totalWin:" + std::to_string(total) + "  addWin:" + std::to_string(event.AddWin) +
             "  errorCurWin:" + std::to_string(curTotalWin_));
    curTotalWin_ = total - event.AddWin;
  }
  winType_ = event.WinType;
  ShowCoinAnimation(curTotalWin_, total, event.RollingTime, event.needFadeMusic);
}

void UIBottomNormalNode::ShowCoinAnimation(std::int64_t start, std::int64_t end, float time, bool needFadeMusic) {
  constexpr std::int64_t kNotWorthIt = 100;
  shownTotalWin_ = end;
  if (rolling_) rolling_->Kill();
  const Ref<ISlotGameSystem> slot = GetSystem<ISlotGameSystem>();
  if (end < 1) {
    textTotalWin->SetText("");
    return slot->NotifyCoinAnimEnd();
  }
  const auto finish = [this, end, needFadeMusic] {
    const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
    curTotalWin_ = end;
    textTotalWin->SetText(system->TransGoldValue(end, kWinDigits));
    EndRollupSound(needFadeMusic);
    system->NotifyCoinAnimEnd();
  };
  if (time <= 0 || std::abs(end - start) < kNotWorthIt) return finish();
  if (winType_ == int(UIBigWinType::SMALL)) {
    soundPlays_ = true;
    SlotSound::Instance().PlayRollupSound(UIBigWinType::SMALL, true, needFadeMusic);
  }
  rolling_ = TweenTo([] { return 0.0; },
                     [this, start, end](double part) {
                       curTotalWin_ = start + std::int64_t(double(end - start) * part);
                       textTotalWin->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(curTotalWin_, kWinDigits));
                     },
                     1, time);
  rolling_->SetEase(Ease::Linear)->SetTarget(*this)->OnComplete(finish);
}

// A new spin begins: what still rolls jumps to its end and goes soon after.
void UIBottomNormalNode::ShowFastCoinAnimation() {
  if (rolling_) rolling_->Kill();
  curTotalWin_ = shownTotalWin_;
  if (curTotalWin_ > 0) textTotalWin->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(curTotalWin_, kWinDigits));
  rolling_ = Delayed(0.5F, [this] { textTotalWin->SetText(""); });
  rolling_->SetTarget(*this);
  curTotalWin_ = shownTotalWin_ = 0;
}

void UIBottomNormalNode::EndRollupSound(bool needFadeMusic) {
  if (std::exchange(soundPlays_, false)) SlotSound::Instance().StopRollupSound(UIBigWinType::SMALL, needFadeMusic);
}
