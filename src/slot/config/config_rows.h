#pragma once
// Base structs for the rows of each machine's configuration.

#include <string>
#include <vector>

#include "base/reflection/members.h"

struct BaseFixReel {
  int playID = 0, wheelID = 0, reelID = 0;
  std::vector<int> symbolList;
  template <class T>
  using Members = MemberTable<&T::playID, &T::wheelID, &T::reelID, &T::symbolList>;
};
// The symbols that a reel shows while it turns.
struct BaseRandomReel {
  int playID = 0, wheelID = 0, reelID = 0;
  std::vector<int> symbolList;
  template <class T>
  using Members = MemberTable<&T::playID, &T::wheelID, &T::reelID, &T::symbolList>;
};
struct BaseTimeConfig {
  std::string key, details;
  int waitTime = 0;  // milliseconds
  template <class T>
  using Members = MemberTable<&T::key, &T::details, &T::waitTime>;
};
struct BaseSoundConfig {
  std::string key;
  int soundRate = 0;  // volume in thousandths
  int soundType = 0;
  std::string details;
  template <class T>
  using Members = MemberTable<&T::key, &T::soundRate, &T::soundType, &T::details>;
};
struct BaseJpMultipleConfig {
  int type = 0;
  int multiple = 0;  // the jackpot's value as a multiple of the bet
  int serveId = 0;   // the server's ID for the jackpot
  template <class T>
  using Members = MemberTable<&T::type, &T::multiple, &T::serveId>;
};
struct BaseSymbolMultipleConfig {
  int ID = 0, multiple = 0;
  template <class T>
  using Members = MemberTable<&T::ID, &T::multiple>;
};
struct BaseLineWinConfig {
  int playID = 0, wheelID = 0, lineId = 0;
  std::vector<int> lineInfo;  // the payline's row on each reel
  std::vector<int> linePos;   // the reels that the payline crosses; empty: all reels
  BaseLineWinConfig DeepCopy() const { return {playID, wheelID, lineId, lineInfo, {}}; }
  template <class T>
  using Members = MemberTable<&T::playID, &T::wheelID, &T::lineId, &T::lineInfo, &T::linePos>;
};
struct BaseSymbolReplaceConfig {
  int wheelID = 0, symbolId = 0;
  std::vector<int> symbolList, weightList;
  template <class T>
  using Members = MemberTable<&T::wheelID, &T::symbolId, &T::symbolList, &T::weightList>;
};
struct BasePayTableMultiple {
  std::string mul;
  template <class T>
  using Members = MemberTable<&T::mul>;
};
struct BaseUpDownConfig {
  int wheelID = 0, reelId = 0;
  std::vector<int> upAndDownWheel, weightList;
  template <class T>
  using Members = MemberTable<&T::wheelID, &T::reelId, &T::upAndDownWheel, &T::weightList>;
};
struct ThemeSocialCfg {
  int pointID = 0, multID = 0, botMult = 0;
  std::string pointsArr;
  template <class T>
  using Members = MemberTable<&T::pointID, &T::multID, &T::botMult, &T::pointsArr>;
};

struct BaseThemeConfig {
  std::vector<BaseTimeConfig> TimeConfig;
  std::vector<BaseSoundConfig> SoundConfig;
  template <class T>
  using Members = MemberTable<&T::TimeConfig, &T::SoundConfig>;
};
