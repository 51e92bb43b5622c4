#pragma once
// Records of the configuration text "MissionConfig", named like its keys. tools/feature_configs.cpp writes the built-in
// text.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct MissionTypeConfig {  // the text of one kind of mission
  int eventID = 0;
  std::string content;
  std::vector<std::string> replaceChar;  // placeholders for its numbers, in order
  int iconIdx = 0;
  std::string desTxt;          // placeholder for a mission's own description
  int tag = 0;                 // 1: the plural takes an "s"
  int btnID = 0, subType = 0;  // the feature in which it can be done
  template <class T>
  using Members =
      MemberTable<&T::eventID, &T::content, &T::replaceChar, &T::iconIdx, &T::desTxt, &T::tag, &T::btnID, &T::subType>;
};

struct MissionSpeacialDes {  // the description of a single mission
  int MissionID = 0, Event = 0, Type = 0;
  std::string Desc;
  template <class T>
  using Members = MemberTable<&T::MissionID, &T::Event, &T::Type, &T::Desc>;
};
struct NewSlotsPassMisson : MissionSpeacialDes {};

struct MissionTypeOut {
  std::vector<MissionTypeConfig> DailyMission, WeeklyMission;
  std::vector<MissionSpeacialDes> SpeacialDes;
  std::vector<::NewSlotsPassMisson> NewSlotsPassMisson;
  template <class T>
  using Members = MemberTable<&T::DailyMission, &T::WeeklyMission, &T::SpeacialDes, &T::NewSlotsPassMisson>;
};
