// The panels of the older level rush, which rewards players who reach certain levels in time.

#include "api/client_state.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/plat.h"
#include "features/levels/level_system.h"
#include "features/levels/panel_ids.h"
#include "features/levels/rush_data.h"
#include "features/levels/rush_views.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/great_prize.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_common_rule.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

static msg::Sub<UserLevelRushInfo> Rush() {
  return GameApp::Interface().GetModel<IPlatModel>()->Section<UserLevelRushInfo>();
}

class UISprintLevel : public RushMain {
  Elements<GoodsCell> gold_{*this, "nAward/Gold{}", 2};

  int Rules() const override { return LayerID::UISprintLevelRule; }
  void CloseButton() override { CloseSelf(); }
  void OnInit() override {
    constexpr int kDigitsAlone = 12, kDigitsBesideGoods = 6;
    const auto rush = Rush();
    if (!rush) return;
    ShowTasks(rush->tasks);
    FillGreatPrize(gold_, rush->finishAwards, rush->finishAwards.size() == 1 ? kDigitsAlone : kDigitsBesideGoods);
    ShowClosedBoxes();
    CountDown(rush->expireTime, [this] {
      GetModel<IClientState>()->ClearLevelRushInfo();
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UISprintLevel>();

// Announces a level rush: for a limited time, the player gets rewards for reaching certain levels.
class UISprintLevelInit : public RushBanner {
  Element<Node> nAnim{*this, "nAnim"}, nTarget{*this, "nTarget"}, Shade{*this, "Shade"};
  bool isShown_ = false;

  void OnInit() override {
    root->Show(false);
    lLevel->SetText("REACH LEVEL " +
                    std::to_string(Rush() && !Rush()->tasks.empty() ? *Rush()->tasks.front()->reachLevel : 0));
    if (!Rush()) return;
    if (!Rush()->tasks.empty()) ShowGoods(Rush()->tasks.front()->awards);
    lWords->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        Rush()->expireTime,
        [this](const std::string& text, std::chrono::seconds) { lWords->SetText("Ends In " + text); },
        [this] { CloseSelf(); }, true);
  }
  void OnListenEvent() override {
    Listen<LvlUpEvent>([this](const LvlUpEvent&) { CloseSelf(); });
  }
  void OnPress() override { PlayerLevels().ShowSprintLevelMain(); }
  void OnOpen() override {
    constexpr float kShadeTime = 1.6F, kShowTime = 2, kFlightTime = 0.7F, kEndScale = 0.2F;
    After(kShadeTime, [this] { FadeOut(*Shade); });
    Sequence(*this)
        ->AppendInterval(kShowTime)
        ->Append(AnchorMoveTo(*nAnim, AtLevelBar(*nTarget), kFlightTime))
        ->Join(ScaleTo(*nAnim, kEndScale, kFlightTime))
        ->OnComplete([this] {
          Land();
          Slide();
        });
  }
  void Land() {
    if (std::exchange(isShown_, true)) return;
    nAnim->SetActive(false);
    FadeOut(*Shade);
    GetModel<IClientState>()->BShowLevelRush(true);
    SendCommand<UpdateDoubleCommand>(ShowType::LEVEL_RUSH);
    NeedStopSpin = false;
  }
  void OnSlidOut() override { Land(); }
};
template const PanelClass& PanelOf<UISprintLevelInit>();

class UISprintLevelReward : public RushBanner {
  void OnInit() override {
    const auto data = Data<UISprintLevelRewardData>();
    NeedStopSpin = data->rewardInfo && data->rewardInfo->stamp;
    way_ = kFromTheLeft;
    if (data->rush) ShowReached(data->rush->tasks, data->reachLevel, data->rewardInfo);
    SendCommand<UpdateDoubleShowCommand>(ShowType::LEVEL_RUSH);
  }
  void OnPress() override { PlayerLevels().ShowSprintLevelMain(); }
  void OnSlidIn() override {
    const auto data = Data<UISprintLevelRewardData>();
    FlyCoins(data->rewardInfo);
    if (data->rewardInfo && data->rewardInfo->stamp)
      GetSystem<INotifySystem>()->ShowStampCollectAward(data->rewardInfo, {}, 1);
  }
};
template const PanelClass& PanelOf<UISprintLevelReward>();

class UISprintLevelFinalReward : public RushBanner {
  void OnInit() override {
    const auto data = Data<UISprintLevelFinalRewardData>();
    NeedStopSpin = data->rewardInfo && data->rewardInfo->stamp;
    way_ = kFromTheLeft;
    lLevel->SetText("GRAND PRIZE!");
    if (data->rush) ShowGoods(data->rush->finishAwards);
  }
  void OnSlidIn() override {
    const auto data = Data<UISprintLevelFinalRewardData>();
    FlyCoins(data->rewardInfo);
    if (data->rewardInfo && data->rewardInfo->stamp)
      GetSystem<INotifySystem>()->ShowStampCollectAward(data->rewardInfo, {}, 1);
  }
  void OnSlidOut() override {
    if (Data<UISprintLevelFinalRewardData>()->rush.get() == Rush().get())
      GetModel<IClientState>()->ClearLevelRushInfo();
  }
};
template const PanelClass& PanelOf<UISprintLevelFinalReward>();

class UISprintLevelRule : public UICommonRule {};
template const PanelClass& PanelOf<UISprintLevelRule>();
