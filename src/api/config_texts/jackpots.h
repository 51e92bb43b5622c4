#pragma once
// How fast and how far jackpot counters climb. Members are named like the keys of the JSON text "JackPotConfig".

#include <cstdint>
#include <string>
#include <vector>

#include "base/reflection/members.h"

struct JPThemeCfg {  // a machine's jackpot
  int jp_mul = 0;    // the jackpot's value as a multiple of the bet
  float incre_min = 0, incre_random = 0, incre_speed = 0, incre_max = 0;
  int incre_time = 0;    // seconds in which the counter climbs from its lowest to its highest value
  float random_min = 0;  // random bonus on the shown jackpot: 0.02 adds 2 %; 0: no bonus chosen yet
  std::int64_t random_time = 0;
  template <class T>
  using Members = MemberTable<&T::jp_mul, &T::incre_min, &T::incre_random, &T::incre_speed, &T::incre_max,
                              &T::incre_time, &T::random_min, &T::random_time>;
};

struct JPSystemCfg {  // a jackpot shared by all machines
  std::string jp_type_detail;
  int jp_scene_type = 0, jp_mul = 0;
  float incre_min = 0, incre_random = 0, incre_speed = 0, incre_max = 0;
  int incre_time = 0;
  int incre_base = 0;  // the counter's base value is incre_base * jp_mul
  float random_min = 0;
  std::int64_t random_time = 0;
  template <class T>
  using Members =
      MemberTable<&T::jp_type_detail, &T::jp_scene_type, &T::jp_mul, &T::incre_min, &T::incre_random, &T::incre_speed,
                  &T::incre_max, &T::incre_time, &T::incre_base, &T::random_min, &T::random_time>;
};

struct JPThemeMaxMulCfg {
  int playID = 0, max_jp_mul = 0;
  template <class T>
  using Members = MemberTable<&T::playID, &T::max_jp_mul>;
};

struct JackPotConfig {
  std::vector<::JPThemeCfg> JPThemeCfg;
  std::vector<::JPSystemCfg> JPSystemCfg;
  std::vector<::JPThemeMaxMulCfg> JPThemeMaxMulCfg;
  template <class T>
  using Members = MemberTable<&T::JPThemeCfg, &T::JPSystemCfg, &T::JPThemeMaxMulCfg>;
};
