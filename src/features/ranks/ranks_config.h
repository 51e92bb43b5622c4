#pragma once
// Members are named like the keys of the JSON text "RankConfig".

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
