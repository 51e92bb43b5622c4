#include "api/balance.h"
#include "api/panels/sales.h"
#include "api/shop.h"
#include "api/user.h"
#include "engine/frame.h"
#include "features/gems/gem_events.h"
#include "features/gems/gem_panels.h"
#include "features/gems/wish_gem_system.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/few_diamonds.h"

// Opens a gem at once, for diamonds. The price falls while the gem is opening by itself.
class UIWishGemUnlock : public SystemView {
  Element<Button> open_{*this, "Button"}, btn_close{*this, "btn_close"}, btn_diamon{*this, "btn_diamon"};
  Element<Text> tv_diamon{*this, "tv_diamon"}, DiomondValue{*this, "DiomondValue"}, timeLabel{*this, "timeLabel"},
      lHow{*this, "lHow"};
  Element<Image> gem{*this, "gem"};
  ButtonRequest request_{*this, PlatEvent::OPEN_WIN_BOX_REWARD, {&open_}};

  int firstPrice_ = 0;  // when the page opened

  WishGem Gem() { return Data<UIWishGemUnlockData>()->gem; }

  void OnInit() override {
    if (Gem()) {
      gem->SetSprite(WishGemSystem::Picture(Gem()->boxLevel));
      firstPrice_ = WishGemSystem::Instance().GetDiamondsNum(*Gem());
    }
    DiomondValue->SetText(GetModel<IUserModel>()->Diamond_S0());
    ShowPrice();
  }
  void OnOpen() override {
    Every(1, [this] { ShowPrice(); });
  }
  void ShowPrice() {
    if (!Gem()) return;
    constexpr Color kRed{1, 0.12F, 0.28F};
    const WishGemSystem& gems = WishGemSystem::Instance();
    const int price = gems.GetDiamondsNum(*Gem());
    const std::int64_t own = GetModel<IUserModel>()->Diamond();
    tv_diamon->SetText(std::to_string(price));
    tv_diamon->SetColor(own >= price ? Color{} : kRed);
    const WishGems::State state = gems.StateOf(*Gem());
    const bool isOpening = state == WishGems::State::Opening;
    lHow->SetText(isOpening             ? "The price falls while it opens.\nIt is ready in"
                  : gems.IsAnyOpening() ? "Another gem is opening now."
                                        : "You can open it at once.");
    timeLabel->Show(isOpening);
    timeLabel->SetText(gems.TimeLeft(*Gem()));
    if (state == WishGems::State::Ready) CloseSelf();
  }
  void OnListenButton() override {
    btn_close->Click([this] { CloseSelf(); });
    btn_diamon->Click([] { OpenDiamondShop(); });
    open_->Click([this] {
      if (!Gem()) return;
      const int price = WishGemSystem::Instance().GetDiamondsNum(*Gem());
      if (GetModel<IUserModel>()->Diamond() < price) {
        LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop, UILobbyShopData{.isShowDiamond = true});
        return;
      }
      if (request_.Begin()) WishGemSystem::Instance().OpenNow(Gem(), firstPrice_);
    });
    request_.lost = [this] { CloseSelf(); };  // no reply: the gems' page shows whether the gem was opened
  }
  void OnListenEvent() override {
    Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
      Coins::ShowDiomondAnimation(*DiomondValue, event.OldDiamond, event.NewDiamond, 1);
      ShowPrice();
    });
    Listen<Rsp_OpenWinBoxEvent>([this](const Rsp_OpenWinBoxEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIWishGemUnlock>();
