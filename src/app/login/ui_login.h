#pragma once

#include "api/login.h"
#include "ui/panels/system_view.h"

struct LoginResultEvent;

// The game's first panel. It logs the player in, and then opens the lobby or a machine.
class UILogin : public SystemView {
  Element<Node> login{*this, "login"};
  Element<Button> BtnLogin{*this, "login/BtnLogin"};
  Element<Node> ButtonGroup{*this, "login/ButtonGroup"};
  Element<Button> BtnFB{*this, "login/ButtonGroup/BtnFB"}, BtnApple{*this, "login/ButtonGroup/BtnApple"},
      BtnGoogle{*this, "login/ButtonGroup/BtnGoogle"}, BtnLater{*this, "login/ButtonGroup/BtnLater"};
  Element<Button> BtnContract{*this, "BtnContract"}, BtnPolicy{*this, "BtnPolicy"};

 public:
  UILogin();

 private:
  enum class Style { Guest, Google, Apple };

  void OnInit() override;
  void OnOpen() override;
  void OnShow() override;
  void OnHide() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  Task<> Open();
  void ShowUIStyle();
  void SetUsable(bool isOn);

  void Login(const std::string& type);
  void OnAnswer(const LoginResultEvent& answer);
  void LimitWaitingTime();
  void OnPlatInfo();
  void ShowOverlaySoon();
  void HideOverlay();

  void EnterLobby();
  void LeaveForLobby();
  void RememberLogin();
  bool EnterFirstMachine();
  bool EnterHuntMachine();
  static void GoToLobby();
  static Task<> BeginInLobby();

  void DoReconnect();
  void FailAfter(double seconds);
  void OnFailure();
  void OnReconnectFail();
  void EndAttempt();

  bool isLogin = false;       // true while a login is in progress
  bool loginSuccess = false;  // true when the login's reply has arrived
  bool platSuccess = false;   // true when the player's data has arrived
  bool hasInit = false;
  std::string loginType;
  bool mReqEnterTable = false;  // true: this panel has requested to enter a machine
  // When the automatic logins after a disconnect began, in PlayedSeconds(). 0 if none are running.
  std::int64_t mCurCutTime = 0;
  int popNetTipTimes = 0;
  TimerId scheduleTimer, pendingOverlayCall;
};
