// The holiday's pass. Each level has a free reward, and further ones for players who have bought the gold or diamond
// track.

#include "api/connection.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "features/holiday/holiday_clock.h"
#include "features/holiday/holiday_events.h"
#include "features/holiday/holiday_pass.h"
#include "features/holiday/messages.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/pop_tip.h"
#include "ui/words.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

class UIHalloweenPassInfo : public SystemView {
  enum class Box { NotReady, Ready, Opening };
  Element<Button> CloseBtn{*this, "CloseBtn"}, CollectBtn{*this, "CollectBtn"}, Info{*this, "Info"},
      BuyBtn_gold{*this, "BuyBtn_gold"}, BuyBtn_diamond{*this, "BuyBtn_diamond"}, BtnBoxClose{*this, "BtnBoxClose"},
      BtnBoxOpen{*this, "BtnBoxOpen"};
  Element<Text> lCurNum{*this, "lCurNum"}, TimeText{*this, "TimeText"}, tipText_{*this, "nUnLockTip/lTip1"};
  Element<Image> FillValue{*this, "FillValue"}, spProp{*this, "spProp"};
  Element<Node> Levels{*this, "Levels"}, line_{*this, "Levels/Line"}, nGold{*this, "nGold"},
      nDiamond{*this, "nDiamond"}, glow_{*this, "BoxAnim/Glow"}, nEffectBao{*this, "nEffectBao"},
      nUnLockTip{*this, "nUnLockTip"}, nUnLockTip2{*this, "nUnLockTip2"};
  Prototype<Node> pbLevel{*this, "pbLevel"}, nEffectFree{*this, "nEffectFree"};

  ButtonRequest box_{*this, COLLECT_HOLIDAY_PASS_REWARD, {&BtnBoxClose}};
  bool _isShowAnim = false;  // true: the free box is opening; the page can't be closed until then
  Ref<Tween> tip_;

 public:
  UIHalloweenPassInfo() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    line_->GetOrAdd<LayoutElement>()->ignored = true;
    FillValue->fillMethod = Image::FillMethod::Vertical;
    const HolidayPass pass = HolidayPass::Now();
    if (!pass) return After(0, [this] { CloseSelf(); }), void();
    for (std::size_t i = pass.cfg->levelCfgs.size(); --i > 0;) MakeRow(*pass.cfg->levelCfgs[i]);
    RebuildLayout(*Levels);
    if (const auto dates = GetSystem<IHalloweenSystem>()->GetHolidayModuleCfg(EnumHalloweenModule::Pass))
      ShowHolidayClock(*TimeText, dates->endTime);
    if (pass.userPass->plusFlag == 0)
      GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*BuyBtn_gold->node, EnumTreasureKey::Shop, {-60, 58, 0},
                                                           0.7F);
    UpdateUI();
  }
  void OnOpen() override {
    After(0.05, [this] { ScrollToLevel(); });
    Every(1, [this] {
      if (!_isShowAnim) ShowBox();
    });
  }

  // --- Levels ---

  void MakeRow(const PassLevelCfg& level) {
    Node& row = *pbLevel.Make(Levels.Get());
    row.name = "level" + std::to_string(*level.lv);
    row.Find("Level/Number")->Get<Text>()->SetText(std::to_string(*level.lv));
    row.Find("Level/isBig")->SetActive(level.bigOrSmall == 1);
    row.Find("nLimit/BtnInfo")->Get<Button>()->Click([this, &row] {
      nUnLockTip2->SetPosition(row.Position());
      ShowTip(*nUnLockTip2);
    });
    for (int track = 0; track < HolidayPass::kTracks; ++track)
      row.Find("track" + std::to_string(track))->Get<Button>()->Click([this, track, lv = int(*level.lv)] {
        Press(lv, track);
      });
  }
  void Press(int level, int track) {
    if (const HolidayPass pass = HolidayPass::Now(); pass && pass.IsDue(level, track)) OnMenuCollect();
  }
  // Scrolls the player's level to the middle.
  void ScrollToLevel() {
    const HolidayPass pass = HolidayPass::Now();
    const Node* const row =
        pass ? Levels->Find("level" + std::to_string(std::max(1, int(*pass.userPass->lv)))) : nullptr;
    auto* const view = Levels->GetAbove<ScrollView>();
    if (!row || !view) return;
    const float room = Levels->Size().y - view->node->Size().y;
    const Rect all = Levels->WorldRect(), own = row->WorldRect();
    const float below = own.y + own.height / 2 - all.y - view->node->WorldRect().height / 2;
    if (room > 0 && all.height > 0)
      view->SetVerticalPosition(std::clamp(below * Levels->Size().y / all.height / room, 0.F, 1.F));
  }

  void UpdateUI() {
    const HolidayPass pass = HolidayPass::Now();
    if (!pass) return;
    bool isWaiting = false;
    const int last = pass.EndlessLevel();
    for (const auto& level : pass.cfg->levelCfgs) {
      Node* const row = Levels->Find("level" + std::to_string(*level->lv));
      if (!row) continue;
      row->Find("Points/lExp")->Get<Text>()->SetText(std::to_string(*level->exp));
      row->Find("Level/reached")->SetActive(pass.IsReached(level->lv));
      row->Find("nLimit")->SetActive(level->lv == last);
      for (int track = 0; track < HolidayPass::kTracks; ++track) isWaiting |= ShowGift(*row, *level, track, pass);
    }
    // Draws the progress bar from the first level's badge to the last level's badge.
    constexpr float kBadgeCenter = -293;
    const float pitch = Levels->Size().y / float(std::max(1, last));
    line_->sizeDelta.y = Levels->Size().y;
    line_->anchoredPosition = {kBadgeCenter, -pitch / 2};
    line_->SetAsFirstSibling();
    FillValue->SetFill(pass.Progress());
    CollectBtn->SetInteractable(isWaiting);
    lCurNum->SetText(std::to_string(*pass.userPass->exp));
    ShowTrack(1, "GOLD", *BuyBtn_gold, *nGold, pass);
    ShowTrack(2, "DIAMOND", *BuyBtn_diamond, *nDiamond, pass);
    ShowBox();
  }
  static bool ShowGift(const Node& row, const PassLevelCfg& level, int track, const HolidayPass& pass) {
    Node& cell = *row.Find("track" + std::to_string(track));
    const auto goods = HolidayPass::GoodsOf(level, track);
    const bool isDue = pass.IsDue(level.lv, track), isReceived = pass.IsReceived(level.lv, track);
    cell.SetActive(!goods.empty());
    GoodsCell::Fill(*cell.Find("Goods"), goods);
    cell.Find("Goods")->GetOrAdd<CanvasGroup>()->alpha = isReceived ? 0.4F : 1;
    cell.Find("due")->SetActive(isDue);
    cell.Find("lock")->SetActive(!pass.Owns(track));
    cell.Find("done")->SetActive(isReceived);
    return isDue;
  }
  static void ShowTrack(int track, const std::string& name, Button& buy, Node& owned, const HolidayPass& pass) {
    const auto product = HolidayPass::ProductOf(track);
    buy.Show(!pass.Owns(track));
    buy.SetInteractable(bool(product));
    buy.SetCaption(name + "\n" + (product ? "$" + TextOf(*product->price) : "SOON"));
    owned.SetActive(pass.Owns(track));
  }

  void OnMenuCollect() {
    constexpr int kAllTracks = 3, kOwned = -1;
    if (_isShowAnim) return;
    const HolidayPass pass = HolidayPass::Now();
    const bool hasAll = pass.userPass->plusFlag == kAllTracks;
    LayerManager::OpenPanel(
        hasAll ? LayerID::UIPassCollectPlus : LayerID::UIPassCollect,
        UIPassCollectData{.userPassInfo = pass.userPass, .IsPlus = hasAll ? 1 : kOwned, .type = HolidayPass::kType});
  }

  // --- The free box ---

  static std::int64_t BoxReadyAt() {
    const auto holidayData = GameApp::Interface().GetModel<IPlatModel>()->Section<UserHolidayData>();
    return holidayData ? std::int64_t(holidayData->freeCollectTime) : 0;
  }
  void ShowBox() {
    ShowBox(GetSystem<IServerClock>()->GetServerTime() * 1000 >= BoxReadyAt() ? Box::Ready : Box::NotReady);
  }
  void ShowBox(Box state) {
    BtnBoxClose->Show(state == Box::Ready);
    BtnBoxOpen->Show(state != Box::Ready);
    glow_->SetActive(state != Box::NotReady);
  }
  void RequestBox() {
    if (!_isShowAnim && box_.Begin()) ReqCollectHolidayFree();
  }
  // Opens the free box, and flies its points to the player's total.
  Task<> OpenBox() {
    constexpr float kFlightTime = 0.5F, kGrowTime = 0.25F, kFlightScale = 1.1F;
    constexpr double kOpenTime = 0.5, kBurstTime = 0.3;
    const Ref<ISoundSystem> sound = GetSystem<ISoundSystem>();
    _isShowAnim = true;
    ShowBox(Box::Opening);
    sound->PlaySound("halloween_box");
    co_await Seconds(kOpenTime);
    const Vec3 from = BtnBoxClose->node->Position(), to = spProp->node->Position(), way = to - from;
    const Ref<Node> points = nEffectFree.Make(node);
    points->SetPosition(from);
    sound->PlaySound("halloween_pumpkin_fly");
    Sequence(*points)->Append(ScaleTo(*points, kFlightScale, kGrowTime))->Append(ScaleTo(*points, 1, kGrowTime));
    co_await PathTo(*points,
                    {from,
                     {from.x + 0.3F * way.x, from.y + 0.2F * way.y, from.z},
                     {from.x + 0.65F * way.x, from.y + 0.8F * way.y, from.z},
                     to},
                    kFlightTime)
        ->SetEase(Ease::InQuad)
        ->Finished();
    if (points) points->Destroy();
    nEffectBao->SetActive(true);
    sound->PlaySound("halloween_pumpkin_hit");
    co_await Seconds(kBurstTime);
    nEffectBao->SetActive(false);
    if (const HolidayPass pass = HolidayPass::Now())
      co_await FillTo(*FillValue, pass.Progress(), kFlightTime)->Finished();
    _isShowAnim = false;
    UpdateUI();
  }

  void ShowTip(Node& tip) {
    constexpr float kReadTime = 5;
    if (tip_) tip_->Complete();
    tip_ = PopTip(tip, kReadTime);
  }

  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!_isShowAnim) ClickCloseButton();
    });
    for (const auto* const buy : {&BuyBtn_gold, &BuyBtn_diamond})
      (*buy)->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenPassBuy); });
    Info->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenRule); });
    CollectBtn->Click([this] { OnMenuCollect(); });
    BtnBoxClose->Click([this] { RequestBox(); });
    BtnBoxOpen->Click([this] {
      const auto left = std::chrono::seconds(BoxReadyAt() / 1000 - GetSystem<IServerClock>()->GetServerTime());
      tipText_->SetText("The next free box comes in\n" + Words::RemainingTime(left));
      ShowTip(*nUnLockTip);
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (!_isShowAnim) UpdateUI();
    });
    // Updates the page when the player's points change. After a free box, OpenBox does this later.
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent&) {
      if (!box_.End() && !_isShowAnim) UpdateUI();
    });
    Listen<HalloweenPassBuyCollectEvent>([this](const HalloweenPassBuyCollectEvent&) { UpdateUI(); });
    Listen<RspCollectHolidayFreeEvent>([this](const RspCollectHolidayFreeEvent&) { StartRoutine(OpenBox()); });
  }
};
template const PanelClass& PanelOf<UIHalloweenPassInfo>();
