#include "api/activities.h"
#include "api/notify.h"
#include "api/payments.h"
#include "api/plat_net.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/texts.h"
#include "features/promotions/clevel_model.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

namespace {

constexpr CLevel kKind = CLevel::InfiShop;
constexpr auto kName = "InfiShop";
// Key under which the first offer's colour is saved, as an index into kColors.
constexpr auto kColor = Define::S_UIThemeUser::CLevelInfiShop;
constexpr int kScene = Define::C_Report::ZFSceneID::HallInfiShop, kShownOffers = 3;

IShopSystem::Products AllProducts() {
  return GameApp::Interface().GetSystem<IShopSystem>()->GetShopArr(
      [](const ProductInfo& product) { return product.scene == int(ItemSceneID::InfiShop) && product.showType == 1; });
}
// Returns the product that sells an offer, or null if the offer is free.
IShopSystem::Product ProductOf(const EndlessCfg& offer) {
  const auto all = AllProducts();
  const auto found =
      std::ranges::find_if(all, [&offer](const auto& product) { return product->itemID == offer.productID; });
  return found == all.end() ? nullptr : *found;
}

// Background colours of the offers, used in turn.
constexpr Color kColors[] = {{1, 1, 1, 1}, {0.72F, 0.86F, 1, 1}, {1, 0.72F, 0.82F, 1}};

}  // namespace

class ChainOffer : public Component {
  Elements<GoodsCell> goods{*this, "goods_{}", 4};
  Ref<Node> key_;

 public:
  Element<Button> Btn{*this, "Btn"}, InfoBtn{*this, "InfoBtn"};
  Element<Node> Lock{*this, "Lock"};

  void Show(const EndlessCfg& offer, bool isOpen) {
    const auto product = ProductOf(offer);
    Btn->SetCaption(product ? "$" + TextOf(*product->price) : "FREE");
    Btn->SetInteractable(isOpen);
    InfoBtn->Show(bool(product));
    if (!key_ && product) key_ = AddKeyBadge(*Btn);
    if (key_) key_->SetActive(bool(product));
    Lock->SetActive(!isOpen);
    const Ref<INotifySystem> notify = GameApp::Interface().GetSystem<INotifySystem>();
    std::vector<msg::Sub<GoodsCfg>> all;
    for (const auto& each : offer.proGoods) all.push_back(notify->TransGoodsInfoToGoodsCfg(*each));
    all.insert(all.end(), offer.goodsCfg.begin(), offer.goodsCfg.end());
    notify->MergeSameStampPack(all);  // shows equal stamp packs as one, for lack of room
    GoodsCell::Fill(goods, all);
  }
  void SetColor(int number) { node->Get<Image>()->SetColor(kColors[std::size_t(number) % std::size(kColors)]); }
  Tween* PlayUnlock() {
    constexpr float kShakeTime = 0.6F, kFallTime = 0.3F;
    const Vec3 place = Lock->LocalPosition();
    return Sequence(*Lock)
        ->Append(ShakePosition(*Lock, kShakeTime, {8, 4, 0}, 24))
        ->Append(LocalMoveTo(*Lock, place + Vec3{0, -50, 0}, kFallTime))
        ->Join(FadeTo(*Lock, 0, kFallTime))
        ->AppendCallback([this, place] {
          Lock->SetActive(false);
          Lock->SetLocalPosition(place);
          Lock->GetOrAdd<CanvasGroup>()->alpha = 1;
        });
  }
};

// An endless chain of offers, some of them free. Each offer unlocks the next one.
class UIInfiShop : public PopBackView {
  Elements<ChainOffer> items{*this, "Offer{}", kShownOffers};
  Elements<Node> arrows{*this, "Arrow{}", kShownOffers - 1, 1};
  Element<Text> Time{*this, "Time"};
  Element<Button> CloseBtn{*this, "CloseBtn"};

  std::vector<msg::Sub<EndlessCfg>> chain_;  // the offers, the current one first
  ButtonRequest take_{*this, COLLECT_ACTIVE_REWARD};
  bool isMoving_ = false;  // true while the next offers move up

 public:
  UIInfiShop() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 5;
    auto* const clock = Time->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = GetSystem<ICLevelSystem>()->CLevelEndTime(kKind);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    ShowChain();
    ReportGiftAction(kGift, 0, AllProducts(), 0);
  }
  void ShowChain() {
    const auto cfg = GetSystem<ICLevelSystem>()->CLevelCfg<ActiveCEndLessCfg>(kKind);
    const auto userChain = GetSystem<ICLevelSystem>()->CLevelInfo<EndlessActiveData>(kKind);
    chain_.clear();
    if (cfg && userChain)
      for (const std::int32_t order : userChain->orderList) {
        const auto offer =
            std::ranges::find_if(cfg->endlessCfg, [order](const auto& each) { return each->order == order; });
        if (offer != cfg->endlessCfg.end()) chain_.push_back(*offer);
      }
    // Forgets a paid offer that is no longer the first one, because the player has collected it.
    if (!IsPaid()) CLevelModel::Instance().SaveResult(nullptr);
    const int color = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int32_t>(kColor);
    for (int i = 0; i < kShownOffers; ++i) {
      items[i]->SetColor(i + color);
      items[i]->node->SetActive(i < int(chain_.size()));
      if (i < int(chain_.size())) items[i]->Show(*chain_[i], i == 0);
    }
    if (IsPaid()) items[0]->Btn->SetCaption("COLLECT");
  }

  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!isMoving_) ClickCloseButton();
    });
    items[0]->Btn->Click([this] { TakeFirstOffer(); });
    take_.lost = [this] {
      if (!isMoving_) ShowChain();
    };
    for (int i = 0; i < kShownOffers; ++i)
      items[i]->InfoBtn->Click([this, i] { ShowPackContents(ProductOf(*chain_[i]), kName, kScene, false); });
  }
  void CloseButton() override { CloseSelf(); }

  // True if the first offer has been paid for, but not collected.
  bool IsPaid() {
    const auto paid = CLevelModel::Instance().SaveResult();
    return paid && !chain_.empty() && chain_[0]->productID == paid->itemId;
  }
  void TakeFirstOffer() {
    if (take_ || isMoving_ || chain_.empty()) return;
    const auto product = ProductOf(*chain_[0]);
    if (product && !IsPaid()) return GetSystem<IPayments>()->BuyShopItem(product, kName, kScene);
    take_.Begin();
    items[0]->Btn->SetInteractable(false);  // can't be pressed until the next offers are shown
    GetNet<IPlatNet>()->ReqCLevelAward(int(kKind), -1, chain_[0]->order);
  }
  void OnListenEvent() override {
    Listen<CLevelAwardEnd>([this](const CLevelAwardEnd&) {
      take_.End();
      if (!std::exchange(isMoving_, true)) StartRoutine(MoveUp());
    });
  }

  // Removes the first offer, moves the others up, and adds a new one at the bottom.
  Task<> MoveUp() {
    constexpr double kUnlockTime = 1.5;
    constexpr float kExitTime = 0.4F, kFadeTime = 0.3F, kMoveTime = 0.8F;
    Vec3 places[kShownOffers];
    for (int i = 0; i < kShownOffers; ++i) places[i] = items[i]->node->LocalPosition();
    const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
    storage->SetDataById(kColor, (storage->GetDataByIdOr<std::int32_t>(kColor) + 1) % int(std::size(kColors)));
    ScaleTo(*items[0]->Btn->node, 0, kExitTime);
    items[1]->PlayUnlock();
    co_await Seconds(kUnlockTime);
    for (auto& arrow : arrows) FadeTo(*arrow, 0, kFadeTime);
    co_await Seconds(kFadeTime);
    for (int i = 1; i < kShownOffers; ++i) LocalMoveTo(*items[i]->node, places[i - 1], kMoveTime);
    co_await ScaleTo(*items[0]->node, 0, kMoveTime)->Finished();
    for (int i = 0; i < kShownOffers; ++i) items[i]->node->SetLocalPosition(places[i]);
    items[0]->node->scale = items[0]->Btn->node->scale = {1, 1, 1};
    for (auto& arrow : arrows) FadeTo(*arrow, 1, kFadeTime);
    ShowChain();
    Node& last = *items[kShownOffers - 1]->node;
    last.scale = {};
    ScaleTo(last, 1, kExitTime)->SetEase(Ease::OutBack);
    isMoving_ = false;
  }
};
template const PanelClass& PanelOf<UIInfiShop>();
