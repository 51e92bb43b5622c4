#include "api/gifts.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/plat_system.h"
#include "api/purchase_scenes.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/messages.h"
#include "features/gifts/month_cards.h"
#include "features/gifts/panel_ids.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"
#include "ui/words.h"

using namespace PlatEvent;

namespace {}  // namespace

// One of the two month cards: how long it is valid, the reward for buying it, and the reward for each day.
class MonthCardView : public Component {
  Element<Text> lEndTime{*this, "lEndTime"}, lMult{*this, "lMult"}, lTotalValue{*this, "lTotalValue"},
      lCollectTime{*this, "lCollectTime"};
  Elements<GoodsCell> now{*this, "nRewardNow/now{}", 3}, daily{*this, "nRewardDaily/daily{}", 3};

  // Counts down to `end`, then calls `ended`. `end` must be in the future, or `ended` would be called again and again.
  void CountTo(Element<Text>& text, std::int64_t end, const char* before, const std::function<void()>& ended) {
    text->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        end,
        [&text, before](const std::string& clock, std::chrono::seconds left) {
          const auto days = std::chrono::floor<std::chrono::days>(left).count();
          text->SetText(before + (days > 0 ? Words::Count(days, "day") : clock));
        },
        ended);
  }

 public:
  Element<Button> BtnCollect{*this, "BtnCollect"}, BtnInfo{*this, "BtnInfo"};

  void Show(int kind, const IShopSystem::Product& product, const std::function<void()>& changed) {
    const GameApp& game = GameApp::Interface();
    const auto card = MonthCards::Of(kind);
    const std::int64_t end = card ? card->endTime / kSecondMillis : 0,
                       time = game.GetSystem<IServerClock>()->GetServerTime();
    const bool isBought = end >= 1, isCollected = card && card->collectToday != 0, isRunning = time < end;
    BtnCollect->Show(isBought);
    BtnCollect->SetInteractable(isBought && !isCollected);
    for (Element<Text>* const clock : {&lEndTime, &lCollectTime}) (*clock)->node->GetOrAdd<TimeLeftUpdate>()->Cancel();
    lEndTime->SetText(isBought && !isRunning && !isCollected ? "Expired" : "30 days");
    if (isRunning) CountTo(lEndTime, end, "Ends In: ", changed);
    lCollectTime->Show(isCollected && isRunning);
    if (isCollected && isRunning)
      CountTo(lCollectTime, std::min(end, game.GetSystem<IPlatSystem>()->GetTomorrowTime()), "", [changed] {
        changed();
        ReqGetUserMonthCardInfo();
      });
    ShowWorth(kind, product);
  }

 private:
  void ShowWorth(int kind, const IShopSystem::Product& product) {
    constexpr int kDays = 30;
    const auto reward = MonthCards::DailyOf(kind);
    if (!product || product->props.empty() || !reward) return;
    lMult->SetText(std::to_string(*product->labelAttr) + "x");
    std::vector atOnce{product->props.front()};
    for (const auto& privilege : MonthCards::Privileges()) atOnce.push_back(privilege);
    GoodsCell::Fill(now, atOnce);
    GoodsCell::Fill(daily, {reward->goods.begin(), reward->goods.end()});
    std::int64_t total = product->props.front()->num;
    for (const auto& goods : reward->goods)
      if (goods->type == Define::C_Common::GoodsCfgType::GOLD) total += kDays * goods->num;
    lTotalValue->SetText(Coins::TransSymbolValue(total, 3));
  }
};

class UIMonthCard : public PopBackView {
  Elements<MonthCardView> cards{*this, "nCard{}", MonthCards::kKinds};
  Element<Button> BtnClose{*this, "BtnClose"};
  ButtonRequest reward_{*this, COLLECT_MONTH_CARD_REWARD};

 public:
  UIMonthCard() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 10;
    reward_.lost = [this] { ShowCards(); };
    ReqGetUserMonthCardInfo();
    ShowCards();
    ReportGiftAction(kGift, int(Data<UIMonthCardData>()->popScene), {GiftProducts::Find(ItemSceneID::MonthCard, 0)}, 0);
  }
  void ShowCards() {
    for (int kind = 0; kind < cards.Count(); ++kind)
      cards[kind]->Show(kind, GiftProducts::Find(ItemSceneID::MonthCard, kind), [self = Ref(this)] {
        if (self) self->ShowCards();
      });
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    for (int kind = 0; kind < cards.Count(); ++kind) {
      cards[kind]->BtnCollect->Click([this, kind] {
        if (!reward_.Begin()) return;
        cards[kind]->BtnCollect->SetInteractable(false);
        ReqColMonthCard(kind);
      });
      cards[kind]->BtnInfo->Click([kind] {
        LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMonthCardInfo, UIMonthCardInfoData{.mcType = kind});
      });
    }
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetUserMonthCardInfoEvent>([this](const RspGetUserMonthCardInfoEvent&) { ShowCards(); });
    Listen<RspColMonthCardEvent>([this](const RspColMonthCardEvent& event) {
      reward_.End();
      GetSystem<INotifySystem>()->GetAwardByReward(event.msg->reward, {}, true);
      ShowCards();
    });
    Listen<NotiffyRefreshDayEvent>(
        [this](const NotiffyRefreshDayEvent&) { GetSystem<IGiftSystem>()->CheckMonthCardRed(); });
  }
};
template const PanelClass& PanelOf<UIMonthCard>();

// Explains the privileges of players with a month card.
class UIMonthCardInfo : public SystemView {
  Element<Text> lTip{*this, "lTip"};
  Element<Button> btn_close{*this, "btn_close"};

 public:
  UIMonthCardInfo() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const bool isSupreme = Data<UIMonthCardInfoData>()->mcType == 1;
    lTip->SetText(FormatText("Activate {0} Monthly Card for\ncustomized, hands-free betting.",
                             isSupreme ? "Supreme" : "Premium"));
  }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIMonthCardInfo>();
