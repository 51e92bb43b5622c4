#include "api/activities.h"
#include "api/panels/sales.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/promotions/jackpot_tiers.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

// Explains the jackpot that purchases win. After the day's first purchase, shows the coins won so far.
class UIJackpotBlast : public SystemView {
  static constexpr int kTiers = 4;
  Element<Node> Tips{*this, "Tips"}, LV1{*this, "LV1"}, LV2{*this, "LV2"};
  Elements<Text> TipsGroup{*this, "Tip{}", kTiers};
  Element<Text> TimxT{*this, "TimxT"}, CoinTxt{*this, "CoinTxt"}, TotalTxt{*this, "TotalTxt"},
      ShowTxt{*this, "ShowTxt"};
  Element<Button> CloseBtn{*this, "CloseBtn"}, Btn{*this, "Btn"}, InfoBtn{*this, "InfoBtn"}, SecBtn{*this, "SecBtn"},
      SecBackBtn{*this, "SecBackBtn"}, BtnMask{*this, "BtnMask"};

 public:
  UIJackpotBlast() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    auto* const clock = TimxT->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::JPBlast);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    BtnMask->Show(false);
    Tips->scale = {};
  }
  void OnOpen() override {
    constexpr int kDigits = 13;
    const auto cfg = JackpotTiers::ConfigOf(CLevel::JPBlast);
    const auto standing = JackpotTiers::PlayerDataOf(CLevel::JPBlast);
    CoinTxt->SetText(Coins::TransGoldValue(standing->jpWin, kDigits));
    TotalTxt->SetText("TOTAL PURCHASE: USD$" + TextOf(*standing->todayPay));
    ShowTxt->SetText("$0.99=" + Coins::TransGoldValue(cfg->coin, kDigits));
    for (int i = 0; i < kTiers; ++i) {
      TipsGroup[i]->Show(i < int(cfg->cfg.size()));
      if (i < int(cfg->cfg.size())) TipsGroup[i]->SetText(Tagged(RuleOf(*cfg->cfg[i])));
    }
    const bool hasBought = standing->todayPay > 0;
    Show(hasBought);
    SecBtn->Show(hasBought);
    SecBackBtn->Show(false);
  }
  static std::string RuleOf(const DoubleJackPotCfg& tier) {
    return FormatText("<color=#ffb3a0>{0}</color> WINS UP TO {1}X OF YOUR BET OR <color=#ffb3a0>USD${2}</color>",
                      JackpotTiers::PriceOf(tier), *tier.coinMulti, *tier.priceMulti);
  }
  void Show(bool hasJackpot) {
    LV1->SetActive(!hasJackpot);
    LV2->SetActive(hasJackpot);
  }

  void OnListenButton() override {
    constexpr float kMoveTime = 0.7F;
    CloseBtn->Click([this] { ClickCloseButton(); });
    Btn->Click([this] {
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop);
      CloseSelf();
    });
    InfoBtn->Click([this] {
      BtnMask->Show(true);
      ScaleTo(*Tips, 1, kMoveTime)->SetEase(Ease::OutBack);
    });
    BtnMask->Click([this] {
      BtnMask->Show(false);
      ScaleTo(*Tips, 0, kMoveTime)->SetEase(Ease::InBack);
    });
    SecBtn->Click([this] {
      Show(false);
      SecBackBtn->Show(true);
    });
    SecBackBtn->Click([this] {
      Show(true);
      SecBackBtn->Show(false);
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIJackpotBlast>();
