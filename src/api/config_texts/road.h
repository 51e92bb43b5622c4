#pragma once
// The records of the configuration text "RookieLoadConfig". Their names are those of its keys;
// tools/feature_configs.cpp writes the one that comes with the game.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct RookieInfoCfg {  // a feature that a new player gets to know
  int rookieID = 0;
  std::string name;
  std::string detial;  // a backslash and an n stand for a new line
  std::string icon;
  int isGo = 0;  // 1: he is led into it without being asked
  template <class T>
  using Members = MemberTable<&T::rookieID, &T::name, &T::detial, &T::icon, &T::isGo>;
};

struct RookieInfoList {
  std::vector<RookieInfoCfg> RookieInfo;
  template <class T>
  using Members = MemberTable<&T::RookieInfo>;
};
