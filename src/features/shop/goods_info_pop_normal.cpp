#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/shop.h"
#include "base/texts.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"

using namespace PlatEvent;
using Define::C_Common::GoodsInfoType;

// Lists the goods of an offer outside the store. Coins and diamonds are left out, as the offer's own panel shows them.
class GoodsInfoPopNormal : public SystemView {
  Element<Node> Frame{*this, "Frame"}, content{*this, "content"};
  Prototype<Node> itemObj{*this, "itemObj"};
  Element<Text> price{*this, "price"};
  Element<Button> buy{*this, "buy"}, btn_close{*this, "btn_close"};

 public:
  GoodsInfoPopNormal() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const auto data = Data<GoodsInfoPopNormalData>();
    buy->Show(data->needShowBuyBtn);
    if (data->goodsInfo) price->SetText("$" + TextOf(*data->goodsInfo->price));
    if (!data->DisCountPrice.empty()) price->SetText(data->DisCountPrice);
    int rows = 0;
    itemObj.Original()->SetActive(false);
    for (const auto& goods : data->pro_Goods)
      if (goods->type != int(GoodsInfoType::Gold) && goods->type != int(GoodsInfoType::Diamond)) AddRow(*goods), ++rows;
    FitTo(rows, data->needShowBuyBtn);
  }
  // Fits the frame to the number of rows. The layout has room for three rows and the button.
  void FitTo(int rows, bool hasButton) {
    constexpr int kLayoutRows = 3;
    constexpr float kRowHeight = 102, kButtonHeight = 130;
    Frame->SetHeight(Frame->Size().y + kRowHeight * float(std::max(1, rows) - kLayoutRows) -
                     (hasButton ? 0 : kButtonHeight));
  }
  void AddRow(const Pro_GoodsInfo& goods) {
    Node* const row = itemObj.Make(content.Get());
    Image* const icon = row->Find("icon")->Get<Image>();
    const float place = icon->node->Size().y;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(*GetSystem<INotifySystem>()->TransGoodsInfoToGoodsCfg(goods),
                                             {.image = icon,
                                              .lCount = row->Find("count")->Get<Text>(),
                                              .lName = row->Find("name")->Get<Text>(),
                                              .type = UIGoodsDataType::Add});
    FitPicture(*icon, place, icon->node->scale.y);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    buy->Click([this] {
      const auto data = Data<GoodsInfoPopNormalData>();
      GetSystem<IPayments>()->BuyShopItem(data->goodsInfo, data->name, data->zfSceneId);
    });
  }
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { CloseSelf(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<GoodsInfoPopNormal>();
