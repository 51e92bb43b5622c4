#pragma once

#include "api/active.h"
#include "api/game_app.h"
#include "api/pop_scene.h"
#include "framework/ui_panel.h"

struct UIFBInvitePopData : UIPanelData {
  std::function<void()> call;  // called when the player declines
};
struct UIFBInviteAwardData : UIPanelData {
  std::int64_t coin = 0;
};

// Shows invitations, and the award for coming to the game by a link.
class FBInviteSystem : public AbstractSystem, public IFBInviteSystem {
 public:
  static constexpr auto kRewardTitle = "INVITATION";

  bool GetFBInvite() override { return !linkId_.empty(); }
  std::string InviteUrl() override { return linkId_; }
  void SetFBInvite(int type, const std::string& linkId) override { linkId_ = type != 0 ? linkId : ""; }
  void SetWindowShowCount(int num) override { timesShown_ = num; }
  bool GetIsShowVVipInvite(bool checkTrigger) override;
  bool GetInviteStatus(int type) override;

  static std::int64_t TimesShown();  // number of invitations that the player has seen, according to the login data
  bool ShowInvitation(PopScene at) { return at == PopScene::Login && ShowFBInvite(); }
  bool ShowAward(PopScene at) { return at == PopScene::Login && ShowFBInviteAward(); }
  bool ShowVVip(PopScene at) { return (at == PopScene::Login || at == PopScene::BackToLobby) && ShowVVipInvite(); }

 private:
  void OnInit() override;
  bool ShowFBInviteAward();
  bool ShowFBInvite();
  bool ShowVVipInvite();

  std::string linkId_;  // the link through which the player came to the game; its award is requested at the next login
  std::int64_t coin_ = 0;          // award of the last link, until it has been shown
  std::optional<int> timesShown_;  // number of invitations shown; none: use the number in the login data
};
