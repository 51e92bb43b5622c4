#pragma once
// Parameters and replies of the phone's actions, as JSON. Each action has a number (ActionId in sdk_system.cpp).

#include <optional>
#include <string>

#include "base/reflection/members.h"

namespace SDKActionData {

using Text = std::optional<std::string>;

struct ReqCommon {
  int type = 0;
  Text sdkName, bindstyle;
  template <class T>
  using Members = MemberTable<&T::type, &T::sdkName, &T::bindstyle>;
};
struct ReqInstall {
  int os = 0;  // 1: Android, 2: iOS
  Text packageName, scheme;
  template <class T>
  using Members = MemberTable<&T::os, &T::packageName, &T::scheme>;
};
struct ReqHelpShiftService {
  bool isFaq = false;
  Text cusExtra;
  int faqPublishId = 0;
  template <class T>
  using Members = MemberTable<&T::isFaq, &T::cusExtra, &T::faqPublishId>;
};
struct HelpShiftItemData {
  std::string type, value;
  template <class T>
  using Members = MemberTable<&T::type, &T::value>;
};
struct HelpShiftCustomData {
  HelpShiftItemData lv, viplv, spin, deposit, platform, version;
  template <class T>
  using Members = MemberTable<&T::lv, &T::viplv, &T::spin, &T::deposit, &T::platform, &T::version>;
};
struct HelpShiftCustomCifsData {
  HelpShiftCustomData cifs;
  template <class T>
  using Members = MemberTable<&T::cifs>;
};
struct BindState {
  int bindState = 0;
  Text msg;
  template <class T>
  using Members = MemberTable<&T::bindState, &T::msg>;
};
struct ReqChangeOrientation {
  std::string orientation;
  template <class T>
  using Members = MemberTable<&T::orientation>;
};
struct ReqClearPlatCache {
  std::string loginStyle;
  template <class T>
  using Members = MemberTable<&T::loginStyle>;
};
struct ReqPlayStore {
  bool isApplicationDetails = false;
  std::string appleId;
  template <class T>
  using Members = MemberTable<&T::isApplicationDetails, &T::appleId>;
};
struct ReqReportError {
  std::string errorType, errorStack, errorName, errorMessage;
  template <class T>
  using Members = MemberTable<&T::errorType, &T::errorStack, &T::errorName, &T::errorMessage>;
};
struct PrivacyState {
  int state = 0;
  template <class T>
  using Members = MemberTable<&T::state>;
};
struct RspInvite {
  Text path;
  template <class T>
  using Members = MemberTable<&T::path>;
};
struct ReqMessage {
  std::string phoneNum, message;
  template <class T>
  using Members = MemberTable<&T::phoneNum, &T::message>;
};
struct AppData {  // Parameters for opening a messenger app with a message.
  std::string appName, userId;
  Text url;
  std::string message;
  template <class T>
  using Members = MemberTable<&T::appName, &T::userId, &T::url, &T::message>;
};

}  // namespace SDKActionData
