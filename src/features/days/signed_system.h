#pragma once

#include "api/game_app.h"
#include "api/sign_in.h"
#include "features/days/signed_panels.h"
#include "ui/panels/blocking_request.h"

enum class PopScene;

namespace PlatEvent {
struct RewardInfo;
}

// Requests the sign-in reward of each day, and opens the calendar with it in the lobby.
class SignedSystem : public AbstractSystem, public ISignedSystem {
 public:
  static constexpr auto kRewardTitle = "LOGIN BONUS";

  bool CheckSigned() override;
  void OpenSignedPanel(bool check) override;
  void CheckLoginTimeAndRefershData() override;
  int CreateDays() const override;
  bool IsFirstLoginToday(bool needSave) override;
  void SaveFirstLogin() override;

  bool ShowNew(PopScene at) { return ShowAtLobby(at, "UISigned_New"); }
  bool ShowNormal(PopScene at) { return ShowAtLobby(at, "UISigned_Normal"); }

 private:
  bool ShowAtLobby(PopScene at, std::string_view panel);
  void OnInit() override;
  static bool JudgeSigned();
  void HideReward(const msg::Sub<PlatEvent::RewardInfo>& reward);
  void TakeReply(const msg::Sub<PlatEvent::Rsp_ReceiveSignAward>& answer);
  Ref<UIPanel> OpenSign(std::string_view panel = {});
  Task<> ShowNextDay();

  // A sign-in that the server has granted, but the player hasn't seen yet. It stays valid after midnight.
  struct Granted : SignIn {
    std::int64_t userID = 0;
    bool isNew = false;  // true if the sign-in is from the calendar of new accounts
  };
  std::optional<Granted> granted_;
  // The player's progress when the reward was requested.
  msg::Sub<PlatEvent::SignInfo> progressBefore_;
  bool isNewAccountRequest_ = false, bShowUI_ = false;  // bShowUI_: the reply opens the calendar
  BlockingRequest wait_{*this};
};
