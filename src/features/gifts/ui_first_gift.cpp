#include "api/gifts.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/sign_in.h"
#include "features/gifts/gift_products.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"
#include "ui/words.h"

using namespace PlatEvent;
using namespace Define::C_Common;

// Offers one pack for a small price, to players who have never bought anything.
class FirstGiftView : public PopBackView {
  Element<Text> OldPrice{*this, "OldPrice"}, CurPrice{*this, "CurPrice"}, MultTxt{*this, "MultTxt"},
      CoinTxt{*this, "CoinTxt"}, DiaTxt{*this, "DiaTxt"}, VIPTxt{*this, "VIPTxt"};
  Element<Button> Buy{*this, "Buy"}, Info{*this, "Info"}, CloseBtn{*this, "CloseBtn"};

  IShopSystem::Product product_;
  int zfSceneID_ = 0;

 public:
  FirstGiftView() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 protected:
  void ShowPack(int showType, std::string_view times, int zfSceneID, PopScene moment) {
    constexpr int kGift = 2;
    zfSceneID_ = zfSceneID;
    product_ = GiftProducts::Find(ItemSceneID::FGift, showType);
    ReportGiftAction(kGift, int(moment), product_ ? IShopSystem::Products{product_} : IShopSystem::Products(), 0);
    if (!product_) return;
    MultTxt->SetText(times);
    OldPrice->SetText(GiftProducts::PriceOf(product_->originPrice));
    CurPrice->SetText(GiftProducts::PriceOf(product_->price));
    for (const auto& goods : product_->goods) ShowGoods(*goods);
    Info->Show(true);
    AddKeyBadge(*Buy);
  }

 private:
  void ShowGoods(const Pro_GoodsInfo& goods) {
    constexpr int kDigits = 13;
    const std::string count = Coins::TransGoldByType(std::to_string(*goods.num), EGoldShowType::NotScale, kDigits);
    if (goods.type == int(GoodsInfoType::Gold)) CoinTxt->SetText(Coins::TransGoldValue(goods.num, kDigits));
    if (goods.type == int(GoodsInfoType::Diamond)) DiaTxt->SetText(count);
    if (goods.type == int(GoodsInfoType::ShiWu) && goods.id == GoodsID::VIP) VIPTxt->SetText(count);
  }

  void OnListenButton() override {
    constexpr auto kName = "IceGift";
    CloseBtn->Click([this] { ClickCloseButton(); });
    Buy->Click([this] { GiftProducts::Buy(product_, kName, zfSceneID_); });
    Info->Click([this] { ShowPackContents(product_, kName, zfSceneID_, true); });
  }
  void OnListenEvent() override {
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent& event) {
      if (GetSystem<IShopSystem>()->JudgeItemSceneID(event.msg->itemId) == ItemSceneID::FGift) CloseSelf();
    });
    Listen<GetFGiftEvent>([this](const GetFGiftEvent& event) {
      // The player has made another purchase, so the offer for the first purchase has ended.
      if (event.msg && event.msg->pur == 1) CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }
};

class UIFirstGift : public FirstGiftView {
  void OnInit() override {
    constexpr std::string_view kMultipliers[] = {"16", "25", "50"};
    const auto data = Data<UIFirstGiftData>();
    const int tier = std::clamp(data->id, 1, 3);
    ShowPack(tier, kMultipliers[tier - 1], Define::C_Report::ZFSceneID::HallBreakingIce, data->popScene);
  }
};
template const PanelClass& PanelOf<UIFirstGift>();

// Some players see this panel instead of UIFirstGift. It has other pictures and packs.
class UIFirstGift2 : public FirstGiftView {
  Element<Text> TimeTips{*this, "TimeTips"};

  void OnInit() override {
    constexpr std::string_view kMultipliers[] = {"7X", "10X", "16X"};
    const auto data = Data<UIFirstGift2Data>();
    const int id = std::max(1, data->id);
    ShowPack(id, kMultipliers[(id - 1) % 3], data->zfSceneID, data->popScene);
    ShowTime();
    Every(1, [this] { ShowTime(); });
  }
  void ShowTime() { TimeTips->SetText("Ends in " + Words::RemainingTime(ISignedSystem::TimeLeftToday())); }
};
template const PanelClass& PanelOf<UIFirstGift2>();
