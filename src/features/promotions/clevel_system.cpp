#include "features/promotions/clevel_system.h"

#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/treasure.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "features/promotions/clevel_model.h"
#include "features/promotions/messages.h"
#include "features/promotions/promotion_events.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;

namespace {

// The store's sales. If several run at the same time, only the first in this list applies.
constexpr CLevel kSales[] = {CLevel::MultSell, CLevel::HalloweenPromoteShop, CLevel::ThreeSell, CLevel::DoubelSell};
// Activities that show a win in their own panel first. The general panel for awards opens afterwards.
constexpr CLevel kShowFirst[] = {CLevel::Clevel_wheel, CLevel::NewLevelRush};
constexpr int kCoins = 0, kDiamonds = 1, kBoth = 2;

}  // namespace

void CLevelSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    starsShown_ = -1;
    CLevelModel::Instance().SaveResult(nullptr);
    CLevelModel::Instance().RepeatWinDelayShow = false;
  });
  Lifecycle::At(LifecycleEvent::Login, *this, [this] {
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::InfiShop, [](const ProductInfo& product) {
      return IPayments::OneTimeProduct{.thing = *product.itemID};
    });
  });
  Listen<CLevelUserInfo>([this](const CLevelUserInfo& event) {
    SetCLevelInfo(CLevel(*event.msg->type), event.msg->userActiveInfo);
    // Updates the inbox, because it lists the bingo cards of the level rush.
    if (event.msg->type == int(CLevel::NewLevelRush)) GetSystem<IMailSystem>()->GetAllMails();
  });
  Listen<CLevelActiveRefresh>([this](const CLevelActiveRefresh& event) { TakeAll(*event.msg); });
  Listen<CLevelAward>([this](const CLevelAward& event) { ShowAward(event.msg); });
  Listen<CLevelInfiShopBEvent>([this](const CLevelInfiShopBEvent& event) { ShowPaidOffer(*event.msg); });
}

// Collects a paid offer, even if its panel has been closed.
void CLevelSystem::ShowPaidOffer(const Rsp_NotifyPayResult& result) {
  const auto cfg = CLevelCfg<ActiveCEndLessCfg>(CLevel::InfiShop);
  const auto chain = CLevelInfo<EndlessActiveData>(CLevel::InfiShop);
  if (cfg && chain)
    for (const std::int32_t order : chain->orderList)
      for (const auto& offer : cfg->endlessCfg)
        if (offer->order == order && offer->productID == result.itemId)
          return GetNet<IPlatNet>()->ReqCLevelAward(int(CLevel::InfiShop), -1, order);
  CLevelModel::Instance().SaveResult(nullptr);
  Show(result.rewardInfo, true);
}

// --- Data from the server; of several entries for an activity, the last one counts ---

const std::string* CLevelSystem::CfgBytes(CLevel kind) {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const std::string* bytes = nullptr;
  if (cfg)
    for (const auto& entry : cfg->activeCfg)
      if (entry->type == int(kind)) bytes = &*entry->cfg;
  return bytes;
}

msg::Sub<ActiveData> CLevelSystem::Entry(CLevel kind) {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  msg::Sub<ActiveData> found;
  if (user)
    for (const auto& entry : user->userActiveData)
      if (entry->type == int(kind)) found = entry;
  return found;
}
const std::string* CLevelSystem::InfoBytes(CLevel kind) {
  const auto entry = Entry(kind);
  return entry ? &*entry->data : nullptr;
}

void CLevelSystem::SetCLevelInfo(CLevel kind, const msg::Sub<ActiveData>& data) {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!user || !data) return;
  bool isKnown = false;
  for (auto& entry : user->userActiveData)
    if (entry->type == int(kind)) entry = data, isKnown = true;
  if (!isKnown) user->userActiveData.push_back(data);  // the activity has just begun
}

void CLevelSystem::SetCLevelStanding(CLevel kind, const msg::Message& standing) {
  if (const auto entry = Entry(kind)) entry->data = msg::Serialize(standing);
}

// Returns the activity's start or end plus one second, as Unix time. Returns 1 if there is no such activity.
std::int64_t CLevelSystem::TimeOf(CLevel kind, bool end) {
  if (!GetModel<IPlatModel>()->UserInfo()) {
    LogInfo("用户信息为空");
    return GetSystem<IServerClock>()->GetServerTime();
  }
  const auto entry = Entry(kind);
  return 1 + (entry ? std::int64_t(end ? *entry->endTime : *entry->startTime) : 0);
}
std::int64_t CLevelSystem::CLevelStartTime(CLevel kind) { return TimeOf(kind, false); }
std::int64_t CLevelSystem::CLevelEndTime(CLevel kind) { return TimeOf(kind, true); }

bool CLevelSystem::IsActiveInTime(CLevel kind, std::int64_t specialTime) {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  return CLevelStartTime(kind) <= now && now < CLevelEndTime(kind) - specialTime;
}

void CLevelSystem::TakeAll(const Rsp_RefreshActive& all) {
  LogInfo("活动" + msg::ToText(all));
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!cfg || !user) return;  // the login's data, which contains the activities, hasn't arrived yet
  cfg->activeCfg = all.cfg;
  user->userActiveData = all.activeData;
  SendEvent<CLevelActiveEnterRefresh>();
}

void CLevelSystem::RefreshCLevel() {
  for (const char* const panel : {"UIStarJounery", "UIInfiShop", "UILottyCollect", "UILotty", "UIStarStamp",
                                  "UIThreeSell", "UIRepeatWinRule", "UIRepeatWin", "UIRepeatWinCheck"})
    UIKit::ClosePanel(panel);
  ReqRefreshCActive();
  LogInfo("请求刷新时间" + std::to_string(GetSystem<IServerClock>()->GetServerTime()));
}

// --- Running activities ---

bool CLevelSystem::IsActiveOpen(CLevel kind) {
  const auto reached = [this](int level) { return GetModel<ILevelModel>()->PerformLevel() >= level; };
  switch (kind) {
    case CLevel::Star_Jounery:
    case CLevel::Star_Stamp:
      return StarIsOpen(kind);
    case CLevel::Lottery:
      return LotteryIsOpen();
    case CLevel::Pyramid: {
      const auto cfg = CLevelCfg<ActivePyramidTreasureCfg>(kind);
      return GetSystem<IServerClock>()->GetServerTime() < CLevelEndTime(kind) &&
             CLevelInfo<PyramidTreasureData>(kind) && cfg && reached(cfg->pyramidLockLv);
    }
    case CLevel::Legend: {
      const auto cfg = CLevelCfg<ActiveLegendMCfg>(kind);
      return Entry(kind) && cfg && reached(cfg->legendMLockLv);
    }
    case CLevel::SaveCoupon:
      return true;
    default:
      return bool(Entry(kind));
  }
}

// True if the event is open. Players in the new-player guide must reach a certain level first.
bool CLevelSystem::StarIsOpen(CLevel kind) {
  if (!CLevelInfo<UserActiveData>(kind)) return false;
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const bool isGuided = (user->pbStatus & 1) && GetModel<IQHModel>()->GetNewPlayerGuideShow();
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  return !isGuided || user->level >= (kind == CLevel::Star_Jounery ? cfg->islandUnlockLv : cfg->stampUnlockLv);
}

// After the draw, the lottery is open only for players who have a ticket.
bool CLevelSystem::LotteryIsOpen() {
  constexpr int kDrawn = 2;
  const auto info = CLevelInfo<UserLLotteryData>(CLevel::Lottery);
  return info && (info->progress != kDrawn || !info->ticketData.empty());
}

// --- Sales ---

double CLevelSystem::GetDoubleSellMult(int type, double price) {
  const auto* const sale = std::ranges::find_if(kSales, [this](CLevel kind) { return IsActiveOpen(kind); });
  return sale == std::end(kSales) ? 0 : GetDoubleSellMultOf(*sale, type, price);
}

double CLevelSystem::GetDoubleSellMultOf(CLevel sale, int type, double price) {
  if (sale == CLevel::MultSell) return BandMult(type, price);
  double mult = 0;
  if (const auto cfg = CLevelCfg<ActivePromoCfg>(sale))
    for (const auto& row : cfg->cfg)
      if (row->type == type || row->type == kBoth)
        mult = type == kDiamonds ? *row->gemsMulti : type == kCoins ? *row->coinMulti : mult;
  return mult;
}

// The sale's multiplier for a pack of this price. Expensive packs get a higher one.
double CLevelSystem::BandMult(int type, double price) {
  if (type != kCoins) return 0;
  if (price == 0) price = GetSystem<IShopSystem>()->GetMaxCoinPriceIdx();
  const auto cfg = CLevelCfg<ActivePromotionOtherCfg>(CLevel::MultSell);
  const auto info = CLevelInfo<ActivePromotionOtherData>(CLevel::MultSell);
  if (!cfg || !info) return 0;
  for (const auto& order : cfg->orderCfg)
    if (order->orderID == info->orderID)
      for (const auto& band : order->limitCfg)
        if (band->priceRange.size() > 1 && band->priceRange[0] < price && price <= band->priceRange[1])
          return band->priceMul;
  return 0;
}

double CLevelSystem::GetDoublePiggyMult() {
  for (const CLevel sale : {CLevel::HalloweenPromotePig, CLevel::SavePromotion})
    if (IsActiveOpen(sale)) return GetDoublePiggyMultOf(sale);
  return 0;
}
double CLevelSystem::GetDoublePiggyMultOf(CLevel sale) {
  const auto cfg = CLevelCfg<ActiveSavePromotionCfg>(sale);
  return cfg ? cfg->coinMulti - 1 : 0;
}

// --- The player's progress ---

bool CLevelSystem::IsCLevelStarCollect(CLevel kind) {
  const auto cfg = CLevelCfg<ActiveLvCfg>(kind);
  const auto info = CLevelInfo<UserActiveData>(kind);
  if (!cfg || cfg->lvCfg.empty() || !info) return true;
  std::size_t reached = 0;
  for (std::size_t i = 1; i < cfg->lvCfg.size(); ++i)
    if (info->exp >= cfg->lvCfg[i]->exp) reached = i;
  const int level = cfg->lvCfg[reached]->lv;
  for (int each = 1; each <= level; ++each)
    if (!IMissionSystem::IsLevelReceive({*info->status}, each)) return false;
  return true;
}

msg::Sub<UserNewLevelRushInfo> CLevelSystem::GetNewLevelRushInfo() {
  constexpr std::int64_t kFirstInMilliseconds = 10'000'000'000;
  const auto info = CLevelInfo<UserNewLevelRushInfo>(CLevel::NewLevelRush);
  if (!info || info->tasks.empty()) return {};
  if (info->expireTime >= kFirstInMilliseconds) info->expireTime = info->expireTime / 1000;
  return info;
}

int CLevelSystem::GetNextLevelRush(msg::Sub<UserNewLevelRushInfo> data) {
  if (!data) data = GetNewLevelRushInfo();
  const int level = GetModel<ILevelModel>()->PerformLevel();
  if (data)
    for (const auto& task : data->tasks)
      if (task->reachLevel > level) return task->reachLevel - level;
  return 0;
}

// --- Rewards ---

void CLevelSystem::ShowAward(const msg::Sub<Rsp_CollectActiveAward>& award) {
  if (award->type == int(CLevel::GroupRank)) return;
  const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
  // A copy, because other listeners use this message, too.
  const auto reward = award->rewards ? msg::Clone(*award->rewards) : msg::Sub<RewardInfo>(RewardInfo());
  notices->MergeAward(reward, award->goodsInfo);
  msg::Sub<Rsp_NotifyPayResult> paid;
  if (award->type == int(CLevel::InfiShop)) {
    paid = CLevelModel::Instance().SaveResult();
    CLevelModel::Instance().SaveResult(nullptr);
  }
  if (paid) notices->MergeAward(reward, paid->goods);
  const auto show = [this, reward, isBought = bool(paid)] { Show(reward, isBought); };
  // The wheel was closed before its late reply, or is hidden behind the store.
  if (award->type == int(CLevel::Clevel_wheel) && !LayerManager::FindPanel("UIClevel_wheel"))
    return UnseenRewards::Show("", reward, *UIKit::Root().node).Detach();
  if (std::ranges::count(kShowFirst, CLevel(*award->type)) != 0)
    SendEvent(CLevelAward2OpenOther{.call = show, .award = award});
  else
    show();
}

void CLevelSystem::Show(const msg::Sub<RewardInfo>& reward, bool isBought) {
  const auto end = [this] { SendEvent<CLevelAwardEnd>(); };
  GetSystem<INotifySystem>()->GetAwardByReward(
      reward,
      [this, end, isBought] {
        isBought ? GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, end) : end();
      },
      true);
}
