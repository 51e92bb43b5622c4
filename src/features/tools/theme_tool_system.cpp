#include "features/tools/theme_tool_system.h"

#include "api/challenge.h"
#include "api/guide.h"
#include "api/lobby.h"
#include "api/mission.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "api/shop.h"
#include "api/slot.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "features/tools/ui_theme_tool.h"
#include "protocol/PlatData.msg.h"
#include "slot/board/slot_game.h"
#include "ui/panels/layer_manager.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
using ToolID = C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

enum class Gate { Open, Checked };  // a checked one asks for the level and for the module first

struct ToolRow {
  ToolID id;
  std::string_view name;
  int point;
  bool onlyDot;
  Gate gate;
  void (*open)();  // none: what the lobby's button does
};

template <class T>
Ref<T> System() {
  return GameApp::Interface().GetSystem<T>();
}
template <int panel>
void Open() {
  LayerManager::OpenPanel(panel);
}

constexpr int kNo = ThemeToolModule::kNoPoint;
constexpr int kSpeedGiftScene = 200101, kFirstPayScene = 200121, kMonthCardScene = 300110, kNormalGiftScene = 300130,
              kLimitGiftScene = 300140;

// In the order in which they stand.
constexpr ToolRow kTools[] = {
    {kRookieTool, "UIRookieTool", kNo, false, Gate::Open, Open<LayerID::UIRookieRoad>},
    {NewSlots, "ToolNewSlots", int(PointID::NewSlotsPass), false, Gate::Checked,
     [] {
       constexpr int kPassOf = 900;
       System<INewSlotsPassSystem>()->OpenNewSlotsPass(GameApp::Interface().GetModel<ISlotGameModel>()->SceneID +
                                                       kPassOf);
     }},
    {Mission, "ToolMission", int(PointID::Mission), false, Gate::Open, nullptr},
    {Halloween, "ToolHalloween", int(PointID::Halloween), false, Gate::Open, nullptr},
    {NewTask, "ToolNewTask", int(PointID::NewTask), false, Gate::Open, nullptr},
    {NewQuestRookie, "ToolQuestRookie", kNo, false, Gate::Checked,
     [] {
       System<IReportSystem>()->ReportClickAction(Click::QuestRookie_NormalIn);
       System<IQuestSystem>()->OpenQuestChapter();
     }},
    {Challenge_Merge, "ToolChallenge", int(PointID::Challenge), false, Gate::Checked,
     [] {
       constexpr int kWaterPipe = 1;
       const auto user = GameApp::Interface().GetModel<IPlatModel>()->UserInfo();
       if (user && user->gameInfo && user->gameInfo->gameID == kWaterPipe)
         System<IReportSystem>()->ReportClickAction(Click::WaterPipeNgOpen);
       System<IBLevelSystem>()->OpenGame();
     }},
    {WorldHunt, "ToolWorldHunt", int(PointID::WorldHunt), false, Gate::Checked, Open<LayerID::UIWorldHuntMain>},
    {ThreeDExtraBet, "ToolThreeDExtraBet", int(PointID::ThreeDExtraBet), true, Gate::Checked,
     [] {
       System<IThreeDExtraBetSystem>()->SeenByPlayer();
       LayerManager::OpenPanel(LayerID::UIThreeDExtraBetSlot);
     }},
    {GrowthFund, "ToolGrowthFund", kNo, false, Gate::Open, nullptr},
    {SpeedGift, "ToolSpeedGift", int(PointID::SpeedGift), true, Gate::Open,
     [] {
       LayerManager::OpenPanel(LayerID::UISpeedGift, UISpeedGiftData{.ZFSceneID = kSpeedGiftScene});
       System<IReportSystem>()->ReportClickAction(Click::ClickGameSpeedGiftOpen);
     }},
    {MonthCard, "ToolMonthCard", int(PointID::MonthCard), true, Gate::Checked,
     [] { System<IGiftSystem>()->OpenUIMonthCard(kMonthCardScene, PopScene::None); }},
    {FirstPayGift, "ToolFirstPayGift", int(PointID::FirstPayGift), true, Gate::Open,
     [] {
       System<IReportSystem>()->ReportClickAction(Click::ClickThemeFirstPayOpen);
       LayerManager::OpenPanel(LayerID::UIFirstPayGift, UIFirstPayGiftData{.ZFSceneID = kFirstPayScene});
     }},
    {NormalGift, "ToolNormalGift", kNo, false, Gate::Open,
     [] { System<IGiftSystem>()->OpenUINormalGift(kNormalGiftScene, PopScene::None); }},
    {LimitGift, "ToolLimitGift", kNo, false, Gate::Open,
     [] { System<IGiftSystem>()->OpenUILimitGift(kLimitGiftScene, PopScene::None); }},
    {Stamp, "ToolStamp", int(PointID::Stamp), false, Gate::Checked, Open<LayerID::UIStampCollectDialog>},
    {BuildDream, "ToolBuildDream", int(PointID::BuildDream), false, Gate::Open, nullptr},
    {Quest, "ToolQuest", int(PointID::Quest), false, Gate::Open, nullptr},
    {Treasure, "ToolTreasure", int(PointID::Treasure), true, Gate::Open, nullptr},
    {Club, "ToolClub", int(PointID::Club), true, Gate::Open, nullptr},
    {Email, "ToolEmail", int(PointID::Email), false, Gate::Open, Open<LayerID::UIEmail>},
};

}  // namespace

std::vector<ThemeToolModule> ThemeToolSystem::ThemeToolList() {
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  std::vector<ThemeToolModule> tools;
  for (const ToolRow& row : kTools)
    tools.push_back({row.id, row.name, row.point, row.onlyDot, lobby->GetIsLock(row.id)});
  // Who is through with the day's missions is led on to the challenge.
  if (GetModel<IMissionModel>()->IsFinishDailyMission())
    std::iter_swap(std::ranges::find(tools, Mission, &ThemeToolModule::ItemID),
                   std::ranges::find(tools, Challenge_Merge, &ThemeToolModule::ItemID));
  std::ranges::stable_partition(tools, [](const ThemeToolModule& tool) { return !tool.IsLock; });
  return tools;
}

void ThemeToolSystem::Press(ToolID id, const Node* pressed) {
  const auto row = std::ranges::find(kTools, id, &ToolRow::id);
  if (row == std::end(kTools)) return;
  if (row->open && row->gate == Gate::Checked) return GetSystem<ILobbySystem>()->OpenChecked(id, pressed, row->open);
  if (row->open) return row->open();
  GetSystem<ILobbySystem>()->GoToGuide(id, pressed);
}

// --- The column of the machine that is open ---

void ThemeToolSystem::OpenThemeTool() { column_ = UIKit::OpenPanel<UIThemeTool>(UILevel::PopUI); }
void ThemeToolSystem::ShowThemeTool(bool show) {
  if (column_) column_->ControlShow(show);
}
void ThemeToolSystem::ResetOrder() {
  if (column_) column_->ResetOrder();
}
void ThemeToolSystem::ControlScroll(bool canScroll) {
  if (column_) column_->ControlScroll(canScroll);
}
void ThemeToolSystem::ResetPos() {
  if (column_) column_->ResetPos();
}
Node* ThemeToolSystem::GetItemByID(ToolID id) { return column_ ? column_->GetItemByID(id) : nullptr; }
bool ThemeToolSystem::GetToolVisible(ToolID id) { return column_ && column_->GetToolVisible(id); }
Node* ThemeToolSystem::NodeTip() { return column_ ? column_->NodeTip.Get() : nullptr; }

Node* ThemeToolSystem::GetRankFlyArea() {
  const Ref<SlotGame> board = SlotGame::instance;
  if (!column_ || !board) return nullptr;
  Node* const reels = board->node->Find("ReelsParent");
  return reels ? reels : board->node->Child(0);
}
