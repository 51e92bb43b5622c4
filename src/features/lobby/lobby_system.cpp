#include "features/lobby/lobby_system.h"

#include "api/account.h"
#include "api/activities.h"
#include "api/balance.h"
#include "api/broadcast.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/login.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/passes.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/profile_model.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/tips.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/reflection/type_info.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/time.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/messages.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/timer.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
using C_Common::RankType;
namespace LayerID = Define::C_Layer::LayerID;

void LobbySystem::OnInit() {
  AddMoments();
  AddListenerEvent();
  Timer::Schedule({*this, &LobbySystem::UpdateGolbalScheduler}, 0, true, 1, true);
}

static constexpr UnseenRewards::News kNewTier{"UntoldVipTier"};
static constexpr auto kKnownTier = "KnownVipTier";

// Tells the player about a new VIP tier. `when`: place in the queue of pop-ups; `delay`: in seconds.
Task<> LobbySystem::ShowNewTier(PopUpPriority when, double delay) {
  const int login = logins_;
  co_await RealSeconds(delay);
  const QueuedPopUp mine = co_await WaitInPopUpQueue(when, *this);
  if (login != logins_ || !kNewTier.IsLeft()) co_return;  // the player has logged out, or has seen the tier
  co_await Closed(LayerManager::OpenPanel(LayerID::UIVipLvUp));
  kNewTier.MarkSeen();
}

void LobbySystem::AddListenerEvent() {
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::UnseenRewards, *this, [this] { ++logins_; });
  Listen<LvlUpEvent>([this](const LvlUpEvent&) { CheckXZAllModule(); });
  Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent& event) {
    if (!event.upLevel) return;
    kNewTier.Keep();
    GetSystem<IStorageSystem>()->SetDataById(kKnownTier, int(GetModel<IVipModel>()->VipInfo()->vipLv));
    ShowNewTier(PopUpPriority::VipTier).Detach();
  });
  // Shows a VIP tier that the player hasn't seen yet. Waits first, as the server reports purchases only after the
  // login.
  Lifecycle::At(LifecycleEvent::Platform, *this, [this] {
    constexpr double kPurchaseDelay = 6;
    const auto vip = GetModel<IVipModel>()->VipInfo();
    const int tier = vip ? *vip->vipLv : 0;
    const int known = GetSystem<IStorageSystem>()->GetDataByIdOr<int>(kKnownTier, tier);
    GetSystem<IStorageSystem>()->SetDataById(kKnownTier, tier);
    if (tier > known) kNewTier.Keep();
    if (kNewTier.IsLeft()) ShowNewTier(PopUpPriority::PopUps, kPurchaseDelay).Detach();
  });
  Listen<RspAccountBindAward>([this](const RspAccountBindAward& event) {
    LogInfo("RspAccountBindAward " + msg::ToText(*event.award));
    const auto stats = GetModel<IPlatModel>()->Section<PlatEvent::UserStatsInfo>();
    if (event.award->fbBind < 1 || !stats) return;
    stats->fbBind = *event.award->fbBind;
    UnseenRewards::Show("ACCOUNT LINKED", PlatEvent::RewardInfo{.coin = *event.award->coin}, *this).Detach();
  });
  Listen<BindResultEvent>([this](const BindResultEvent& event) {
    constexpr int kBound = 1, kPending = 2, kFacebook = 1;
    constexpr const char* kLoginTypes[] = {"", "fb_88", "apple", "gmail_88"};
    const int state = event.result.bindState, platform = GetModel<IClientState>()->BindPlatType();
    LogInfo(FormatText("BindResultEvent {0} {1}", state, event.result.msg));
    if (state == kPending) return;
    if (state != kBound) {
      const std::string name = platform == kFacebook ? "Facebook" : "Apple";
      LayerManager::OpenPanel(
          LayerID::UITip, UITipData{.context = name + " connection failed.\nReturn to the login interface to connect.",
                                    .sureClose = [this] { GetSystem<ILoginSystem>()->LoginOut(); }});
      return;
    }
    const Ref<IPlatNet> net = GetNet<IPlatNet>();
    net->RsqGetUserStatsInfo(GetModel<IAccountModel>()->UserID());
    if (platform < kFacebook || platform >= int(std::size(kLoginTypes))) return;
    Preferences::SetText("LoginType", kLoginTypes[platform]);
    ReqAccountBindAward(platform);
  });
  Listen<CheckGoldSyncEvent>([](const CheckGoldSyncEvent& event) {
    LogInfo(FormatText("CheckGoldSync {0},reason:{1},needSync:{2},old:{3},new:{4},add:{5}", ValueName(event.type),
                       event.reason, event.needSyncValue, event.oldGold, event.newGold, event.addGold));
  });
}

// --- Each second ---

void LobbySystem::UpdateGolbalScheduler() {
  if (GetSystem<ISceneSystem>()->IsAtLogin() || !GetModel<IPlatModel>()->UserInfo()) return;
  Lifecycle::Announce(LifecycleEvent::Second);
}

// Adds tasks that run at certain events, or every few seconds.
void LobbySystem::AddMoments() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    const Ref<ILobbyModel> lobby = GetModel<ILobbyModel>();
    lobby->BackToLobbyTimes = 0;
    lobby->LobbyContentY = 0;  // scrolls the list of machines to the top
    lobby->VisibleOnScreenId({});
  });
  Lifecycle::Every(15, SecondOrder::Broadcast, *this, [this] { GetSystem<IBroadCastSystem>()->ReqGetBroadcastList(); });
  Lifecycle::Every(15, SecondOrder::Downloads, *this, [this] { CheckXZModuleLow(); });
  Lifecycle::Every(10, SecondOrder::TeamMatch, *this, [this] {
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    const auto match = activities->CLevelCfg<PlatEvent::ActiveCTeamMatchCfg>(CLevel::GroupRank);
    if (match && activities->IsActiveOpen(CLevel::GroupRank) &&
        GetModel<ILevelModel>()->PerformLevel() >= match->teamMatchLockLv - 1)
      GetNet<IPlatNet>()->ReqActiveSend(int(CLevel::GroupRank), msg::Serialize(PlatEvent::TeamMatchSend{.acType = 2}));
  });
}

// --- Other functions ---

bool LobbySystem::CheckIsSocialFinish(std::int64_t triggerTime) {
  return GetSystem<IServerClock>()->GetServerMillTime() - triggerTime >= C_Common::SocialProgressWait;
}

void LobbySystem::SetIsShowGrowthFund() {
  const auto growUpInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserGrowUpInfo>();
  if (!growUpInfo) return;
  const auto& fund = *growUpInfo;
  bool show = fund.deadStatus == 0 || GetSystem<IServerClock>()->GetServerMillTime() < fund.deadStatus;
  const auto cfg = GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::GrowthFund);
  const bool isBought = fund.passInfo && fund.passInfo->plusFlag == 1;
  if (isBought && cfg && !cfg->levelCfgs.empty() && fund.passInfo->lv >= cfg->levelCfgs.back()->lv)
    show = !GetSystem<IPlatSystem>()->IsGrowthFundPassCollect();
  GetModel<ILobbyModel>()->IsShowGrowthFund(show);
}

void LobbySystem::OpenVipInfo() {
  LayerManager::OpenPanel(GetModel<IVipModel>()->IsNewVip() ? LayerID::UINewVipInfo : LayerID::UIVipInfo);
}

bool LobbySystem::CheckVersionTip() {
  const auto cfg = GetModel<IQHModel>()->GetVersionTipCfg();
  if (!cfg.bDKShow || cfg.platVer <= 0) return false;
  const int installed = NumberOr<int>(GetSystem<ISDKSystem>()->GetPlatVersion());
  return installed > 0 && installed < cfg.platVer;
}
