#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/report.h"
#include "base/texts.h"
#include "features/promotions/jackpot_tiers.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

// Base class: shows the jackpots for the day's purchases.
class TiersView : public PopBackView {
  Element<JackpotTable> table{*this, "table"};
  Element<Text> timeLabel{*this, "timeLabel"};
  Element<Button> btn_close{*this, "btn_close"}, btn_buy{*this, "btn_buy"};

 protected:
  static constexpr CLevel kKind = CLevel::RepeatWin;
  Element<Button> btn_info{*this, "btn_info"};
  const int infoPanel_;  // the panel that the info button opens

  explicit TiersView(int infoPanel) : infoPanel_(infoPanel) { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

  void OnInit() override {
    table->Show(kKind);
    timeLabel->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<ICLevelSystem>()->CLevelEndTime(kKind) + 1,
        [this](const std::string& text, std::chrono::seconds) { timeLabel->SetText("Ends in " + text); },
        [this] { CloseSelf(); }, true);
  }
  virtual void GoesToStore() {}

 private:
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_info->Click([this] { CloseSelf([id = infoPanel_] { LayerManager::OpenPanel(id); }); });
    btn_buy->Click([this] {
      GoesToStore();
      NavigateTo([] { LayerManager::OpenPanel(LayerID::UILobbyShop); });
    });
  }
  void CloseButton() override { CloseSelf(); }
};

class UIRepeatWinRule : public TiersView {
 public:
  UIRepeatWinRule() : TiersView(LayerID::UIRepeatWinBought) {}

 private:
  void OnInit() override {
    TiersView::OnInit();
    const auto cfg = JackpotTiers::ConfigOf(kKind);
    const double least = cfg->cfg.empty() || cfg->cfg[0]->priceLimit.empty() ? 0 : cfg->cfg[0]->priceLimit[0];
    btn_info->Show(JackpotTiers::PlayerDataOf(kKind)->todayPay >= least);
  }
  void GoesToStore() override {
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::UIRepeatWin);
  }
};
template const PanelClass& PanelOf<UIRepeatWinRule>();

// Shows the day's jackpots after the first purchase, with the jackpot that the player has won.
class UIRepeatWinBought : public TiersView {
  Element<Text> coin_up{*this, "coin_up"}, payCoin{*this, "payCoin"}, payM{*this, "payM"};

 public:
  UIRepeatWinBought() : TiersView(LayerID::UIRepeatWinRule) {}

 private:
  void OnInit() override {
    constexpr int kDigits = 9, kPackDigits = 12;
    TiersView::OnInit();
    const auto standing = JackpotTiers::PlayerDataOf(kKind);
    coin_up->SetText(Coins::TransGoldValue(standing->jpWin, kDigits));
    payCoin->SetText("$ 0.99 = " + Coins::TransGoldValue(JackpotTiers::ConfigOf(kKind)->coin, kPackDigits));
    payM->SetText(TextOf(*standing->todayPay));
  }
};
template const PanelClass& PanelOf<UIRepeatWinBought>();
