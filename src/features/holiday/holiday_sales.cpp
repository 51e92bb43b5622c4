// Two sales of the holiday: in the piggy bank, and in the store.

#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "base/texts.h"
#include "features/holiday/holiday_clock.h"
#include "protocol/PlatData/holiday.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

class HolidaySale : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnGo{*this, "BtnGo"};
  Element<Text> lPercent{*this, "lPercent"}, lEndTime{*this, "lEndTime"};
  const EnumHalloweenModule module_;
  const EnumShopLabel page_;

 public:
  HolidaySale(EnumHalloweenModule module, EnumShopLabel page) : module_(module), page_(page) {
    NeedOpenAnim = NeedCloseAnim = true;
  }

 private:
  virtual std::string Gain() = 0;
  void OnInit() override {
    lPercent->SetText(Gain());
    if (const auto dates = GetSystem<IHalloweenSystem>()->GetHolidayModuleCfg(module_))
      ShowHolidayClock(*lEndTime, dates->endTime, [this] { CloseSelf(); });
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnGo->Click([this] {
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.pickLabel = int(page_)});
    });
  }
  void CloseButton() override { CloseSelf(); }
};

class UIHalloweenPromotePig : public HolidaySale {
 public:
  UIHalloweenPromotePig() : HolidaySale(EnumHalloweenModule::Pig, EnumShopLabel::Piggy) {}

 private:
  std::string Gain() override { return TextOf(GetSystem<ICLevelSystem>()->GetDoublePiggyMult() * 100) + "%"; }
};
template const PanelClass& PanelOf<UIHalloweenPromotePig>();

class UIHalloweenPromoteShop : public HolidaySale {
 public:
  UIHalloweenPromoteShop() : HolidaySale(EnumHalloweenModule::Shop, EnumShopLabel::Store) {}

 private:
  std::string Gain() override {
    return TextOf(GetSystem<ICLevelSystem>()->GetDoubleSellMultOf(CLevel::HalloweenPromoteShop, 0, 0)) + "x";
  }
};
template const PanelClass& PanelOf<UIHalloweenPromoteShop>();
