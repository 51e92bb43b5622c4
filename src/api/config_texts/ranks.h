#pragma once
// Records of the configuration text "RankConfig", named like its keys. tools/feature_configs.cpp writes the built-in
// text.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct LocalRanksCfg {  // a division of the league
  int rank = 0;
  std::string name;
  template <class T>
  using Members = MemberTable<&T::rank, &T::name>;
};

struct RanksConfig {
  std::vector<LocalRanksCfg> RanksInfo;
  template <class T>
  using Members = MemberTable<&T::RanksInfo>;
};
