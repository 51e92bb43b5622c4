// Automatic play and the reels' speeds, and the month card that the server may require for both.

#include "api/auto_spin.h"
#include "api/gifts.h"
#include "api/pop_scene.h"
#include "api/report.h"
#include "api/slot.h"
#include "engine/log.h"
#include "slot/bars/bottom_bar.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/systems/turn.h"

using enum BettingDisplayStatus;
using EntryState = UIThemeAutoSpinEntry::RobotAnimState;
using StopState = UIThemeAutoSpinStop::RobotAnimState;

bool UIBottomNormalNode::IsLocked() { return isMonthCardMode_ && !GetModel<IGiftModel>()->HasMonthCard(); }

// --- Automatic play ---

void UIBottomNormalNode::InitAutoSpinEntry() {
  for (Element<Button>* const button : {&btnAutoSpinEntry, &btnAutoSpinStop}) {
    (*button)->Show(isMonthCardMode_);
    const auto children = (*button)->node->Children();
    for (Node* const child : std::vector(children.begin(), children.end())) child->Destroy();
  }
  if (!isMonthCardMode_) return;
  entryRobot_ = mResLoader->Instantiate<UIThemeAutoSpinEntry>("UIThemeAutoSpinEntry", btnAutoSpinEntry->node);
  stopRobot_ = mResLoader->Instantiate<UIThemeAutoSpinStop>("UIThemeAutoSpinStop", btnAutoSpinStop->node);
  btnAutoSpinStop->Show(false);  // only now, because the robot listens to events once it was visible
  UpdateMonthCardMode();
}

// Starts automatic play. If the player needs a month card for it, offers the card instead.
void UIBottomNormalNode::ChooseAutoSpin() {
  const bool isIdle = GetSystem<ISlotGameSystem>()->BettingDisplayStatus == Empty;
  if (isIdle) {
    auto report = Define::C_Report::ClickAction::BtnAutoSpinTrig;
    report.Step = GetModel<IGiftModel>()->HasMonthCard();
    GetSystem<IReportSystem>()->ReportClickAction(report);
  }
  if (IsLocked()) {
    LogInfo("showCard");
    GetSystem<IGiftSystem>()->OpenUIMonthCard(Define::C_Report::ZFSceneID::ThemeMonthCard_Auto, PopScene::None);
  } else if (isIdle) {
    // longer than any pause between spins, so the first spin begins at once
    autoSpinWait_ = std::numeric_limits<float>::max();
    SetAutoSpin(true);
  }
}

void UIBottomNormalNode::SetAutoSpin(bool on) {
  if (on)
    GetSystem<IAutoSpinSystem>()->StartAutoSpin();
  else
    ChangeLeftTime(0, false);
  ChangeBtnAutoSpinState(on);
  GetModel<ISlotGameModel>()->IsAutoSpin(on);
  const BettingDisplayStatus shown = GetSystem<ISlotGameSystem>()->BettingDisplayStatus;
  SendCommand<AutoSpinChangeCommand>(on, shown);
  if (on || shown != Empty) return;
  BetButtonEnable(true);
  ChangeButtonState(BottomButtonState::Spin);
}

void UIBottomNormalNode::ChangeLeftTime(int iTimes, bool isLoop) {
  textLeft->SetText(std::to_string(iTimes));
  textLeft->Show(iTimes > 0);
  loopSign->SetActive(isLoop);
}

// Swaps the two robots that are the buttons of automatic play: one robot starts it, the other one stops it.
void UIBottomNormalNode::ChangeBtnAutoSpinState(bool bAutoSpin) {
  constexpr float kLeaveTime = 0.7F, kArrivalTime = 1.2F, kReturnTime = 0.6F;
  if (!entryRobot_ || !stopRobot_) return;
  LogInfo(std::string("ChangeBtnAutoSpinState:") + (bAutoSpin ? "True" : "False"));
  btnAutoSpinStop->SetInteractable(bAutoSpin);
  if (robotSwap_) robotSwap_->Kill();
  robotSwap_ = Sequence(*this);
  if (bAutoSpin) {
    stopRobot_->ControlTimesState(!GetSystem<IAutoSpinSystem>()->AutoSpinData().bDKSpin);
    entryRobot_->ChangeAutoSpinState(EntryState::Start, false);
    robotSwap_->AppendInterval(kLeaveTime)
        ->AppendCallback([this] {
          btnAutoSpinEntry->Show(false);
          btnAutoSpinStop->Show(true);
          stopRobot_->ChangeAutoSpinState(StopState::Start, false);
        })
        ->AppendInterval(kArrivalTime)
        ->AppendCallback([this] { stopRobot_->ChangeAutoSpinState(StopState::Loop, false); });
    return;
  }
  stopRobot_->ChangeAutoSpinState(StopState::End, false);
  entryRobot_->ChangeAutoSpinState(EntryState::Back, false);
  robotSwap_->AppendInterval(kReturnTime)->AppendCallback([this] {
    btnAutoSpinStop->Show(false);
    btnAutoSpinEntry->Show(true);
    entryRobot_->ChangeAutoSpinState(IsLocked() ? EntryState::Sleep : EntryState::Idle, true);
  });
}

// --- Speeds ---

void UIBottomNormalNode::ToggleSpeeds() {
  if (!IsLocked()) return infoFast->SetActive(!infoFast->ActiveSelf());
  GetSystem<IGiftSystem>()->OpenUIMonthCard(Define::C_Report::ZFSceneID::ThemeMonthCard_Fast, PopScene::None);
}

void UIBottomNormalNode::ChangeSelectFast(int index) {
  infoFast->SetActive(false);
  if (index < 0 || index >= speeds.Count()) return;
  const auto sprite = LoadSync<Sprite>("chevrons_" + std::to_string(index + 1));
  for (Element<Image>* const image : {&imgFast, &imgFreeFast}) (*image)->SetSprite(sprite);
  imgBgFast->SetLocalPosition(speeds[index]->node->LocalPosition());
}

void UIBottomNormalNode::UpdateMonthCardMode() {
  const bool isLocked = IsLocked();
  for (Element<Node>* const tip : {&spinTip, &spinMaskTip}) (*tip)->SetActive(!isLocked);
  for (Element<Node>* const lock : {&imgLock, &imgFreeLock}) (*lock)->SetActive(isLocked);
  if (isLocked) {
    GetSystem<ISlotGameSystem>()->SetSelectSpinIndex(0);
    ChangeSelectFast(0);
  }
  if (entryRobot_) entryRobot_->ChangeAutoSpinState(isLocked ? EntryState::Sleep : EntryState::Idle, true);
}
