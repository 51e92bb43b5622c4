#pragma once

#include "api/base_classes.h"
#include "api/login.h"

class LoginSystem : public AbstractSystem, public ILoginSystem {
 public:
  void Login(bool isGuest, const std::string& loginType) override;
  void ReLogin(bool isGuest, const std::string& loginType) override;
  void AutoLogin() override;
  void LoginOut() override;
  void BackReLogin() override;
  bool CheckIsClose() const override { return mIsClose; }

  void InitNetData() override;
  void InitConfig() override;
  void RequestOnlyLogin() override;
  void NetworkRequest() override;
  void CheckLoginPopFirstPay() override;
  bool CheckForceXZ() override;

 private:
  void OnInit() override;
  void Remember(bool isGuest, const std::string& loginType);
  void CloseLogin(bool loginAgain);
  void AddMoments();
  void TellVersion();
  void RandomHeadInfo();
  int PlatVersion();  // version of the native layer; 0: unknown

  bool mIsGuest = true, mIsClose = false, mIsSetHead = false;
  std::int64_t player_ = 0;               // ID of the player who logged in last
  std::optional<std::string> mLoginType;  // kind of account used for the last login; none: no login yet
};
