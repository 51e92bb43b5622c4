#pragma once

#include "api/sdk_system.h"
#include "framework/architecture.h"

class SDKSystem : public AbstractSystem, public ISDKSystem {
 public:
  void ShowToast(const std::string& tips) override;

  bool GetIsAndroid() const override;
  bool GetIsIos() const override;
  bool GetIsIosIPad() const override;
  bool GetIsSimulator() const override;
  std::string GetVersion() const override;
  std::string GetPlatVersion() const override;
  bool IsNewUser() const override;

  int GetPrivacyState() override;
  void SetPrivacyState(int state) override;
  void ShowUserContract() override { ShowTerms(1); }
  void ShowPrivacyPolicy() override { ShowTerms(2); }
  void ShowChildPrivacyPolicy() override { ShowTerms(3); }
  void ShowService() override;
  void ShowComment() override;
  void GoToPlayStore() override;
  void GoToMessage() override;
  void CloseAutoDismiss() override;

  bool CheckIsInstall(const std::string& packageName) override;
  bool CheckIsInstall(int os, const std::string& packageName, const std::string& scheme) override;
  void CheckIsBind(const std::string& sdkName) override;
  void BindFaceBook() override { Bind("FACEBOOK_LOGIN"); }
  void BindIos() override { Bind("APPLE_LOGIN"); }
  void BindGoogle() override { Bind("GMAIL_LOGIN"); }
  void ClearPlatCache() override;
  void DelAccount() override;

  void ChangeScreenOrientation(bool isLandscape) override;
  void AutoLockScreen(const std::string& state) override;
  void Shock(float time) override;

  void ReqQHKey() override;
  void FBInviteGroup(const std::string& json) override;
  bool TryGetLinkId(const std::string& url, std::string& linkId) override;
  void OnApplicationLogCallbackHandler(const std::string& condition, const std::string& stackTrace,
                                       const std::string& type) override;

 private:
  void OnInit() override;
  void OnNativeAnswer(const std::string& methodName, int code, const std::string& text);
  void ShowTerms(int type);
  void Bind(const std::string& bindstyle);
  // Returns whether the phone's functions are available. If not, a toast tells the player.
  bool NeedsNative();
};
