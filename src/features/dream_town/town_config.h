#pragma once
// Structs for the JSON text "BuildDreamConfig". Members are named like its keys.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct LocalBuildDreamCfg {  // a town
  int cardID = 0;
  std::string name, details;
  // Names of the town's buildings, in the order in which they are built.
  std::vector<std::string> cardNameLst;
  template <class T>
  using Members = MemberTable<&T::cardID, &T::name, &T::details, &T::cardNameLst>;
};

struct BuildDreamConfig {
  std::vector<LocalBuildDreamCfg> Season1, Season2;
  template <class T>
  using Members = MemberTable<&T::Season1, &T::Season2>;
};
