#include "features/lobby/banners.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/challenge.h"
#include "api/gifts.h"
#include "api/goods_ids.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/service_locator.h"
#include "api/shop.h"
#include "api/sign_in.h"
#include "base/texts.h"
#include "engine/element.h"
#include "engine/ui/markup.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kFirstActivity = 3000, kFirstGift = 4001;

template <int panel>
void Open() {
  LayerManager::OpenPanel(panel);
}
bool EarnsTickets() {
  constexpr int kEarning = 1;
  const auto info = System<ICLevelSystem>()->CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  return info && info->progress == kEarning;
}
void OpenLottery() { LayerManager::OpenPanel(EarnsTickets() ? LayerID::UILotty : LayerID::UILottyCollect); }
void OpenRepeatWin() {
  const auto cfg = System<ICLevelSystem>()->CLevelCfg<DJCfg>(CLevel::RepeatWin);
  const auto info = System<ICLevelSystem>()->CLevelInfo<UserDJData>(CLevel::RepeatWin);
  const bool hasTiers = cfg && !cfg->cfg.empty() && !cfg->cfg[0]->priceLimit.empty();
  const bool hasBought = info && hasTiers && cfg->cfg[0]->priceLimit[0] <= info->todayPay;
  LayerManager::OpenPanel(hasBought ? LayerID::UIRepeatWinBought : LayerID::UIRepeatWinRule);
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
// Chooses the pack for a first purchase that the banner offers. There are three packs, 1 to 3, for accounts of
// different age.
int AgeTier() {
  const int days = System<ISignedSystem>()->CreateDays();
  return days < 8 ? 1 : days <= 30 ? 2 : 3;
}
void OpenFirstGift() {
  System<IPopUISystem>()->ShowFirstGift(AgeTier(), Define::C_Report::ZFSceneID::HallBreakingIce2, PopScene::None);
}
std::string FirstGiftTimes() {
  constexpr std::string_view kTimes[] = {"7X", "10X", "16X"};
  return std::string(kTimes[AgeTier() - 1]);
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
std::string OverLottery() { return EarnsTickets() ? "" : "The numbers are drawn!"; }
std::string IslandPrize() {
  const std::int64_t coins = GameApp::Interface().GetModel<IQuestModel>()->IslandPrize();
  constexpr int kDigits = 10;
  return coins > 0 ? Coins::TransGoldValue(coins, kDigits) : "";
}

template <CLevel sale>
std::string SaleOf() {
  return TextOf(System<ICLevelSystem>()->GetDoubleSellMultOf(sale, 0, 0)) + (sale == CLevel::MultSell ? "X" : "x");
}
template <CLevel sale>
std::string PiggyGain() {
  const double more = System<ICLevelSystem>()->GetDoublePiggyMultOf(sale);
  return std::to_string(std::lround(more * 100)) + "%";
}

struct BannerRow {
  int id;
  void (*open)();
  std::string (*amount)() = nullptr;  // returns an amount that is appended to the banner's text
  std::string (*words)() = nullptr;   // returns a text that replaces the banner's own text, unless empty
};
constexpr BannerRow kBanners[] = {{3000, Open<LayerID::UIStarJounery>},
                                  {3001, Open<LayerID::UIInfiShop>},
                                  {3002, Open<LayerID::UIDoubleSell>},
                                  {3003, Open<LayerID::UIJackpotBlast>},
                                  {3004, Open<LayerID::UIClevelWheel>},
                                  {3005, OpenLottery, nullptr, OverLottery},
                                  {3007, Open<LayerID::UIStarStamp>},
                                  {3008, Open<LayerID::UIThreeSell>},
                                  {3010, Open<LayerID::UIMultSell>, SaleOf<CLevel::MultSell>},
                                  {3016, Open<LayerID::UIMissionLegendPop>},
                                  {3017, OpenPiggyBank, PiggyGain<CLevel::SavePromotion>},
                                  {3020, OpenRepeatWin},
                                  {kFirstGift, OpenFirstGift, nullptr, WhatIsInFirstGift},
                                  {5001, Open<LayerID::UIFirstPayGift>},
                                  {5002, OpenRegularGift},
                                  {5003, OpenRegularGift},
                                  {5004, OpenRegularGift},
                                  {5009, OpenQuest, IslandPrize},
                                  {5010, OpenPiggyBank, PiggyGain<CLevel::HalloweenPromotePig>},
                                  {5011, Open<LayerID::UILobbyShop>, SaleOf<CLevel::HalloweenPromoteShop>},
                                  {6001, Open<LayerID::UIBuildDreamPop>}};

bool IsOver(int id) {
  // These banners lead to the piggy bank and to a page with rules, which can always be opened.
  constexpr int kPiggySale = 3017, kRepeatWin = 3020;
  return id >= kFirstActivity && id < kFirstActivity + 1000 && id != kPiggySale && id != kRepeatWin &&
         System<ICLevelSystem>()->CLevelEndTime(CLevel(id - kFirstActivity)) < System<IServerClock>()->GetServerTime();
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
  if (id == kFirstGift) FindElement(banner, "lTimes")->Get<Text>()->SetText(FirstGiftTimes());
  Node* const label = FindElement(banner, "lWords");
  if (const std::string words = row->words ? row->words() : ""; label && !words.empty())
    label->Get<Text>()->SetText(words);
  if (const std::string amount = row->amount ? row->amount() : ""; label && !amount.empty())
    label->Get<Text>()->SetText(Tagged(label->Get<Text>()->GetText() + ": <color=#9df05a>" + amount + "</color>"));
  // Once the banner's event is over, the first press requests today's events. Further presses do nothing.
  button->Click([row, isAsked = false]() mutable {
    if (!IsOver(row->id)) return row->open();
    if (!std::exchange(isAsked, true)) System<IActiveSystem>()->RefreshActive();
  });
}
