// Panels that sell the pass of a machine, and panels that collect its rewards.

#include "api/connection.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/ui/markup.h"
#include "features/machine_pass/machine_look.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/machine_pass_panels.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pass_collect.h"
#include "ui/widgets/pass_strip.h"
#include "ui/widgets/time_txt_countdown.h"
#include "ui/words.h"

using namespace PlatEvent;
using Source = UINewSlotsPassBuyData::OpenSource;
namespace LayerID = Define::C_Layer::LayerID;

class UINewSlotsPassBuy : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, BuyBtn{*this, "BuyBtn"};
  Element<Text> TipsDays{*this, "TipsDays"}, BuyValue{*this, "BuyValue"}, totalValue{*this, "totalValue"},
      timeTxt{*this, "timeTxt"};
  Element<Node> TreasureAddEntry{*this, "TreasureAddEntry"}, plusArea{*this, "plusArea"}, early_{*this, "Early"},
      late_{*this, "Late"};
  Element<Image> Sign{*this, "Sign"};
  Prototype<Node> rewardPrefab{*this, "rewardPrefab"};

 public:
  UINewSlotsPassBuy() { BNeedShowSound = true; }

 private:
  static NewSlotsPassSystem& Passes() { return NewSlotsPassSystem::Instance(); }
  int Theme() { return Data<UINewSlotsPassBuyData>()->themeID; }

  void OnInit() override {
    rewardPrefab.Original()->SetActive(false);
    const MachineLook look{Theme()};
    if (!look.IsThere() || !Passes().HasPass(Theme())) return After(0, [this] { CloseSelf(); }), void();
    look.Show(*Sign, *mResLoader, "banner");
    ShowPrice();
    // The price changes when the machine opens for all players.
    Every(1, [this] {
      if (early_->ActiveSelf()) ShowPrice();
    });
    totalValue->SetText("$199");
    for (const auto& goods : Passes().GetAllUnCollectGoods(Theme()))
      rewardPrefab.Make(plusArea.Get())->GetOrAdd<GoodsCell>()->Show(*goods);
    auto* const clock = timeTxt->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = Passes().GetThemeLastTimeNo10(Theme());
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*TreasureAddEntry, EnumTreasureKey::Shop, {}, 1);
  }
  void ShowPrice() {
    const auto product = Passes().Product(Theme());
    BuyValue->SetText(product ? "$" + TextOf(*product->price) : "SOON");
    BuyBtn->SetInteractable(product && Passes().Cycle(Theme(), 0).plusFlag == 0);
    early_->SetActive(!Passes().IsNewSlotsLockOver(Theme()));
    late_->SetActive(!early_->ActiveSelf());
    TipsDays->SetText(Tagged("Play it <color=#9df05a>" + Lead() + "</color> before all others!"));
  }
  // Returns how much earlier than others a player who buys the pass now can play the machine: "2 days", "5 hours".
  // Rounds down, as players pay for this time.
  std::string Lead() {
    const std::int64_t hours =
        (Passes().OpensForAllAt(Theme()) - GetSystem<IServerClock>()->GetServerTime()) / kHourSeconds;
    return hours < 24 ? Words::Count(std::max<std::int64_t>(hours, 1), "hour") : Words::Count(hours / 24, "day");
  }
  void OnClose() override {
    Passes().StopBuying();
    if (const auto back = Data<UINewSlotsPassBuyData>()->closeBack) back();
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    BuyBtn->Click([this] {
      Report();
      Passes().Buy(Theme());
    });
  }
  void CloseButton() override { CloseSelf(); }

  void Report() {
    using namespace Define::C_Report::ClickAction;
    const bool isLate = Passes().IsNewSlotsLockOver(Theme());
    const Source source = Data<UINewSlotsPassBuyData>()->openSource;
    GetSystem<IReportSystem>()->ReportClickAction(
        source == Source::PassView ? (isLate ? ClickNewSlotsIconBtn_BuyL : ClickNewSlotsIconBtn_Buy)
        : source == Source::Entry
            ? (isLate ? ClickNewSlotsPassBuyOpenEntry_BuyL : ClickNewSlotsPassBuyOpenEntry_Buy)
            : (isLate ? ClickNewSlotsPassBuyOpenBanner_BuyL : ClickNewSlotsPassBuyOpenBanner_Buy));
  }
  void OnListenEvent() override {
    Listen<RspUnlockNewThemePass>([this](const RspUnlockNewThemePass&) { CloseSelf(); });
    // Closes after a reconnect if the pass is unlocked: the reply that said so may have been lost.
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (Passes().HasPass(Theme()) && Passes().Cycle(Theme(), 0).plusFlag != 0) CloseSelf();
    });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UINewSlotsPassBuy>();

// Shows all unclaimed rewards of a machine's pass, and collects them with one press.
class UINewSlotsPassCollect : public SystemView {
  Element<PassCollect> component{*this, "component"};
  Element<PassCollectPlus> compUp{*this, "compUp"};

  void OnInit() override {
    const auto data = Data<UINewSlotsPassCollectData>();
    NewSlotsPassSystem& passes = NewSlotsPassSystem::Instance();
    const bool isOwned = data->type != 0;
    component->node->SetActive(!isOwned);
    compUp->node->SetActive(isOwned);
    const auto goods = passes.GetCurCanCollectGoods(data->themeID, isOwned);
    const PassCollectCalls calls{
        .collect =
            [this, data, isOwned] {
              if (data->asked) data->asked();
              NewSlotsPassSystem::Instance().CollectPass(data->themeID, data->index, isOwned);
              CloseSelf();
            },
        .close = [this] { CloseSelf(); },
        .unlock =
            [data] {
              LayerManager::OpenPanel(LayerID::UINewSlotsPassBuy,
                                      UINewSlotsPassBuyData{.openSource = Source::PassView, .themeID = data->themeID});
            }};
    if (isOwned) return compUp->InitData(goods, calls);
    auto missed = passes.GetAllUnCollectGoods(data->themeID);
    PassShowAllReward::Sort(missed);
    component->InitData(goods, missed, calls);
  }
  // After each of these replies, the rewards shown here may have changed, so the panel closes.
  void OnListenEvent() override {
    Listen<RspNewSlotsPassReward>([this](const RspNewSlotsPassReward&) { CloseSelf(); });
    Listen<RspUnlockNewThemePass>([this](const RspUnlockNewThemePass&) { CloseSelf(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UINewSlotsPassCollect>();
