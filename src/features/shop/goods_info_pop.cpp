#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/payments.h"
#include "api/plat_system.h"
#include "api/purchase_scenes.h"
#include "api/shop.h"
#include "base/texts.h"
#include "engine/animator.h"
#include "features/shop/goods_names.h"
#include "features/shop/panel_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"

using namespace PlatEvent;
using namespace Define::C_Common;

namespace {

bool IsCapsule(const GoodsCfg& goods, const LocalItemsCfg& row) {
  return goods.type == GoodsCfgType::ShiWu && row.goodsID >= GoodsID::ShopGashapon_1 &&
         row.goodsID <= GoodsID::ShopGashapon_3;
}

// Returns the text for the goods' amount. Returns an empty text if the layout's own text should stay.
std::string NumberOf(const GoodsCfg& goods, const LocalItemsCfg& row) {
  if (goods.type == GoodsCfgType::Prop) return "+1";
  if (goods.type == GoodsCfgType::ShopStamp) return AmountOfGoods(goods, 0);
  if (const auto pack = row.extraMsg.as<StampPackage>()) return TextOf(*pack->num);
  const auto thing = row.extraMsg.as<Pro_GoodsInfo>();
  return thing ? TextOf(*thing->num) : "";
}

}  // namespace

// A row in the list of what a pack brings besides its coins or diamonds: picture, name and amount.
class GoodItem : public Component {
 public:
  void Show(const GoodsCfg& goods) {
    const float place = icon->node->Size().y;
    info->Show(false);
    GameApp::Interface().GetSystem<IGoodsSystem>()->ShowGoodsInfo(
        goods, {.image = icon, .lCount = count, .type = UIGoodsDataType::Add}, [&](const LocalItemsCfg& row) {
          lName->SetText(NameOfGoods(goods, row));
          if (const std::string number = NumberOf(goods, row); !number.empty()) count->SetText(number);
          if (IsCapsule(goods, row)) ShowCapsule(row.goodsID);
        });
    FitPicture(*icon, place, icon->node->scale.y);
  }

 private:
  void ShowCapsule(int id) {
    const auto capsule = GameApp::Interface().GetSystem<IShopSystem>()->GetNiuDanJiCfg(id);
    if (!capsule) return;
    count->SetText(FormatText("{0}x-{1}x", capsule->lowMul / 10.0, capsule->highMul / 10.0));
    info->Show(true);
    info->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::NiuDanJiInfo); });
  }
  Element<Image> icon{*this, "icon"};
  Element<Text> lName{*this, "name"}, count{*this, "count"};
  Element<Button> info{*this, "info"};
};

// Lists everything in a pack of the store, with the pack's price.
class GoodsInfoPop : public SystemView {
  Element<Image> icon{*this, "icon"};
  Element<Node> Frame{*this, "Frame"}, goods{*this, "goods"}, lAlso{*this, "lAlso"}, content{*this, "content"};
  Element<Text> goodsValue{*this, "goodsValue"}, price{*this, "price"};
  Element<Button> btn_close{*this, "btn_close"}, buy{*this, "buy"};
  Prototype<GoodItem> pbGoods{*this, "GoodItem"};

 public:
  GoodsInfoPop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kDigits = 3;
    const auto data = Data<GoodsInfoPopData>();
    buy->Show(data->needShowBuyBtn && data->goodsInfo);
    if (!data->goodsInfo) return;
    const ProductInfo& product = *data->goodsInfo;
    price->SetText("$" + TextOf(*product.price));
    icon->Show(bool(data->icon));
    if (data->icon) icon->SetSprite(data->icon);
    const char kind = std::to_string(std::abs(*product.showType))[0];
    const bool isBankrupt = product.scene == int(ItemSceneID::BrokeGift);
    int cells = 0;
    pbGoods.Original()->SetActive(false);
    for (const auto& each : product.props) {
      const bool isCoins = each->type == GoodsCfgType::GOLD && (kind == '1' || isBankrupt);
      const bool isGems = each->type == GoodsCfgType::DIAMOND && (kind == '2' || isBankrupt);
      if (isCoins)
        goodsValue->SetText(Coins::TransSymbolValue(data->totalCoin == -1 ? *each->num : data->totalCoin, kDigits));
      else if (isGems)
        goodsValue->SetText(Coins::TransGoldByType(std::to_string(*each->num), EGoldShowType::NotScale_1, kDigits));
      else
        pbGoods.Make(content.Get())->Show(*each), ++cells;
    }
    FitTo(cells);
  }
  // Fits the frame to the number of goods.
  void FitTo(int cells) {
    constexpr float kCellHeight = 104, kBottomMargin = 30, kButtonHeight = 140;
    const bool hasAmount = !goodsValue->GetText().empty();
    goods->SetActive(hasAmount);
    lAlso->SetActive(hasAmount && cells > 0);
    if (!hasAmount) content->anchoredPosition.y = goods->anchoredPosition.y;
    Frame->SetHeight(-content->anchoredPosition.y + kCellHeight * float((cells + 1) / 2) + kBottomMargin +
                     (buy->node->ActiveSelf() ? kButtonHeight : 0));
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    buy->Click([this] {
      const auto data = Data<GoodsInfoPopData>();
      GetSystem<IPayments>()->BuyShopItem(data->goodsInfo, data->name, data->zfSceneId);
    });
  }
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { CloseSelf(); });
    Listen<StoreGainChangeEvent>([this](const StoreGainChangeEvent&) {
      if (!IsStillRight()) CloseSelf();
    });
  }
  // False if the pack now brings another number of coins than this page says.
  bool IsStillRight() {
    const auto data = Data<GoodsInfoPopData>();
    if (data->totalCoin == -1 || !data->goodsInfo) return true;
    const ProductInfo& product = *data->goodsInfo;
    const auto coins =
        std::ranges::find(product.goods, int(GoodsInfoType::Gold), [](const auto& each) { return *each->type; });
    return coins == product.goods.end() ||
           data->totalCoin ==
               GetSystem<IPlatSystem>()->GetTotalCoins(ItemSceneID(*product.scene), (*coins)->num, product.price);
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<GoodsInfoPop>();
