// Sells the gold and the diamond track of the holiday's pass, which add rewards to its levels.

#include "api/connection.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/report.h"
#include "base/texts.h"
#include "features/holiday/holiday_panels.h"
#include "features/holiday/holiday_pass.h"
#include "protocol/PlatData/holiday.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/pack_contents.h"

using namespace PlatEvent;
using Define::C_Report::ZFSceneID::HallHalloweenPass;
namespace LayerID = Define::C_Layer::LayerID;

class UIHalloweenPassBuy : public SystemView {
  static constexpr const char* kName = "HalloweenPass";
  Element<Button> cha{*this, "cha"}, BuyBtn_gold{*this, "BuyBtn_gold"}, BuyBtn_diamond{*this, "BuyBtn_diamond"},
      btn_goldInfo{*this, "btn_goldInfo"}, btn_diamond{*this, "btn_diamond"};
  Element<Text> goldPrice{*this, "goldPrice"}, diamondPrice{*this, "diamondPrice"}, lGoldWorth{*this, "lGoldWorth"},
      lDiamondWorth{*this, "lDiamondWorth"};
  Element<Node> bought_gold{*this, "bought_gold"}, bought_diamond{*this, "bought_diamond"};
  struct Side {
    int track;
    Element<Button>&buy, &info;
    Element<Text>&price, &worth;
    Element<Node>& bought;
  };
  const Side sides_[2] = {{1, BuyBtn_gold, btn_goldInfo, goldPrice, lGoldWorth, bought_gold},
                          {2, BuyBtn_diamond, btn_diamond, diamondPrice, lDiamondWorth, bought_diamond}};

 public:
  UIHalloweenPassBuy() { NeedOpenAnim = NeedCloseAnim = BNeedShowSound = true; }

 private:
  void OnInit() override { UpdateUI(); }
  void UpdateUI() {
    constexpr int kCents = 100;
    const auto holidayCfg = GetModel<IPlatConfig>()->Section<HolidayCfg>();
    const HolidayPass pass = HolidayPass::Now();
    for (const Side& side : sides_) {
      const auto product = HolidayPass::ProductOf(side.track);
      const bool isOwned = pass && pass.Owns(side.track);
      side.price->SetText(product ? "$" + TextOf(*product->price) : "SOON");
      side.buy->SetInteractable(bool(product));
      side.buy->Show(!isOwned);
      side.info->Show(bool(product));
      side.bought->SetActive(isOwned);
      if (holidayCfg)
        side.worth->SetText("$" + TextOf((side.track == 1 ? *holidayCfg->lowPrice : *holidayCfg->highPrice) / kCents));
    }
  }

  void OnListenButton() override {
    cha->Click([this] { ClickCloseButton(); });
    for (const Side& side : sides_) {
      side.buy->Click([this, track = side.track] {
        const auto product = HolidayPass::ProductOf(track);
        if (!product) return;
        GetSystem<IPayments>()->BuyShopItem(product, kName, HallHalloweenPass);
        CloseSelf();
      });
      side.info->Click([track = side.track] {
        const HolidayPass pass = HolidayPass::Now();
        ShowPackContents(HolidayPass::ProductOf(track), kName, HallHalloweenPass, !pass || !pass.Owns(track));
      });
    }
  }
  void OnListenEvent() override {
    Listen<MisssionGearEvent>([this](const MisssionGearEvent&) { UpdateUI(); });
    // Updates the tracks after a purchase, which may be completed while this panel is open.
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) { UpdateUI(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { UpdateUI(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIHalloweenPassBuy>();

// Thanks the player for buying the gold or the diamond track of the pass.
class UIHalloweenPassBuyCollect : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Award, *this};
  Element<Node> gold{*this, "gold"}, diamond{*this, "diamond"}, tv_gold{*this, "tv_gold"},
      tv_diamond{*this, "tv_diamond"};
  Element<Button> check{*this, "check"};

 public:
  UIHalloweenPassBuyCollect() { NeedOpenAnim = NeedCloseAnim = BNeedShowSound = true; }

 private:
  void OnInit() override {
    const bool isGold = Data<UIHalloweenPassBuyCollectData>()->isGold;
    for (const auto* const part : {&gold, &tv_gold}) (*part)->SetActive(isGold);
    for (const auto* const part : {&diamond, &tv_diamond}) (*part)->SetActive(!isGold);
  }
  void OnListenButton() override {
    check->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override {
    if (const auto seen = Data<UIHalloweenPassBuyCollectData>()->callback) seen();
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIHalloweenPassBuyCollect>();
