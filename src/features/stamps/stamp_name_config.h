#pragma once
// Members are named like the keys of the JSON text "StampNameConfig".

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct StampNCfg {
  int stampID = 0;
  std::string name1, name2, name3, name4, name5;  // the stamp's name in seasons 1 to 5
  template <class T>
  using Members = MemberTable<&T::stampID, &T::name1, &T::name2, &T::name3, &T::name4, &T::name5>;
};
struct StampNameConfig {
  std::vector<StampNCfg> Section1, Section2;  // The stamps in the album's order. Only Section1 is used.
  template <class T>
  using Members = MemberTable<&T::Section1, &T::Section2>;
};
