#include "api/connection.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "base/texts.h"
#include "features/gifts/device_notes.h"
#include "features/gifts/gift_data.h"
#include "features/gifts/gift_events.h"
#include "features/gifts/gift_products.h"
#include "features/gifts/gift_tool_events.h"
#include "features/gifts/messages.h"
#include "features/gifts/speed_gift_system.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"
#include "ui/words.h"

using namespace PlatEvent;

namespace {

constexpr int kSteps = 3;
constexpr auto kName = "SpeedGift";

}  // namespace

// One step of the XP boost pack. The first step is paid for. The others are free, and unlock at higher levels.
class SpeedGiftStep : public Component {
  Element<Text> title{*this, "title"}, collectText{*this, "btn_collect/Text"};
  Element<Node> lingqu{*this, "lingqu"}, lock{*this, "lock"}, Effect{*this, "Effect"};
  Elements<GoodsCell> boxes{*this, "goods_{}", 3};

 public:
  Element<Button> btn_collect{*this, "btn_collect"};

  void Show(const std::string& words, bool isCollected, bool isDue, bool isLocked) {
    title->SetText(isCollected ? "COLLECTED" : words);
    lingqu->SetActive(isCollected);
    lock->SetActive(isLocked);
    Effect->SetActive(isDue);
    btn_collect->Show(!isCollected);
    btn_collect->SetInteractable(isDue);
    collectText->SetText(isDue ? "Collect" : "Free");
    for (auto& box : boxes) box->ShowAsCollected(isCollected);
  }
  void ShowGoods(const std::vector<msg::Sub<GoodsCfg>>& goods) {
    GoodsCell::Fill(boxes, goods, GoodsCell::Boosts::Lasting);
  }
  // Shows how the lock shakes and falls. Each lock falls only once.
  void PlayUnlock() {
    constexpr float kShakeTime = 1.4F, kFallTime = 0.5F;
    lock->SetActive(true);
    collectText->SetText("Free");
    const Vec3 place = lock->LocalPosition();
    Sequence(*lock)
        ->Append(ShakePosition(*lock, kShakeTime, {8, 4, 0}, 24))
        ->Append(LocalMoveTo(*lock, place + Vec3{0, -60, 0}, kFallTime))
        ->Join(FadeTo(*lock, 0, kFallTime))
        ->AppendCallback([this, place] {
          lock->SetActive(false);
          lock->SetLocalPosition(place);
          lock->GetOrAdd<CanvasGroup>()->alpha = 1;
          collectText->SetText("Collect");
        });
  }
};

class UISpeedGift : public PopBackView {
  Elements<SpeedGiftStep> steps{*this, "gift_{}", kSteps};
  Element<Button> btn_buy{*this, "gift_0/btn_buy"}, btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"};
  Element<Node> Value{*this, "Value"};
  Element<Text> price{*this, "price"};

  ButtonRequest reward_{*this, COLLECT_ACCEL_UP_AWARD};
  IShopSystem::Product product_;

 public:
  UISpeedGift() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kGift = 11;
    reward_.lost = [this] { Draw(); };
    Draw();
    AddKeyBadge(*btn_buy, KeyCorner::Left);
    ReportGiftAction(kGift, Data<UISpeedGiftData>()->popScene, {product_}, 0);
    GetNet<IPlatNet>()->ReqGetStoreInfo();
  }

  // Returns the player's pack until all its rewards are collected. After that, returns a pack for sale.
  static msg::Sub<AccelItemCfg> Pack() {
    constexpr int kOffered = 4;
    return SpeedGiftSystem::Pack(kOffered);
  }
  void ShowPrice() {
    const auto pack = Pack();
    product_ = pack ? GetSystem<IShopSystem>()->GetShopInfo(pack->itemID) : nullptr;
    Value->SetActive(product_ && product_->labelAttr > 0);
    if (!product_) return;
    btn_buy->SetCaption(GiftProducts::PriceOf(product_->price));
    price->SetText(std::to_string(*product_->labelAttr) + "% VALUE");
  }
  void Draw() {
    const auto pack = Pack();
    if (!pack) return;
    ShowPrice();
    const bool isBought = SpeedGiftSystem::IsBought();
    btn_buy->Show(!isBought);
    const auto info = GetModel<IPlatModel>()->Section<UserAccelInfo>();
    for (int i = 0; i < std::min(kSteps, int(pack->upCfg.size())); ++i) {
      steps[i]->ShowGoods(pack->upCfg[i]->propList);
      if (i == 0) {
        steps[i]->Show("GET NOW", isBought, false, false);
        steps[i]->btn_collect->Show(false);
        continue;
      }
      const bool isDue = SpeedGiftSystem::IsDue(i), isCollected = isBought && SpeedGiftSystem::IsCollected(i);
      const std::string words = isBought && i < int(info->accelLvs.size())
                                    ? Words::Level(info->accelLvs[i])
                                    : FormatText("BOOST {0} LEVELS", *pack->upCfg[i]->upLevel);
      steps[i]->Show(words, isCollected, isDue, !isDue && !isCollected);
      const std::string_view seen = i == 1 ? SpeedGiftSystem::kSecondLock : SpeedGiftSystem::kThirdLock;
      if (!isDue || DeviceNotes::Get(seen) != 0) continue;
      DeviceNotes::Set(seen, 1);
      steps[i]->PlayUnlock();
    }
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_buy->Click([this] { GiftProducts::Buy(product_, kName, Data<UISpeedGiftData>()->ZFSceneID); });
    btn_info->Click([this] {
      ShowPackContents(product_, kName, Data<UISpeedGiftData>()->ZFSceneID, !SpeedGiftSystem::IsBought());
    });
    for (int i = 1; i < kSteps; ++i)
      steps[i]->btn_collect->Click([this, i] {
        if (!SpeedGiftSystem::IsDue(i) || !reward_.Begin()) return;
        steps[i]->btn_collect->SetInteractable(false);
        ReqCollectSpeedGift(i);
      });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<RspNotifyUserAccelInfo>([this](const RspNotifyUserAccelInfo&) { Draw(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { Draw(); });
    // Updates only the price. Draw() would interrupt the animation of a falling lock.
    Listen<RspGetStoreInfoEvent>([this](const RspGetStoreInfoEvent&) { ShowPrice(); });
    Listen<RspCollectAccelUpAwardEvent>([this](const RspCollectAccelUpAwardEvent&) {
      reward_.End();
      Draw();
    });
    Listen<NotiffyShowSpeedGift>([this](const NotiffyShowSpeedGift& event) {
      if (!event.show) CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UISpeedGift>();
