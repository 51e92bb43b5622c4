#pragma once
// Machines and countries, as configured.

#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "protocol/message.h"

namespace vexosdk {
struct TableTypeCfg;
}

// The server numbers machines from 1000, the game from 10000: 1016 is 10016. A scene ID is a kind of table.
struct IGameModel {
  virtual bool& CanEnterTable() = 0;
  virtual msg::Sub<vexosdk::TableTypeCfg> GetSceneCfg(int sceneID) const = 0;  // unknown: none, and a log line
  virtual int GetServerGameType(int sceneID) const = 0;                        // -1: unknown

  static int TransLocalThemeId(int gameType) { return gameType % 1000 + 10000; }
  static int TransServerThemeId(int localThemeId) { return localThemeId % 10000 + 1000; }
  static int TransLocalFeatureThemeId(int gameType) { return gameType % 2000 + 20000; }
  int GeLocalGameType(int sceneID) const { return TransLocalThemeId(GetServerGameType(sceneID)); }

 protected:
  ~IGameModel() = default;
};

struct CountryInfo {
  std::string key;  // "US", or with a variant "GB_2"
  std::string name, name_zhtw, name_jp, name_de;
  template <class T>
  using Members = MemberTable<&T::key, &T::name, &T::name_zhtw, &T::name_jp, &T::name_de>;
};

// Countries by key. An unknown key stands for the default country.
struct ICountryModel {
  virtual CountryInfo GetCountryInfo(const std::string& key) const = 0;
  virtual std::string GetCountryIcon(const std::string& country) const = 0;
  virtual std::string GetCountryLocation(const std::string& country) const = 0;  // its name
  virtual std::vector<CountryInfo> GetAllCountry() const = 0;                    // by name, without variants

 protected:
  ~ICountryModel() = default;
};
