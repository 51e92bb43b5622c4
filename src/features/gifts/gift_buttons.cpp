// The buttons of special offers, in the lobby and beside the reels. A button is visible while its offer is valid.

#include "api/level.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/report.h"
#include "api/service_locator.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/log.h"
#include "features/gifts/first_pay_gift_system.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_tool_events.h"
#include "features/gifts/gift_tools.h"
#include "features/gifts/messages.h"
#include "features/gifts/month_cards.h"
#include "features/gifts/panel_ids.h"
#include "features/gifts/speed_gift_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using enum Define::C_UILobby::LobbyBtnIDEnum;
using enum LobbyButton::Gate;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

constexpr int kSpeedGiftScene = 200100, kFirstPayScene = 200120, kNormalGiftScene = 200130, kLimitGiftScene = 200140;

// --- XP boost pack ---

int SpeedGiftLevel() {
  const auto user = Model<IPlatModel>()->UserInfo();
  const auto accelCfg = Model<IPlatConfig>()->Section<PlatEvent::AccelCfg>();
  const bool isGuided = user && (user->pbStatus & 1);
  return isGuided && accelCfg ? *accelCfg->lockLv : -1;
}
void DressSpeedGift(UILobbyButton& button) {
  button.Listen<LvlUpEvent>([&button](const LvlUpEvent&) {
    if (!System<ISpeedGiftSystem>()->CheckIsShowGift()) button.Hide();
  });
  button.Listen<NotiffyShowSpeedGift>([&button](const NotiffyShowSpeedGift& event) {
    if (!event.show) button.Hide();
  });
}

// --- The first payment ---

void DressFirstPay(UILobbyButton& button) {
  button.Listen<NotiffyShowFirstPayGift>([&button](const NotiffyShowFirstPayGift& event) {
    if (!event.show) button.Hide();
  });
  button.Listen<NotiffyRefreshDayEvent>(
      [](const NotiffyRefreshDayEvent&) { System<IFirstPayGiftSystem>()->GetFirstPayGiftState(); });
}

// --- Month cards ---

void DressMonthCard(UILobbyButton& button) {
  button.Listen<NotiffyRefreshDayEvent>([](const NotiffyRefreshDayEvent&) {
    LogInfo("kuatian shuaxin ");
    ReqGetUserMonthCardInfo();
  });
  button.Listen<RspGetUserMonthCardInfoEvent>(
      [](const RspGetUserMonthCardInfoEvent&) { System<IGiftSystem>()->CheckMonthCardRed(); });
}

// --- Limited gift ---

void ShowLimitGiftTime(UILobbyButton& button) {
  if (const auto pack = GiftModel::Instance().LimitGiftInfo)
    button.CountDown(pack->deadLine / 1000, [] { Model<IGiftModel>()->IsShowLimitGift(false); });
}

// --- Beside the reels ---

constexpr int kSpeedGiftTool = 200101, kFirstPayTool = 200121, kMonthCardTool = 300110, kNormalGiftTool = 300130,
              kLimitGiftTool = 300140;

void AddTools(FeatureRegistry& registry) {
  registry.Tool<ToolSpeedGift>({.id = SpeedGift, .name = "ToolSpeedGift", .place = 11, .open = [] {
                                  LayerManager::OpenPanel(LayerID::UISpeedGift,
                                                          UISpeedGiftData{.ZFSceneID = kSpeedGiftTool});
                                  System<IReportSystem>()->ReportClickAction(Click::ClickGameSpeedGiftOpen);
                                }});
  registry.Tool<ToolMonthCard>({.id = MonthCard, .name = "ToolMonthCard", .place = 12, .gate = Checked, .open = [] {
                                  System<IGiftSystem>()->OpenUIMonthCard(kMonthCardTool, PopScene::None);
                                }});
  registry.Tool<ToolFirstPayGift>({.id = FirstPayGift, .name = "ToolFirstPayGift", .place = 13, .open = [] {
                                     System<IReportSystem>()->ReportClickAction(Click::ClickThemeFirstPayOpen);
                                     LayerManager::OpenPanel(LayerID::UIFirstPayGift,
                                                             UIFirstPayGiftData{.ZFSceneID = kFirstPayTool});
                                   }});
  registry.Tool<ToolNormalGift>({.id = NormalGift, .name = "ToolNormalGift", .place = 14, .open = [] {
                                   System<IGiftSystem>()->OpenUINormalGift(kNormalGiftTool, PopScene::None);
                                 }});
  registry.Tool<ToolLimitGift>({.id = LimitGift, .name = "ToolLimitGift", .place = 15, .open = [] {
                                  System<IGiftSystem>()->OpenUILimitGift(kLimitGiftTool, PopScene::None);
                                }});
}

}  // namespace

void AddGiftButtons(FeatureRegistry& registry) {
  AddTools(registry);
  registry.Button({.id = SpeedGift,
                   .name = "XP BOOST PACK",
                   .badgeCount = SpeedGiftSystem::UnclaimedRewards,
                   .isDot = true,
                   .gate = Open,
                   .open =
                       [](const Node*) {
                         System<IReportSystem>()->ReportClickAction(Click::ClickHallSpeedGiftOpen);
                         LayerManager::OpenPanel(LayerID::UISpeedGift, UISpeedGiftData{.ZFSceneID = kSpeedGiftScene});
                       },
                   .isShown = [] { return System<ISpeedGiftSystem>()->CheckIsShowGift(); },
                   .level = SpeedGiftLevel,
                   .decorate = DressSpeedGift});
  registry.Button({.id = FirstPayGift,
                   .name = "Special Pack",
                   .badgeCount = FirstPayGiftSystem::UnclaimedRewards,
                   .isDot = true,
                   .gate = Open,
                   .open =
                       [](const Node*) {
                         System<IReportSystem>()->ReportClickAction(Click::ClickHallFirstPayOpen);
                         LayerManager::OpenPanel(LayerID::UIFirstPayGift,
                                                 UIFirstPayGiftData{.ZFSceneID = kFirstPayScene});
                       },
                   .isShown = [] { return System<IFirstPayGiftSystem>()->GetFirstPayGiftShow(true); },
                   .decorate = DressFirstPay});
  registry.Button({.id = MonthCard,
                   .name = "Month Card",
                   .badgeCount = [] { return int(MonthCards::HasAward()); },
                   .isDot = true,
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UIMonthCard); },
                   .isShown = [] { return !System<IPlatSystem>()->IsUnPay() && Model<IGiftModel>()->HasMonthCard(); },
                   .decorate = DressMonthCard});
  registry.Button(
      {.id = NormalGift,
       .name = "Coin Sale",
       .gate = Open,
       .open = [](const Node*) { System<IGiftSystem>()->OpenUINormalGift(kNormalGiftScene, PopScene::None); },
       .isShown =
           [] { return !Model<IGiftModel>()->IsShowLimitGift() && System<IGiftSystem>()->CheckShowNormalGift(); },
       .level = [] { return 1; },
       .decorate = [](UILobbyButton& button) { button.LoadIcon(System<IGiftSystem>()->GetNormalGiftIconPath()); }});
  registry.Button({.id = LimitGift,
                   .name = "Reveal Pack",
                   .gate = Open,
                   .open = [](const Node*) { System<IGiftSystem>()->OpenUILimitGift(kLimitGiftScene, PopScene::None); },
                   .isShown = [] { return Model<IGiftModel>()->IsShowLimitGift(); },
                   .decorate =
                       [](UILobbyButton& button) {
                         button.Listen<RspGetLimitedTimePackEvent>(
                             [&button](const RspGetLimitedTimePackEvent&) { ShowLimitGiftTime(button); });
                         ShowLimitGiftTime(button);
                       }});
}
