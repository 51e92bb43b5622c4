#include "features/clubs/club_system.h"

#include "api/account.h"
#include "api/asset_names.h"
#include "api/client_state.h"
#include "api/club.h"
#include "api/level.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/pop_scene.h"
#include "api/profile.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/theme_tools.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "features/clubs/club_events.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/release_manager.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

using namespace PlatEvent;
using msg::Sub;
using enum Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

void ClubSystem::OnInit() {
  constexpr int kOrder = 160;  // position of this system's task among the game's periodic tasks; the lowest runs first
  wait_.lost = [this] {        // called if no reply comes in time; a later reply then opens no page
    profileUserID_ = 0;
    if (std::exchange(isGetClubInfo_, false)) GetSystem<ISDKSystem>()->ShowToast("Please try again");
  };
  Listen<RspGetClubInfoEvent>([this](const RspGetClubInfoEvent&) {
    // Other requests bring this reply, too. The club opens only if the player asked for it.
    if (std::exchange(Clubs::Model().forbidShow, false)) return;
    if (!std::exchange(isGetClubInfo_, false)) return;
    wait_.End();
    ShowFirstClub();
  });
  Listen<RspOperClubInfoEvent>([this](const RspOperClubInfoEvent& event) {
    if (event.oper == ClubOperType::Exit) isGetClubInfo_ = false, curGetClubInfoTime_ = 0;
  });
  Listen<RspNotifyClubAddPointEvent>([this](const RspNotifyClubAddPointEvent& event) {
    Clubs::Model().UpdateMemberPoint(*event.msg, GetModel<IAccountModel>()->UserID());
    SendEvent(PushThemeToolItemEvent{.pushType = Club});
  });
  Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent& event) {
    const auto& base = event.UserStatsInfo ? event.UserStatsInfo->userBaseInfo : nullptr;
    if (profileUserID_ == 0 || !base || base->userID != profileUserID_) return;
    profileUserID_ = 0;
    wait_.End();
    LayerManager::OpenPanel(LayerID::UILobbyUserInfo,
                            UILobbyUserInfoData{.type = UILobbyUserInfoType::Other, .extraMsg = event.UserStatsInfo});
  });
  Listen<RspCollectClubPassAwardEvent>(
      [this](const RspCollectClubPassAwardEvent& event) { ShowAwards(event.msg).Detach(); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Club, *this, [] {
    Clubs::Model().forbidShow = true;
    Clubs::Net().ReqGetClubInfo();
  });
  Lifecycle::Every(5, kOrder, *this, [this] { CheckEnterNextSeason(); });
}

// --- Opening the club's page ---

void ClubSystem::OpenClub() {
  constexpr std::int64_t kMaxAge = 30;  // a cached club younger than this is shown without a request, in seconds
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime(), age = now - curGetClubInfoTime_;
  if (isGetClubInfo_) return;
  GetSystem<IReportSystem>()->ReportClickAction(Click::ClickClubShow);
  if (age < kMaxAge && Clubs::Model().ClubInfo) return ShowFirstClub();
  isGetClubInfo_ = true;
  curGetClubInfoTime_ = now;
  Clubs::Model().forbidShow = false;
  wait_.Begin();
  Clubs::Net().ReqGetClubInfo();
}

void ClubSystem::ShowMember(std::int64_t userID) {
  profileUserID_ = userID;
  wait_.Begin();
  GetNet<IPlatNet>()->RsqGetUserStatsInfo(userID);
}

void ClubSystem::RemoveMember(std::int64_t userID) {
  // Until the reply, the member is still listed.
  if (std::exchange(removed_, userID) == userID && GetNet<IPlatNet>()->IsAwaited(OPER_CLUB_MEM)) return;
  Clubs::Net().ReqOperClubMem(ClubOperMemType::KickOut, userID);
}

void ClubSystem::ShowFirstClub() {
  if (!Clubs::Model().SelfClubInfo())
    LayerManager::OpenPanel(LayerID::UIClubInit);
  else if (!LayerManager::FindPanel("UIClubMain"))
    LayerManager::OpenPanel(LayerID::UIClubMain);
}

// Loads the club again once its season is over: the new season resets its points.
void ClubSystem::CheckEnterNextSeason() {
  constexpr std::int64_t kDelay = 2;
  const auto& club = Clubs::Model().SelfClubInfo();
  if (!club || club->endTime + kDelay >= GetSystem<IServerClock>()->GetServerTime()) return;
  Clubs::Model().forbidShow = !isGetClubInfo_;
  Clubs::Net().ReqGetClubInfo();
}

void ClubSystem::ShowInviteFriends() {
  const auto& club = Clubs::Model().SelfClubInfo();
  const auto level = club ? GetClubLevelCfg(club->level) : nullptr;
  if (!level) return;
  if (std::ssize(club->memList) >= level->maxNum) {
    LayerManager::OpenPanel(LayerID::UIClubTip,
                            UIClubTipData{.type = UIClubTipData::kOneButton,
                                          .title = "OOPS",
                                          .content = "The club is already full\nand cannot\naccept any new members",
                                          .sureTip = "SURE"});
    return;
  }
  GetSystem<IReportSystem>()->ReportClickAction(Click::ClickClubInvite);
  LayerManager::OpenPanel(LayerID::UIClubInviteFriends);
}

// Shows a season's rewards one after another: for the club's rank, for the player's rank in the club, and the player's
// chest.
Task<> ClubSystem::ShowAwards(Sub<Rsp_CollectClubPassAward> awards) {
  const auto& own = awards->awardLeagueMem;
  if (awards->awardLeague) UnseenRewards::Keep(kLeagueAward, awards->awardLeague->rewardInfo);
  if (own) UnseenRewards::Keep(kMemberAward, RewardInfo{.coin = *own->coins});
  if (awards->award) UnseenRewards::Keep(kPassAward, awards->award->rewardInfo);
  std::optional<QueuedPopUp> mine;
  if (!LayerManager::FindPanel("UIClubMain")) mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *this);
  if (mine && !mine->IsHis()) co_return;
  const auto showChest = [award = awards->award] {
    if (award && award->rewardInfo)
      LayerManager::OpenPanel(LayerID::UIClubPassReward, UIClubPassRewardData{.clubAward = award});
  };
  const auto showOwn = [own, showChest] {
    if (!own || own->coins < 1 ||
        !LayerManager::OpenPanel(LayerID::UIClubRankMemberEnd,
                                 UIClubRankMemberEndData{.coins = *own->coins, .rank = *own->rank, .call = showChest}))
      showChest();
  };
  const auto& league = awards->awardLeague;
  if (!league || !league->rewardInfo || league->rewardInfo->coin < 0 ||
      !LayerManager::OpenPanel(LayerID::UIClubRankEnd, UIClubRankEndData{.award = league, .call = showOwn}))
    showOwn();
}

// --- Chat ---

void ClubSystem::SendMsg(int type, const std::string& text) {
  if (type == ClubChatType::Text || type == ClubChatType::Emoji)
    Clubs::Net().ReqSyncClubChat(Req_SyncClubChat{.type = type, .chat = text});
}

void ClubSystem::SendHelpMsg(int itemType, const Sub<StampInfo>& stamp) {
  Req_SyncClubChat request{.type = ClubChatType::Request};
  request.itemHelp = ItemHelp{.itemType = itemType};
  request.itemHelp->stamp = stamp;
  Clubs::Net().ReqSyncClubChat(request);
}

// --- Pictures ---

static void ShowSprite(const std::string& name, std::string_view bundle, Image& image) {
  ReleaseManager::Instance().LoadSprite(name, &image, bundle, KeepSize(image));
}
void ClubSystem::ShowClubIconImg(int index, Image& image) {
  constexpr int kPictures = 31;
  const int number = index < 0 || index >= kPictures ? 1 : index + 1;
  ShowSprite("club_icon_" + std::to_string(number), Define::C_UIClub::ABDefine::ABClubIcon, image);
}
static int KnownSection(int section) { return section < 1 || section > 5 ? 1 : section; }
void ClubSystem::ShowClubSectionImg(int section, Image& image) {
  ShowSprite("com_club_" + std::to_string(KnownSection(section)), Define::C_UIClub::ABDefine::ABClubSection, image);
}
void ClubSystem::ShowClubLvNameImg(int section, Image& image) {
  ShowSprite("clubRankLvName_" + std::to_string(KnownSection(section)), Define::C_UIClub::ABDefine::ABClubLevelName,
             image);
}

// --- The configuration ---

template <class List, class Field>
static typename List::value_type FindRow(const List& rows, Field field, int value) {
  for (const auto& row : rows)
    if ((*row).*field == value) return row;
  return {};
}

Sub<ClubLevelCfg> ClubSystem::GetClubLevelCfg(int level) const {
  const auto cfg = Clubs::Cfg();
  if (!cfg || cfg->levelCfgs.empty()) return {};
  const auto found = FindRow(cfg->levelCfgs, &ClubLevelCfg::level, level);
  return found ? found : cfg->levelCfgs.front();
}

bool ClubSystem::IsMaxClubLevel() const {
  const auto cfg = Clubs::Cfg();
  const auto& club = Clubs::Model().SelfClubInfo();
  return !club || !cfg || cfg->levelCfgs.empty() || club->level >= cfg->levelCfgs.back()->level;
}

Sub<ClubPassSectionCfg> ClubSystem::GetPassSectionCfg(int section) const {
  const auto cfg = Clubs::Cfg();
  const auto& club = Clubs::Model().SelfClubInfo();
  if (section < 0 && club) section = club->section;
  return cfg ? FindRow(cfg->sectionCfgs, &ClubPassSectionCfg::section, section) : nullptr;
}

Sub<ClubHelpCfg> ClubSystem::GetServerHelpCfg(int itemType) const {
  const auto cfg = Clubs::Cfg();
  return cfg ? FindRow(cfg->helpCfg, &ClubHelpCfg::itemType, itemType) : nullptr;
}

std::string ClubSystem::RoomText(std::int64_t members, int level) const {
  const auto cfg = GetClubLevelCfg(level);
  return FormatText(": {0}/{1}", members, cfg ? *cfg->maxNum : 0);
}

// --- The pass ---

std::int64_t ClubSystem::GetSelfPassPoint() const {
  const auto self = Clubs::Model().Member(GetModel<IAccountModel>()->UserID());
  return self ? *self->point : 0;
}

std::int64_t ClubSystem::GetSelfTotalPassPoint() const {
  const std::int64_t points = GetSelfPassPoint();
  const auto cfg = GetPassSectionCfg();
  if (!cfg || cfg->passLvCfgs.empty()) return points;
  for (const auto& step : cfg->passLvCfgs)
    if (step->point > points) return *step->point;
  return *cfg->passLvCfgs.back()->point;
}

int ClubSystem::GetSelfPassLevel() const {
  const std::int64_t points = GetSelfPassPoint();
  const auto cfg = GetPassSectionCfg();
  if (!cfg) return 0;
  const auto next = std::ranges::find_if(cfg->passLvCfgs, [points](const auto& step) { return step->point >= points; });
  return std::min(int(next - cfg->passLvCfgs.begin()), std::max(0, int(cfg->passLvCfgs.size()) - 1));
}

std::string ClubSystem::GetLastLoginStatus(std::int64_t now, std::int64_t lastTime, bool isOnline) {
  const std::int64_t away = now - lastTime;
  if (isOnline) return "[Online]";
  if (away >= kWeekSeconds) return "last login : over 7 days ago";
  const std::string time =
      away >= kDaySeconds ? Words::Count(away / kDaySeconds, "day")
                          : FormatText("{0}h", std::max<std::int64_t>(1, (away + kHourSeconds - 1) / kHourSeconds));
  return "last login : " + time + " ago";
}

// --- Unclaimed rewards and invitations ---

int ClubSystem::BadgeCount() const {
  const ClubModel& model = Clubs::Model();
  if (!model.SelfClubInfo().has()) return !model.ClubInvitedList.empty();
  return (model.ClubInfo && model.ClubInfo->awardLv >= 1) || model.IsCanGetAward(GetModel<IAccountModel>()->UserID());
}

// Introduces the league at login; true if its panel has opened.
bool ClubSystem::ShowLeague(PopScene popScene) {
  const auto& info = Clubs::Model().ClubInfo;
  // Back in the lobby, the club's page opens if its pass has an unclaimed reward.
  if (popScene == PopScene::BackToLobby && info && info->awardLv != 0) LayerManager::OpenPanel(LayerID::UIClubMain);
  if (popScene != PopScene::Login) return false;
  const auto cfg = Clubs::Cfg();
  const bool isOn = cfg && cfg->leagueCfg && cfg->leagueCfg->isOn == 1;
  if (!isOn || GetModel<IClientState>()->GetClientStatus(Define::C_Common::ClientStatusType::ClubRankPop) ||
      GetSystem<ILobbySystem>()->GetIsLock(Club) || !LayerManager::OpenPanel(LayerID::UIClubRankPop))
    return false;
  GetSystem<IReportSystem>()->ReportClickAction(Click::ClubRankPop);
  return true;
}
