#include "features/stamps/stamp_system.h"

#include "api/account.h"
#include "api/connection.h"
#include "api/downloads.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/json.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/theme_tools.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "features/stamps/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_name_config.h"
#include "features/stamps/stamp_panels.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/stamps.h"
#include "slot/events/bars.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

// --- Data from the server ---

StampModel& StampModel::Instance() { return dynamic_cast<StampModel&>(*GameApp::Interface().GetModel<IStampModel>()); }
StampSystem& StampSystem::Instance() {
  return dynamic_cast<StampSystem&>(*GameApp::Interface().GetSystem<IStampSystem>());
}
static StampModel& Data() { return StampModel::Instance(); }

void StampModel::TakeConfig(const std::string& json) {
  if (auto names = GetUtility<IJson>()->Decode<StampNameConfig>(json)) StampNameData = std::move(*names);
}
void StampModel::UpdateStampInfo(std::int64_t seasonReTime, int seasonRound) {
  UserStampInfo().seasonReTime = seasonReTime;
  UserStampInfo().seasonRound = seasonRound;
}
void StampModel::Forget() {
  StampNewStamp.clear();
  MachineStmapPool.clear();
  ShinyCollectCfg.reset();
  NeedSpinCollectTips = true;
  BShowStampGuide = BShowStampFullGuide = SpinNew = false;
  AddStampStarCount = 0;
}

static constexpr auto kNewStamps = "NEW STAMPS";

// Shows a reward of the star house or of a magic stamp. Under the title, it is shown again if the player misses it.
static void ShowNew(const std::string& title, const msg::Sub<RewardInfo>& reward) {
  if (reward) UnseenRewards::Keep(title, reward);
  System<INotifySystem>()->GetAwardByReward(reward, [title, reward] { UnseenRewards::MarkSeen(title, reward); });
}

void StampSystem::OnInit() {
  constexpr int kDownload = 15, kCheck = 60;
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [] { Data().Forget(); });
  Lifecycle::At(LifecycleEvent::ConfigTexts, ConfigTextsOrder::Stamps, *this, [] {
    ReleaseManager::Instance().LoadJson("StampNameConfig", {},
                                        [](const AssetRef<TextAsset>& text) { Data().TakeConfig(text->text); });
  });
  // Forgets stamps that the last session hasn't shown. UnseenRewards has saved them, and shows them after the login.
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    fromSpins_.clear();
    Data().FullBooks().clear();
  });
  Lifecycle::Every(kDownload, SecondOrder::StampSeason, *this, [this] { CheckXZSeasonInBack(Data().CurSeason()); });
  Lifecycle::Every(kCheck, SecondOrder::Stamps, *this, [this] { CheckeReset(); });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { InitStampData(); });
  Listen<RspShinySpinEvent>([](const RspShinySpinEvent&) {
    PlatEvent::UserStampInfo& userStamps = Data().UserStampInfo();
    // If there are fewer spins than before the request, the server has already sent the new number.
    if (userStamps.shinyCollect < Data().SpinsBefore) return;
    const int atOnce = Data().SpinsAtOnce;
    userStamps.shinyRewardSt = atOnce == 0 ? userStamps.shinyRewardSt + 1 : 0;
    // Subtracts only the used spins, as the prizes may have brought new ones.
    userStamps.shinyCollect = std::max(0, userStamps.shinyCollect - std::max(1, atOnce));
  });
  Listen<RspCollectNoviceReward>(
      [this](const RspCollectNoviceReward& event) { ShowRoadGift(event.msg->reward).Detach(); });
  // If the player has left the shiny slot before the reply, the reward opens on the page where the player is now.
  Listen<RspShinySpinEvent>([](const RspShinySpinEvent& event) {
    if (Data().SpinsAtOnce > 0 && event.msg->reward) UnseenRewards::ShowIfPageClosed("UIStampSlots", event.msg->reward);
  });
  Listen<RspCollectShinySpinEvent>([](const RspCollectShinySpinEvent& event) {
    if (event.msg->reward) UnseenRewards::ShowIfPageClosed("UIStampSlots", event.msg->reward);
  });
  // A new round starts with an empty album, without new stamps.
  Listen<Rsp_ResetCurSeasonStampEvent>([](const Rsp_ResetCurSeasonStampEvent& event) {
    std::erase_if(Data().StampNewStamp, [&event](const auto& stamp) { return stamp.first == event.msg->season; });
  });
  Listen<RspStampHistoryEvent>([](const RspStampHistoryEvent& event) {
    Data().HistoryStamps = event.msg->historyList;
    LayerManager::OpenPanel(LayerID::UIStampHistory);
  });
  Listen<RspStampMagicExchangeEvent>([](const RspStampMagicExchangeEvent& event) {
    StampPackage package{.type = kFromMagicStamp};
    package.stampList.push_back(event.msg->stampInfo);
    ShowNew(kNewStamps, RewardInfo{.stamp = std::move(package)});
  });
  Listen<RspStampExchangeEvent>([](const RspStampExchangeEvent& event) { ShowNew("STAR HOUSE", event.msg->reward); });
  Listen<RspStampAlbumCollectEvent>(
      [](const RspStampAlbumCollectEvent& event) { UnseenRewards::Keep(kRewardTitle, PaidFor(*event.msg)); });
  Listen<RspGetStampSpinEvent>([this](const RspGetStampSpinEvent& event) { TakeFromSpin(event.stampPackage); });
  Listen<HandleSpinFinishEvent>([this](const HandleSpinFinishEvent&) { ShowFromSpins().Detach(); });
}

void StampSystem::InitStampData() {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const auto stampSystemCfg = GetModel<IPlatConfig>()->Section<StampSystemCfg>();
  if (!user) return;
  const PlatEvent::UserStampInfo& userStamps = user->userStampInfo.ensure();
  Data().Take(user->userStampInfo);
  if (const auto season = GetStampSeasonCfg(userStamps.section, userStamps.season)) Data().CurStampSectionCfg = season;
  if (stampSystemCfg)
    for (std::size_t i = 0; i < stampSystemCfg->stampSeasonCfg.size(); ++i)
      LogInfo("邮票赛季配置" + std::to_string(i) + msg::ToText(*stampSystemCfg->stampSeasonCfg[i]));
  LogInfo("邮票信息" + msg::ToText(userStamps));
}

bool StampSystem::HasFreePack() const {
  return Data().UserStampInfo().freeTime <= GetSystem<IServerClock>()->GetServerTime();
}
int StampSystem::Waiting() const {
  return HasFreePack() + Data().UserStampInfo().shinyCollect + MagicCount(PropId::VERSATILE_STAMPS) +
         MagicCount(PropId::MYSTIC_STAMPS);
}

bool StampSystem::HasBoot(Define::C_Common::PluginBootState bit) const {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  return user && IMissionSystem::IsLevelReceive({*user->pbStatus}, int(bit));
}
bool StampSystem::IsGuided() const {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  return user && (user->pbStatus & 1) && GetModel<IQHModel>()->GetNewPlayerGuideShow();
}

msg::Sub<RewardInfo> StampSystem::PaidFor(const PlatEvent::Rsp_NotifyAlbumCollect& full) {
  RewardInfo paid{.coin = full.all == 1 ? *full.seasonCoins : 0};
  for (const std::int64_t coins : full.coins) paid.coin += coins;
  return paid;
}

// --- New stamps ---

int StampSystem::CheckTypeStampNum(const std::vector<msg::Sub<StampInfo>>& stamps, int season, int type) {
  int count = 0;
  for (const auto& stamp : stamps)
    if (const auto cfg = GetCfgByInfoStampID(stamp->stampID, season); cfg && cfg->type == type) count += stamp->num;
  return count;
}

void StampSystem::TakeCopies(const StampProp& stamp, int before) {
  const auto known = GetCfgByInfoStampID(stamp.stampID, stamp.stampSeason);
  if (!known)
    return LogError("没有找到邮票数据: season :" + std::to_string(*stamp.stampSeason) +
                    ",stampID:" + std::to_string(*stamp.stampID));
  Data().AddStampStarCount += known->star * (stamp.totalNum - before);
  if (before == 0) Data().StampNewStamp.emplace(*stamp.stampSeason, *stamp.stampID);
  if (known->type == StampRules::kShiny) TakeSpins(stamp, known->star, before == 0);
}

void StampSystem::TakeSpins(const StampProp& stamp, int stars, bool isNew) {
  const auto stampSystemCfg = GetModel<IPlatConfig>()->Section<StampSystemCfg>();
  if (!stampSystemCfg) return;
  const int season = stamp.stampSeason;
  int spins = StampRules::SpinsFor(stamp.totalNum, stars, stampSystemCfg->shinyStampTimes, stampSystemCfg->shinyTimes);
  if (const auto album = GetStampSeasonCfg(Data().UserStampInfo().section, season); album && isNew) {
    const int owned = GetModel<IGoodsModel>()->GetUserShinyStampCount(season);
    spins += StampRules::SpinsForGoals(owned - 1, owned, album->shinyCollect, album->shinyColectTimes);
  }
  spins = std::max(spins, 0);
  Data().UserStampInfo().shinyCollect += spins;
  auto& shown = Data().ShinyCollectCfg;
  if (isNew && (!shown || shown->season != season)) shown = StampShinyCollectCfg{.season = season};
  if (shown && shown->season == season) shown->addNum += spins;
}

void StampSystem::TakeFromSpin(const msg::Sub<StampPackage>& package) {
  constexpr std::size_t kMaxStamps = 100;
  SendEvent(UpdateStampEvent{});
  if (package->source != STAMP_SPIN) return;
  Data().SpinNew = std::ranges::any_of(
      package->stampList, [this](const auto& stamp) { return CountOf(stamp->stampID, stamp->season) == stamp->num; });
  SendEvent(PushThemeToolItemEvent{LobbyBtnIDEnum::Stamp});
  for (const auto& stamp : package->stampList)
    Data().MachineStmapPool.push_back({stamp, GetSystem<IServerClock>()->GetServerTime()});
  while (Data().MachineStmapPool.size() > kMaxStamps) Data().MachineStmapPool.pop_front();
  if (!Data().NeedSpinCollectTips && !Data().AlbumCollect()) return;
  fromSpins_.push_back(package);
  UnseenRewards::Keep(kNewStamps, RewardInfo{.stamp = package});
  if (!GetSystem<ISceneSystem>()->IsInGame()) ShowFromSpins().Detach();
}
// Shows the stamps that spins have won: after the current spin, or in the lobby if the player has left the machine.
Task<> StampSystem::ShowFromSpins() {
  if (fromSpins_.empty()) co_return;
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Stamps, *this);
  if (!mine.IsHis() || fromSpins_.empty()) co_return;
  const auto markSeen = [packages = fromSpins_] {
    for (const auto& package : packages) UnseenRewards::MarkSeen(kNewStamps, RewardInfo{.stamp = package});
  };
  GetSystem<INotifySystem>()->ShowStampCollectAwardEx(Joined(std::exchange(fromSpins_, {})), markSeen, STAMP_SPIN);
}

// Shows the gift that new players get for an unlocked feature. If the gift opens the panel for magic stamps, a guide
// explains this panel.
Task<> StampSystem::ShowRoadGift(msg::Sub<RewardInfo> gift) {
  co_await UnseenRewards::Show("A GIFT FOR YOU", gift, *this);
  if (LayerManager::FindPanel("UIStampMagicSelectDialog")) LayerManager::OpenPanel(LayerID::UIStampMagicGuide);
}

void StampSystem::ReSetStampLocalData() {
  Data().MachineStmapPool.clear();
  ShowFromSpins().Detach();
}

void StampSystem::ShowUnLockStampPack() {
  StampPackage package{.source = 0, .type = kOwnedStamps, .star = 0, .num = 3};
  for (const auto& stamp : GetModel<IGoodsModel>()->GetUserStampList(Data().CurSeason()))
    package.stampList.push_back(
        StampInfo{.season = *stamp->stampSeason, .stampID = *stamp->stampID, .num = *stamp->totalNum});
  if (!package.stampList.empty())
    GetSystem<INotifySystem>()->GetAwardByReward(RewardInfo{.stamp = std::move(package)}, {}, false);
}

// --- Magic stamps ---

int StampSystem::MagicCount(PropId prop) const {
  const auto props = GetModel<IGoodsModel>()->GetUserExpirePropList(int(prop));
  return int(std::ranges::count_if(props, [now = GetSystem<IServerClock>()->GetServerTime()](const auto& each) {
    return each->totalNum > 0 && each->expireTime > now;
  }));
}
std::int64_t StampSystem::MagicEnd(PropId prop) const {
  std::int64_t end = 0;
  for (const auto& each : GetModel<IGoodsModel>()->GetUserExpirePropList(int(prop)))
    if (each->totalNum > 0 && each->expireTime > GetSystem<IServerClock>()->GetServerTime())
      end = end == 0 ? *each->expireTime : std::min<std::int64_t>(end, *each->expireTime);
  return end;
}

void StampSystem::AddMagiStamp(const msg::Sub<PropExpireInfo>& info) {
  const auto prop = PropId(*info->propID);
  SendEvent(UpdateStampEvent{});
  const bool isMagic = prop == PropId::MYSTIC_STAMPS || prop == PropId::VERSATILE_STAMPS;
  if (isMagic && !GetModel<IRankModel>()->EndInfo()) SelectMagicStamp(prop);
}
bool StampSystem::CanUseMagic(PropId prop) const {
  return MagicCount(prop) > 0 && !GetNet<IPlatNet>()->IsAwaited(EXCHANGE_MAGIC_STAMP);
}
void StampSystem::SelectMagicStamp(PropId prop) {
  if (CanUseMagic(prop) && !LayerManager::FindPanel("UIStampMagicSelectDialog"))
    LayerManager::OpenPanel(LayerID::UIStampMagicSelectDialog, MagicStampData{.propId = prop});
}

// --- Seasons ---

void StampSystem::OpenStampPanel(int) { LayerManager::OpenPanel(LayerID::UIStamp); }
void StampSystem::OpenHistoryPanel() { ReqHistoryStamp(); }

bool StampSystem::CheckIsNewStamp() const {
  const auto indepCfg = GetModel<IPlatConfig>()->Section<IndependentCfg>();
  const std::int64_t begins = indepCfg ? *indepCfg->stampSeasonFive : 0;
  const std::int64_t created = GetModel<IAccountModel>()->CreateTime();
  return created > 0 && created * 1000 < begins && GetSystem<IServerClock>()->GetServerMillTime() >= begins &&
         !GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::Stamp);
}

bool StampSystem::CheckXZSeason(int season) const {
  return season >= 1 && GetSystem<IXZSystem>()->CheckXZByType(std::to_string(-season - 60));
}
void StampSystem::CheckXZSeasonInBack(int season) {
  if (CheckXZSeason(season)) GetSystem<IXZSystem>()->StartXZModuleInBack(std::to_string(GetSeasonXZType(season)));
}

void StampSystem::CheckeReset() {
  const auto& season = Data().CurStampSectionCfg;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (season && now >= season->endTime) GetNet<IPlatNet>()->ReqGetPlatInfo();
  const std::int64_t round = Data().UserStampInfo().seasonReTime;
  if ((!season || season->roundSt != 0) && round > 0 && now * 1000 >= round) AskForNextRound();
}
// Requests the next round, at most once a minute. The reply may still have the old round.
void StampSystem::AskForNextRound() {
  constexpr std::int64_t kPause = 60;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (now < roundAskedAt_ + kPause) return;
  roundAskedAt_ = now;
  ReqResetCurSeasonStamp(0);
}
