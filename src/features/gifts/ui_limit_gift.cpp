#include "api/answers.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/purchase_scenes.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/util.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_model.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/gift_system.h"
#include "features/gifts/messages.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/coins/coins.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;

// One of the three packs. Only the pack that the player has picked can be bought.
class UILimitGiftItem : public Component {
  Element<Node> root{*this, "root"}, nBeiGuang{*this, "nBeiGuang"}, nSaoGuang{*this, "nSaoGuang"};
  Element<Text> lCoin{*this, "lCoin"}, lOldCoin{*this, "lOldCoin"}, lMult{*this, "lMult"}, lPrice{*this, "lPrice"};

 public:
  Element<Button> BtnBuy{*this, "BtnBuy"};

  void Show(const LimitedTimePack& pack, const ProductInfo& product, bool isChosen) {
    constexpr float kOtherPackScale = 0.54F;
    std::int64_t before = 0;
    for (const auto& goods : pack.originCoin)
      if (goods->type == Define::C_Common::GoodsCfgType::GOLD && before == 0) before = goods->num;
    const std::int64_t coins = BoundedAmount(pack.multi * double(before));
    const int indent = Coins::GetIndent(coins, 12);
    lCoin->SetText(Coins::GetNumberIndent(coins, indent));
    lOldCoin->SetText("WAS " + Coins::GetNumberIndent(before, indent));
    lMult->SetText(TextOf(*pack.multi) + "X");
    lPrice->SetText(GiftProducts::PriceOf(product.price));
    root->scale = Vec3{1, 1, 1} * (isChosen ? 1 : kOtherPackScale);
    nBeiGuang->SetActive(isChosen);
    nSaoGuang->SetActive(isChosen);
    BtnBuy->SetInteractable(isChosen);
    if (!isChosen) IUtil::SetState(*root, false);
  }
};

// Shows three closed boxes with packs. The player picks one, sees all packs, and has some hours to buy the picked one.
class UILimitGift : public PopBackView {
  Element<Node> nUnSelect{*this, "nUnSelect"}, nSelect{*this, "nSelect"}, nItem{*this, "nItem"},
      nEffectBao{*this, "nEffectBao"};
  Elements<Button> BtnSelect{*this, "BtnSelect{}", 3, 1};
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Text> lTime{*this, "lTime"};
  Prototype<UILimitGiftItem> pbItem{*this, "pbItem"};

  bool isPicked_ = false, isRevealed_ = false;

 public:
  UILimitGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  static msg::Sub<Rsp_GetLimitedTimePack> Offer() {
    const auto offer = GiftModel::Instance().LimitGiftInfo;
    const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime();
    return offer && now < offer->deadLine && std::ranges::any_of(offer->ltPack, IsSold) ? offer : nullptr;
  }
  static IShopSystem::Product ProductOf(const msg::Sub<LimitedTimePack>& pack) {
    return GiftProducts::Find(ItemSceneID::LimitGift, pack->gear);
  }
  static bool IsSold(const msg::Sub<LimitedTimePack>& pack) { return bool(ProductOf(pack)); }

  void OnInit() override {
    nEffectBao->SetActive(false);
    isRevealed_ = isPicked_ = bool(Offer());
    nUnSelect->SetActive(!isPicked_);
    nSelect->SetActive(isPicked_);
    if (isPicked_) ShowPacks();
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    for (int i = 0; i < BtnSelect.Count(); ++i)
      BtnSelect[i]->Click([this, i] {
        if (!std::exchange(isPicked_, true)) StartRoutine(Pick(i));
      });
  }
  void OnListenEvent() override {
    Listen<RspGetLimitedTimePackEvent>([this](const RspGetLimitedTimePackEvent&) {
      GiftSystem::SaveToLocal_LimitGift(Data<UILimitGiftData>()->popScene, GiftSystem::What::Seen);
      if (isRevealed_) Reveal();
    });
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) == ItemSceneID::LimitGift) CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }

  // --- The choice ---
  // Opens the picked box. The packs appear when both the box's animation has ended and the server has replied.
  Task<> Pick(int choice) {
    constexpr float kShakeTime = 1.6F, kFlashTime = 1;
    RequestPacks(choice);
    Node& box = *BtnSelect[choice]->node;
    for (int i = 0; i < BtnSelect.Count(); ++i)
      if (i != choice) FadeTo(*BtnSelect[i]->node, 0.3F, kFlashTime);
    ShakePosition(box, kShakeTime, {12, 8, 0}, 24);
    ScaleTo(box, 1.15F, kShakeTime);
    co_await Seconds(kShakeTime);
    nEffectBao->SetPosition(box.Position());
    nEffectBao->SetActive(true);
    nEffectBao->scale = {0.2F, 0.2F, 1};
    ScaleTo(*nEffectBao, 3, kFlashTime);
    co_await Seconds(kFlashTime);
    nEffectBao->SetActive(false);
    isRevealed_ = true;
    Reveal();
  }
  // Tells the server which box was picked, and requests the packs. If there is no reply, the player can pick again.
  void RequestPacks(int choice) {
    constexpr int kFromHere = 1;
    if (Offer()) return;
    ReqGetLimitedTimePack(kFromHere, choice);
    After(kResponseTimeout, [this] {
      if (!Offer()) LetPick();
    });
  }
  void LetPick() {
    isPicked_ = isRevealed_ = false;
    for (int i = 0; i < BtnSelect.Count(); ++i) {
      FadeTo(*BtnSelect[i]->node, 1, 0);
      BtnSelect[i]->node->scale = {1, 1, 1};
    }
  }
  void Reveal() {
    if (!Offer()) return;
    nUnSelect->SetActive(false);
    nSelect->SetActive(true);
    ShowPacks();
  }

  // --- The packs ---
  void ShowPacks() {
    constexpr int kGift = 14;
    const auto offer = Offer();
    for (Node* const before : nItem->Children())
      if (before != pbItem.Original()) before->Destroy();
    for (int i = 0; i < std::min(3, int(offer->ltPack.size())); ++i) {
      const LimitedTimePack& pack = *offer->ltPack[i];
      const auto product = ProductOf(offer->ltPack[i]);
      if (!product) continue;
      UILimitGiftItem* const item = pbItem.Make(nItem.Get());
      item->node->SetLocalPosition(PlaceOf(i, offer->choose));
      item->Show(pack, *product, i == offer->choose);
      if (i != offer->choose) continue;
      AddKeyBadge(*item->BtnBuy, KeyCorner::Left);
      item->BtnBuy->Click(
          [this, product] { GiftProducts::Buy(product, "LimitGift", Data<UILimitGiftData>()->zfSceneID); });
      ReportGiftAction(kGift, int(Data<UILimitGiftData>()->popScene), {product}, 0);
    }
    GetModel<IGiftModel>()->IsShowLimitGift(true);
    CountDown(offer->deadLine / 1000);
  }
  static Vec3 PlaceOf(int pack, int chosen) {
    constexpr Vec3 kPlaces[3][3] = {{{-174, 0, 0}, {69, -35, 0}, {240, -35, 0}},
                                    {{-240, -35, 0}, {0, 0, 0}, {240, -35, 0}},
                                    {{-240, -35, 0}, {-69, -35, 0}, {174, 0, 0}}};
    return kPlaces[std::clamp(chosen, 0, 2)][pack];
  }
  void CountDown(std::int64_t end) {
    constexpr Color kExpiredColor{1, 88 / 255.F, 98 / 255.F, 1};
    lTime->SetColor({1, 1, 1, 1});
    lTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        end, [this](const std::string& text, std::chrono::seconds) { lTime->SetText(text); },
        [this, kExpiredColor] {
          lTime->SetColor(kExpiredColor);
          lTime->SetText("TIME'S UP!");
        },
        true);
  }
};
template const PanelClass& PanelOf<UILimitGift>();
