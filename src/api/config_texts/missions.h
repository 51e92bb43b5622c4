#pragma once
// Structs for the JSON text "MissionConfig". Members are named like its keys.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct MissionTypeConfig {  // the text of one kind of mission
  int eventID = 0;
  std::string content;
  // placeholders in `content`, which the mission's target numbers replace in this order
  std::vector<std::string> replaceChar;
  int iconIdx = 0;
  std::string desTxt;          // placeholder in `content` for the mission's own description (MissionSpeacialDes)
  int tag = 0;                 // 1: the text gets a plural "s" at its end if the target number is above 1
  int btnID = 0, subType = 0;  // IDs of the feature in which the player can do the mission
  template <class T>
  using Members =
      MemberTable<&T::eventID, &T::content, &T::replaceChar, &T::iconIdx, &T::desTxt, &T::tag, &T::btnID, &T::subType>;
};

struct MissionSpeacialDes {  // words for a single mission, which replace a placeholder in MissionTypeConfig::content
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
