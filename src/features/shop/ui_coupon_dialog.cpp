#include "api/panels/sales.h"
#include "api/shop.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

// Shows a coupon for the store that the player has received at login. Its button opens the store.
class UICouponDialog : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};
  Element<Text> lAdd{*this, "lAdd"};

 public:
  UICouponDialog() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const auto given = std::exchange(ShopModel::Instance().CouponLoginReward, nullptr);
    if (given && given->reward && !given->reward->propInfo.empty())
      lAdd->SetText(std::to_string(*given->reward->propInfo[0]->extInt) + "%");
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSure->Click([this] { OpenStore(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OpenStore() {
    ShopModel::Instance().IsShowAnimCoupon = true;
    NavigateTo(
        [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.isIgnorePop = true}); });
  }
};
template const PanelClass& PanelOf<UICouponDialog>();
