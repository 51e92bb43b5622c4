// What the lobby's buttons are called, and what a press does.

#include "api/challenge.h"
#include "api/club.h"
#include "api/downloads.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/lobby.h"
#include "api/login.h"
#include "api/mission.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/shop.h"
#include "api/signed.h"
#include "api/stamp.h"
#include "api/theme_features.h"
#include "engine/node.h"
#include "features/lobby/lobby_system.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData.msg.h"
#include "ui/panels/layer_manager.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

using BtnID = C_UILobby::LobbyBtnIDEnum;

void ShowBubble(BtnID id, const Node* pressed, std::string text) {
  const bool inGame = GameApp::Interface().GetSystem<ISceneSystem>()->IsInGame();
  using enum MissionUnlockTipData::SceneType;
  LayerManager::OpenPanel(
      LayerID::MissionUnlockTip,
      MissionUnlockTipData{.LockTipType = int(id),
                           .SceneType = inGame ? Game : Lobby,
                           .worldPos = pressed ? pressed->Position() : UIKit::Root().node->Position(),
                           .tips = std::move(text)});
}

enum class Point { None, Number, Dot };
enum class Gate { Open, Checked };  // a checked one asks for the level and for the module first

struct ButtonRow {
  BtnID id;
  std::string_view name;
  Point point;
  PointID tree;
  Gate gate;
  void (*open)(const LobbySystem& lobby);
};

template <int panel>
void Open(const LobbySystem&) {
  LayerManager::OpenPanel(panel);
}
template <int panel, const C_Report::ReportData& report>
void OpenReported(const LobbySystem& lobby) {
  lobby.GetSystem<IReportSystem>()->ReportClickAction(report);
  LayerManager::OpenPanel(panel);
}

constexpr PointID kNo{};
constexpr int kSpeedGiftScene = 200100, kFirstPayScene = 200120, kNormalGiftScene = 200130, kLimitGiftScene = 200140;

// In the order in which guides look for them.
constexpr ButtonRow kButtons[] = {
    {Sign, "Login Bonus", Point::None, kNo, Gate::Open,
     [](const LobbySystem& lobby) { lobby.GetSystem<ISignedSystem>()->OpenSignedPanel(true); }},
    {Email, "INBOX", Point::Number, PointID::Email, Gate::Open, Open<LayerID::UIEmail>},
    {Vip, "VIP", Point::Number, PointID::VIP, Gate::Open,
     [](const LobbySystem& lobby) { lobby.GetSystem<ILobbySystem>()->OpenVipInfo(); }},
    {Mission, "Mission", Point::Number, PointID::Mission, Gate::Checked,
     [](const LobbySystem& lobby) { lobby.GetSystem<IMissionSystem>()->OpenMission(PointMissionID::Daily); }},
    {Shop, "Shop", Point::Number, PointID::Shop, Gate::Open, Open<LayerID::UILobbyShop>},
    {Stamp, "Stamp", Point::Number, PointID::Stamp, Gate::Checked,
     [](const LobbySystem& lobby) { lobby.GetSystem<IStampSystem>()->OpenStampPanel(1); }},
    {Quest, "Quest", Point::Number, PointID::Quest, Gate::Checked, nullptr},
    {PiggyBank, "Piggybank", Point::None, kNo, Gate::Checked,
     [](const LobbySystem&) { LayerManager::OpenPanel(LayerID::UILobbyShop, UILobbyShopData{.pickLabel = 1}); }},
    {Challenge_Merge, "Merge Game", Point::Number, PointID::Challenge, Gate::Checked,
     [](const LobbySystem& lobby) {
       constexpr int kWaterPipe = 1;
       const auto user = lobby.GetModel<IPlatModel>()->UserInfo();
       if (user && user->gameInfo && user->gameInfo->gameID == kWaterPipe)
         lobby.GetSystem<IReportSystem>()->ReportClickAction(Click::WaterPipeLobbyOpen);
       lobby.GetSystem<IBLevelSystem>()->OpenGame();
     }},
    {Club, "Club", Point::Dot, PointID::Club, Gate::Checked,
     [](const LobbySystem& lobby) { lobby.GetSystem<IClubSystem>()->OpenClub(); }},
    {Set, "", Point::None, kNo, Gate::Open, Open<LayerID::UISet>},
    {SpeedGift, "XP BOOST PACK", Point::Dot, PointID::SpeedGift, Gate::Open,
     [](const LobbySystem& lobby) {
       lobby.GetSystem<IReportSystem>()->ReportClickAction(Click::ClickHallSpeedGiftOpen);
       LayerManager::OpenPanel(LayerID::UISpeedGift, UISpeedGiftData{.ZFSceneID = kSpeedGiftScene});
     }},
    {FirstPayGift, "Special Pack", Point::Dot, PointID::FirstPayGift, Gate::Open,
     [](const LobbySystem& lobby) {
       lobby.GetSystem<IReportSystem>()->ReportClickAction(Click::ClickHallFirstPayOpen);
       LayerManager::OpenPanel(LayerID::UIFirstPayGift, UIFirstPayGiftData{.ZFSceneID = kFirstPayScene});
     }},
    {MonthCard, "Month Card", Point::Dot, PointID::MonthCard, Gate::Checked, Open<LayerID::UIMonthCard>},
    {NormalGift, "Coin Sale", Point::None, kNo, Gate::Open,
     [](const LobbySystem& lobby) {
       lobby.GetSystem<IGiftSystem>()->OpenUINormalGift(kNormalGiftScene, PopScene::None);
     }},
    {LimitGift, "Reveal Pack", Point::None, kNo, Gate::Open,
     [](const LobbySystem& lobby) {
       lobby.GetSystem<IGiftSystem>()->OpenUILimitGift(kLimitGiftScene, PopScene::None);
     }},
    {Rank, "Qualifying", Point::Dot, PointID::Rank, Gate::Checked,
     [](const LobbySystem& lobby) {
       LayerManager::OpenPanel(LayerID::UIRank);
       lobby.GetSystem<ILobbySystem>()->ChangeRedTip(Rank);
     }},
    {GrowthFund, "Growth Fund", Point::None, kNo, Gate::Checked, Open<LayerID::UIGrowthFundMain>},
    {Lounge, "Lounge", Point::Number, PointID::BuildDream, Gate::Checked,
     OpenReported<LayerID::UILoungeMain, Click::LoungeLobbyBtnClick>},
    {Pyramid, "Pyramid", Point::None, kNo, Gate::Checked, OpenReported<LayerID::UIPyramidMain, Click::HallPyramid>},
    {SliderBar, "More", Point::None, kNo, Gate::Checked, Open<LayerID::UILobbySliderBar>},
    {NewTask, "Welcome Week", Point::Number, PointID::NewTask, Gate::Checked, Open<LayerID::UINewTask>},
    {BonusGame, "", Point::None, kNo, Gate::Checked, Open<LayerID::UILobbyBonus>},
    {LoginBind, "", Point::None, kNo, Gate::Checked,
     [](const LobbySystem&) { LayerManager::OpenPanel(LayerID::UILoginBind, UILoginBindData{}); }},
    {ThreeDExtraBet, "Golden Slot", Point::Dot, PointID::ThreeDExtraBet, Gate::Checked,
     Open<LayerID::UIThreeDExtraBetSlot>},
    {VVipInvite, "JOIN VVIP!", Point::None, kNo, Gate::Checked,
     OpenReported<LayerID::UIVVipInvite, Click::VVipClickEntry>},
    {WishGem, "Wish Gem", Point::Number, PointID::WishGem, Gate::Checked,
     [](const LobbySystem& lobby) { lobby.GetSystem<IWishGemSystem>()->DKWishGemMain(); }},
    {VersionTip, "Version Update", Point::Dot, PointID::VersionTip, Gate::Checked,
     OpenReported<LayerID::UIVersionTip, Click::VerTipClickEntry>},
    {BuildDream, "Build Dream", Point::Number, PointID::BuildDream, Gate::Open, nullptr},
    {Halloween, "Halloween", Point::Number, PointID::Halloween, Gate::Checked, Open<LayerID::UIHalloweenMain>},
};

}  // namespace

void LobbySystem::InitButtonComps() {
  auto& buttons = GetModel<ILobbyModel>()->MapButtonComps;
  for (const ButtonRow& row : kButtons) {
    LobbyButtonModule module{.ItemID = row.id, .ItemName = std::string(row.name), .onlyDot = row.point == Point::Dot};
    if (row.point != Point::None) module.PointID = int(row.tree);
    module.ClickEvents = [this, &row](const Node* pressed) {
      if (row.id == BuildDream) return OpenBuildDream(pressed);
      const auto open = [this, &row, pressed] { row.open ? row.open(*this) : OpenQuest(pressed); };
      row.gate == Gate::Checked ? OnMenuCallBack(row.id, pressed, open, true) : open();
    };
    buttons[row.id] = std::make_shared<LobbyButtonModule>(std::move(module));
  }
}

void LobbySystem::GoToGuide(BtnID itemID) {
  const auto& buttons = GetModel<ILobbyModel>()->MapButtonComps;
  if (const auto found = buttons.find(itemID); found != buttons.end()) found->second->ClickEvents(nullptr);
}

void LobbySystem::OnMenuCallBack(BtnID id, const Node* pressed, const std::function<void()>& open, bool checkLv) {
  // Without the guide a locked feature opens all the same.
  if (checkLv && GetIsLock(id) && GetModel<IQHModel>()->GetNewPlayerGuideShow()) return ShowBubble(id, pressed, "");
  const bool isNewQuest = id == Quest && GetSystem<IQuestSystem>()->CheckIsNew();
  if (!isNewQuest && IsNeedXZModule(id, false, -1)) {
    GetSystem<IXZSystem>()->ReportClickUnFinish(std::to_string(int(id)));
    return ShowBubble(id, pressed, "Preparing \nresources...");
  }
  open();
}

void LobbySystem::OpenQuest(const Node* pressed) {
  const std::int64_t end = GetModel<IRankModel>()->GetRankEndTime(int(C_Common::RankType::QuestRank)) / 1000;
  if (end < GetSystem<ISDKSystem>()->GetServerTime()) return ShowBubble(None, pressed, "Quest ended,\nnow settling.");
  const Ref<IQuestSystem> quest = GetSystem<IQuestSystem>();
  GetSystem<IReportSystem>()->ReportClickAction(quest->CheckIsNew() ? Click::QuestRookie_NormalIn
                                                                    : Click::QuestThemePopBtn);
  quest->OpenQuestChapter();
}

void LobbySystem::OpenBuildDream(const Node* pressed) {
  const bool isLocked = GetIsLock(BuildDream);
  const bool hasPass = GetModel<IGoodsModel>()->CheckeExpireProp(int(C_Common::PropId::LOUNGE_PASS), 0);
  if (isLocked && GetModel<IQHModel>()->GetNewPlayerGuideShow()) return ShowBubble(BuildDream, pressed, "");
  if (!isLocked && !hasPass) return ShowBubble(BuildDream, pressed, "ACTIVATE BILLIONAIRE\nLOUNGE TO PLAY");
  OnMenuCallBack(
      BuildDream, pressed, [] { LayerManager::OpenPanel(LayerID::UIBuildDreamMain); }, false);
}
