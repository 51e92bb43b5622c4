#pragma once
// Structs for the JSON text "RookieLoadConfig". Members are named like its keys.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct RookieInfoCfg {  // a feature that opens for a new player
  int rookieID = 0;
  std::string name;
  std::string detial;  // description; the two characters "\n" in it stand for a line break
  std::string icon;
  int isGo = 0;  // 1: the feature opens at once, without a question to the player
  template <class T>
  using Members = MemberTable<&T::rookieID, &T::name, &T::detial, &T::icon, &T::isGo>;
};

struct RookieInfoList {
  std::vector<RookieInfoCfg> RookieInfo;
  template <class T>
  using Members = MemberTable<&T::RookieInfo>;
};
