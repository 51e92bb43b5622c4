#pragma once
// Logging in and out.

#include <string>

#include "framework/ui_panel.h"

struct ILoginSystem {
  // The result arrives as LoginResultEvent.
  virtual void Login(bool isGuest, const std::string& loginType) = 0;
  virtual void ReLogin(bool isGuest, const std::string& loginType) = 0;  // even if the player is logged in
  virtual void AutoLogin() = 0;                                          // the same way as last time
  virtual void LoginOut() = 0;            // to the login screen, where the player chooses again
  virtual void BackReLogin() = 0;         // to the login screen, which logs in by itself
  virtual bool CheckIsClose() const = 0;  // LoginOut or BackReLogin has ended the login: don't reconnect

  // --- What follows a login ---
  virtual void InitNetData() = 0;
  virtual void InitConfig() = 0;
  virtual void RequestOnlyLogin() = 0;
  virtual void NetworkRequest() = 0;  // each time the lobby opens
  virtual void CheckLoginPopFirstPay() = 0;
  virtual bool CheckForceXZ() = 0;  // this version must be updated before the lobby

 protected:
  ~ILoginSystem() = default;
};

struct NoTableEvent {};  // the time-out for entering a machine is over

// --- Panel data ---

enum class UILoginBindType { FaceLogin = 1, FaceLoginOut, AppleLogin, AppleLoginOut, GoogleLogin };
struct UILoginBindData : UIPanelData {
  UILoginBindType type = UILoginBindType::FaceLogin;
};
