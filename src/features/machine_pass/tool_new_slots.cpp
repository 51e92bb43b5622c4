#include "features/machine_pass/tool_new_slots.h"

#include "api/bets.h"
#include "features/machine_pass/machine_look.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/mission_part.h"
#include "slot/events/wins.h"
#include "ui/coins/coins.h"
#include "ui/widgets/time_txt_countdown.h"

void ToolNewSlotsTips::ShowMissionProgress() {
  NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
  const int machine = NewSlotsPassSystem::ThemeHere();
  const MissionPart part(machine);
  missionPart->SetActive(true);
  betPart->SetActive(false);
  missionDes->SetText(passes.GetMissionDes(machine));
  missionFill->SetFill(part.part);
  missionFillTxt->SetText(part.Text());
  missionStarTxt->SetText("+" + std::to_string(passes.GetCurMissionStars(machine)));
}

void ToolNewSlotsTips::ShowBetLimit(float part) {
  constexpr int kDigits = 9;
  missionPart->SetActive(false);
  betPart->SetActive(true);
  betFill->SetFill(std::min(part, 1.F));
  const std::int64_t bet = NewSlotsPassSystem::Instance().GetCurMissionBet(NewSlotsPassSystem::ThemeHere());
  betTxt->SetText("Missions count with a bet of\n" + Coins::TransGoldValue(bet, kDigits) + " or more");
}

void ToolNewSlots::InitUI() {
  themeID = NewSlotsPassSystem::ThemeHere();
  NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
  node->SetActive(passes.IsNewSlotsTheme(themeID) && passes.HasPass(themeID));
  if (!node->ActiveSelf()) return;
  MachineLook{themeID}.Show(*icon, *mResLoader, "host");
  auto* const clock = timeTxt->node->GetOrAdd<TimeTxtCountdown>();
  clock->countdownTime = passes.GetThemeLastTimeNo10(themeID);
  clock->SetPlusDes("");
  clock->callback = [this] { node->SetActive(false); };
  clock->UpdateDay();
  UpdateView();
}

void ToolNewSlots::OnListenEvent() {
  Listen<RspGetNewSlotsPassNotifyEvent>([this](const RspGetNewSlotsPassNotifyEvent&) {
    if (!node->ActiveSelf()) return;
    UpdateView();
    ShowBet();
  });
  Listen<RspNewSlotsPassReward>([this](const RspNewSlotsPassReward&) { UpdateView(); });
  Listen<UpdateNewSlotsMission>([this](const UpdateNewSlotsMission&) { UpdateView(); });
  Listen<RspNewSlotsResetEvent>([this](const RspNewSlotsResetEvent&) { UpdateView(); });
  Listen<BetChangeEvent>([this](const BetChangeEvent&) {
    if (node->ActiveSelf()) ShowBet();
  });
  Listen<NewSlotsSwitchNextMission>([this](const NewSlotsSwitchNextMission&) {
    if (node->ActiveSelf()) ShowBet();
  });
}

void ToolNewSlots::UpdateView() {
  if (!node->ActiveSelf()) return;
  NewSlotsPassSystem::Instance().CountWaiting();
  const MissionPart part(themeID);
  Progress->SetFill(part.part);
  ProTxt->SetText(part.Text());
}

ToolNewSlotsTips* ToolNewSlots::Tips() {
  if (!tips) tips = CreateToolTips<ToolNewSlotsTips>("ToolNewSlotsTips");
  if (tips) tips->Show();
  return tips.Get();
}
void ToolNewSlots::ShowMission() {
  if (ToolNewSlotsTips* const tip = node->ActiveSelf() && !IsLocked() ? Tips() : nullptr) tip->ShowMissionProgress();
}

// Called after a change of the bet or of the mission. Shows the mission, or the lowest bet that counts for it.
void ToolNewSlots::ShowBet() {
  NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
  const bool isEnough = passes.CheckBet(themeID), wasLocked = std::exchange(isLock, !isEnough);
  lockobj->SetActive(!isEnough);
  if (isEnough && !wasLocked) return ShowMission();
  if (ToolNewSlotsTips* const tip = IsLocked() ? nullptr : Tips())
    tip->ShowBetLimit(float(GetSystem<IBetSystem>()->GetCurBet()) /
                      float(std::max<std::int64_t>(1, passes.GetCurMissionBet(themeID))));
}
