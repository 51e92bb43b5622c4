#include "features/clubs/clubs.h"

#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/plat_config.h"
#include "features/clubs/club_pictures.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/club_system.h"
#include "features/clubs/panel_ids.h"
#include "features/clubs/tool_club.h"
#include "protocol/PlatData/clubs.msg.h"
#include "ui/feature_registry.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIClubChatEmoji, PanelOf<class UIClubChatEmoji>},
    {LayerID::UIClubChoiceBadge, PanelOf<class UIClubChoiceBadge>},
    {LayerID::UIClubChoiceLocation, PanelOf<class UIClubChoiceLocation>},
    {LayerID::UIClubChoiceLv, PanelOf<class UIClubChoiceLv>},
    {LayerID::UIClubCreate, PanelOf<class UIClubCreate>},
    {LayerID::UIClubInit, PanelOf<class UIClubInit>},
    {LayerID::UIClubInviteFriends, PanelOf<class UIClubInviteFriends>},
    {LayerID::UIClubLevel, PanelOf<class UIClubLevel>},
    {LayerID::UIClubMain, PanelOf<class UIClubMain>},
    {LayerID::UIClubMemberMenu, PanelOf<class UIClubMemberMenu>},
    {LayerID::UIClubMenu, PanelOf<class UIClubMenu>},
    {LayerID::UIClubPassLevel, PanelOf<class UIClubPassLevel>},
    {LayerID::UIClubPassReward, PanelOf<class UIClubPassReward>},
    {LayerID::UIClubPromoteTip, PanelOf<class UIClubPromoteTip>},
    {LayerID::UIClubRankEnd, PanelOf<class UIClubRankEnd>},
    {LayerID::UIClubRankHistory, PanelOf<class UIClubRankHistory>},
    {LayerID::UIClubRankHistoryMember, PanelOf<class UIClubRankHistoryMember>},
    {LayerID::UIClubRankLevelInfo, PanelOf<class UIClubRankLevelInfo>},
    {LayerID::UIClubRankMain, PanelOf<class UIClubRankMain>},
    {LayerID::UIClubRankMemberEnd, PanelOf<class UIClubRankMemberEnd>},
    {LayerID::UIClubRankPop, PanelOf<class UIClubRankPop>},
    {LayerID::UIClubReward, PanelOf<class UIClubReward>},
    {LayerID::UIClubRule, PanelOf<class UIClubRule>},
    {LayerID::UIClubRulePop, PanelOf<class UIClubRulePop>},
    {LayerID::UIClubStamp, PanelOf<class UIClubStamp>},
    {LayerID::UIClubStampTip, PanelOf<class UIClubStampTip>},
    {LayerID::UIClubTip, PanelOf<class UIClubTip>},
};

static int Level() {
  const auto cfg = Clubs::Cfg();
  return cfg && !cfg->limitLevel.empty() ? cfg->limitLevel.front() : -1;
}

static constexpr PopUp kPopUps[] = {
    {37, LayerID::UIClubRankPop, ShowBySystem<ClubSystem, &ClubSystem::ShowLeague>},
};

namespace Clubs {

void Add(FeatureRegistry& registry) {
  registry.System<ClubSystem>();
  registry.Model<ClubModel>();
  registry.Net<ClubNet>();
  registry.Panels(kPanels);
  registry.Handlers(ClubAnswers());
  registry.PopUps(kPopUps);
  registry.Button({.id = LobbyButton::Id::Club,
                   .name = "Club",
                   .badgeCount = [] { return System().BadgeCount(); },
                   .isDot = true,
                   .open = [](const Node*) { System().OpenClub(); },
                   .level = Level});
  AddClubPictures();
  AddClubChatCells();
  registry.Tool<ToolClub>({.id = LobbyButton::Id::Club, .name = "ToolClub", .place = 20});
}

ClubModel& Model() { return *GameApp::Interface().GetModel<ClubModel>(); }
ClubSystem& System() { return *GameApp::Interface().GetSystem<ClubSystem>(); }
ClubNet& Net() { return *GameApp::Interface().GetNet<ClubNet>(); }
msg::Sub<PlatEvent::ClubCfg> Cfg() { return GameApp::Interface().GetModel<IPlatConfig>()->ClubCfg(); }

}  // namespace Clubs
