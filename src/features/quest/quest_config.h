#pragma once
// Structs for the JSON text "QuestConfig". Members are named like its keys.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct QuestChapterCfg {  // an island
  int landID = 0;
  std::string landName, iconUrl, effectIconUrl, effectUrl;
  template <class T>
  using Members = MemberTable<&T::landID, &T::landName, &T::iconUrl, &T::effectIconUrl, &T::effectUrl>;
};
struct QuestStampNCfg {
  int stampID = 0;  // number of the album page x 100 + number of the stamp
  std::string name;
  int group = 0;  // number of the stamp's group on the album page
  template <class T>
  using Members = MemberTable<&T::stampID, &T::name, &T::group>;
};
struct QuestConfig {
  std::vector<QuestChapterCfg> JouneyChapterCfg;
  std::vector<QuestStampNCfg> QuestStampNameCfg;
  template <class T>
  using Members = MemberTable<&T::JouneyChapterCfg, &T::QuestStampNameCfg>;
};
