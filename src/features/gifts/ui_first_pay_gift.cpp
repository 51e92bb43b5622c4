#include "api/connection.h"
#include "api/level.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "base/texts.h"
#include "features/gifts/first_pay_gift_system.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/messages.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"

using namespace PlatEvent;

namespace {

constexpr int kPacks = 3, kDays = FirstPayGiftSystem::kDays;
constexpr auto kName = "FirstZFGift";

// Returns which day's reward of a pack comes next, counted from 1. Special values:
// - 0: the pack isn't bought
// - kDays + 1: all rewards are collected
int StateOf(int gear) {
  const auto info = GameApp::Interface().GetModel<IPlatModel>()->Section<UserFirstPayInfo>();
  return info && gear < int(info->awardSt.size()) ? std::max(0, int(info->awardSt[gear])) : 0;
}

}  // namespace

// Shows one day of a pack: its rewards, and whether they can be collected.
class FirstPayDay : public Component {
  Element<Node> goods{*this, "goods"}, lock{*this, "lock"}, light{*this, "bg/light"};
  Element<Text> state{*this, "state"};
  Elements<GoodsCell> boxes{*this, "goods_{}", 3};

 public:
  enum class Is { Collected, Due, Later };
  void Show(int day, Is now, const FirstPayDayCfg& reward) {
    const bool isCollected = now == Is::Collected;
    lock->SetActive(isCollected);
    light->SetActive(now == Is::Due);
    state->SetText(isCollected                  ? "COLLECTED"
                   : now == Is::Due || day == 0 ? "GET NOW"
                                                : FormatText("DAY {0} GET", day + 1));
    GoodsCell::Fill(boxes, {reward.propList.begin(), reward.propList.end()}, GoodsCell::Boosts::Lasting);
    for (const Element<GoodsCell>& box : boxes) box->ShowAsCollected(isCollected);
  }
};

// Sells three packs. A bought pack has a reward for each of three days.
class UIFirstPayGift : public PopBackView {
  Elements<FirstPayDay> gift{*this, "gift_{}", kDays};
  Elements<Button> tabs{*this, "num_3/tab_{}", kPacks};
  Elements<Text> prices{*this, "price_{}", kPacks};
  Elements<Node> backs{*this, "bg_{}", kPacks};
  Element<Button> btn_buy{*this, "btn_buy"}, btn_collect{*this, "btn_collect"}, btn_info{*this, "btn_info"},
      btn_close{*this, "btn_close"};
  Element<Text> now{*this, "btn_buy/now"}, old{*this, "btn_buy/old"}, price{*this, "price"},
      collectTip{*this, "collectTip"};
  Element<Node> STAR{*this, "STAR"};

  ButtonRequest reward_{*this, COLLECT_FIRST_PAY_AWARD, {&btn_collect}};
  IShopSystem::Products packs_;
  int picked_ = 0;  // at first the first pack with an unclaimed reward, if there is one

 public:
  UIFirstPayGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = needShowSound = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 12;
    reward_.lost = [this] { SelectPack(picked_); };
    for (int gear = kPacks - 1; gear >= 0; --gear)
      if (FirstPayGiftSystem::DueDay(gear) > 0) picked_ = gear;
    Draw();
    AddKeyBadge(*btn_buy);
    constexpr Vec2 kCorner{70, 24};
    for (int gear = 0; gear < kPacks; ++gear)
      AddRedPoint(
          *tabs[gear]->node, [gear] { return int(FirstPayGiftSystem::DueDay(gear) > 0); }, kCorner,
          RedPointTips::PointType::NoNum);
    ReportGiftAction(kGift, Data<UIFirstPayGiftData>()->popScene, packs_, 0);
  }
  void Draw() {
    packs_ = GiftProducts::Of(ItemSceneID::FirstPayGift);
    for (int gear = 0; gear < std::min(kPacks, int(packs_.size())); ++gear)
      prices[gear]->SetText(GiftProducts::PriceOf(packs_[gear]->price));
    SelectPack(picked_);
  }
  IShopSystem::Product Picked() const { return picked_ < int(packs_.size()) ? packs_[picked_] : nullptr; }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_buy->Click([this] { GiftProducts::Buy(Picked(), kName, Data<UIFirstPayGiftData>()->ZFSceneID); });
    btn_info->Click(
        [this] { ShowPackContents(Picked(), kName, Data<UIFirstPayGiftData>()->ZFSceneID, StateOf(picked_) == 0); });
    btn_collect->Click([this] {
      const int day = FirstPayGiftSystem::DueDay(picked_);
      if (day > 0 && reward_.Begin()) ReqCollectFirstPay(picked_, day - 1);
    });
    for (int gear = 0; gear < kPacks; ++gear) tabs[gear]->Click([this, gear] { SelectPack(gear); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<NotiffyCollectFirstPay>([this](const NotiffyCollectFirstPay&) {
      reward_.End();
      SelectPack(picked_);
    });
    Listen<RspGetStoreInfoEvent>([this](const RspGetStoreInfoEvent&) { Draw(); });  // the prices may have changed
    Listen<::NotifyFirstPayInfo>([this](const ::NotifyFirstPayInfo&) { SelectPack(picked_); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { SelectPack(picked_); });
    Listen<NotiffyRefreshDayEvent>([this](const NotiffyRefreshDayEvent&) { SelectPack(picked_); });
  }

  void SelectPack(int gear) {
    picked_ = gear;
    for (int i = 0; i < kPacks; ++i) {
      backs[i]->SetActive(i == gear);
      prices[i]->SetAlpha(i == gear ? 1 : 0.6F);
    }
    if (const auto pack = Picked()) {
      now->SetText(GiftProducts::PriceOf(pack->price));
      old->SetText("WAS " + GiftProducts::PriceOf(pack->originPrice));
      price->SetText(std::to_string(*pack->labelAttr) + "%");
    }
    const int state = StateOf(gear), due = FirstPayGiftSystem::DueDay(gear);
    STAR->SetActive(state == 0);
    btn_buy->Show(state == 0);
    btn_collect->Show(due > 0);
    collectTip->Show(state > 0 && due == 0);
    collectTip->SetText(state > kDays ? "All Rewards Collected" : "Collect Your Rewards Tomorrow!");
    ShowDays(gear, state, due);
  }
  void ShowDays(int gear, int state, int due) {
    const auto cfg = GetModel<IPlatConfig>()->Section<FirstPayCfg>();
    if (!cfg || gear >= int(cfg->GearCfg.size())) return;
    const auto& days = cfg->GearCfg[gear]->dayCfg;
    using enum FirstPayDay::Is;
    for (int day = 0; day < std::min(kDays, int(days.size())); ++day)
      gift[day]->Show(day, day < state - 1 ? Collected : day == due - 1 ? Due : Later, *days[day]);
  }
};
template const PanelClass& PanelOf<UIFirstPayGift>();
