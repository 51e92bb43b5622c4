#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/panels/sales.h"
#include "api/report.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/resources.h"
#include "features/shop/capsules/capsules.h"
#include "features/shop/panel_ids.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_back_view.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

// The capsule machine. The same button first buys the capsules, and then draws them.
class UIShopGashapon : public PopBackView {
  Element<Button> btn_buy{*this, "btn_buy"}, btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"},
      btn_benefits{*this, "btn_benefits"};
  Element<Text> coinTxt{*this, "coinTxt"}, maxMult{*this, "maxMult"}, minMult{*this, "minMult"},
      ballTip{*this, "ballTip"}, lPaid{*this, "lPaid"}, lOneMore{*this, "lOneMore"};
  Element<Image> machine{*this, "shake/machine"}, benefitsIcon{*this, "benefitsIcon"};
  Element<Node> shake{*this, "shake"}, knob{*this, "knob"}, multTip{*this, "multTip"}, nFinger{*this, "nFinger"},
      nPack{*this, "nPack"};
  Elements<CapsuleBall> Dan{*this, "Dan{}", 3, 1};

  IShopSystem::Product product_;
  msg::Sub<Rsp_NotifyPayResult> paid_;  // the paid purchase of capsules; null: not bought yet
  bool hasCoins_ = false;               // true: the pack's coins are in the balance already
  bool turns_ = false;

 public:
  UIShopGashapon() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    constexpr int kNone = -1;
    constexpr std::string_view kMachines[] = {"🔮/blue", "🔮/pink", "🔮/gold"},
                               kCapsules[] = {"egg_blue", "egg_pink", "egg_gold"};
    const auto offer = Capsules::Offer();
    const auto level = std::size_t(std::clamp(int(*offer->gachaLv), 1, 3)) - 1;
    paid_ = Data<UIShopGashaponData>()->msg;
    hasCoins_ = !Data<UIShopGashaponData>()->pack;
    ShopModel::Instance().GachaID = kNone;
    product_ = paid_ ? GetSystem<IShopSystem>()->GetShopInfo(paid_->itemId) : Capsules::Product();
    machine->SetSprite(Resources::Load<Sprite>(kMachines[level]));
    benefitsIcon->SetSprite(Resources::Load<Sprite>(kCapsules[level]));
    coinTxt->SetText(Capsules::MostCoins(product_));
    for (auto& ball : Dan) ball->node->SetActive(false);
    nFinger->SetActive(false);
    lPaid->SetText(Capsules::Paid());
    // Hidden after the payment, as the capsules may belong to an earlier pack than the one shown here.
    nPack->SetActive(!paid_);
    if (!product_) return;
    const std::string price = "$" + TextOf(*product_->price);
    btn_buy->SetCaption(price);
    lOneMore->SetText(FormatText("One more for {0}?", price));
    if (const auto cfg = GetSystem<IShopSystem>()->GetNiuDanJiCfg(product_->price)) {
      maxMult->SetText(Capsules::Times(*cfg->highMul));
      minMult->SetText(Capsules::Times(*cfg->lowMul));
      ballTip->SetText(std::to_string(*cfg->ballNum));
    }
  }
  void OnOpen() override {
    if (paid_) return Draw();
    ShowStore(false);
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::UIShopGashaponPop);
  }
  // Fades the store in or out, which would be visible through this panel.
  static void ShowStore(bool seen) {
    constexpr float kFadeTime = 0.2F;
    if (const Ref<UIPanel> store = LayerManager::FindPanel("UILobbyShop"))
      FadeTo(*store->node->GetOrAdd<CanvasGroup>(), seen ? 1 : 0, kFadeTime);
  }
  void OnClose() override { ShowStore(true); }

  void OnListenButton() override {
    btn_buy->Click([this] { paid_ ? Draw() : Capsules::Buy(product_); });
    btn_close->Click([this] { AskFirst(); });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::NiuDanJiInfo); });
    btn_benefits->Click([this] {
      LayerManager::OpenPanel(LayerID::GoodsInfoPop, GoodsInfoPopData{.goodsInfo = product_,
                                                                      .name = "ShopItem",
                                                                      .icon = benefitsIcon->sprite,
                                                                      .needShowBuyBtn = false,
                                                                      .IconScale = 0.8F});
    });
  }
  void AskFirst() {
    if (paid_) return;
    LayerManager::OpenPanel(LayerID::UIGashaponCheck,
                            UIGashaponCheckData{.hasCoins = hasCoins_, .productInfo = product_});
  }

  void OnListenEvent() override {
    Listen<RspGachaCancleEvent>([this](const RspGachaCancleEvent&) {
      if (paid_) return;  // after the payment, the panel stays open for the draw
      CloseSelf();
      ShowStore(true);
    });
    Listen<CapsulesPaidEvent>([this](const CapsulesPaidEvent&) {
      paid_ = Data<UIShopGashaponData>()->msg;
      btn_buy->SetCaption("DRAW");
      nFinger->SetActive(true);
      btn_close->Show(false);
      lOneMore->Show(false);
      FadeOut(*multTip);
      FadeOut(*btn_benefits->node);
    });
  }

  // --- The turn ---
  void Draw() {
    if (!std::exchange(turns_, true)) StartRoutine(TurnMachine());
  }
  Task<> TurnMachine() {
    constexpr float kKnob = 1, kShakeTime = 3, kFallTime = 0.5F;
    constexpr double kShowTime = 2.5;
    turns_ = true;
    for (Node* const part : {btn_buy->node, btn_close->node, btn_info->node, btn_benefits->node, lOneMore->node,
                             nFinger.Get(), multTip.Get()})
      part->SetActive(false);
    const Ref<ISoundSystem> sounds = GetSystem<ISoundSystem>();
    sounds->PlaySound("gachapom_spin");
    RotateTo(*knob, {0, 0, -360}, kKnob);
    co_await Seconds(kKnob);
    sounds->PlaySound("gachapom_roll");
    ShakePosition(*shake, kShakeTime, {16, 10, 0}, 40);
    co_await Seconds(kShakeTime);
    for (int i = 0; i < std::min(Dan.Count(), int(paid_->gachaMul.size())); ++i) {
      Node& ball = *Dan[i]->node;
      Dan[i]->Show(paid_->gachaMul[i], 'x');
      ball.SetActive(true);
      ball.scale = {};
      ScaleTo(ball, 1, kFallTime)->SetEase(Ease::OutBack)->SetDelay(kFallTime / 2 * float(i));
    }
    co_await Seconds(kShowTime);
    ShowBalls();
  }

  void ShowBalls() {
    CloseSelf();
    ShowStore(true);
    LayerManager::OpenPanel(LayerID::UIGashaponEnd,
                            UIGashaponEndData{.mults = {paid_->gachaMul.begin(), paid_->gachaMul.end()},
                                              .more = hasCoins_ ? *paid_->rewardInfo->coin : 0});
  }
};
template const PanelClass& PanelOf<UIShopGashapon>();
