#include "api/goods.h"
#include "api/goods_ids.h"
#include "features/shop/exchange_pop.h"
#include "features/shop/goods_names.h"
#include "features/shop/messages.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"

// Asks how many of an item the player wants to buy with points.
class UIExchangePop : public SystemView {
  Element<Image> type{*this, "type"};
  Element<Text> lName{*this, "lName"}, count{*this, "count"}, count_min{*this, "count_min"},
      count_max{*this, "count_max"}, lPrice{*this, "lPrice"};
  Element<::Slider> Slider{*this, "Slider"};
  Element<Button> btn_sub{*this, "btn_sub"}, btn_add{*this, "btn_add"}, btn_ex{*this, "btn_ex"},
      btn_close{*this, "btn_close"};
  ButtonRequest exchange_{*this, PlatEvent::EXCHANGE_STORE, {&btn_ex}};

  int num_ = 1, maxNum_ = 1;

 public:
  UIExchangePop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  int Points() { return GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::ExchangeCoin); }

  void OnOpen() override {
    constexpr int kNoLimit = -1, kMaxNumber = 99;
    const auto data = Data<UIExchangePopData>();
    const int affordable = data->price > 0 ? Points() / data->price : 0;
    maxNum_ = std::max(1, std::min(affordable, data->limitNum == kNoLimit ? kMaxNumber : data->limitNum));
    count_min->SetText("1");
    count_max->SetText(std::to_string(maxNum_));
    Slider->SetRange(1, float(maxNum_), true);
    if (data->cfg) {
      const float place = type->node->Size().y;
      GetSystem<IGoodsSystem>()->ShowGoodsInfo(*data->cfg, {.image = type}, [&](const LocalItemsCfg& row) {
        lName->SetText(AmountOfGoods(*data->cfg, 0) + " " + NameOfGoods(*data->cfg, row));
      });
      FitPicture(*type, place, type->node->scale.y);
    }
    Choose(1);
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_sub->Click([this] { Choose(num_ - 1); });
    btn_add->Click([this] { Choose(num_ + 1); });
    Slider->Change([this](float value) { Choose(int(std::min<double>(value, maxNum_))); });
    btn_ex->Click([this] {
      const auto data = Data<UIExchangePopData>();
      if (Points() < num_ * data->price) return;
      if (exchange_.Begin()) ReqExchange(data->id, num_);
    });
    // Without a reply, the panel closes, and the store shows whether the points have been spent.
    exchange_.lost = [this] { CloseSelf(); };
  }
  void CloseButton() override { CloseSelf(); }

  void Choose(int num) {
    num_ = std::clamp(num, 1, maxNum_);
    Slider->SetValueQuietly(float(num_));
    Slider->SetInteractable(maxNum_ > 1);
    btn_sub->SetInteractable(num_ > 1);
    btn_add->SetInteractable(num_ < maxNum_);
    count->SetText(std::to_string(num_));
    lPrice->SetText(std::to_string(num_ * Data<UIExchangePopData>()->price));
  }
};
template const PanelClass& PanelOf<UIExchangePop>();
