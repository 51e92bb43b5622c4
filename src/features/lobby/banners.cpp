#include "features/lobby/banners.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/challenge.h"
#include "api/gifts.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/machines.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/panels/treasure.h"
#include "api/parts.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/product_model.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/signed.h"
#include "base/texts.h"
#include "engine/element.h"
#include "engine/ui/markup.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/label_helper_top.h"
#include "ui/words.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kFirstActivity = 3000, kLottery = 3005, kRush = 3009, kTeamMatch = 3014, kFirstGift = 4001;

template <int panel>
void Open() {
  LayerManager::OpenPanel(panel);
}
bool EarnsTickets() {
  constexpr int kEarning = 1;
  const auto his = System<ICLevelSystem>()->CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  return his && his->progress == kEarning;
}
void OpenLottery() { LayerManager::OpenPanel(EarnsTickets() ? LayerID::UILotty : LayerID::UILottyCollect); }
void OpenRepeatWin() {
  const auto cfg = System<ICLevelSystem>()->CLevelCfg<DJCfg>(CLevel::RepeatWin);
  const auto his = System<ICLevelSystem>()->CLevelInfo<UserDJData>(CLevel::RepeatWin);
  const bool hasTiers = cfg && !cfg->cfg.empty() && !cfg->cfg[0]->priceLimit.empty();
  const bool hasBought = his && hasTiers && cfg->cfg[0]->priceLimit[0] <= his->todayPay;
  LayerManager::OpenPanel(hasBought ? LayerID::UIRepeatWinBought : LayerID::UIRepeatWinRule);
}
// It is played in the machines, which show how it stands.
void PlayTeamMatch() {
  if (const int machine = HotMachine()) GameApp::Interface().SendEvent(GameEntryNotifyEvent{.playID = machine});
}
void OpenPiggyBank() {
  LayerManager::OpenPanel(LayerID::UILobbyShop, UILobbyShopData{.pickLabel = int(EnumShopLabel::Piggy)});
}
void OpenRegularGift() {
  System<IGiftSystem>()->OpenUINormalGift(Define::C_Report::ZFSceneID::HallNormalGift_Banner, PopScene::None);
}
void OpenQuest() {
  System<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestRookie_NormalIn);
  System<IQuestSystem>()->OpenQuestChapter();
}
// The pack is the one for his account's age: 1 to 3.
int AgeTier() {
  const int days = System<ISignedSystem>()->CreateDays();
  return days < 8 ? 1 : days <= 30 ? 2 : 3;
}
void OpenFirstGift() {
  System<IPopUISystem>()->ShowFirstGift(AgeTier(), Define::C_Report::ZFSceneID::HallBreakingIce2, PopScene::None);
}
std::string Short(std::int64_t coins) { return Coins::TransGoldValue(coins, 3); }
std::int64_t InFirstGift(Define::C_Common::GoodsInfoType type, int id = 0) {
  const auto packs = System<IShopSystem>()->GetShopArr([](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::FGift) && product.showType == AgeTier() + 3;
  });
  if (!packs.empty())
    for (const auto& goods : packs.front()->goods)
      if (goods->type == int(type) && (id == 0 || goods->id == id)) return goods->num;
  return 0;
}
std::string WhatIsInFirstGift() {
  using enum Define::C_Common::GoodsInfoType;
  return FormatText("{0} coins, 💎 {1}, 👑 {2}", Short(InFirstGift(Gold)), InFirstGift(Diamond),
                    InFirstGift(ShiWu, Define::C_Common::GoodsID::VIP));
}
std::string OverLottery() {
  const auto his = System<ICLevelSystem>()->CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  if (!EarnsTickets()) return "The numbers are drawn!";
  return his->ticketNum > 0 ? "You have " + Words::Count(his->ticketNum, "ticket") + "!" : "";
}
constexpr const char* kWaits = "A reward waits for you!";
// How far he is: the reward that waits for him, or the next one.
template <CLevel kind>
std::string OverStars() {
  const Ref<ICLevelSystem> activities = System<ICLevelSystem>();
  const auto cfg = activities->CLevelCfg<ActiveLvCfg>(kind);
  const auto his = activities->CLevelInfo<UserActiveData>(kind);
  if (!cfg || !his || his->exp < 1) return "";
  if (!activities->IsCLevelStarCollect(kind)) return kWaits;
  const auto next = std::ranges::find_if(cfg->lvCfg, [&](const auto& level) { return level->exp > his->exp; });
  return next == cfg->lvCfg.end() ? "All rewards are yours!" : FormatText("{0} of {1} stars", *his->exp, *(*next)->exp);
}
std::string OverPyramid() {
  const auto his = System<ICLevelSystem>()->CLevelInfo<PyramidTreasureData>(CLevel::Pyramid);
  const auto cfg = System<ICLevelSystem>()->CLevelCfg<ActivePyramidTreasureCfg>(CLevel::Pyramid);
  if (!his || !his->userPassInfo || his->userPassInfo->lv < 1 || !cfg || !cfg->passCfg) return "";
  return FormatText("Level {0} of {1}", *his->userPassInfo->lv, cfg->passCfg->levelCfgs.size() - 1);
}
std::string OverLegend() {
  const auto daily = GameApp::Interface().GetModel<IMissionModel>()->DailyMission();
  const auto legend = daily ? daily->legendMData : nullptr;
  const bool isDone = legend && legend->legendMission && legend->legendMission->status == MissionStatus::kDone;
  return isDone ? kWaits : "";
}
std::string OverRush() {
  const auto& boosts = GameApp::Interface().GetModel<IProductModel>()->PropExpireInfos();
  const auto doubled = boosts.find(int(Define::C_Common::PropId::DOUBLE_EXP));
  if (doubled == boosts.end() || doubled->second.empty()) return "";
  return doubled->second.contains(Define::C_Common::SubPropID::X5) ? "Now with X5 XP!" : "Now with double XP!";
}
std::string IslandPrize() {
  const std::int64_t coins = GameApp::Interface().GetModel<IQuestModel>()->IslandPrize();
  return coins > 0 ? Short(coins) : "";
}

template <CLevel sale>
std::string SaleOf() {
  return TextOf(System<ICLevelSystem>()->GetDoubleSellMultOf(sale, 0, 0)) + "X";
}
template <CLevel sale>
std::string PiggyGain() {
  const double more = System<ICLevelSystem>()->GetDoublePiggyMultOf(sale);
  return "+" + std::to_string(std::lround(more * 100)) + "%";
}

struct BannerRow {
  int id;
  void (*open)();
  std::string (*amount)();           // ends the layout's words
  std::string (*words)() = nullptr;  // in place of the layout's, unless empty
};
constexpr BannerRow kBanners[] = {
    {3000, Open<LayerID::UIStarJounery>, nullptr, OverStars<CLevel::Star_Jounery>},
    {3001, Open<LayerID::UIInfiShop>, nullptr},
    {3002, Open<LayerID::UIDoubleSell>, SaleOf<CLevel::DoubelSell>},
    {3003, Open<LayerID::UIJackpotBlast>, nullptr},
    {3004, Open<LayerID::UIClevelWheel>, nullptr},
    {kLottery, OpenLottery, nullptr, OverLottery},
    {3007, Open<LayerID::UIStarStamp>, nullptr, OverStars<CLevel::Star_Stamp>},
    {3008, Open<LayerID::UIThreeSell>, SaleOf<CLevel::ThreeSell>},
    {kRush, [] { System<ILevelSystem>()->ShowNewSprintLevelMain(0, false); }, nullptr, OverRush},
    {3010, Open<LayerID::UIMultSell>, SaleOf<CLevel::MultSell>},
    {kTeamMatch, PlayTeamMatch, nullptr},
    {3015, Open<LayerID::UIPyramidMain>, nullptr, OverPyramid},
    {3016, Open<LayerID::UIMissionLegendPop>, nullptr, OverLegend},
    {3017, OpenPiggyBank, PiggyGain<CLevel::SavePromotion>},
    {3020, OpenRepeatWin, nullptr},
    {kFirstGift, OpenFirstGift, nullptr, WhatIsInFirstGift},
    {4002, Open<LayerID::UITreasureMain>, nullptr},
    {5001, Open<LayerID::UIFirstPayGift>, nullptr},
    {5002, OpenRegularGift, nullptr},
    {5003, OpenRegularGift, nullptr},
    {5004, OpenRegularGift, nullptr},
    {5009, OpenQuest, IslandPrize},
    {5010, OpenPiggyBank, PiggyGain<CLevel::HalloweenPromotePig>},
    {5011, Open<LayerID::UILobbyShop>, SaleOf<CLevel::HalloweenPromoteShop>},
    {6001, Open<LayerID::UIBuildDreamPop>, nullptr}};

bool IsActivity(int id) { return id >= kFirstActivity && id < kFirstActivity + 1000; }
std::int64_t SecondsLeft(int id) {
  const Ref<ICLevelSystem> activities = System<ICLevelSystem>();
  // The rush's activity goes on without one.
  const auto rush = id == kRush ? activities->GetNewLevelRushInfo() : nullptr;
  const std::int64_t end = rush ? *rush->expireTime : activities->CLevelEndTime(CLevel(id - kFirstActivity));
  return end - System<IServerClock>()->GetServerTime();
}
// The last team match begins a while before its activity ends.
bool IsOver(int id) {
  return IsActivity(id) &&
         (SecondsLeft(id) < 0 || (id == kTeamMatch && !LabelHelper_Top::GroupRankOpen(LabelHelper_Top::Level::Counts)));
}

// "TODAY", "2 DAYS LEFT", "LAST DAY". Whole days, as its own page counts them.
void ShowEnd(Node& banner, int id) {
  constexpr std::int64_t kDay = 86'400;
  Node* const plate = FindElement(banner, "Ends");
  if (!plate || !IsActivity(id) || IsOver(id)) return;
  const std::int64_t days = SecondsLeft(id) / kDay;
  const std::int64_t since =
      System<IServerClock>()->GetServerTime() - System<ICLevelSystem>()->CLevelStartTime(CLevel(id - kFirstActivity));
  const bool isShort = since + SecondsLeft(id) <= kDay;
  FindElement(banner, "lEnds")
      ->Get<Text>()
      ->SetText(isShort    ? "TODAY"
                : days > 0 ? Words::Count(days, "DAY") + " LEFT"
                           : "LAST DAY");
  plate->SetActive(true);
}

}  // namespace

bool IsBanner(int id) {
  constexpr int kMergeBoard = 2000, kPipes = 2001, kFirstOfMachines = 5005, kLastOfMachines = 5008;
  return id == kMergeBoard || id == kPipes || (id >= kFirstOfMachines && id <= kLastOfMachines) ||
         std::ranges::count(kBanners, id, &BannerRow::id) > 0;
}

void BindBanner(Node& banner, int id) {
  if (BindMachineBanner(banner, id)) return;
  Node* const entry = FindElement(banner, "BtnEntry");
  auto* const button = entry ? entry->Get<Button>() : nullptr;
  if (!button) return;
  if (id < kFirstActivity) return void(button->Click([] { System<IBLevelSystem>()->OpenGame(); }));
  const auto* const row = std::ranges::find(kBanners, id, &BannerRow::id);
  if (row == std::end(kBanners)) return;
  Node* const label = FindElement(banner, "lWords");
  if (const std::string words = row->words ? row->words() : ""; label && !words.empty())
    label->Get<Text>()->SetText(words);
  if (const std::string amount = row->amount ? row->amount() : ""; label && !amount.empty())
    label->Get<Text>()->SetText(Tagged(label->Get<Text>()->GetText() + ": <color=#9df05a>" + amount + "</color>"));
  ShowEnd(banner, id);
  // One that is over asks once for those of today.
  button->Click([row, isAsked = false]() mutable {
    if (!IsOver(row->id)) return row->open();
    if (!std::exchange(isAsked, true)) System<IActiveSystem>()->RefreshActive();
  });
}
