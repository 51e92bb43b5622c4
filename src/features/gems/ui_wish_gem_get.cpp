#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "features/gems/gem_events.h"
#include "features/gems/gem_panels.h"
#include "features/gems/messages.h"
#include "features/gems/panel_ids.h"
#include "features/gems/wish_gem_system.h"
#include "protocol/PlatData/gems.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/pending_diamonds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/gray.h"
#include "ui/widgets/ui_collect_coin.h"

using Define::C_Common::ClientStatusType;
namespace LayerID = Define::C_Layer::LayerID;

// Offers a gem that a spin has won. A gem is like a chest: after a waiting time, it opens and pays coins.
class UIWishGemGet : public PopBackView {
  Element<Image> gem{*this, "gem"}, GemGoods{*this, "GemGoods"};
  Element<Text> gemType{*this, "gemType"}, tv_coin{*this, "tv_coin"}, tip{*this, "tip"};
  Element<Button> btn_accpet{*this, "btn_accpet"}, btn_pass{*this, "btn_pass"};
  Element<Node> Frame{*this, "Frame"}, text_{*this, "btn_accpet/Text"}, diamon{*this, "btn_accpet/diamon"};
  Element<Text> tv_diamon{*this, "btn_accpet/diamon/tv_diamon"};
  Element<Toggle> auto_{*this, "auto"};
  WishGem gem_;
  bool mustPay_ = false;
  ButtonRequest request_{*this, PlatEvent::ACCEPT_PASS_WIN_BOX, {&btn_accpet, &btn_pass}};

 public:
  UIWishGemGet() { BNeedShowSound = true; }

 private:
  static WishGemSystem& Gems() { return WishGemSystem::Instance(); }

  void OnInit() override {
    constexpr int kDigits = 3;
    gem_ = Gems().Offered();
    if (!gem_) return After(0, [this] { CloseSelf(); }), void();
    mustPay_ = Gems().IsFull();
    gem->SetSprite(WishGemSystem::Picture(gem_->boxLevel));
    GemGoods->SetSprite(WishGemSystem::RewardPicture(gem_->boxLevel));
    gemType->SetText(std::string(WishGemSystem::kNames[std::clamp(*gem_->boxLevel, 1, WishGems::kLevels) - 1]) +
                     " GEM");
    tv_coin->SetText("From " + Coins::TransGoldValue(gem_->minCoin, kDigits) + " coins");
    text_->SetActive(!mustPay_);
    diamon->SetActive(mustPay_);
    tv_diamon->SetText(std::to_string(Gems().GetDiamondsNum(*gem_)));
    // The player has to take the very first gem. The same is true for gems that open for free.
    const bool isGuided = !Gems().HasSeenGuide(ClientStatusType::WishGemGetGuide);
    const bool mustTake = !mustPay_ && (gem_->openType == 1 || isGuided);
    const bool canStart = !mustPay_ && !mustTake && !Gems().IsAnyOpening();
    btn_pass->SetInteractable(!mustTake);
    btn_pass->node->GetOrAdd<UIImageGray>()->SetState(mustTake);
    auto_->SetOnQuietly(canStart);
    auto_->Show(canStart);
    tip->SetText(mustPay_ ? "NEW WISH GEM AWARDED\nBUT ALL SPOTS ARE TAKEN\nYOU CAN CHOOSE TO"
                          : "OPEN IN " + Gems().LockTime(gem_->boxLevel) + (mustTake ? "." : ". YOU CAN CHOOSE TO"));
    if (!IsTakenAutomatically()) return;
    tip->SetText("");
    for (const Element<Button>* const button : {&btn_accpet, &btn_pass}) (*button)->Show(false);
    auto_->Show(false);
  }
  bool IsTakenAutomatically() const { return gem_ && !mustPay_ && !WishGemSystem::HasChoice(); }
  void OnOpen() override {
    constexpr double kShortPause = 2;
    if (IsTakenAutomatically()) After(kShortPause, [this] { SendChoice(0); });
    if (!gem_ || mustPay_ || Gems().HasSeenGuide(ClientStatusType::WishGemGetGuide)) return;
    GetModel<IWishGemModel>()->ShowGuide = true;
    Gems().MarkGuideSeen(ClientStatusType::WishGemGetGuide);
    if (!WishGemSystem::ExplainsChoice()) return;
    After(0, [this] {
      LayerManager::OpenPanel(LayerID::UIWishGemAcceptGuide, GemGuideData{.target = btn_accpet, .shown = Frame.Get()});
    });
  }

  void OnListenButton() override {
    btn_accpet->Click([this] {
      if (gem_ && mustPay_)
        LayerManager::OpenPanel(LayerID::UIWishGemUnlock, UIWishGemUnlockData{.gem = gem_});
      else
        SendChoice(0);
    });
    btn_pass->Click([this] { SendChoice(1); });
    request_.lost = [this] { CloseSelf(); };  // the server keeps the gem, and offers it again
  }
  void BeforeClose() override {
    WishGemSystem::DropOffer();
    PopBackView::BeforeClose();
  }
  void SendChoice(int type) {
    if (gem_ && request_.Begin()) ReqAcceptWinBox(gem_->createTime, gem_->boxLevel, type);
  }

  void OnListenEvent() override {
    Listen<RspAcceptPassWinBoxEvent>([this](const RspAcceptPassWinBoxEvent& event) {
      if (event.msg->acceptType == 0 && gem_) {
        if (auto_->IsOn()) ReqUnlockWinBox(gem_->createTime, gem_->boxLevel);
        GetArchitecture().SendEvent(WinBoxCollectEvent{.boxLv = gem_->boxLevel});
      }
      CloseSelf();
    });
    // Hides this panel, but closes it only after the gem's reward, because other pop-ups wait until this panel is
    // closed.
    Listen<Rsp_OpenWinBoxEvent>([this](const Rsp_OpenWinBoxEvent&) {
      Tweens::Kill(node);  // ends the opening animation, if it still runs
      canvasGroup->Set(false);
    });
    Listen<WishGemAwardEnd>([this](const WishGemAwardEnd&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIWishGemGet>();

// Shows how a gem opens, and what was in it.
class UIWishGemGetAward : public SystemView {
  static constexpr auto kRewardTitle = "WISH GEM";
  Element<Node> type{*this, "type"}, awardContent{*this, "awardContent"};
  Elements<Node> glows_{*this, "SG_{}", WishGems::kLevels, 1};
  Element<Image> gem{*this, "gem"};
  Element<Button> btn_collect{*this, "btn_collect"};
  Prototype<GoodsCell> item{*this, "item"};

  Ref<Node> coins_, diamonds_;  // their pictures; the button until they appear
  const QueuedPopUp mine_{PopUpPriority::Award, *this};

  msg::Sub<PlatEvent::RewardInfo> Reward() { return Data<UIWishGemGetAwardData>()->reward; }

  void OnOpen() override {
    gem->SetSprite(WishGemSystem::Picture(Data<UIWishGemGetAwardData>()->level));
    if (Reward()) PendingDiamonds::On(*node, Reward()->gold);
    coins_ = diamonds_ = btn_collect->node;
    StartRoutine(Burst());
  }
  void OnListenButton() override {
    btn_collect->Click([this] {
      btn_collect->SetInteractable(false);
      StartRoutine(Collect());
    });
  }

  Task<> Burst() {
    constexpr float kShakeTime = 2, kBurstTime = 0.5F, kShineTime = 1.5F, kRiseTime = 0.3F;
    constexpr float kLargeScale = 1.6F, kHeadScale = 0.9F, kHeadHeight = 330;
    UnseenRewards::Keep(kRewardTitle, Reward());
    GetSystem<ISoundSystem>()->PlaySound("wishGem_transition");
    co_await ShakePosition(*gem->node, kShakeTime, {16, 6, 0}, 20)->Finished();
    glows_[std::clamp(Data<UIWishGemGetAwardData>()->level, 1, WishGems::kLevels) - 1]->SetActive(true);
    ScaleTo(*type, kLargeScale, kBurstTime);
    co_await Seconds(kBurstTime + kShineTime);
    if (!Reward()) co_return End();
    ScaleTo(*type, kHeadScale, kRiseTime);
    LocalMoveTo(*type, type->LocalPosition() + Vec3{0, kHeadHeight, 0}, kRiseTime);
    btn_collect->Show(true);
    co_await ShowGoods();
  }
  // Shows the goods one after another: diamonds, coins, and then all others.
  Task<> ShowGoods() {
    using namespace Define::C_Common::GoodsCfgType;
    constexpr float kGrowTime = 0.25F;
    constexpr int kOrder[] = {DIAMOND, GOLD, Prop, ShiWu, STAMP};
    const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
    notices->UpdateUserCache(Reward());
    auto all = notices->TransGoodsInfoToGoodsCfgEx(*Reward());
    std::ranges::stable_sort(all, {}, [&](const auto& goods) { return std::ranges::find(kOrder, *goods->type); });
    for (const auto& goods : all) {
      GoodsCell* const cell = item.Make(awardContent.Get());
      cell->Show(*goods);
      if (goods->type == STAMP) cell->node->Find("Info")->Get<Text>()->SetText("X" + std::to_string(*goods->num));
      if (goods->type == GOLD) coins_ = cell->Picture();
      if (goods->type == DIAMOND) diamonds_ = cell->Picture();
      cell->node->scale = {0, 0, 1};
      ScaleTo(*cell->node, 1, kGrowTime);
      co_await Seconds(kGrowTime);
    }
  }

  Task<> Collect() {
    constexpr double kPause = 0.4;
    const auto reward = Reward();
    co_await FlyToBalance({.parent = node, .startTrans = coins_, .coins = reward->coin}, *node);
    co_await FlyToBalance(
        {.parent = node, .startTrans = diamonds_, .type = UICollectCoinType::Diamond, .coins = reward->gold}, *node);
    if (reward->stamp) {
      for (Node* const part : {type.Get(), awardContent.Get(), btn_collect->node}) part->SetActive(false);
      const auto seen = std::make_shared<Promised<bool>>(*this);
      GetSystem<INotifySystem>()->ShowStampCollectAward(reward, [seen] { seen->Set(true); });
      co_await *seen;
    }
    if (reward->gold > 0 || reward->stamp) co_await Seconds(kPause);
    End();
  }
  void End() {
    UnseenRewards::MarkSeen(kRewardTitle, Reward());
    CloseSelf();
    GameApp::Interface().SendEvent(WishGemAwardEnd{});
  }
};
template const PanelClass& PanelOf<UIWishGemGetAward>();
