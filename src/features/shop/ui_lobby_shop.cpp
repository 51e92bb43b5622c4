#include "api/client_state.h"
#include "api/config_texts/shop.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/lobby_changes.h"
#include "api/lobby_model.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "features/shop/coupon_views.h"
#include "features/shop/panel_ids.h"
#include "features/shop/piggy/piggy_bank.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_item.h"
#include "features/shop/shop_model.h"
#include "features/shop/shop_parts.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/tab_look.h"

using namespace PlatEvent;
using Define::C_Common::PropId;

// The store: packs of coins and diamonds, the piggy bank, and goods for points.
class UILobbyShop : public PopBackView {
  Element<Button> btn_close{*this, "btn_close"};
  Element<Node> Purse{*this, "Purse"}, Chest{*this, "Chest"}, FreeCoins{*this, "FreeCoins"}, Bottom{*this, "Bottom"};
  Element<Node> Store{*this, "Store"}, Piggy{*this, "Piggy"}, AllPacks{*this, "AllPacks"}, Exchange{*this, "Exchange"},
      Packs{*this, "Packs"}, nCoupon{*this, "CouponPlace"};
  Element<Button> Label0{*this, "Label0"}, Label1{*this, "Label1"}, Label2{*this, "Label2"}, Label3{*this, "Label3"};
  Element<ScrollView> List{*this, "List"};
  Element<Node> percent{*this, "percent"};
  Element<Text> lPercent{*this, "lPercent"};

  struct Page {
    EnumShopLabel label;
    Element<Button>& tab;
    Element<Node>& content;
  };
  Page pages_[4] = {{EnumShopLabel::Store, Label0, Store},
                    {EnumShopLabel::Piggy, Label1, Piggy},
                    {EnumShopLabel::ISStore, Label2, AllPacks},
                    {EnumShopLabel::Exchange, Label3, Exchange}};

  ShopPurse* purse_ = nullptr;
  ShopFreeCoins* freeCoins_ = nullptr;
  ShopChest* chest_ = nullptr;
  ShopExchange* exchange_ = nullptr;
  ShopPriceList* prices_ = nullptr;  // the page with all packs; null: its tab isn't shown
  std::vector<Ref<ShopItem>> rows_;
  float diamondsBelow_ = 0;  // distance from the top of the list to the first pack of diamonds
  Ref<Node> league_;

 public:
  UILobbyShop() { NeedOpenAnim = NeedCloseAnim = true; }

 private:
  void OnInit() override {
    mIsWaitNextFrame = Data<UILobbyShopData>()->isWaitNextFamePop;
    GetNet<IPlatNet>()->ReqSaveInfo();
    purse_ = Purse->GetOrAdd<ShopPurse>();
    freeCoins_ = FreeCoins->GetOrAdd<ShopFreeCoins>();
    chest_ = Chest->GetOrAdd<ShopChest>();
    Exchange->SetActive(true);  // else the exchange doesn't hear a late reply before its tab is opened
    exchange_ = Exchange->GetOrAdd<ShopExchange>();
    mResLoader->Instantiate<UIShopCouponEntry>("UIShopCouponEntry", nCoupon.Get());
    mResLoader->Instantiate<PiggyBank>("UIPiggyBank", Piggy.Get());
    ShowKey();
    List->content = Packs.Get();
    FillList();
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    Label1->Show(cfg && GetModel<ILevelModel>()->PerformLevel() >= cfg->saveUnlockLv);
    ShowPiggyGain();
    Every(1, [this] { ShowPiggyGain(); });  // sales and coupons begin and end by themselves
    Label2->Show(GetModel<IQHModel>()->GetShowTS());
    if (Label2->node->ActiveSelf()) AddPriceList();
  }
  void AddPriceList() {
    constexpr float kNarrowTabWidth = 162;
    for (const Page& page : pages_) page.tab->node->SetWidth(kNarrowTabWidth);
    prices_ = AllPacks->GetOrAdd<ShopPriceList>();
  }

  // Shows a treasure key in the corner, as each purchase brings one during the treasure week.
  void ShowKey() {
    constexpr float kLeftMargin = 82, kTopMargin = 56;
    const Rect all = node->LocalRect();
    GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*node, EnumTreasureKey::Shop,
                                                         {all.x + kLeftMargin, all.y + all.height - kTopMargin, 0}, 1);
  }

  void OnOpen() override {
    constexpr int kGift = 41;
    const auto data = Data<UILobbyShopData>();
    ReportGiftAction(kGift, data->popScene, {}, 0);
    ShowPage(EnumShopLabel(data->pickLabel));
    if (std::exchange(data->isShowDiamond, false))
      List->SetContentPosition({List->ContentPosition().x, diamondsBelow_});
    if (data->pickLabel == 0) GetSystem<ISoundSystem>()->PlaySound("hall_store");
    chest_->Check(ShopChest::Then::Nothing);
  }

  void OnListenButton() override {
    btn_close->Click([this] {
      if (!freeCoins_->IsFlying()) ClickCloseButton();
    });
    for (const Page& page : pages_) page.tab->Click([this, label = page.label] { ShowPage(label); });
  }
  void CloseButton() override {
    SendCommand<Publish<NotiffyShowBankTipEvent>>(NotiffyShowBankTipEvent{.show = false});
    CloseSelf();
  }

  void OnListenEvent() override {
    const auto refresh = [this](const auto&) { RefreshList(); };
    Listen<ShowLoungeChangeEvent>(refresh);
    Listen<ShowCouponChangeEvent>(refresh);
    Listen<RspChangeCouponTakeEffectEvent>(refresh);
    Listen<NotiffyExchangePoint>(refresh);
    Listen<RspGetStoreInfoEvent>(refresh);
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) {
      purse_->Refresh();
      RefreshList();
    });
    Listen<NotiffyShopAwardClose>([this](const NotiffyShopAwardClose&) { chest_->Check(ShopChest::Then::PayBack); });
    Listen<RankMachineEndEvent>([this](const RankMachineEndEvent&) { ShowNewDivision(); });
  }

  // --- Tabs ---
  void ShowPage(EnumShopLabel label) {
    GetSystem<ISoundSystem>()->PlaySound("common_choose");
    for (const Page& page : pages_) {
      const bool isPicked = page.label == label;
      page.content->SetActive(isPicked);
      ShowTabAs(*page.tab->node, isPicked);
    }
    constexpr float kSmallBadge = 0.8F;
    const float badge = label == EnumShopLabel::Piggy ? 1 : kSmallBadge;
    percent->scale = {badge, badge, 1};
    Bottom->SetActive(label == EnumShopLabel::Store);
    if (label == EnumShopLabel::Store) StartRoutine(CardColumns::Perform(rows_));
    if (label == EnumShopLabel::ISStore && prices_) prices_->PlayAnim();
    if (label == EnumShopLabel::Exchange) exchange_->PlayAnim();
    if (label != EnumShopLabel::Piggy) return;
    SendCommand<Publish<NotifyPiggyMoveAnimEvent>>();
    if (GetModel<IClientState>()->PiggyBankGuide() == 1)
      After(0, [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIPiggyBankGuide); });
  }

  // --- Packs: first the coins, then the diamonds, which begin on a new line ---
  IShopSystem::Products Products() {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!cfg || !cfg->storeInfo) return {};
    return GetSystem<IShopSystem>()->InitShopArr(cfg->storeInfo->productInfos, cfg->storeCoinGear, cfg->storeGoldGear);
  }
  void FillList() {
    constexpr float kFirstRowY = -175, kRowHeight = 410, kGap = 80, kBottomMargin = 35;
    for (const auto& row : std::exchange(rows_, {}))
      if (row) row->node->Destroy();
    float y = kFirstRowY;
    if (!league_) league_ = mResLoader->Instantiate("UIRankAdd", Packs.Get());
    if (league_ && league_->ActiveSelf()) {  // the packs move down, as the league's bonus is shown above them
      constexpr float kTag = 84;
      league_->anchorMin = league_->anchorMax = {0.5F, 1}, league_->pivot = {0.5F, 1};
      league_->anchoredPosition = {15, 0};
      y -= kTag;
    }
    int column = 0;
    char kind = 0;
    for (const auto& product : Products()) {
      const char digit = std::to_string(std::abs(*product->showType))[0];
      if (kind != 0 && digit != kind) {
        y -= (column == 1 ? kRowHeight : 0) + kGap;
        column = 0;
        diamondsBelow_ = kFirstRowY - y;
      }
      kind = digit;
      const Ref<ShopItem> row = mResLoader->Instantiate<ShopItem>("ShopItem", Packs.Get());
      if (!row) return;
      CardColumns::Place(*row->node, column, y);
      rows_.push_back(row);
      column = 1 - column;
      if (column == 0) y -= kRowHeight;
    }
    const float lowest = column == 1 ? y - kRowHeight : y;
    Packs->SetSize({CardColumns::kWidth, -(lowest - kFirstRowY) + kBottomMargin});
    FillRows();
  }
  void FillRows() {
    const auto products = Products();
    const auto& looks = GetModel<ILobbyModel>()->GetShopConfig();
    double dearest = 0;
    for (const auto& product : products) dearest = std::max(dearest, *product->price);
    for (std::size_t i = 0; i < rows_.size(); ++i) {
      const auto look = looks.find(products[i]->itemID);
      rows_[i]->InitGoods(products[i], look == looks.end() ? ShopProduct{.iconUrl = "chest_closed"} : look->second,
                          products[i]->price == dearest, i > 0 ? rows_[0]->Indent() : 0);
    }
    ShopModel::Instance().IsShowAnimCoupon = false;
    // Height of the active coupon, which is shown above the packs.
    const float head = GetModel<IShopModel>()->IsShowCoupon() ? 80 : 0;
    List->node->sizeDelta.y = -head;
    List->node->anchoredPosition.y = -head / 2;
  }
  // Removes the bonus of the player's old league division. FillList() adds the bonus of the new division.
  void ShowNewDivision() {
    if (const Ref<Node> old = std::exchange(league_, {})) old->Destroy();
    purse_->Refresh();
    FillList();
  }
  void RefreshList() {
    if (Products().size() == rows_.size()) return FillRows();
    FillList();
    if (Store->ActiveSelf()) StartRoutine(CardColumns::Perform(rows_));
  }

  // --- The piggy bank's bonus ---
  void ShowPiggyGain() {
    const double rate = PiggyBank::BestRate();
    percent->SetActive(rate > 0);
    lPercent->SetText(std::to_string(std::lround(rate * 100)) + "%");
  }

  void OnClose() override {
    const auto data = Data<UILobbyShopData>();
    if (data->isIgnorePop) return;
    const bool fromGuide = data->isGuide && data->pickLabel == int(EnumShopLabel::Piggy);
    if (!data->isbankruptcy && data->pickLabel == 0)
      GetSystem<IPopUISystem>()->PopSceneUI(PopScene::CloseShop);
    else if (fromGuide)
      GetSystem<IPopUISystem>()->PopSceneUI(PopScene::CloseGuide);
  }
};
template const PanelClass& PanelOf<UILobbyShop>();
