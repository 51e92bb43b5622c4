#include "api/mail.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "app/sdk/sdk_action_data.h"
#include "base/json/json_text.h"
#include "engine/application.h"
#include "features/invites/invite_system.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "startup/build_settings.h"
#include "ui/coins/coins.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"

namespace Click = Define::C_Report::ClickAction;

// Invites the player to the players' group. A player who closes this panel isn't invited again on the same day.
class UIFBInvitePop : public PopBackView {
  Element<Button> btn_close{*this, "btn_close"}, btn_join{*this, "btn_join"};

 public:
  UIFBInvitePop() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_join->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Click::FBGroupClick);
      GetSystem<ISDKSystem>()->FBInviteGroup(ToJson(SDKActionData::AppData{
          .appName = "facebook", .userId = BuildSetting("groupId"), .url = BuildSetting("groupPage")}));
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(Data<UIFBInvitePopData>()->call); }
};
template const PanelClass& PanelOf<UIFBInvitePop>();

// Shows the coins that the player got for coming to the game by an invitation link.
class UIFBInviteAward : public PopBackView {
  Element<Text> ShuZi{*this, "ShuZi"};
  Element<Button> AnNiu{*this, "AnNiu"};

 public:
  UIFBInviteAward() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  void OnInit() override {
    constexpr int kDigits = 12;
    ShuZi->SetText(Coins::TransGoldValue(Data<UIFBInviteAwardData>()->coin, kDigits));
  }
  void OnListenButton() override {
    AnNiu->Click([this] {
      AnNiu->SetInteractable(false);
      Coins::ShowCoinFlyAnimation(
          {.parent = node, .startTrans = AnNiu->node, .coins = Data<UIFBInviteAwardData>()->coin}, *node,
          [self = Ref(this)] {
            if (!self) return;
            UnseenRewards::MarkSeen(FBInviteSystem::kRewardTitle);
            self->CloseSelf();
          });
    });
  }
};
template const PanelClass& PanelOf<UIFBInviteAward>();

// Offers personal support to players who have spent 100 dollars. The first visit brings a reward.
class UIVVipInvite : public PopBackView {
  static constexpr int kVisitReward = 4;  // the server's number of the reward for a first visit to the support

  Element<Button> BtnClose{*this, "BtnClose"}, BtnCollect{*this, "BtnCollect"};
  Element<Node> spFlag{*this, "spFlag"};
  bool shouldRequest_ = true;  // true: requests the reward when the player returns from the messaging app

 public:
  UIVVipInvite() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  void ShowFlag() { spFlag->SetActive(!GetSystem<IFBInviteSystem>()->GetInviteStatus(kVisitReward)); }

  void OnInit() override { ShowFlag(); }
  void CloseButton() override { CloseSelf(); }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnCollect->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Click::VVipClickJoin);
      shouldRequest_ = true;
      GetSystem<ISDKSystem>()->GoToMessage();
    });
  }
  void OnListenEvent() override {
    Application::OnPause(*this, [this](bool paused) {
      if (!paused && std::exchange(shouldRequest_, false)) GetNet<IPlatNet>()->ReqLiftTimeAward(kVisitReward);
    });
    Listen<RspLiftTimeAwardEvent>([this](const RspLiftTimeAwardEvent& event) {
      if (event.msg->coin < 1) return ShowFlag();
      GetSystem<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = *event.msg->coin}, [self = Ref(this)] {
        if (self) self->ShowFlag();
      });
    });
  }
};
template const PanelClass& PanelOf<UIVVipInvite>();
