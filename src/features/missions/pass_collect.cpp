// Panels that collect the gifts of a pass, and the celebration of a new level.

#include "ui/widgets/pass_collect.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/passes.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/purchase_scenes.h"
#include "base/texts.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_panels.h"
#include "features/missions/panel_ids.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/pass_strip.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

class PassCollectPanel : public SystemView {
 protected:
  using Goods = IMissionSystem::Goods;
  virtual Button& CollectButton() = 0;

  // Returns the unclaimed gifts of all levels, or only those of the level that the player has pressed.
  Goods Due(bool isFree, bool isPlus) {
    const auto data = Data<UIPassCollectData>();
    if (!data->userPassInfo) return {};
    const bool isAll = data->CollectLevel == kAll;
    const int from = isAll ? 0 : data->CollectLevel, to = isAll ? *data->userPassInfo->lv : data->CollectLevel;
    const Ref<IMissionSystem> missions = GetSystem<IMissionSystem>();
    if (HasTracks())
      return missions->GetSomePassLevelReward(from, to, true, false, false, data->type, isAll ? kAll : data->IsPlus);
    return missions->GetSomePassLevelReward(from, to, isFree, isPlus, false, data->type, isFree && isPlus ? kAll : 0);
  }
  void Collect() {
    if (!collect_.Begin()) return;
    // The button stays disabled, because the panel closes with the reply or after a time-out.
    CollectButton().SetInteractable(false);
    const auto data = Data<UIPassCollectData>();
    GetNet<IPlatNet>()->RsqCollectPass(data->CollectLevel, data->IsPlus, data->type);
  }
  void OnListenEvent() override {
    // Also closes with the reply to a request of the same panel before it was closed and opened again.
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
      if (event.Msg->type == Data<UIPassCollectData>()->type) CloseSelf();
    });
    collect_.lost = [this] {
      ReqMissionInfo();
      CloseSelf();
    };
  }
  static constexpr int kAll = -1;
  bool IsOf(CPassInfo pass) { return Data<UIPassCollectData>()->type == int(pass); }
  // True if the pass has two paid tracks: gold and diamond.
  bool HasTracks() { return IsOf(CPassInfo::Halloween) || IsOf(CPassInfo::Quest); }

 private:
  ButtonRequest collect_{*this, COLLECT_PASS_AWARD};
};

}  // namespace

// Collects gifts for players who haven't bought the pass, and shows what the purchase would add.
class UIPassCollect : public PassCollectPanel {
  Element<Text> Tips{*this, "Tips"};
  Element<Button> collectButton{*this, "collectButton"};

 protected:
  Element<Button> unlockButton{*this, "unlockButton"};

  Button& CollectButton() override { return *collectButton; }
  void OnInit() override {
    Goods missed;
    if (const auto data = Data<UIPassCollectData>(); data->userPassInfo)
      missed = HasTracks() ? MissedTracks(*data->userPassInfo) : MissedGifts(*data->userPassInfo);
    node->GetOrAdd<PassCollect>()->InitData(Due(true, false), missed,
                                            {.collect = [this] { Collect(); },
                                             .close = [this] { CloseSelf(); },
                                             .unlock =
                                                 [this] {
                                                   Unlock();
                                                   CloseSelf();
                                                 }});
  }
  Goods MissedGifts(const UserPassInfo& progress) {
    Goods missed = GetSystem<IMissionSystem>()->GetSomePassLevelReward(0, progress.lv, false, true, false,
                                                                       Data<UIPassCollectData>()->type, 0);
    PassShowAllReward::Sort(missed);
    return missed;
  }
  // Gifts of the paid tracks that the player hasn't bought: first all of the diamond track, then those of the gold one.
  Goods MissedTracks(const UserPassInfo& progress) {
    const bool isFest = IsOf(CPassInfo::Halloween), hasDiamondOnly = progress.plusFlag == 2;
    Tips->SetText(FormatText("Unlock {0} Pass to get these\nextra rewards", isFest ? "Event" : "Journey"));
    unlockButton->SetCaption(hasDiamondOnly ? "UNLOCK GOLD PASS"
                             : isFest       ? "UNLOCK EVENT PASS"
                                            : "UNLOCK JOURNEY PASS");
    Goods missed;
    for (const int track : {2, 1}) {
      if (HasBit(progress.plusFlag, track - 1)) continue;
      Goods more =
          GetSystem<IMissionSystem>()->GetSomePassLevelFFReward(0, progress.lv, track, Data<UIPassCollectData>()->type);
      PassShowAllReward::Sort(more);
      missed.insert(missed.end(), more.begin(), more.end());
    }
    return missed;
  }
  void OnOpen() override { SendCommand<PassCollectCommand>(PassCollectEvent{.isShow = true}); }
  void OnClose() override { SendCommand<PassCollectCommand>(PassCollectEvent{.isShow = false}); }
  void OnListenEvent() override {
    PassCollectPanel::OnListenEvent();
    // If the pass has two paid tracks, the panel stays open after the purchase of one, and offers the other one.
    if (!HasTracks())
      CloseOncePaid(*this, IsOf(CPassInfo::GrowthFund) ? ItemSceneID::GrowthFund : ItemSceneID::ShopPass);
  }
  virtual void Unlock() {
    LayerManager::OpenPanel(IsOf(CPassInfo::Halloween) ? LayerID::UIHalloweenPassBuy
                            : IsOf(CPassInfo::Quest)   ? LayerID::UIQuestPassBuy
                                                       : LayerID::UIPassBuyPlus);
  }
};
template const PanelClass& PanelOf<UIPassCollect>();

class UIGrowthFundPassCollect : public UIPassCollect {
 public:
  UIGrowthFundPassCollect() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    UIPassCollect::OnInit();
    if (const auto fund = GrowthFundProduct()) unlockButton->SetCaption("GET IT FOR $" + TextOf(*fund->price));
  }
  void Unlock() override { GetSystem<IPlatSystem>()->BuyGrowthFundPass(); }
};
template const PanelClass& PanelOf<UIGrowthFundPassCollect>();

class UIPassCollectPlus : public PassCollectPanel {
  Element<Button> collect{*this, "collect"};

  Button& CollectButton() override { return *collect; }
  void OnInit() override {
    const auto data = Data<UIPassCollectData>();
    const bool isAll = data->CollectLevel == kAll, isPlus = data->IsPlus != 0;
    Goods due = Due(isAll || !isPlus, isAll || isPlus);
    if (HasTracks() || IsOf(CPassInfo::GrowthFund)) std::ranges::reverse(due);
    node->GetOrAdd<PassCollectPlus>()->InitData(due,
                                                {.collect = [this] { Collect(); }, .close = [this] { CloseSelf(); }});
  }
  void OnOpen() override { SendCommand<PassCollectPlusCommand>(PassCollectPlusEvent{.isShow = true}); }
  void OnClose() override { SendCommand<PassCollectPlusCommand>(PassCollectPlusEvent{.isShow = false}); }
};
template const PanelClass& PanelOf<UIPassCollectPlus>();

class UIGrowthFundPassCollectPlus : public UIPassCollectPlus {};
template const PanelClass& PanelOf<UIGrowthFundPassCollectPlus>();

// Celebrates a new level of the pass. Only opens every few levels.
class UIPassLevelUp : public SystemView {
  Element<Text> level{*this, "level"};
  Element<Node> frame_{*this, "Frame"}, missed_{*this, "missed"}, showReward{*this, "showAll"};
  Element<Button> closeBtn{*this, "closeBtn"}, later{*this, "later"}, unlockButton{*this, "unlockButton"},
      bigLater{*this, "bigLater"};

 public:
  UIPassLevelUp() { BNeedShowSound = true; }

 private:
  void OnInit() override {
    constexpr int kMissions = 1;
    const auto progress = GetModel<IMissionModel>()->UserPassInfo();
    if (!progress) return;
    const bool isOwned = progress->plusFlag != 0;
    level->SetText(std::to_string(*progress->lv));
    missed_->SetActive(!isOwned);
    later->Show(!isOwned);
    unlockButton->Show(!isOwned);
    bigLater->Show(isOwned);
    if (isOwned) {
      constexpr float kHeightWithoutOffer = 620;
      frame_->sizeDelta.y = kHeightWithoutOffer;
      return;
    }
    auto goods = GetSystem<IMissionSystem>()->GetSomePassLevelReward(0, progress->lv, false, true, false, kMissions, 0);
    PassShowAllReward::Sort(goods);
    showReward->GetOrAdd<PassShowAllReward>()->Show(goods);
  }
  void OnListenButton() override {
    for (const auto* const close : {&closeBtn, &later, &bigLater}) (*close)->Click([this] { CloseSelf(); });
    unlockButton->Click([] { LayerManager::OpenPanel(LayerID::UIPassBuyPlus); });
  }
  void OnListenEvent() override { CloseOncePaid(*this, ItemSceneID::ShopPass); }
};
template const PanelClass& PanelOf<UIPassLevelUp>();
