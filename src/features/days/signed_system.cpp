#include "features/days/signed_system.h"

#include "api/account.h"
#include "api/balance.h"
#include "api/lifecycle.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/pop_scene.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/user.h"
#include "engine/log.h"
#include "features/days/messages.h"
#include "features/days/panel_ids.h"
#include "features/days/sign_in_events.h"
#include "protocol/PlatData/days.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace Define::S_UIThemeUser;

namespace {

// The server's numbers for the two calendars.
constexpr int kWeeklyCalendar = 1, kNewAccountCalendar = 2;

// Machines in which the player has spun today.
struct ThemeSpinData {
  std::vector<int> ThemeIDs;
  template <class T>
  using Members = MemberTable<&T::ThemeIDs>;
};

}  // namespace

void SignedSystem::OnInit() {
  wait_.lost = [this] { bShowUI_ = false; };
  Listen<RspReceiveSignAward>([this](const RspReceiveSignAward& event) { TakeReply(event.info); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    granted_.reset();  // removes the reward; if the player hasn't seen it yet, UnseenRewards shows it after the login
    HideReward({});
  });
  Listen<ReservedCoinsUsedEvent>([](const ReservedCoinsUsedEvent&) { UnseenRewards::MarkSeen(kRewardTitle); });
  // UnseenRewards hides the unseen reward again at the next login.
  Lifecycle::At(LifecycleEvent::Logout, *this, [this] { HideReward({}); });
}

// --- The day's reward ---

bool SignedSystem::JudgeSigned() {
  const auto info = GameApp::Interface().GetModel<IPlatModel>()->SignInfo();
  return info && DiffDays(GetUnixDateTimeSeconds13(*info->successTime), GetCurServerTime()) == 0;
}

bool SignedSystem::CheckSigned() {
  if (granted_ && granted_->userID != GetModel<IAccountModel>()->UserID()) granted_.reset();
  if (granted_ || JudgeSigned()) return false;
  isNewAccountRequest_ = JudgeNew();
  if (const auto info = GetModel<IPlatModel>()->SignInfo()) progressBefore_ = msg::Clone(*info);
  ReqReceiveSignAward(isNewAccountRequest_ ? kNewAccountCalendar : kWeeklyCalendar);
  return true;
}

// Keeps an unseen reward out of the shown balances. Null: none.
void SignedSystem::HideReward(const msg::Sub<PlatEvent::RewardInfo>& reward) {
  GetModel<IUserModel>()->ReserveCoins(reward ? *reward->coin : 0);
  // The calendar of new accounts shows only coins.
  PendingDiamonds::Reserve(reward && !isNewAccountRequest_ ? *reward->gold : 0);
}

void SignedSystem::TakeReply(const msg::Sub<PlatEvent::Rsp_ReceiveSignAward>& answer) {
  constexpr int kSignedAlready = 1;
  const auto info = GetModel<IPlatModel>()->SignInfo();
  if (!info) return;
  if (answer->errorCode != kSignedAlready) {
    granted_ = {
        {.award = answer, .before = progressBefore_}, GetModel<IAccountModel>()->UserID(), isNewAccountRequest_};
    const auto reward = GetSystem<INotifySystem>()->MergeReward(answer->rewardInfo, answer->rewardInfoAccrue);
    UnseenRewards::Keep(kRewardTitle, reward);
    HideReward(reward);
  } else if (!granted_) {
    LogError("同一天签到" + msg::ToText(*answer));
    info->successTime = GetSystem<IServerClock>()->GetServerMillTime();
  }
  if (!std::exchange(bShowUI_, false)) return;
  wait_.End();
  OpenSignedPanel(false);
}

void SignedSystem::OpenSignedPanel(bool check) {
  bShowUI_ = check && CheckSigned();
  if (bShowUI_) return wait_.Begin();
  if (OpenSign()) return;
  if (JudgeNew())
    LayerManager::OpenPanel(LayerID::UISigned_New, UISigned_NewData());
  else
    LayerManager::OpenPanel(LayerID::UISigned_Normal, UISigned_NormalData());
}

// Opens the calendar with the sign-in that the server has just confirmed (`granted_`). Returns null if it doesn't open.
Ref<UIPanel> SignedSystem::OpenSign(std::string_view panel) {
  if (!granted_ || (!panel.empty() && panel != (granted_->isNew ? "UISigned_New" : "UISigned_Normal"))) return {};
  const Granted now = *std::exchange(granted_, {});
  // stops hiding the reward's coins, because the calendar now shows how the player gets them
  GetModel<IUserModel>()->ReserveCoins(0);
  const PlatEvent::Rsp_ReceiveSignAward& award = *now.award;
  if (const auto info = GetModel<IPlatModel>()->SignInfo()) {
    info->successTime = award.successTime;
    (now.isNew ? info->statusDayNovice : info->statusDay) = *award.statusDay;
    info->accumulate = award.accumulate;
    info->multi = award.multi;
    info->statusAccrue = award.statusAccrue;
  }
  const Ref<UIPanel> calendar =
      now.isNew ? LayerManager::OpenPanel(LayerID::UISigned_New, UISigned_NewData{.signIn = now})
                : LayerManager::OpenPanel(LayerID::UISigned_Normal, UISigned_NormalData{.signIn = now});
  if (!calendar) PendingDiamonds::Reserve(0);
  if (calendar) calendar->OnClosed([this] { ShowNextDay().Detach(); });
  return calendar;
}

// Shows the reward of a new day that began while the calendar was open.
Task<> SignedSystem::ShowNextDay() {
  if (!granted_) co_return PendingDiamonds::Reserve(0);
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  if (!GetSystem<ISceneSystem>()->IsInGame()) co_await Closed(OpenSign());
}

// --- Pop-ups ---

// Shows the sign-in in the lobby. If the player has already entered a machine, shows it later.
bool SignedSystem::ShowAtLobby(PopScene at, std::string_view panel) {
  if (at != PopScene::Login && at != PopScene::BackToLobby) return false;
  const bool isEnteringMachine = LayerManager::IsShown("UILoadingTable");
  if (GetSystem<ISceneSystem>()->IsInGame() || isEnteringMachine || !OpenSign(panel)) return false;
  // Requests today's sign-in, which is still missing if the player was in a machine at midnight.
  CheckSigned();
  return true;
}

// --- Days ---

int SignedSystem::CreateDays() const {
  return std::max(0, DiffDays(GetUnixDateTimeSeconds10(GetModel<IAccountModel>()->CreateTime()), GetCurServerTime()));
}

bool SignedSystem::IsFirstLoginToday(bool) {
  const auto last = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(LAST_LOGIN);
  return DiffDays(GetUnixDateTimeSeconds10(last), GetCurServerTime()) != 0;
}

void SignedSystem::SaveFirstLogin() {
  if (IsFirstLoginToday(true))
    GetSystem<IStorageSystem>()->SetDataById(LAST_LOGIN, GetSystem<IServerClock>()->GetServerTime());
}

void SignedSystem::CheckLoginTimeAndRefershData() {
  if (IsFirstLoginToday(false)) GetSystem<IStorageSystem>()->SetDataById(ThemeSpin, ThemeSpinData());
}
