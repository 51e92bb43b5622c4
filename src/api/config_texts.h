#pragma once
// The records of the configuration texts that features read, as ReleaseManager::LoadJson finds them. Their names are
// those of the keys in the texts; the stand-in texts are written by tools/configs.cpp.

#include <cstdint>
#include <string>
#include <vector>

#include "base/reflection/members.h"

// --- "ShopConfig" ---

struct ShopProduct {  // how a product looks in the store
  int itemID = 0;
  std::string iconUrl;
  float price = 0, originPrice = 0;
  std::string effect;  // the template that is laid over it
  int effectPos = 0;   // below that anchor
  template <class T>
  using Members = MemberTable<&T::itemID, &T::iconUrl, &T::price, &T::originPrice, &T::effect, &T::effectPos>;
};

struct ShopProductInfo {
  std::vector<::ShopProduct> ShopProduct, ISShopProduct;
  template <class T>
  using Members = MemberTable<&T::ShopProduct, &T::ISShopProduct>;
};

// --- "JackPotConfig": how fast and how far the numbers on the jackpots climb ---

struct JPThemeCfg {  // a machine's jackpot
  int jp_mul = 0;    // so many times the bet
  float incre_min = 0, incre_random = 0, incre_speed = 0, incre_max = 0;
  int incre_time = 0;    // seconds of one climb
  float random_min = 0;  // the offset in use; 0: not drawn yet
  std::int64_t random_time = 0;
  template <class T>
  using Members = MemberTable<&T::jp_mul, &T::incre_min, &T::incre_random, &T::incre_speed, &T::incre_max,
                              &T::incre_time, &T::random_min, &T::random_time>;
};

struct JPSystemCfg {  // one of all machines
  std::string jp_type_detail;
  int jp_scene_type = 0, jp_mul = 0;
  float incre_min = 0, incre_random = 0, incre_speed = 0, incre_max = 0;
  int incre_time = 0;
  int incre_base = 0;  // times jp_mul: what it begins with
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

// --- "QuestConfig" ---

struct QuestChapterCfg {  // an island
  int landID = 0;
  std::string landName, iconUrl, effectIconUrl, effectUrl;
  template <class T>
  using Members = MemberTable<&T::landID, &T::landName, &T::iconUrl, &T::effectIconUrl, &T::effectUrl>;
};

struct QuestStampNCfg {
  int stampID = 0;  // page x 100 + number
  std::string name;
  int group = 0;  // on its page
  template <class T>
  using Members = MemberTable<&T::stampID, &T::name, &T::group>;
};

struct QuestConfig {
  std::vector<QuestChapterCfg> JouneyChapterCfg;
  std::vector<QuestStampNCfg> QuestStampNameCfg;
  template <class T>
  using Members = MemberTable<&T::JouneyChapterCfg, &T::QuestStampNameCfg>;
};

// --- "RankConfig" ---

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

// --- "BuildDreamConfig" ---

struct LocalBuildDreamCfg {  // a town
  int cardID = 0;
  std::string name, details;
  std::vector<std::string> cardNameLst;  // its buildings, by their stars
  template <class T>
  using Members = MemberTable<&T::cardID, &T::name, &T::details, &T::cardNameLst>;
};

struct BuildDreamConfig {
  std::vector<LocalBuildDreamCfg> Season1, Season2;
  template <class T>
  using Members = MemberTable<&T::Season1, &T::Season2>;
};

// --- "RookieLoadConfig" ---

struct RookieInfoCfg {  // a feature that a new player gets to know
  int rookieID = 0;
  std::string name;
  std::string detial;  // a backslash and an n stand for a new line
  std::string icon;
  int isGo = 0;  // 1: he is led into it, whatever he answers
  template <class T>
  using Members = MemberTable<&T::rookieID, &T::name, &T::detial, &T::icon, &T::isGo>;
};

struct RookieInfoList {
  std::vector<RookieInfoCfg> RookieInfo;
  template <class T>
  using Members = MemberTable<&T::RookieInfo>;
};

// --- "MissionConfig" ---

struct MissionTypeConfig {  // the text of one kind of mission
  int eventID = 0;
  std::string content;
  std::vector<std::string> replaceChar;  // what stands for its numbers, in their order
  int iconIdx = 0;
  std::string desTxt;          // what stands for a mission's own description
  int tag = 0;                 // 1: several are written with an "s"
  int btnID = 0, subType = 0;  // the feature where it can be done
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

// --- "StampNameConfig" ---

struct StampNCfg {
  int stampID = 0;
  std::string name1, name2, name3, name4, name5;  // in each season
  template <class T>
  using Members = MemberTable<&T::stampID, &T::name1, &T::name2, &T::name3, &T::name4, &T::name5>;
};

struct StampNameConfig {
  std::vector<StampNCfg> Section1, Section2;  // by their places in the album
  template <class T>
  using Members = MemberTable<&T::Section1, &T::Section2>;
};

// "ChallengeConfig": api/challenge.h
