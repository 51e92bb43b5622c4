#pragma once
// Access to the SDK and the phone's native layer. If the device doesn't support a function, a toast tells the player.

#include <string>

struct ISDKSystem {
  virtual void ShowToast(const std::string& tips) = 0;

  // --- About the device and the app ---
  virtual bool GetIsAndroid() const = 0;
  virtual bool GetIsIos() const = 0;
  virtual bool GetIsIosIPad() const = 0;
  bool GetIsNative() const { return GetIsAndroid() || GetIsIos(); }
  static constexpr bool GetIsAAB() { return true; }  // true: the app was installed from an app-store bundle
  static constexpr int GetSDKPlayType() { return 0; }
  virtual bool GetIsSimulator() const = 0;
  virtual std::string GetVersion() const = 0;
  virtual std::string GetPlatVersion() const = 0;  // version of the native layer
  virtual bool IsNewUser() const = 0;              // true: the player has just registered

  // --- Screens of the native layer ---
  virtual int GetPrivacyState() = 0;
  virtual void SetPrivacyState(int state) = 0;
  virtual void ShowUserContract() = 0;
  virtual void ShowPrivacyPolicy() = 0;
  virtual void ShowChildPrivacyPolicy() = 0;
  virtual void ShowService() = 0;
  virtual void ShowComment() = 0;
  virtual void GoToPlayStore() = 0;
  virtual void GoToMessage() = 0;  // opens the chat with the support
  virtual void CloseAutoDismiss() = 0;

  // --- Accounts of other services. The result of linking one arrives as BindResultEvent ---
  virtual bool CheckIsInstall(const std::string& packageName) = 0;
  virtual bool CheckIsInstall(int os, const std::string& packageName, const std::string& scheme) = 0;
  virtual void CheckIsBind(const std::string& sdkName) = 0;
  virtual void BindFaceBook() = 0;
  virtual void BindIos() = 0;
  virtual void BindGoogle() = 0;
  virtual void ClearPlatCache() = 0;
  virtual void DelAccount() = 0;

  // --- The device ---
  virtual void ChangeScreenOrientation(bool isLandscape) = 0;
  virtual void AutoLockScreen(const std::string& state) = 0;
  virtual void Shock(float time) = 0;  // vibrates for `time` seconds, unless the player has switched vibration off

  virtual void ReqQHKey() = 0;
  virtual void FBInviteGroup(const std::string& json) = 0;
  // Sets `linkId` to the ID of the invitation in a link. Returns false if the link has none.
  virtual bool TryGetLinkId(const std::string& url, std::string& linkId) = 0;
  // Adds a line to the log of the crash report. Callable from any thread.
  virtual void OnApplicationLogCallbackHandler(const std::string& condition, const std::string& stackTrace,
                                               const std::string& type) = 0;

 protected:
  ~ISDKSystem() = default;
};
