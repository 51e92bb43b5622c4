// Bets, free spins and buttons of the bottom bar.

#include "api/bets.h"
#include "api/constants.h"
#include "api/free_games.h"
#include "api/hunts.h"
#include "api/level_model.h"
#include "api/panels/game.h"
#include "api/plat_system.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/tips.h"
#include "api/user.h"
#include "api/util.h"
#include "engine/log.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"

using enum BettingDisplayStatus;

// --- Buttons ---

void UIBottomNormalNode::SetUsable(Button& button, bool isUsable) {
  button.SetInteractable(isUsable);
  IUtil::SetState(*button.node, isUsable);
}

void UIBottomNormalNode::ChangeButtonState(BottomButtonState state) {
  state_ = state;
  GetModel<ISlotGameModel>()->BottomBtnState = state;
  const bool isStop = state >= BottomButtonState::ForbidStop;
  buttonSpin->Show(!isStop);
  buttonStop->Show(isStop);
  SetUsable(*buttonSpin, state == BottomButtonState::Spin);
  SetUsable(*buttonStop, state == BottomButtonState::Stop);
}

void UIBottomNormalNode::BetButtonEnable(bool enabled) {
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const bool can = enabled && GetSystem<ISlotGameSystem>()->BettingDisplayStatus == Empty;
  buttonAddBet->SetInteractable(can);
  buttonReduceBet->SetInteractable(can);
  buttonMaxBet->SetInteractable(can && bets->GetCurBet() != bets->GetMaxBet());
}

// --- Bets ---

// Writes up to nine digits in full. Larger amounts are shortened like the balance, so that both can be compared.
static std::string TextOfStake(std::int64_t coins) { return Coins::TransGoldValue(coins, 9); }

void UIBottomNormalNode::StepBet(int report, void (IBetSystem::*change)()) {
  ReportBet(report);
  GetModel<IWorldHuntModel>()->CurBet = -1;
  (*GetSystem<IBetSystem>().*change)();
  UpdateUI(true, false);
}

void UIBottomNormalNode::UpdateUI(bool withBet, bool withReward) {
  if (withBet) {
    const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
    UpdateShowBet(bet);
    UpdateSuperBet(bet);
    if (SlotGame::instance && !SlotGame::instance->InSpin) BetButtonEnable(true);
  }
  if (withReward && GetSystem<ISlotGameSystem>()->BettingDisplayStatus == Empty) ShowTotalWin();
}

void UIBottomNormalNode::UpdateShowBet(std::int64_t bet) {
  using Define::C_Common::EnumCollectSys;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  std::int64_t total = bet;
  if (!GetSystem<ISceneSystem>()->IsInFeatureTheme())
    total +=
        bets->GetExtraBet(EnumCollectSys::WorldHunt, false) + bets->GetExtraBet(EnumCollectSys::ThreeDExtraBet, false);
  textTotalBet->SetText(TextOfStake(total));
  for (Element<Text>* const plain : {&textBonusTotalBet, &textFreeTotalBet}) (*plain)->SetText(TextOfStake(bet));
}

// Makes the bet glow if it is above the machine's normal maximum. When the bar opens, the glow appears without its
// animation.
void UIBottomNormalNode::UpdateSuperBet(std::int64_t bet) {
  if (std::exchange(lastBet_, bet) == bet) return;
  const SuperBet now = bet > GetModel<ISlotGameModel>()->CurMaxBet ? SuperBet::Shown : SuperBet::Hidden;
  if (now == superBet_) return;
  now == SuperBet::Shown ? ShowSuperBet() : HideSuperBet();
  superBet_ = now;
}

void UIBottomNormalNode::ShowSuperBet() {
  if (superBetEnd_) superBetEnd_->Kill();
  superBetAnimation->Show(true);
  superBetAnimation->Play("Effect_SuperBet_Start", superBet_ == SuperBet::Unknown ? 1 : 0);
}
void UIBottomNormalNode::HideSuperBet() {
  constexpr float kSeconds = 0.833F;
  superBetAnimation->Play("Effect_SuperBet_End", superBet_ == SuperBet::Unknown ? 1 : 0);
  superBetEnd_ = Delayed(kSeconds, [this] { superBetAnimation->Show(false); })->SetTarget(*this);
}

// Shows a feature's bet. If the feature was won over many spins, its bet is the average of their bets.
void UIBottomNormalNode::ChangeBetShow(const SlotBetCfg& cfg) {
  const bool wasAvg = textAvgBet->node->ActiveSelf();
  if (superBet_ == SuperBet::Shown && cfg.isAvg != wasAvg) cfg.isAvg ? HideSuperBet() : ShowSuperBet();
  for (Element<Text>* const text : {&textAvgBet, &textFreeAvgBet}) (*text)->Show(cfg.isAvg);
  for (Element<Text>* const text : {&textTotalBet, &textBonusTotalBet, &textFreeTotalBet}) (*text)->Show(!cfg.isAvg);
  if (cfg.bet > 0) UpdateShowBet(cfg.bet);
}

void UIBottomNormalNode::ShowTotalBet(bool showMain) {
  IUtil::SetAlpha(*textTotalBet, showMain ? 1 : 0);
  IUtil::SetAlpha(*textBonusTotalBet, showMain ? 0 : 1);
}

// --- Base game or free games ---

void UIBottomNormalNode::HandleServerSpinResult(BettingDisplayStatus state, const SlotBetCfg& cfg) {
  LogInfo("UIBottomNormalNode HandleServerSpinResult eState + " + std::to_string(int(state)));
  if (state == Last) return;
  GetSystem<ISlotGameSystem>()->BettingDisplayStatus = state;
  if (state == Empty && !GetModel<ISlotGameModel>()->IsAutoSpin()) {
    BetButtonEnable(true);
    ChangeButtonState(BottomButtonState::Spin);
  } else {
    infoTips->SetActive(false);
  }
  ChangeSpinBoard(state, true);
  ChangeBetShow(cfg);
}

void UIBottomNormalNode::ChangeSpinBoard(BettingDisplayStatus state, bool canUpdate) {
  startingFreeSpin_ = 0;
  const auto offerStop = [this] {
    BetButtonEnable(false);
    if (state_ == BottomButtonState::Default || state_ == BottomButtonState::Spin)
      ChangeButtonState(BottomButtonState::Stop);
  };
  switch (state) {
    case Normal:
      if (GetModel<IFreeGameModel>()->RemainTimes < 1) ShowFreeGame(false, false, true);
      ShowTotalBet(true);
      return offerStop();
    case BonusNormal:
      ShowFreeGame(false, false, true);
      ShowTotalBet(false);
      return offerStop();
    case FreeSpin:
    case SpecialFreeSpin:
      ShowFreeGame(true, true, canUpdate);
      return ShowTotalBet(true);
    case Empty:
      ShowFreeGame(false, false, true);
      ShowTotalBet(true);
      if (!GetModel<ISlotGameModel>()->IsAutoSpin()) BetButtonEnable(true);
      return;
    default:
      return;
  }
}

void UIBottomNormalNode::ShowFreeGame(bool active, bool showTotalBet, bool canUpdate) {
  if (Node& shown = active ? *nodeFree : *nodeMain; !shown.ActiveSelf()) FadeIn(shown);
  (active ? nodeMain : nodeFree)->SetActive(false);
  infoFreeTotalBet->SetActive(showTotalBet);
  if (!active) return;
  if (canUpdate) UpdateFreeGameTime();
  UpdateUI(true, true);
}

void UIBottomNormalNode::ForceShowFreeType() {
  nodeFree->SetActive(true);
  nodeMain->SetActive(false);
  infoFreeTotalBet->SetActive(true);
  textFreeTotalBet->SetText(textBonusTotalBet->GetText());
}

void UIBottomNormalNode::UpdateFreeGameTime() {
  const Ref<IFreeGameModel> free = GetModel<IFreeGameModel>();
  PreUpDateFreeTimes(std::min(startingFreeSpin_ + free->TotalTimes - free->RemainTimes, free->TotalTimes),
                     free->TotalTimes);
}
void UIBottomNormalNode::PreUpDateFreeTimes(int curTimes, int totalTimes) {
  textFreeGame->SetText(std::to_string(std::max(curTimes, 1)) + " / " + std::to_string(totalTimes));
}

void UIBottomNormalNode::SetMoveDisappear(const TopBottomMoveDisappearEvent& event) {
  constexpr int kMove = 1, kFade = 2;
  constexpr float kHiddenOffset = -550;
  if (event.Type == kMove)
    AnchorMoveTo(*node, {0, event.Disappear ? kHiddenOffset : 0}, event.DisappearTime)->SetEase(event.Motion());
  if (event.Type != kFade) return;
  auto* const group = node->GetOrAdd<CanvasGroup>();
  FadeTo(*group, event.Disappear ? 0 : 1, event.DisappearTime);
  group->interactable = group->blocksRays = !event.Disappear;
}

// --- MAX BET, with a confirmation if the balance is low ---

void UIBottomNormalNode::OnMenuMaxBet() {
  const auto cfg = GetModel<IQHModel>()->GetMaxBetTipCfg();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const bool asks = cfg.bDKShow && GetModel<ILevelModel>()->PerformLevel() >= cfg.lv &&
                    cfg.times * GetSystem<IBetSystem>()->GetTotalBet(true) > GetModel<IUserModel>()->Gold() &&
                    GetSystem<IPlatSystem>()->CheckIsDiffDay(
                        storage->GetDataByIdOr<std::int64_t>(Define::S_UIThemeUser::MaxBetTipShow), now, true);
  if (!asks) return GoToMaxBet();
  LayerManager::OpenPanel(
      Define::C_Layer::LayerID::UITip,
      UITipData{.title = "FRIENDLY REMINDER",
                .context = "You are about to place\nthe max bet. Are you\nsure you want to continue?",
                .sureTip = "MAX BET",
                .cancelTip = "CANCEL",
                .sureClose = [self = Ref(this), now] {
                  if (!self) return;
                  self->GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::MaxBetTipShow, now);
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
