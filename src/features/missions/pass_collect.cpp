// What is due of a pass is collected here, and a new level is celebrated.

#include "ui/widgets/pass_collect.h"
#include "api/connection.h"
#include "api/mission.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "features/missions/messages.h"
#include "features/missions/mission_panels.h"
#include "protocol/PlatData.msg.h"
#include "protocol/command_ids.h"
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

  // Of the level that he pressed, or of all.
  Goods Due(bool isFree, bool isPlus) {
    const auto data = Data<UIPassCollectData>();
    if (!data->userPassInfo) return {};
    const bool isAll = data->CollectLevel == kAll, isOwned = isPlus || IsOfHoliday();
    return GetSystem<IMissionSystem>()->GetSomePassLevelReward(
        isAll ? 0 : data->CollectLevel, isAll ? *data->userPassInfo->lv : data->CollectLevel, isFree, isPlus, false,
        data->type, isFree && isOwned ? kAll : 0);
  }
  // One request at a time; one that is never answered holds nobody for long.
  void Collect(int side) {
    constexpr double kPatience = 5;
    if (std::exchange(netDirty, true)) return;
    const auto data = Data<UIPassCollectData>();
    GetNet<IPlatNet>()->RsqCollectPass(data->CollectLevel, side, data->type);
    After(kPatience, [this] { netDirty = false; });
  }
  void OnListenEvent() override {
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent&) {
      if (std::exchange(netDirty, false)) CloseSelf();
    });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd != COLLECT_PASS_AWARD || !std::exchange(netDirty, false)) return;
      ReqMissionInfo();
      CloseSelf();
    });
  }
  static constexpr int kAll = -1;
  bool IsOfHoliday() { return Data<UIPassCollectData>()->type == int(CPassInfo::Halloween); }

 private:
  bool netDirty = false;
};

}  // namespace

// For those who have not bought the pass: it shows what they miss.
class UIPassCollect : public PassCollectPanel {
  Element<Button> unlockButton{*this, "unlockButton"};
  Element<Text> Tips{*this, "Tips"};

  void OnInit() override {
    Goods missed;
    if (const auto data = Data<UIPassCollectData>(); data->userPassInfo)
      missed = IsOfHoliday() ? MissedOfHoliday(*data->userPassInfo)
                             : GetSystem<IMissionSystem>()->GetSomePassLevelReward(0, data->userPassInfo->lv, false,
                                                                                   true, false, data->type, 0);
    PassShowAllReward::Sort(missed);
    node->GetOrAdd<PassCollect>()->InitData(Due(true, false), missed,
                                            {.collect = [this] { Collect(0); },
                                             .close = [this] { CloseSelf(); },
                                             .unlock =
                                                 [this] {
                                                   Unlock();
                                                   CloseSelf();
                                                 }});
  }
  // On the tracks that he could still buy.
  Goods MissedOfHoliday(const UserPassInfo& his) {
    Tips->SetText("Unlock Event Pass to get these\nextra rewards");
    unlockButton->SetCaption("UNLOCK EVENT PASS");
    Goods missed;
    for (const int track : {2, 1}) {
      if ((his.plusFlag >> (track - 1) & 1) != 0) continue;
      const Goods more =
          GetSystem<IMissionSystem>()->GetSomePassLevelFFReward(0, his.lv, track, int(CPassInfo::Halloween));
      missed.insert(missed.end(), more.begin(), more.end());
    }
    return missed;
  }
  void OnOpen() override { SendCommand<PassCollectCommand>(PassCollectEvent{.isShow = true}); }
  void OnClose() override { SendCommand<PassCollectCommand>(PassCollectEvent{.isShow = false}); }
  virtual void Unlock() {
    LayerManager::OpenPanel(IsOfHoliday() ? LayerID::UIHalloweenPassBuy : LayerID::UIPassBuyPlus);
  }
};
template const PanelClass& PanelOf<UIPassCollect>();

class UIGrowthFundPassCollect : public UIPassCollect {
  void Unlock() override { GetSystem<IPlatSystem>()->BuyGrowthFundPass(); }
};
template const PanelClass& PanelOf<UIGrowthFundPassCollect>();

class UIPassCollectPlus : public PassCollectPanel {
  void OnInit() override {
    const auto data = Data<UIPassCollectData>();
    const bool isAll = data->CollectLevel == kAll, isPlus = data->IsPlus != 0;
    node->GetOrAdd<PassCollectPlus>()->InitData(
        Due(isAll || !isPlus, isAll || isPlus),
        {.collect = [this] { Collect(Data<UIPassCollectData>()->IsPlus); }, .close = [this] { CloseSelf(); }});
  }
  void OnOpen() override { SendCommand<PassCollectPlusCommand>(PassCollectPlusEvent{.isShow = true}); }
  void OnClose() override { SendCommand<PassCollectPlusCommand>(PassCollectPlusEvent{.isShow = false}); }
};
template const PanelClass& PanelOf<UIPassCollectPlus>();

class UIGrowthFundPassCollectPlus : public UIPassCollectPlus {};
template const PanelClass& PanelOf<UIGrowthFundPassCollectPlus>();

// Every few levels.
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
    const auto his = GetModel<IMissionModel>()->UserPassInfo();
    if (!his) return;
    const bool isOwned = his->plusFlag != 0;
    level->SetText(std::to_string(*his->lv));
    missed_->SetActive(!isOwned);
    later->Show(!isOwned);
    unlockButton->Show(!isOwned);
    bigLater->Show(isOwned);
    if (isOwned) {
      constexpr float kWithoutOffer = 620;
      frame_->sizeDelta.y = kWithoutOffer;
      return;
    }
    auto goods = GetSystem<IMissionSystem>()->GetSomePassLevelReward(0, his->lv, false, true, false, kMissions, 0);
    PassShowAllReward::Sort(goods);
    showReward->GetOrAdd<PassShowAllReward>()->Show(goods);
  }
  void OnListenButton() override {
    for (const auto* const close : {&closeBtn, &later, &bigLater}) (*close)->Click([this] { CloseSelf(); });
    unlockButton->Click([] { LayerManager::OpenPanel(LayerID::UIPassBuyPlus); });
  }
  // It is no longer of use once the pass is his.
  void OnListenEvent() override {
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
      if (event.msg->type == 1 && event.msg->userPassInfo && event.msg->userPassInfo->plusFlag != 0 &&
          unlockButton->node->ActiveSelf())
        CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIPassLevelUp>();
