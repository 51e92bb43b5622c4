#pragma once
// Logging in and out.

#include <string>

#include "framework/ui_panel.h"

struct ILoginSystem {
  // The outcome comes as LoginResultEvent.
  virtual void Login(bool isGuest, const std::string& loginType) = 0;
  virtual void ReLogin(bool isGuest, const std::string& loginType) = 0;  // also when he is logged in
  virtual void AutoLogin() = 0;                                          // as the last time
  virtual void LoginOut() = 0;            // to the login screen, where the player chooses anew
  virtual void BackReLogin() = 0;         // to the login screen, which logs in by itself
  virtual bool CheckIsClose() const = 0;  // one of these two has ended the login: nobody reconnects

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

struct NoTableEvent {};  // the machine's table has not come in time: the player stays where he is

// --- What its panels are opened with ---

enum class UILoginBindType { FaceLogin = 1, FaceLoginOut, AppleLogin, AppleLoginOut, GoogleLogin };
struct UILoginBindData : UIPanelData {
  UILoginBindType type = UILoginBindType::FaceLogin;
};
