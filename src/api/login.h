#pragma once
// Logs the player in and out, and prepares the game's data after a login.

#include <string>

#include "framework/ui_panel.h"

struct ILoginSystem {
  // The result arrives as LoginResultEvent.
  virtual void Login(bool isGuest, const std::string& loginType) = 0;
  // logs in again, even if the player is logged in
  virtual void ReLogin(bool isGuest, const std::string& loginType) = 0;
  virtual void AutoLogin() = 0;    // logs in with the last account
  virtual void LoginOut() = 0;     // logs out to the login screen, where the player chooses an account
  virtual void BackReLogin() = 0;  // returns to the login screen, which logs in automatically
  // Returns true after LoginOut or BackReLogin. The connection was then closed on purpose, and the game must not
  // reconnect.
  virtual bool CheckIsClose() const = 0;

  // --- Requests and data after a login ---
  virtual void InitNetData() = 0;
  virtual void InitConfig() = 0;
  virtual void RequestOnlyLogin() = 0;
  virtual void NetworkRequest() = 0;  // sends the requests that are due each time the lobby opens
  virtual void CheckLoginPopFirstPay() = 0;
  virtual bool CheckForceXZ() = 0;  // true: the player must update the app before entering the lobby

 protected:
  ~ILoginSystem() = default;
};

struct NoTableEvent {};  // sent when the server hasn't let the player into a machine in time

// --- Panel data ---

enum class UILoginBindType { FaceLogin = 1, FaceLoginOut, AppleLogin, AppleLoginOut, GoogleLogin };
struct UILoginBindData : UIPanelData {
  UILoginBindType type = UILoginBindType::FaceLogin;
};
