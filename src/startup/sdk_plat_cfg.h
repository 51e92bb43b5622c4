#pragma once

#include <cstdint>
#include <string>

#include "base/reflection/members.h"

// The product configuration's values for the game. Missing ones keep these defaults.
struct SDKPlatCfg {
  std::string appKey;
  std::string appId = "0";
  std::int32_t gameId = 0;
  std::string gameVersion = "0";
  std::int32_t gameConfVersion = 0;
  std::string domain;   // domain of the web services, until the native layer names another one
  std::string channel;  // until the native layer names another channel
  std::string userName;
  std::string pwd;
  std::string gameName;
  std::string sdkVersion = "0";  // version of the native layer; set by BaseGamePlat::Init
  std::string workSpace;

  template <class T>
  using Members = MemberTable<&T::appKey, &T::appId, &T::gameId, &T::gameVersion, &T::gameConfVersion, &T::domain,
                              &T::channel, &T::userName, &T::pwd, &T::gameName, &T::sdkVersion, &T::workSpace>;
};
