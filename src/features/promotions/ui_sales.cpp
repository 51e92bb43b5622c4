#include "api/activities.h"
#include "api/panels/sales.h"
#include "base/texts.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/time_txt_countdown.h"

// Announces a sale: for some days, the store's packs contain more.
class SaleView : public PopBackView {
  Element<Text> timeTxt{*this, "timeTxt"}, lMult{*this, "lMult"};
  Element<Button> Btn{*this, "Btn"}, CloseBtn{*this, "CloseBtn"};
  const CLevel sale_;

 public:
  explicit SaleView(CLevel sale) : sale_(sale) { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    auto* const clock = timeTxt->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = activities->CLevelEndTime(sale_);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    lMult->SetText(TextOf(activities->GetDoubleSellMultOf(sale_, 0, 0)) + "X");
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Btn->Click([this] { NavigateTo([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); }); });
  }
  void CloseButton() override { CloseSelf(); }
};

class UIDoubleSell : public SaleView {
 public:
  UIDoubleSell() : SaleView(CLevel::DoubelSell) {}
};
template const PanelClass& PanelOf<UIDoubleSell>();

class UIThreeSell : public SaleView {
 public:
  UIThreeSell() : SaleView(CLevel::ThreeSell) {}
};
template const PanelClass& PanelOf<UIThreeSell>();

class UIMultSell : public SaleView {
 public:
  UIMultSell() : SaleView(CLevel::MultSell) { BNeedShowSound = true; }
};
template const PanelClass& PanelOf<UIMultSell>();
