#pragma once
// Records of the configuration text "RankConfig". Their members are named like the keys of this text, which is JSON.
// tools/feature_configs.cpp writes the version that comes with the game.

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
