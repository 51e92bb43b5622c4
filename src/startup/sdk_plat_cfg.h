#pragma once

#include <cstdint>
#include <string>

#include "base/reflection/members.h"

// The product configuration: values that the app is built with. Missing values keep these defaults.
struct SDKPlatCfg {
  std::string appKey;
  std::string appId = "0";
  std::int32_t gameId = 0;
  std::string gameVersion = "0";
  std::int32_t gameConfVersion = 0;
  std::string domain;   // domain of the web services; used until the native layer sends another one
  std::string channel;  // the app's distribution channel; used until the native layer sends another one
  std::string userName;
  std::string pwd;
  std::string gameName;
  std::string sdkVersion = "0";  // version of the native layer; set by BaseGamePlat::Init
  std::string workSpace;

  template <class T>
  using Members = MemberTable<&T::appKey, &T::appId, &T::gameId, &T::gameVersion, &T::gameConfVersion, &T::domain,
                              &T::channel, &T::userName, &T::pwd, &T::gameName, &T::sdkVersion, &T::workSpace>;
};
