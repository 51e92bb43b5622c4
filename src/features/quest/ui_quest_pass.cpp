// The pass of the journey, and its purchase.

#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/passes.h"
#include "api/payments.h"
#include "api/plat_config.h"
#include "api/purchase_scenes.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_views.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "rules/bits.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;
namespace GoodsID = Define::C_Common::GoodsID;

namespace {

constexpr int kPassType = int(CPassInfo::Quest);
enum Track { kFree, kGold, kDiamond, kTracks };

bool HasTrack(int track) {
  const auto pass = Journey().UserPassInfo();
  return track == kFree || (pass && HasBit(pass->plusFlag, track - 1));
}
bool IsReceived(int track, int level) {
  const auto pass = Journey().UserPassInfo();
  if (!pass) return false;
  const PassStatus status = IMissionSystem::UpdatePassStatus(*pass);
  return IMissionSystem::IsLevelReceive(track == kFree   ? status.free
                                        : track == kGold ? status.gold
                                                         : status.diamond,
                                        level);
}

}  // namespace

// The journey's pass. Stars won on the islands raise its level. Each level has a gift on the free, the gold and the
// diamond track.
class UIQuestPassInfo : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, BuyBtn{*this, "BuyBtn"}, CollectBtn{*this, "CollectBtn"},
      Info{*this, "Info"};
  Element<Text> StartLv{*this, "StartLv"}, StarValue{*this, "StarValue"}, TimeText{*this, "TimeText"};
  Element<Image> startProgress{*this, "startProgress"};
  Element<Node> Levels{*this, "Levels"}, Rays{*this, "LevelRays"};
  Prototype<Node> pbLevel{*this, "pbLevel"};
  Ref<Node> key_;  // a badge on the buy button, until the player owns a track: the purchase also brings a treasure key
  bool isLevelDue_ = false;  // true: the player has a new level, which the page hasn't shown yet

  static std::vector<Sub<PassLevelCfg>> Rows() {
    const auto cfg = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg();
    return cfg && cfg->newIslandPassInfo ? cfg->newIslandPassInfo->levelCfgs : std::vector<Sub<PassLevelCfg>>();
  }
  int Level() const { return Journey().UserPassInfo() ? Journey().UserPassInfo()->lv - int(isLevelDue_) : 0; }

  void OnInit() override {
    isLevelDue_ = Data<UIQuestPassInfoData>()->lvUp;
    for (const auto& row : Rows())
      if (row->lv > 0) MakeRow(*row);
    key_ = AddKeyBadge(*BuyBtn);
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (cfg && cfg->newIslandPassInfo && cfg->newIslandPassInfo->cfg) {
      auto* const clock = TimeText->node->GetOrAdd<TimeTxtCountdown>();
      clock->countdownTime = *cfg->newIslandPassInfo->cfg->endTime;
      clock->SetPlusDes("");
      clock->UpdateDay();
    }
    Refresh();
    After(0.05, [this] { ScrollToLevel(); });  // the delay lets the layout place the rows first
  }
  void OnOpen() override {
    SendCommand<QuestPassInfoCommand>(QuestPassInfoEvent{.isShow = true});
    Rays->SetActive(false);
    isLevelDue_ ? void(StartRoutine(ShowNewLevel())) : ShowGuide();
  }
  // Shows the completed level's bar as full, and then the new level with its gifts.
  Task<> ShowNewLevel() {
    constexpr double kPause = 1, kRiseTime = 1.8;
    constexpr float kGrowTime = 0.6F;
    CloseBtn->Show(false);
    co_await Seconds(kPause);
    Rays->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound("quest_stamp_complete");
    PunchScale(*StartLv->node, {0.6F, 0.6F, 0}, kGrowTime);
    co_await Seconds(kRiseTime);
    isLevelDue_ = false;
    Refresh();
    ScrollToLevel();
    CloseBtn->Show(true);
    ShowGuide();
  }
  void OnClose() override { SendCommand<QuestPassInfoCommand>(QuestPassInfoEvent{.isShow = false}); }

  // Two guides: the first explains the gift of level 1, the second how to buy the gold track.
  void ShowGuide() {
    using enum EnumQuestGuideStep;
    const bool isNew = QuestGuideStep() == None, isTaken = IsReceived(kFree, 1);
    if (isNew && !isTaken && Level() > 0) {
      Levels->GetAbove<ScrollView>()->SetVerticalPosition(1);
      LayerManager::OpenPanel(LayerID::UIGuideQuestPass1);
    } else if ((QuestGuideStep() == PassInfo1 || (isNew && isTaken)) && BuyBtn->node->ActiveSelf())
      LayerManager::OpenPanel(LayerID::UIGuideQuestPass2);
  }

  void MakeRow(const PassLevelCfg& level) {
    Node& row = *pbLevel.Make(Levels.Get());
    row.name = "level" + std::to_string(*level.lv);
    row.Find("Level/Number")->Get<Text>()->SetText(std::to_string(*level.lv));
    for (int track = 0; track < kTracks; ++track) {
      const Node& cell = *row.Find("track" + std::to_string(track));
      const bool isThere = std::size_t(track) < level.allRewardCfg.size();
      cell.Find("Goods")->SetActive(isThere);
      if (isThere) GoodsCell::Fill(*cell.Find("Goods"), level.allRewardCfg[std::size_t(track)]->goodsCfg);
      cell.Get<Button>()->Click([this, track, lv = int(*level.lv)] { Press(lv, track); });
    }
  }
  void ScrollToLevel() {
    constexpr int kLevelsAbove = 2;  // two levels stay visible above the current one
    auto* const view = Levels->GetAbove<ScrollView>();
    const auto all = float(std::max<std::size_t>(2, Rows().size()) - 1);
    const float room = view ? Levels->Size().y - view->node->Size().y : 0;
    const float above = Levels->Size().y / all * float(std::max(0, Level() - 1 - kLevelsAbove));
    if (room > 0) view->SetVerticalPosition(1 - std::clamp(above / room, 0.F, 1.F));
  }

  void Refresh() {
    bool isWaiting = false;
    const auto rows = Rows();
    for (const auto& level : rows) {
      const Node* const row = Levels->Find("level" + std::to_string(*level->lv));
      if (!row) continue;
      const bool isReached = level->lv <= Level();
      row->Find("Level/reached")->SetActive(isReached);
      for (int track = 0; track < kTracks; ++track) {
        const Node& cell = *row->Find("track" + std::to_string(track));
        const bool isReceived = IsReceived(track, level->lv), isDue = isReached && HasTrack(track) && !isReceived;
        cell.Find("due")->SetActive(isDue);
        cell.Find("lock")->SetActive(!HasTrack(track));
        cell.Find("done")->SetActive(isReceived);
        cell.Find("Goods")->GetOrAdd<CanvasGroup>()->alpha = isReceived ? 0.4F : 1;
        isWaiting |= isDue;
      }
    }
    CollectBtn->Show(isWaiting);
    BuyBtn->Show(!HasTrack(kGold) || !HasTrack(kDiamond));
    if (key_) key_->SetActive(!HasTrack(kGold) && !HasTrack(kDiamond));
    StartLv->SetText(std::to_string(rows.empty() ? 0 : std::min(Level() + 1, int(*rows.back()->lv))));
    const QuestPassBar bar{*startProgress, *StarValue};
    isLevelDue_ ? bar.ShowFull() : bar.Show();
  }

  void Press(int level, int track) {
    if (level <= Level() && HasTrack(track) && !IsReceived(track, level)) Collect(level, track);
  }
  // Opens the list of unclaimed gifts. It also shows the gifts of tracks that the player doesn't own.
  static void Collect(int level, int track) {
    LayerManager::OpenPanel(
        HasAllTracks() ? LayerID::UIPassCollectPlus : LayerID::UIPassCollect,
        UIPassCollectData{
            .userPassInfo = Journey().UserPassInfo(), .CollectLevel = level, .IsPlus = track, .type = kPassType});
  }
  static bool HasAllTracks() { return HasTrack(kGold) && HasTrack(kDiamond); }

  void OnListenEvent() override {
    Listen<RspCollectPassAwardEndEvent>([this](const RspCollectPassAwardEndEvent&) { ShowGuide(); });
    Listen<RspCollectGoldPassExchangeEvent>([](const RspCollectGoldPassExchangeEvent&) {
      LayerManager::OpenPanel(LayerID::UIQuestPassBuy, UIQuestPassBuyData{.ShowGuide = true});
    });
    Listen<NewIslandPassEvent>([this](const NewIslandPassEvent&) { Refresh(); });
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) { Refresh(); });
    Listen<QuestUnlockGoldEvent>([this](const QuestUnlockGoldEvent&) { Refresh(); });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void OnListenButton() override {
    constexpr int kAll = -1, kOwned = -1;
    CloseBtn->Click([this] { ClickCloseButton(); });
    Info->Click([] { LayerManager::OpenPanel(LayerID::UIQuestInfoDialog, UIQuestInfoDialogData{.type = 1}); });
    BuyBtn->Click([] { LayerManager::OpenPanel(LayerID::UIQuestPassBuy); });
    CollectBtn->Click([] { Collect(kAll, HasAllTracks() ? kGold : kOwned); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestPassInfo>();

// Sells the gold and the diamond track of the journey's pass. Five tickets pay for the gold track.
class UIQuestPassBuy : public SystemView {
  enum ShowType { kDiscounted = 100, kGoldFirst = 201, kDiamondFirst = 301, kEnd = 400 };
  static constexpr int kTicketsForPass = 5;
  Element<Button> cha{*this, "cha"}, BuyBtn_gold{*this, "BuyBtn_gold"}, BuyBtn_diamond{*this, "BuyBtn_diamond"},
      btn_goldInfo{*this, "btn_goldInfo"}, btn_diamond{*this, "btn_diamond"};
  Element<Text> goldPrice{*this, "goldPrice"}, diamondPrice{*this, "diamondPrice"}, OldPrice{*this, "OldPrice"},
      lTickets{*this, "lTickets"};
  Element<Node> bought_gold{*this, "bought_gold"}, bought_diamond{*this, "bought_diamond"};
  // A badge on the gold button: the purchase also brings a key for the treasure hunt.
  Ref<Node> key_;

 public:
  UIQuestPassBuy() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  using Product = Sub<ProductInfo>;
  std::vector<Product> Sold(int first, int last) {
    auto products = GetSystem<IShopSystem>()->GetShopArr([=](const ProductInfo& product) {
      return product.scene == int(ItemSceneID::NewIsland) && product.showType >= first && product.showType < last;
    });
    std::ranges::sort(products, {}, [](const Product& product) { return int(*product->itemID); });
    return products;
  }
  Product InPriceRange(const std::vector<Product>& products) {
    return Gear() < products.size() ? products[Gear()] : nullptr;
  }
  int Tickets() { return GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::IslandGoldPassExchange); }
  // The gold track's product. Each ticket takes a fifth off the price.
  Product Gold() {
    const Product full = FullGold();
    if (!full || Tickets() < 1 || Tickets() >= kTicketsForPass) return full;
    const double dollars = std::trunc(*full->price * double(1 - 0.2F * float(Tickets())));
    std::vector<Product> products = Sold(kDiscounted, kDiscounted + 1);
    std::ranges::copy(Sold(kGoldFirst, kDiamondFirst), std::back_inserter(products));
    for (const Product& product : products | std::views::reverse)
      if (std::trunc(*product->price) == dollars) return product;
    return InPriceRange(products);
  }
  Product FullGold() { return InPriceRange(Sold(kGoldFirst, kDiamondFirst)); }
  Product Diamond() { return InPriceRange(Sold(kDiamondFirst, kEnd)); }
  // Index of the player's price range.
  std::size_t Gear() {
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    return cfg && cfg->newIslandPassInfo ? std::size_t(std::max(1, *cfg->newIslandPassInfo->recommendGear) - 1) : 0;
  }

  void OnInit() override {
    key_ = AddKeyBadge(*BuyBtn_gold);
    AddKeyBadge(*BuyBtn_diamond);
    UpdateUI();
  }
  void UpdateUI() {
    const Product gold = Gold(), full = FullGold(), diamond = Diamond();
    const auto price = [](const Product& product) { return product ? "$" + TextOf(*product->price) : "SOON"; };
    goldPrice->SetText(Tickets() >= kTicketsForPass ? "FREE" : price(gold));
    diamondPrice->SetText(price(diamond));
    OldPrice->Show(Tickets() > 0 && !HasTrack(kGold));
    OldPrice->SetText("instead of " + price(full));
    lTickets->Show(Tickets() > 0 && !HasTrack(kGold));
    lTickets->SetText(Tickets() == 1 ? "Your pass ticket makes it cheaper"
                                     : FormatText("Your {0} pass tickets make it cheaper", Tickets()));
    BuyBtn_gold->Show(!HasTrack(kGold));
    bought_gold->SetActive(HasTrack(kGold));
    // A gold pass paid with tickets brings no VIP points, and no key for the treasure hunt.
    btn_goldInfo->Show(Tickets() < kTicketsForPass);
    if (key_) key_->SetActive(Tickets() < kTicketsForPass);
    BuyBtn_diamond->Show(!HasTrack(kDiamond));
    bought_diamond->SetActive(HasTrack(kDiamond));
  }
  void OnOpen() override {
    if (QuestGuideStep() == EnumQuestGuideStep::PassInfo2)
      LayerManager::OpenPanel(LayerID::UIGuideQuestPass3);
    else if (Data<UIQuestPassBuyData>()->ShowGuide && !HasTrack(kGold))
      LayerManager::OpenPanel(LayerID::UIQuestPassBuyGuide);
  }
  void Buy(const Product& product) {
    if (!product) return;
    GetSystem<IPayments>()->BuyShopItem(product, "QuestPass", Define::C_Report::ZFSceneID::HallQuest);
    CloseSelf();
  }
  static void ShowGoods(const Product& product, Track track) {
    ShowPackContents(product, "QuestPass", Define::C_Report::ZFSceneID::HallPass, !HasTrack(track));
  }
  void OnListenButton() override {
    cha->Click([this] { ClickCloseButton(); });
    btn_goldInfo->Click([this] { ShowGoods(Gold(), kGold); });
    btn_diamond->Click([this] { ShowGoods(Diamond(), kDiamond); });
    BuyBtn_diamond->Click([this] { Buy(Diamond()); });
    BuyBtn_gold->Click([this] {
      if (Tickets() < kTicketsForPass) return Buy(Gold());
      ReqUnlockGoldPass(kPassType);
      CloseSelf();
    });
  }
  void OnListenEvent() override {
    Listen<NewIslandPassEvent>([this](const NewIslandPassEvent&) { UpdateUI(); });
    Listen<RspGetAllPropInfoEvent>([this](const RspGetAllPropInfoEvent&) { UpdateUI(); });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestPassBuy>();

// Shown after the player has bought the gold or the diamond track of the journey's pass.
class UIQuestPassBuyCollect : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Award, *this};
  Element<Button> check{*this, "check"};
  Element<Node> gold{*this, "gold"}, diamond{*this, "diamond"};
  Element<Text> Words{*this, "Words"};

 public:
  UIQuestPassBuyCollect() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const bool isGold = Data<UIQuestPassBuyCollectData>()->isGold;
    gold->SetActive(isGold);
    diamond->SetActive(!isGold);
    Words->SetText(
        isGold ? "The GOLD PASS is yours! Its gifts are waiting, even for levels that you have already reached."
               : "The DIAMOND PASS is yours! Its gifts are waiting, even for levels that you have already reached.");
  }
  void OnListenButton() override {
    check->Click([this] {
      // Also closes the page that sells the track, if this page is still open.
      UIKit::ClosePanel("UIQuestPassBuy");
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIQuestPassBuyCollect>();
