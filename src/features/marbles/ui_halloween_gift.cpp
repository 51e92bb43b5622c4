#include "api/goods_ids.h"
#include "api/panels/sales.h"
#include "api/payments.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "features/marbles/marbles.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

using namespace PlatEvent;
using msg::Sub;

// Sells packs with silver marbles. The offered packs depend on earlier purchases.
class UIHalloweenGift : public SystemView {
  static constexpr int kPacks = 3, kScene = Define::C_Report::ZFSceneID::HallHalloweenGift;
  static constexpr const char* kName = "UIHalloweenGift";
  Element<Button> btn_close{*this, "btn_close"}, btn_tip{*this, "Tips/btn_tip"};
  Element<Node> Tips{*this, "Tips"};
  Element<Text> tipText_{*this, "Tips/Text"};
  Elements<Node> items{*this, "Pack{}", kPacks};

  void OnInit() override {
    constexpr Vec3 kBesideTheTitle{-300, 468, 0};
    GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*node, EnumTreasureKey::Shop, kBesideTheTitle, 0.8F);
  }
  void OnOpen() override {
    Tips->SetActive(false);
    const auto packs = GetSystem<IShopSystem>()->GetShopArr(
        [](const ProductInfo& product) { return product.scene == int(ItemSceneID::HalloweenMarble); });
    const auto holidayData = Marbles::PlayerData();
    const int gear = holidayData ? std::max(1, *holidayData->marblePackGear) : 1;
    for (int i = 0; i < kPacks; ++i) {
      const auto place = std::size_t(gear - 1 + i);
      items[i]->SetActive(place < packs.size());
      if (place < packs.size()) Show(*items[i], packs[place]);
    }
  }

  void Show(Node& item, const Sub<ProductInfo>& pack) {
    constexpr int kDigits = 3;
    const auto count = [&pack](std::size_t place) {
      return place < pack->props.size() ? *pack->props[place]->num : std::int64_t(0);
    };
    const auto write = [&item](const char* part, std::int64_t number, const std::string& text) {
      item.Find(part)->SetActive(number > 0);
      item.Find(part)->Find("Text")->Get<Text>()->SetText(text);
    };
    const std::int64_t marbles = MarblesIn(*pack);
    write("Marbles", marbles, std::to_string(marbles));
    write("Prop1", count(1), std::to_string(count(1)));
    write("Prop2", count(0), Coins::TransGoldValue(count(0), kDigits));
    item.Find("Buy/Text")->Get<Text>()->SetText("$" + TextOf(*pack->price));
    const auto press = [this, &item](const char* path, std::function<void()> call) {
      Button& button = *item.Find(path)->Get<Button>();
      button.onClick.Clear();
      button.Click(*this, std::move(call));
    };
    press("Prop1", [this, &item] { ShowTip(*item.Find("Prop1"), "SKIP ONE MISSION IN\nJOURNEY INSTANTLY!"); });
    press("Buy", [this, pack] {
      ordered_ = pack->itemID;
      GetSystem<IPayments>()->BuyShopItem(pack, kName, kScene);
    });
    press("Info", [this, pack] { ShowInfo(pack); });
  }
  int ordered_ = 0;  // ID of the pack that the player has chosen last

  // Returns the number of silver marbles in a pack. The server lists them either in `props` or in `goods`.
  static std::int64_t MarblesIn(const ProductInfo& pack) {
    using namespace Define::C_Common;
    for (const auto& goods : pack.props) {
      const auto thing = goods->type == GoodsCfgType::ShiWu ? msg::Parse<Pro_GoodsInfo>(*goods->param) : nullptr;
      if (thing && thing->id == GoodsID::HalloweenSliverMarble) return *goods->num;
    }
    for (const auto& goods : pack.goods)
      if (goods->id == GoodsID::HalloweenSliverMarble) return *goods->num;
    return 0;
  }
  void ShowTip(const Node& beside, const std::string& text) {
    tipText_->SetText(text);
    Tips->SetActive(true);
    GuideMask::PlaceBeside(*Tips, beside);
  }
  void ShowInfo(const Sub<ProductInfo>& pack) {
    constexpr int kThing = 20;
    ordered_ = pack->itemID;  // the page of its contents has a button that buys it
    GoodsInfoPopNormalData data{.goodsInfo = pack, .name = kName, .zfSceneId = kScene};
    for (const auto& goods : pack->goods)
      if (goods->type == kThing) data.pro_Goods.push_back(goods);
    LayerManager::OpenPanel(Define::C_Layer::LayerID::GoodsInfoPopNormal, std::move(data));
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_tip->Click([this] { Tips->SetActive(false); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (event.msg->itemId == ordered_) CloseSelf();
    });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIHalloweenGift>();
