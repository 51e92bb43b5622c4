// The growth fund: players get gifts at certain levels, and more gifts if they have bought the fund.

#include "api/lobby.h"
#include "api/lobby_model.h"
#include "api/mission.h"
#include "api/passes.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/shop.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pass_side.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

Sub<ProductInfo> GrowthFundProduct() {
  const auto products = GameApp::Interface().GetSystem<IShopSystem>()->GetShopArr([](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::GrowthFund) && product.showType == 1;
  });
  return products.empty() ? nullptr : products.front();
}

class UIGrowthFundMain : public PopBackView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, BuyBtn{*this, "BuyBtn"}, BtnSeeMore{*this, "BtnSeeMore"};
  Element<Text> vipCtx{*this, "vipCtx"}, lVipAdd1{*this, "lVipAdd1"}, lVipAdd2{*this, "lVipAdd2"};
  Element<Image> vipIcon1{*this, "vipIcon1"}, vipIcon2{*this, "vipIcon2"};
  Element<Image> vipLvProgress{*this, "vipLvProgress"};
  Element<Node> pass{*this, "Rows"};
  Prototype<Node> pbLevel{*this, "pbLevel"};
  std::vector<std::pair<Sub<PassLevelCfg>, Ref<Node>>> rows_;
  bool needAnim = false;  // true: a new level or its gifts are being shown, and all buttons are blocked

 public:
  UIGrowthFundMain() { BNeedShowSound = true; }

 private:
  enum Track { kFree, kGold };
  static constexpr const char* kSides[] = {"right", "left"};

  Sub<UserPassInfo> FundPass() { return GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::GrowthFund); }

  void OnInit() override {
    constexpr int kGift = 25;
    const bool isByItself = popScene != PopScene::None || Data<UIGrowthFundMainData>()->needAnim;
    GetModel<ILobbyModel>()->IsTrigGrowthFund(isByItself);
    if (const auto fund = GrowthFundProduct())
      ReportGiftAction(kGift, isByItself ? int(PopScene::SpinFinish) : 0, {fund}, 0);
    AddKeyBadge(*BuyBtn);
    pbLevel.Original()->SetActive(false);
    const auto cfg = GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::GrowthFund);
    for (std::size_t i = 1; cfg && i < cfg->levelCfgs.size(); ++i) MakeRow(cfg->levelCfgs[i]);
    UpdateUI();
  }
  void MakeRow(const Sub<PassLevelCfg>& level) {
    Node& row = *pbLevel.Make(pass.Get());
    row.name = "level" + std::to_string(*level->lv);
    row.Find("Level/passNum")->Get<Text>()->SetText(std::to_string(*level->exp));
    row.Find("isBig")->SetActive(level->bigOrSmall == 1);
    for (const Track track : {kFree, kGold}) {
      auto& side = *row.Find(kSides[track])->GetOrAdd<PassSide>();
      const bool isThere = std::size_t(track) < level->allRewardCfg.size();
      side.Show(isThere ? level->allRewardCfg[std::size_t(track)]->goodsCfg : std::vector<Sub<GoodsCfg>>());
      side.Click([this, track, lv = int(*level->lv)](int) { Press(lv, track); });
    }
    rows_.emplace_back(level, &row);
  }

  // When the page opens, it first shows a level that the player has just reached, and then offers all unclaimed gifts.
  void OnOpen() override { StartRoutine(Begin(Data<UIGrowthFundMainData>()->needAnim)); }
  Task<> Begin(bool isNewLevel) {
    constexpr double kPause = 1;
    const bool hasLevels = !GetSystem<IPlatSystem>()->IsGrowthFundPassCollect() && FundPass() && FundPass()->lv > 0;
    const bool hasGifts = hasLevels && HasGifts(*FundPass());
    if (hasLevels && !hasGifts)  // levels without gifts are only marked as collected, without a panel
      GetNet<IPlatNet>()->RsqCollectPass(-1, FundPass()->plusFlag, int(CPassInfo::GrowthFund));
    const int level = FundPass() ? *FundPass()->lv : 0;
    isNewLevel = isNewLevel && level >= 1 && level <= std::ssize(rows_);
    needAnim = hasGifts || isNewLevel;
    co_await NextFrame();  // the list can scroll to a row only after this frame, which places the rows
    ScrollTo(level - int(isNewLevel));
    if (!needAnim) co_return;
    if (isNewLevel) Fill(*rows_[std::size_t(level - 1)].second, 0);
    co_await Seconds(kPause);
    if (isNewLevel) co_await ShowLevel(level);
    if (isNewLevel && hasGifts) co_await Seconds(kPause);
    needAnim = false;
    if (hasGifts) Collect();
  }
  bool HasGifts(const UserPassInfo& progress) {
    constexpr int kType = int(CPassInfo::GrowthFund);
    const Ref<IMissionSystem> missions = GetSystem<IMissionSystem>();
    return !missions->GetSomePassLevelReward(0, progress.lv, true, false, false, kType, kFree).empty() ||
           (progress.plusFlag != 0 && !missions->GetSomePassLevelFFReward(0, progress.lv, kGold, kType).empty());
  }
  // Fills the line from the previous level's row to this one, and scrolls to this row.
  Task<> ShowLevel(int level) {
    constexpr float kFillTime = 0.9F, kScrollTime = 0.9F, kGrowTime = 0.4F;
    Node& row = *rows_[std::size_t(level - 1)].second;
    co_await TweenTo([] { return 0.F; }, [&row](float part) { Fill(row, part); }, 1, kFillTime)
        ->SetTarget(*this)
        ->Finished();
    PunchScale(*row.Find("Level"), {0.4F, 0.4F, 0}, kGrowTime);
    auto* const view = pass->GetAbove<ScrollView>();
    co_await TweenTo([view] { return view->VerticalPosition(); }, [view](float y) { view->SetVerticalPosition(y); },
                     PlaceOf(level), kScrollTime)
        ->SetTarget(*this)
        ->Finished();
  }
  static void Fill(const Node& row, float part) {
    Node& line = *row.Find("Line/progressMask");
    line.scale = {1, part, 1};
    line.anchoredPosition = {0, (1 - part) * line.Size().y / 2};
  }
  // Returns the scroll position at which two other levels are visible above this one.
  float PlaceOf(int level) const {
    const auto* const view = pass->GetAbove<ScrollView>();
    const float room = pass->Size().y - view->node->Size().y;
    const float above = rows_.empty() ? 0 : rows_[0].second->Size().y * float(std::max(0, level - 3));
    return room > 0 ? 1 - std::clamp(above / room, 0.F, 1.F) : 1;
  }
  void ScrollTo(int level) { pass->GetAbove<ScrollView>()->SetVerticalPosition(PlaceOf(level)); }

  void UpdateUI() {
    ShowVip();
    const auto progress = FundPass();
    if (!progress) return;
    const PassStatus status = IMissionSystem::UpdatePassStatus(*progress);
    const bool isBought = progress->plusFlag != 0;
    for (const auto& [level, row] : rows_) {
      const bool isReached = progress->exp >= level->exp;
      row->Find("Line/progressMask")->SetActive(isReached);
      for (const Track track : {kFree, kGold}) {
        const bool isDone = IMissionSystem::IsLevelReceive(track == kFree ? status.free : status.gold, level->lv);
        const bool isOwned = track == kFree || isBought;
        row->Find(kSides[track])
            ->GetOrAdd<PassSide>()
            ->Mark({.isReady = isReached && !isDone && isOwned, .isLocked = !isOwned, .isDone = isDone});
      }
    }
    const auto fund = GrowthFundProduct();
    BuyBtn->Show(!isBought && fund);
    if (fund) BuyBtn->SetCaption("GET IT FOR $" + TextOf(*fund->price));
  }
  void ShowVip() {
    const Ref<IVipModel> vips = GetModel<IVipModel>();
    const auto vip = vips->VipInfo();
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (!vip || !cfg) return;
    const std::size_t next = std::size_t(*vip->vipLv) + 1;
    const bool hasNext = next < cfg->vipCfg.size();
    const int needed = hasNext ? *cfg->vipCfg[next]->needExp : 0;
    vipCtx->SetText(hasNext ? FormatText("{0}/{1}", *vip->vipExp, needed) : std::to_string(*vip->vipExp));
    vipLvProgress->SetFill(needed > 0 ? float(*vip->vipExp) / float(needed) : 1);
    // Shows a VIP tier's icon, and the factor by which it raises coins, such as "1.15x".
    const auto show = [&](std::size_t tier, Element<Image>& icon, Element<Text>& times) {
      const bool isThere = tier < cfg->vipCfg.size();
      icon->Show(isThere);
      times->Show(isThere);
      if (!isThere) return;
      GetSystem<IUtilSystem>()->ShowUserVipImg(int(tier), icon.Get(), 1, KeepSize(*icon));
      times->SetText(TextOf(float(*cfg->vipCfg[tier]->coinMult)) + "x");
    };
    show(next - 1, vipIcon1, lVipAdd1);
    show(next, vipIcon2, lVipAdd2);
  }

  void Press(int level, Track track) {
    const auto progress = FundPass();
    if (needAnim || !progress || level > progress->lv) return;
    if (track == kGold && progress->plusFlag == 0) return;
    const PassStatus status = IMissionSystem::UpdatePassStatus(*progress);
    if (!IMissionSystem::IsLevelReceive(track == kFree ? status.free : status.gold, level)) Collect();
  }
  void Collect() {
    const auto progress = FundPass();
    if (!progress || GetSystem<IPlatSystem>()->IsGrowthFundPassCollect()) return;
    LayerManager::OpenPanel(
        progress->plusFlag != 0 ? LayerID::UIGrowthFundPassCollectPlus : LayerID::UIGrowthFundPassCollect,
        UIPassCollectData{
            .userPassInfo = progress, .IsPlus = progress->plusFlag != 0, .type = int(CPassInfo::GrowthFund)});
  }

  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!needAnim) ClickCloseButton();
    });
    BuyBtn->Click([this] {
      if (!needAnim) GetSystem<IPlatSystem>()->BuyGrowthFundPass();
    });
    BtnSeeMore->Click([this] {
      if (!needAnim) GetSystem<ILobbySystem>()->OpenVipInfo();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override { GetSystem<ILobbySystem>()->SetIsShowGrowthFund(); }
  void OnListenEvent() override {
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) {
      needAnim = false;
      UpdateUI();
    });
    Listen<GrowthFUndPassBuyCollectEvent>([this](const GrowthFUndPassBuyCollectEvent&) {
      UpdateUI();
      StartRoutine(Begin(false));
    });
  }
};
template const PanelClass& PanelOf<UIGrowthFundMain>();

// Shown after the purchase of the growth fund.
class UIGrowthFundPassBuyCollect : public SystemView {
  const QueuedPopUp mine_{PopUpPriority::Award, *this};
  Element<Button> check{*this, "check"};

 public:
  UIGrowthFundPassBuyCollect() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    check->Click([this] {
      CloseSelf();
      GetArchitecture().SendEvent<GrowthFUndPassBuyCollectEvent>();
    });
  }
};
template const PanelClass& PanelOf<UIGrowthFundPassBuyCollect>();
