#include "features/guide/guide_system.h"

#include "api/account.h"
#include "api/machine_events.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/profile_model.h"
#include "api/report.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/log.h"
#include "features/guide/guide_panels.h"
#include "features/guide/panel_ids.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/net/slot_game_net.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::C_Report::UserAction;

namespace {
constexpr std::string_view kSteps[] = {"UIGuideStart", "UIGuideFirstSpin", "UIGuideSecondSpin", "UIGuideSocial"};
const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }
}  // namespace

void GuideSystem::OnInit() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { OnEnterMachine(); });
  Listen<SpinGuideEvent>([this](const SpinGuideEvent& event) { OnSpinShown(event.IsReEnter); });
  Listen<SlotPauseEvent>([this](const SlotPauseEvent& event) { OnPause(event.needPause); });
  Listen<PlayerBankruptEvent>([](const PlayerBankruptEvent& event) {
    LogInfo("破产请求保护接受");
    if (event.msg && event.msg->coin > 0)
      LayerManager::OpenPanel(LayerID::UIGuideAward, UIGuideAwardData{.awardNum = event.msg->coin});
  });
}

// --- The player's progress ---

bool GuideSystem::IsNeedGuide() {
  const auto stats = GetModel<IProfileModel>()->UserStatsInfo();
  if (!stats || stats->guideDot >= kChangeBet) return false;
  return stats->totalSpin == 0 || stats->guideDot >= kStart;
}

void GuideSystem::OnEnterMachine() {
  // Starts the guide again in two cases: for another player, or if the first award was never collected.
  const std::int64_t player = GetModel<IAccountModel>()->UserID();
  const bool isCutOff = currentStep_ == kStart && !LayerManager::FindPanel("UIGuideStart");
  if (std::exchange(userID_, player) != player || isCutOff) Reset();
  if (currentStep_ != 0 || !IsNeedGuide()) return;
  const int dot = GetModel<IProfileModel>()->UserStatsInfo()->guideDot;
  LogInfo("Guide step:" + std::to_string(dot));
  StartGuide(dot);
}

void GuideSystem::StartGuide(int step) {
  nextStep_ = std::clamp(step + 1, int(kStart), int(kEnd));
  NextStep();
}

void GuideSystem::OnSpinShown(bool isReEnter) {
  LogInfo(std::string("Guide SpinGuideEvent IsReEnter:") + TrueOrFalse(isReEnter));
  if (!isReEnter && (currentStep_ == kFirstSpin || currentStep_ == kSecondSpin)) NextStep();
}

// Hides the guide while something else covers the machine. Afterwards the guide continues.
void GuideSystem::OnPause(bool needPause) {
  needPauseGuide_ = needPause;
  LogInfo(std::string("Guide SlotPauseEvent:") + TrueOrFalse(needPause));
  if (std::exchange(needResumeGuide_, false)) NextStep();
  for (const std::string_view panel : kSteps)
    needPause ? LayerManager::HidePanel(panel) : LayerManager::ShowPanel(panel);
}

void GuideSystem::NextStep() {
  ReportGuideStep();
  if (nextStep_ == kEnd) return LogInfo("引导结束");
  if (needPauseGuide_) {
    needResumeGuide_ = true;
    return;
  }
  currentStep_ = nextStep_++;
  Begin(currentStep_);
}

void GuideSystem::ReportGuideStep() {
  if (currentStep_ == 0) return;
  GetNet<IPlatNet>()->ReqDotNoviceGuide(currentStep_);
  if (const auto stats = GetModel<IProfileModel>()->UserStatsInfo()) stats->guideDot = currentStep_;
}

// --- The steps ---

void GuideSystem::Begin(int step) {
  const auto askForSpin = [this](int panel, const Define::C_Report::ReportData& action) {
    LayerManager::OpenPanel(panel, UIGuideSpinData{.callback = [this, action] {
                              GetSystem<IReportSystem>()->ReportUserAction(action);
                              ReportGuideStep();
                            }});
  };
  switch (step) {
    case kStart:
      return GiveStartAward();
    case kFirstSpin:
      return askForSpin(LayerID::UIGuideFirstSpin, GuideFirstSpin);
    case kSecondSpin:
      return askForSpin(LayerID::UIGuideSecondSpin, GuideSecondSpin);
    case kChangeBet:
      GetSystem<IReportSystem>()->ReportUserAction(GuideChangeBet);
      ReportGuideStep();
      return OpenGuideChangeBet();
  }
}

// Gives the first award: coins that the player already owns, but that are hidden until the player collects them.
void GuideSystem::GiveStartAward() {
  constexpr std::int64_t kAward = 5'000'000;
  const Ref<IUserModel> user = GetModel<IUserModel>();
  const std::int64_t award = std::min(kAward, user->Gold());
  user->RevealAllCoins();  // if the player left during this step before, the award is still hidden
  user->HideCoins(award);
  LayerManager::OpenPanel(LayerID::UIGuideStart,
                          UIGuideAwardData{.callback =
                                               [this] {
                                                 GetSystem<IReportSystem>()->ReportUserAction(GuideStart);
                                                 NextStep();
                                               },
                                           .awardNum = award});
}

bool GuideSystem::ShowAddBet(GuideAddBet hint) { return OpenGuideAddBet(hint); }

// --- A player without coins ---

bool GuideSystem::ShowAward(PopScene at) {
  if (at != PopScene::Bankruptcy) return false;
  LogInfo("GuideSystem -> 破产送奖");
  const Ref<IPayments> payments = GetSystem<IPayments>();
  if (payments->GetIsBuy() || GetModel<IUserModel>()->Gold() >= GetModel<ISlotGameModel>()->CurNormalMinBet) {
    payments->SetIsBuy();
    return false;
  }
  LogInfo("****** GuideSystem -> 发送破产请求 ******");
  SlotGameNet::Instance->ReqBankruptcyProtection();
  return true;
}
