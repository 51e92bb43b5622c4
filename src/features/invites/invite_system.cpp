#include "features/invites/invite_system.h"

#include "api/client_state.h"
#include "api/constants.h"
#include "api/lifecycle.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/profile_model.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "features/invites/invite_events.h"
#include "features/invites/messages.h"
#include "features/invites/panel_ids.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "rules/bits.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"

using namespace Define;
namespace LayerID = C_Layer::LayerID;

static constexpr int kWindow = 0;  // the invitation's number among the windows whose openings the server counts

void FBInviteSystem::OnInit() {
  Listen<RspLimitLinkAwardEvent>([this](const RspLimitLinkAwardEvent& event) {
    coin_ = event.msg->coin;
    if (coin_ > 0) UnseenRewards::Keep(kRewardTitle, PlatEvent::RewardInfo{.coin = coin_});
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Invitation, *this, [this] {
    // the login data has the current number of invitations shown
    timesShown_.reset();
    // Forgets an award that the last session hasn't shown. UnseenRewards shows it after the login, and it mustn't be
    // shown twice.
    coin_ = 0;
    if (GetFBInvite()) ReqLimitLinkAward(std::exchange(linkId_, ""));
  });
}

bool FBInviteSystem::GetIsShowVVipInvite(bool checkTrigger) {
  constexpr int kMinDollars = 100;  // lowest total of purchases, in dollars
  const auto stats = GetModel<IProfileModel>()->UserStatsInfo();
  if (!stats || stats->totalPurchase < kMinDollars) return false;
  return !checkTrigger || !GetModel<IClientState>()->GetClientStatus(C_Common::ClientStatusType::VVipInvite);
}

bool FBInviteSystem::GetInviteStatus(int type) {
  const auto indepInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserIndepInfo>();
  return indepInfo && HasBit(indepInfo->liftTimeSt, type);
}

// --- Pop-ups ---

bool FBInviteSystem::ShowFBInviteAward() {
  if (coin_ < 1) return false;
  ReqPropClientWindow(kWindow);
  GetSystem<IReportSystem>()->ReportClickAction(C_Report::ClickAction::FBAwardClick);
  return bool(LayerManager::OpenPanel(LayerID::UIFBInviteAward, UIFBInviteAwardData{.coin = std::exchange(coin_, 0)}));
}

std::int64_t FBInviteSystem::TimesShown() {
  const auto indepInfo = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserIndepInfo>();
  return indepInfo && !indepInfo->clientSum.empty() ? indepInfo->clientSum.front() : 0;
}

// Invites the player a limited number of times, and not again on the day of a refusal.
bool FBInviteSystem::ShowFBInvite() {
  using S_UIThemeUser::FBInvitePop;
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const auto refused = storage->GetDataByIdOr<std::int64_t>(FBInvitePop);
  if (ISignedSystem::DiffDays(dayOf(refused), dayOf(now)) <= 0) return false;

  const std::int64_t shown = timesShown_ ? *timesShown_ : TimesShown();
  const QHModelData::EmailCommunity community = GetModel<IQHModel>()->GetEmailCommunity();
  if (!community.bShow || community.ShowCount < shown) return false;

  ReqPropClientWindow(kWindow);
  const auto refuse = [storage, clock = GetSystem<IServerClock>()] {
    storage->SetDataById(FBInvitePop, std::int64_t(clock->GetServerTime()));
  };
  if (LayerManager::OpenPanel(LayerID::UIFBInvitePop, UIFBInvitePopData{.call = refuse})) return true;
  refuse();
  return false;
}

bool FBInviteSystem::ShowVVipInvite() {
  if (!GetIsShowVVipInvite(true)) return false;
  GetNet<IPlatNet>()->ReqOperClientStatus(C_Common::ClientStatusType::VVipInvite);
  return bool(LayerManager::OpenPanel(LayerID::UIVVipInvite));
}
