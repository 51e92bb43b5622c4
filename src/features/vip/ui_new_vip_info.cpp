#include "api/connection.h"
#include "api/goods.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/plat_config.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "engine/draw/palette.h"
#include "features/vip/messages.h"
#include "features/vip/panel_ids.h"
#include "features/vip/vip_benefits.h"
#include "features/vip/vip_events.h"
#include "framework/ui_kit.h"
#include "player/plat/vip_gifts.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/words.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

constexpr Color kColor = Rgb(0xfff621), kHigherColor = Rgb(0x9df05a);

// A VIP tier in the list on the left.
class UINewItemVip : public AbstractMonoController {
 public:
  void Show(int tier, std::function<void(int)> choose) {
    node->name = "Tier" + std::to_string(tier);
    lVip->SetText(Words::Vip(tier));
    BtnItem->Click([tier, choose = std::move(choose)] { choose(tier); });
    AddRedPoint(*node, [tier] { return VipGifts::Waiting(tier); }, {84, 28}, RedPointTips::PointType::NoNum);
  }
  void Choose(bool chosen) { Chosen->SetActive(chosen); }

 private:
  Element<Button> BtnItem{*this, "BtnItem"};
  Element<Node> Chosen{*this, "Chosen"};
  Element<Text> lVip{*this, "lVip"};
};

}  // namespace

class UINewVipInfo : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnDetail{*this, "BtnDetail"}, BtnRecharge{*this, "BtnRecharge"};
  Element<Image> vipPro{*this, "vipPro"};
  Element<Text> Exp{*this, "Exp"}, lCurVip{*this, "lCurVip"}, lRecharge{*this, "lRecharge"}, lVipTip{*this, "lVipTip"},
      tipText{*this, "nUnLockTip2/lTip"};
  Element<Node> nVip{*this, "nVip"}, ContentLeft{*this, "ContentLeft"}, ContentRight{*this, "ContentRight"},
      ScrollViewRight{*this, "ScrollViewRight"}, nUnLockTip2{*this, "nUnLockTip2"};

  struct Gift {
    Element<Node> block, cells;
    Element<Button> collect;
    Gift(UINewVipInfo& view, const char* block, const char* cells, const char* collect)
        : block(view, block), cells(view, cells), collect(view, collect) {}
  };
  Gift weekly_{*this, "nAward", "itemAward", "BtnAward"}, welcome_{*this, "nUpAward", "itemUpAward", "BtnUpAward"};
  ButtonRequest askedWeekly_{*this, COLLECT_VIP_DAILY, {&weekly_.collect}},
      askedWelcome_{*this, COLLECT_VIP_UP_REWARD, {&welcome_.collect}};

  std::vector<Ref<UINewItemVip>> tiers_;
  int chosen_ = -1;

  static const std::vector<msg::Sub<VipCfg>>& Rows() {
    return GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->vipCfg;
  }
  static int OwnTier() {
    const auto vip = GameApp::Interface().GetModel<IVipModel>()->VipInfo();
    return vip ? std::clamp(*vip->vipLv, 0, std::max(0, int(Rows().size()) - 1)) : 0;
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnDetail->Click([] { LayerManager::OpenPanel(LayerID::UINewVipIntroduce); });
    BtnRecharge->Click([this] { OpenStore(); });
    weekly_.collect->Click([this] {
      if (askedWeekly_.Begin()) ReqCollectVipDaily();
    });
    welcome_.collect->Click([this] {
      if (askedWelcome_.Begin()) ReqCollectVipLvUp(chosen_);
    });
  }
  void CloseButton() override { CloseSelf(); }
  // Opens the store, and closes pages that would cover it: the player may have come here from the growth fund, or from
  // a chest of the treasure week. Pages that have opened since then stay, such as a late reward: the player hasn't seen
  // them yet.
  void OpenStore() {
    const std::vector<UIPanel*> all = UIKit::Table();
    const std::vector<Ref<UIPanel>> older(all.begin(), std::ranges::find(all, this));
    ClickCloseButton();
    GetSystem<IReportSystem>()->ReportClickAction(Click::NewVipGoShop);
    const Ref<UIPanel> store = LayerManager::OpenPanel(LayerID::UILobbyShop, UILobbyShopData{.isIgnorePop = true});
    for (const Ref<UIPanel>& page : older)
      if (store && page && !page->Leaving() && page->Info()->Level == UILevel::System && page->zIndex > store->zIndex)
        UIKit::ClosePanel(page);
  }

  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      ShowProgress();
      ShowTier();
    });
    Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent&) {
      ShowProgress();
      Select(OwnTier());
      ShowTier();
    });
    Listen<RspCollectVipDailyEvent>([this](const RspCollectVipDailyEvent& event) {
      askedWeekly_.End();
      ShowAward(event.msg->rewardInfo);
    });
    Listen<Rsp_CollectVipLvUpEvent>([this](const Rsp_CollectVipLvUpEvent& event) {
      askedWelcome_.End();
      ShowAward(event.msg->rewardInfo);
    });
  }
  void ShowAward(const msg::Sub<RewardInfo>& reward) {
    ShowTier();
    GetSystem<INotifySystem>()->GetAwardByReward(reward);
  }

  void OnInit() override {
    GetSystem<IReportSystem>()->ReportClickAction(Click::NewVipMain);
    for (int tier = 0; tier < int(Rows().size()); ++tier) {
      tiers_.push_back(mResLoader->Instantiate<UINewItemVip>("UINewItemVip", ContentLeft.Get()));
      if (tiers_.back()) tiers_.back()->Show(tier, [this](int chosen) { Select(chosen); });
    }
    const auto rows = ContentRight->Children();
    for (std::size_t i = 0; i < std::min(rows.size(), kVipBenefits.size()); ++i)
      rows[i]->Find("Info")->Get<Button>()->Click([this, i] { ShowTip(i); });
    ShowProgress();
    Select(OwnTier());
    StartRoutine(ScrollToChosen());
  }
  // Scrolls to the chosen tier, one frame later, when the rows have their positions.
  Task<> ScrollToChosen() {
    co_await NextFrame();
    if (auto* const list = ContentLeft->GetAbove<ScrollView>())
      list->SetVerticalPosition(1 - float(chosen_) / float(std::max<std::size_t>(tiers_.size() - 1, 1)));
  }

  // --- The player's own tier ---

  void ShowProgress() {
    const auto vip = GetModel<IVipModel>()->VipInfo();
    const int tier = OwnTier(), points = vip ? *vip->vipExp : 0;
    const bool hasNext = tier + 1 < int(Rows().size());
    const int needed = hasNext ? *Rows()[std::size_t(tier) + 1]->needExp : 0;
    Exp->SetText(hasNext ? FormatText("{0}/{1}", points, needed) : std::to_string(points));
    lRecharge->SetText(hasNext ? FormatText("Recharge ${0} more to unlock {1}", VipGifts::DollarsFor(needed - points),
                                            Words::Vip(tier + 1))
                               : "You’ve Reached the Highest VIP Level!");
    vipPro->SetFill(needed > 0 ? float(points) / float(needed) : 1);
    lCurVip->SetText("MY TIER: " + Words::Vip(tier));
    GetSystem<IUtilSystem>()->CreateUserVip(*nVip, 1);
  }

  // --- The chosen tier ---

  void Select(int tier) {
    if (tier == std::exchange(chosen_, tier)) return;
    for (std::size_t i = 0; i < tiers_.size(); ++i)
      if (tiers_[i]) tiers_[i]->Choose(int(i) == tier);
    ShowTier();
  }

  void ShowTier() {
    if (chosen_ < 0 || chosen_ >= int(Rows().size())) return;
    const VipCfg& tier = *Rows()[std::size_t(chosen_)];
    const VipCfg& below = *Rows()[std::size_t(std::max(0, chosen_ - 1))];
    lVipTip->SetText(Words::Vip(chosen_) + " Benefits");
    const auto rows = ContentRight->Children();
    for (std::size_t i = 0; i < std::min(rows.size(), kVipBenefits.size()); ++i) {
      const auto mult = kVipBenefits[i].mult;
      auto* const text = rows[i]->Find("Mult")->Get<Text>();
      if (!mult) {
        ShowStampRow(*rows[i], tier);
        continue;
      }
      text->SetText(FormatText("{0}x", *(tier.*mult)));
      text->SetColor(*(tier.*mult) > *(below.*mult) ? kHigherColor : kColor);
    }
    ShowGift(weekly_, tier.weekAward, VipGifts::Weekly(chosen_));
    ShowGift(welcome_, tier.lvUpReward, VipGifts::Welcome(chosen_));
    PlaceGifts();
  }

  // Without a welcome gift, the weekly gift takes its place, and the list gets more room.
  void PlaceGifts() {
    constexpr float kGiftHeight = 248;
    const float at = welcome_.block->anchoredPosition.y + (welcome_.block->ActiveSelf() ? kGiftHeight : 0);
    const float more = std::exchange(weekly_.block->anchoredPosition.y, at) - at;
    ScrollViewRight->sizeDelta.y += more;
    ScrollViewRight->anchoredPosition.y -= more / 2;
  }

  void ShowStampRow(Node& row, const VipCfg& tier) {
    const auto club = GetModel<IPlatConfig>()->ClubCfg();
    const int unlock = club ? *club->vipUnlock : 0;
    const bool isLocked = tier.level < unlock;
    row.Find("Lock")->SetActive(isLocked);
    row.Find("Lock/LockLv")->Get<Text>()->SetText("UNLOCK AT " + Words::Vip(unlock));
    row.Find("Mult")->Get<Text>()->SetText(isLocked ? "" : "+1");
  }

  void ShowGift(Gift& gift, const std::vector<msg::Sub<GoodsCfg>>& goods, VipGifts::State state) {
    constexpr const char* kCaptions[] = {"UNLOCK", "COLLECT", "COLLECTED"};
    constexpr float kScale = 0.9F, kAlpha = 0.5F;
    gift.block->SetActive(!goods.empty());
    const auto cells = gift.cells->Children();
    for (std::size_t i = 0; i < cells.size(); ++i) {
      cells[i]->SetActive(i < goods.size());
      if (i < goods.size())
        GetSystem<IGoodsSystem>()->ShowGoodsInfo(*goods[i], {.image = cells[i]->Find("Icon")->Get<Image>(),
                                                             .lCount = cells[i]->Find("Count")->Get<Text>(),
                                                             .imageScale = kScale,
                                                             .type = UIGoodsDataType::Add});
    }
    gift.cells->GetOrAdd<CanvasGroup>()->alpha = state == VipGifts::State::Collected ? kAlpha : 1;
    gift.collect->SetCaption(kCaptions[int(state)]);
    GetSystem<IUtilSystem>()->ChangeButtonState(*gift.collect->node, state == VipGifts::State::Waits,
                                                EnumBtnColor::Green);
  }

  void ShowTip(std::size_t benefit) {
    constexpr Vec2 kOffset{-120, 102};
    constexpr float kGrowTime = 0.5F, kShowTime = 6.5F;
    const Node& info = *ContentRight->Children()[benefit]->Find("Info");
    nUnLockTip2->SetLocalPosition({nUnLockTip2->Parent()->FromWorld(Vec2(info.Position())) + kOffset, 0});
    tipText->SetText(kVipBenefits[benefit].tip);
    nUnLockTip2->SetActive(true);
    Tweens::Kill(nUnLockTip2.Get());
    nUnLockTip2->scale = {0, 0, 1};
    Sequence(*nUnLockTip2)
        ->Append(ScaleTo(*nUnLockTip2, 1, kGrowTime)->SetEase(Ease::OutBack))
        ->Insert(kGrowTime + kShowTime, ScaleTo(*nUnLockTip2, 0, kGrowTime)->SetEase(Ease::InBack));
  }
};
template const PanelClass& PanelOf<UINewVipInfo>();
