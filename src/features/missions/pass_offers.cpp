// Panels that sell the pass for money, and its levels for diamonds.

#include "api/connection.h"
#include "api/mission.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/user.h"
#include "base/texts.h"
#include "engine/log.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_model.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/few_diamonds.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pack_contents.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kMissions = 1;

// Returns the offers of further levels for diamonds, for a player on this level. The first offer is for one level, the
// others are for several.
std::vector<Sub<GoldExchangeInfo>> OffersOn(int level) {
  const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
  const bool isThere = cfg && cfg->passInfo && level >= 0 && std::size_t(level) < cfg->passInfo->levelCfgs.size();
  return isThere ? cfg->passInfo->levelCfgs[std::size_t(level)]->goldExchangeList
                 : std::vector<Sub<GoldExchangeInfo>>();
}

}  // namespace

void CloseOncePaid(SystemView& offer, ItemSceneID pass) {
  offer.Listen<RspNotifyPayResultEvent>([&offer, pass](const RspNotifyPayResultEvent& event) {
    if (offer.GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) == pass) offer.CloseSelf();
  });
}

class UIPassBuyLevel : public SystemView {
  enum { kRows = 3, kSide = 2 };
  Element<Button> closeBtn{*this, "closeBtn"}, unlockButton{*this, "unlockButton"};
  Elements<Node> buyGroup{*this, "buyGroup{}", kRows};
  std::vector<Sub<GoldExchangeInfo>> offers_;
  bool isAsked_ = false;

  void OnInit() override {
    const auto progress = GetModel<IMissionModel>()->UserPassInfo();
    const int level = progress ? *progress->lv : 0, top = GetSystem<IMissionSystem>()->GetPassCount(kMissions);
    offers_ = OffersOn(level);
    unlockButton->Show(!progress || progress->plusFlag == 0);
    for (int row = 0; row < kRows; ++row) {
      const auto offer = std::size_t(row) + 1 < offers_.size() ? offers_[std::size_t(row) + 1] : nullptr;
      Node& group = *buyGroup[row];
      group.SetActive(offer && offer->num > 0);
      if (!offer || offer->num <= 0) continue;
      group.Find("levelCount")
          ->Get<Text>()
          ->SetText("REACH LEVEL " + std::to_string(std::min(top, level + offer->LvCount)));
      group.Find("buyLevel/needDiamond")->Get<Text>()->SetText(std::to_string(*offer->num));
      ShowRewards(*group.Find("plus"), level + 1, level + offer->LvCount, true);
      ShowRewards(*group.Find("free"), level + 1, level + offer->LvCount, false);
    }
  }
  void ShowRewards(const Node& cells, int from, int to, bool isPlus) {
    const auto goods =
        GetSystem<IMissionSystem>()->GetSomePassLevelReward(from, to, !isPlus, isPlus, true, kMissions, 0);
    for (int i = 0; i < kSide; ++i) {
      const bool isThere = std::size_t(i) < goods.size();
      cells.Child(i)->SetActive(isThere);
      if (isThere) cells.Child(i)->GetOrAdd<GoodsCell>()->Show(*goods[std::size_t(i)]);
    }
  }

  void OnListenButton() override {
    closeBtn->Click([this] { CloseSelf(); });
    unlockButton->Click([this] {
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIPassBuyPlus);
    });
    for (int row = 0; row < kRows; ++row)
      buyGroup[row]->Find("buyLevel")->Get<Button>()->Click([this, row] { Buy(*offers_[std::size_t(row) + 1]); });
  }
  // Buys levels for diamonds. If the player presses the button twice, buys them once.
  void Buy(const GoldExchangeInfo& offer) {
    if (GetModel<IUserModel>()->Diamond() < offer.num) {
      CloseSelf();
      OpenDiamondShop();
    } else if (!std::exchange(isAsked_, true)) {
      for (const auto& group : buyGroup) group->Find("buyLevel")->Get<Button>()->SetInteractable(false);
      RsqGoldExchangePass(offer.LvCount);
    }
  }
  void OnListenEvent() override {
    Listen<RspGoldExchangePassEvent>([this](const RspGoldExchangePassEvent&) { CloseSelf(); });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd == GOLD_EXCHANGE_PASS) CloseSelf();
    });
    // Closes after a reconnect, as the player's level may have changed, and the prices with it.
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CloseSelf(); });
    CloseOncePaid(*this, ItemSceneID::ShopPass);
  }
};
template const PanelClass& PanelOf<UIPassBuyLevel>();

class UIPassBuyLevelOne : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, button{*this, "button"};
  Element<Text> level{*this, "level"}, num{*this, "num"};
  std::int64_t diamond = 0;

  void OnInit() override {
    const int now = Data<UIPassBuyLevelOneData>()->level;
    const auto offers = OffersOn(now);
    level->SetText("LEVEL: " + std::to_string(now + 1));
    diamond = offers.empty() ? 0 : *offers[0]->num;
    num->SetText(std::to_string(diamond));
    button->SetInteractable(diamond > 0);
  }
  void OnListenButton() override {
    closeBtn->Click([this] { CloseSelf(); });
    button->Click([this] {
      const bool isEnough = GetModel<IUserModel>()->Diamond() >= diamond;
      CloseSelf();
      if (isEnough)
        RsqGoldExchangePass(1);
      else
        OpenDiamondShop();
    });
  }
  void OnListenEvent() override {
    // After a late reply or a reconnect, the player's level may have changed, and the price with it.
    Listen<RspGoldExchangePassEvent>([this](const RspGoldExchangePassEvent&) { CloseSelf(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CloseSelf(); });
    CloseOncePaid(*this, ItemSceneID::ShopPass);
  }
};
template const PanelClass& PanelOf<UIPassBuyLevelOne>();

// Sells the pass, alone or together with some levels. If the player's price has dropped, the old price is shown struck
// out.
class UIPassBuyPlus : public SystemView {
  using Product = Sub<ProductInfo>;
  Element<Button> closeBtn{*this, "closeBtn"}, normalBuy{*this, "normalBuy"}, addBuy{*this, "addBuy"},
      topInfo{*this, "topInfo"}, bottomInfo{*this, "bottomInfo"};
  Element<Text> topTextOld{*this, "topTextOld"}, topTextNew{*this, "topTextNew"}, bottomTextOld{*this, "bottomTextOld"},
      bottomTextNew{*this, "bottomTextNew"}, lBottom{*this, "lBottom"};
  Element<Node> Top{*this, "Top"}, Bottom{*this, "Bottom"};
  Product _normal, _add;

 public:
  UIPassBuyPlus() { BNeedShowSound = true; }

 private:
  void OnInit() override { UpdateUI(); }

  static Product At(const std::vector<Product>& products, int gear) {
    return gear >= 1 && std::size_t(gear) <= products.size() ? products[std::size_t(gear) - 1] : nullptr;
  }
  void UpdateUI() {
    enum ShowType { kPassOnly = 2, kPassWithLevels };
    const auto gear = MissionModel::Instance().MissionGear;
    normalBuy->SetInteractable(bool(gear));
    addBuy->SetInteractable(bool(gear));
    if (!gear) return ReqMissionGear();
    LogInfo(FormatText("pass gear {0} before {1}, with levels {2} before {3}", *gear->missionGear,
                       *gear->lastMissionGear, *gear->addLvGear, *gear->lastAddLvGear));
    _normal = ShowOffer(kPassOnly, gear->missionGear, gear->lastMissionGear, *normalBuy, *topTextNew, *topTextOld);
    _add = ShowOffer(kPassWithLevels, gear->addLvGear, gear->lastAddLvGear, *addBuy, *bottomTextNew, *bottomTextOld);
    ShowLevels();
  }
  // Shows how many levels are sold together with the pass: 10, or as many as are left.
  void ShowLevels() {
    constexpr int kSold = 10;
    const auto progress = GetModel<IMissionModel>()->UserPassInfo();
    const int left = GetSystem<IMissionSystem>()->GetPassCount(kMissions) - (progress ? *progress->lv : 0);
    lBottom->SetText(left == 1 ? "+ 1 LEVEL" : FormatText("+ {0} LEVELS", std::min(kSold, left)));
    Bottom->SetActive(left > 0);
    if (left > 0) return;
    Top->anchorMin.x = Top->anchorMax.x = Top->pivot.x = 0.5F;
    Top->anchoredPosition.x = 0;
  }
  Product ShowOffer(int showType, int gear, int before, Button& buy, Text& price, Text& oldPrice) {
    auto products = GetSystem<IShopSystem>()->GetShopArr([showType](const ProductInfo& product) {
      return product.scene == int(ItemSceneID::ShopPass) && product.showType == showType;
    });
    std::ranges::sort(products, {}, [](const Product& product) { return int(*product->itemID); });
    const Product now = At(products, gear), last = gear < before ? At(products, before) : nullptr;
    buy.SetInteractable(bool(now));
    price.SetText(now ? "$" + TextOf(*now->price) : "SOON");
    oldPrice.Show(bool(last));
    if (last) oldPrice.SetText("$" + TextOf(*last->price));
    return now;
  }

  void Buy(const Product& product) {
    if (!product) return;
    GetSystem<IPayments>()->BuyShopItem(product, "MissionPass", Define::C_Report::ZFSceneID::HallPass);
    CloseSelf();
  }
  static void ShowGoods(const Product& product) {
    ShowPackContents(product, "MissionPass", Define::C_Report::ZFSceneID::HallPass, true);
  }
  void OnListenButton() override {
    closeBtn->Click([this] { CloseSelf(); });
    normalBuy->Click([this] { Buy(_normal); });
    addBuy->Click([this] { Buy(_add); });
    topInfo->Click([this] { ShowGoods(_normal); });
    bottomInfo->Click([this] { ShowGoods(_add); });
  }
  void OnListenEvent() override {
    Listen<MisssionGearEvent>([this](const MisssionGearEvent&) { UpdateUI(); });
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
      if (event.msg->type == kMissions) ShowLevels();
    });
    CloseOncePaid(*this, ItemSceneID::ShopPass);
  }
};
template const PanelClass& PanelOf<UIPassBuyPlus>();

// Shown after the purchase of the pass.
class UIPassBuyPlusCollect : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Award, *this};
  Element<Button> check{*this, "check"};

 public:
  UIPassBuyPlusCollect() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    check->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIPassBuyPlusCollect>();
