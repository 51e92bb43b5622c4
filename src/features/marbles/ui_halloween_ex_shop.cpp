// The holiday's shop, where gold marbles are exchanged.

#include "api/connection.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "features/marbles/exchange_data.h"
#include "features/marbles/marble_events.h"
#include "features/marbles/marble_goods.h"
#include "features/marbles/marbles.h"
#include "features/marbles/messages.h"
#include "features/marbles/panel_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace Define::C_Common;
using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kNoLimit = -1;

int GoldMarbles() {
  return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::HalloweenGoldMarble);
}
// The number of exchanges left for each offer.
std::vector<int> Left() {
  const auto holidayData = Marbles::PlayerData();
  if (!holidayData) return {};
  return {holidayData->ownLimitNum.begin(), holidayData->ownLimitNum.end()};
}

}  // namespace

class UIHalloweenEXShopItem : public AbstractMonoController {
 public:
  void InitGoods(const Sub<StoreExchangeCfg>& offer, int left) {
    constexpr Color kRed{0.9882F, 0.3F, 0.25F, 1}, kWhite{1, 1, 1, 1};
    offer_ = offer;
    left_ = left;
    canBuy_ = GoldMarbles() >= offer->point && left != 0;
    upto->SetActive(offer->random == 1);
    if (!offer->cfg.empty()) {
      const std::string count = CountOf(*offer->cfg.front());
      ShowMarbleGoods(*offer->cfg.front(), *type);
      goodsCount->SetText(count);
      goodsCount->Show(!count.empty());
    }
    countBg->SetActive(offer->limitNum != kNoLimit);
    info->SetText(std::to_string(left) + "/" + std::to_string(*offer->limitNum));
    info->SetColor(left < 1 ? kRed : kWhite);
    price->SetText(std::to_string(*offer->point));
    price->SetColor(GoldMarbles() >= offer->point ? kWhite : kRed);
    buy->SetInteractable(left != 0);
  }
  void PlayAnim() {
    constexpr float kGrowTime = 0.3F;
    node->scale = {};
    ScaleTo(*node, 1, kGrowTime)->SetEase(Ease::OutBack);
  }

 private:
  // Returns how many coins, diamonds or pieces an offer has, as text. The text is empty for a single piece.
  static std::string CountOf(const GoodsCfg& goods) {
    constexpr int kDigits = 3;
    if (goods.type == GoodsCfgType::GOLD) return Coins::TransGoldValue(goods.num, kDigits);
    if (goods.type == GoodsCfgType::DIAMOND) return std::to_string(*goods.num);
    return goods.type == GoodsCfgType::ShiWu && goods.num > 1 ? "x" + std::to_string(*goods.num) : "";
  }
  void OnListenButton() override {
    buy->Click([this] {
      if (canBuy_)
        LayerManager::OpenPanel(
            LayerID::UIHalloweenExchangePop,
            UIHalloweenExchangePopData{
                .cfg = offer_->cfg.front(), .id = offer_->id, .limitNum = left_, .price = *offer_->point});
    });
  }

  Element<Image> type{*this, "type"};
  Element<Text> goodsCount{*this, "goodsCount"}, info{*this, "info"}, price{*this, "price"};
  Element<Node> upto{*this, "upto"}, countBg{*this, "countBg"};
  Element<Button> buy{*this, "buy"};
  Sub<StoreExchangeCfg> offer_;
  int left_ = 0;
  bool canBuy_ = false;
};

class UIHalloweenEXShop : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_getmore{*this, "btn_getmore"};
  Element<Text> prop{*this, "prop/Text"}, timeLabel{*this, "timeLabel"};
  Element<Node> EXContent{*this, "EXContent"};
  Prototype<UIHalloweenEXShopItem> pbItem{*this, "pbItem"};
  std::vector<Ref<UIHalloweenEXShopItem>> items_;

  void OnInit() override {
    if (!Marbles::Holiday()) return After(0, [this] { CloseSelf(); }), void();
    Build();
    for (const auto& item : items_) item->PlayAnim();
    timeLabel->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        Marbles::Holiday()->endTime / 1000 + 1,
        [this](const std::string& text, std::chrono::seconds) { timeLabel->SetText("Ends in " + text); },
        [this] { CloseSelf(); });
  }
  void Build() {
    prop->SetText(std::to_string(GoldMarbles()));
    const auto& offers = Marbles::Holiday()->exchangeCfg;
    const std::vector<int> left = Left();
    while (items_.size() < offers.size()) items_.push_back(pbItem.Make(EXContent.Get()));
    for (std::size_t i = 0; i < offers.size(); ++i)
      items_[i]->InitGoods(offers[i], i < left.size() ? left[i] : *offers[i]->limitNum);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_getmore->Click([this] {
      if (!LayerManager::FindPanel("UIHalloweenMarble")) LayerManager::OpenPanel(LayerID::UIHalloweenMarble);
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (Marbles::Holiday()) Build();
    });
    Listen<RspExchangeHolidayStoreEvent>([this](const RspExchangeHolidayStoreEvent& event) {
      prop->SetText(std::to_string(GoldMarbles()));
      GetSystem<INotifySystem>()->GetAwardByReward(event.msg->reward, [self = Ref(this)] {
        if (self && Marbles::Holiday()) self->Build();
      });
    });
  }
};
template const PanelClass& PanelOf<UIHalloweenEXShop>();

// Lets the player choose how many pieces of an offer to exchange.
class UIHalloweenExchangePop : public SystemView {
  Element<Image> type{*this, "type"};
  Element<Text> goodsCount{*this, "goodsCount"}, count{*this, "count"}, count_min{*this, "count_min"},
      count_max{*this, "count_max"}, price{*this, "price"};
  Element<::Slider> Slider{*this, "Slider"};
  Element<Node> mask{*this, "mask"}, tip{*this, "tip"};
  Element<Button> btn_sub{*this, "btn_sub"}, btn_add{*this, "btn_add"}, btn_ex{*this, "btn_ex"},
      btn_close{*this, "btn_close"};
  int num = 1, maxNum = 1;
  ButtonRequest exchange_{*this, PlatEvent::EXCHANGE_HOLIDAY_STORE_REWARD, {&btn_ex, &btn_close}};

 public:
  UIHalloweenExchangePop() { NeedOpenAnim = NeedCloseAnim = true; }

 private:
  void OnOpen() override {
    const auto data = Data<UIHalloweenExchangePopData>();
    maxNum = std::max(1, data->MaxCount(GoldMarbles()));
    count_min->SetText("1");
    count_max->SetText(std::to_string(maxNum));
    Slider->SetRange(1, float(maxNum), true);
    mask->SetActive(maxNum == 1);
    tip->SetActive(false);
    if (data->cfg) ShowMarbleGoods(*data->cfg, *type, goodsCount.Get());
    Choose(1);
  }
  void Choose(int wanted) {
    num = std::clamp(wanted, 1, maxNum);
    Slider->SetValueQuietly(float(num));
    Slider->SetInteractable(maxNum > 1);
    count->SetText(std::to_string(num));
    price->SetText(std::to_string(num * Data<UIHalloweenExchangePopData>()->price));
    btn_sub->SetInteractable(num > 1);
    btn_add->SetInteractable(num < maxNum);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_sub->Click([this] { Choose(num - 1); });
    btn_add->Click([this] { Choose(num + 1); });
    Slider->Change([this](float value) { Choose(int(std::min<double>(value, maxNum))); });
    btn_ex->Click([this] { Exchange(); });
    // Without a reply, the player returns to the shop, which shows whether the exchange was made.
    exchange_.lost = [this] { CloseSelf(); };
  }
  void Exchange() {
    constexpr float kReadTime = 2;
    if (Leaving()) return;
    const auto data = Data<UIHalloweenExchangePopData>();
    if (GoldMarbles() < num * data->price) return ShowFor(*tip, kReadTime);
    // One exchange at a time, because the player's marbles are only reduced with the reply.
    if (exchange_.Begin()) ReqExchangeHolidayStore(data->id, num);
  }
  void OnListenEvent() override {
    Listen<RspExchangeHolidayStoreEvent>([this](const RspExchangeHolidayStoreEvent&) { CloseSelf(); });
  }
  void CloseButton() override {
    if (!exchange_) CloseSelf();
  }
};
template const PanelClass& PanelOf<UIHalloweenExchangePop>();
