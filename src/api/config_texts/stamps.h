#pragma once
// The records of the configuration text "StampNameConfig". Their names are those of its keys; tools/feature_configs.cpp
// writes the one that comes with the game.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct StampNCfg {
  int stampID = 0;
  std::string name1, name2, name3, name4, name5;  // in each season
  template <class T>
  using Members = MemberTable<&T::stampID, &T::name1, &T::name2, &T::name3, &T::name4, &T::name5>;
};

struct StampNameConfig {
  std::vector<StampNCfg> Section1, Section2;  // by their places in the album
  template <class T>
  using Members = MemberTable<&T::Section1, &T::Section2>;
};
