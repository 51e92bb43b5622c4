#pragma once
// Machines and countries, as configured.

#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "protocol/message.h"

namespace vexosdk {
struct TableTypeCfg;
}

// Machines are identified by three kinds of numbers:
// - the game's number of a machine, such as 10016
// - the server's number of the same machine, such as 1016
// - the scene ID, which stands for a kind of table; a machine may have several kinds
struct IGameModel {
  virtual void CanEnterTable(bool can) = 0;
  // returns none for an unknown ID, and logs this
  virtual msg::Sub<vexosdk::TableTypeCfg> GetSceneCfg(int sceneID) const = 0;
  virtual int GetServerGameType(int sceneID) const = 0;  // the server's number of the machine; -1: unknown scene ID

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
  virtual std::string GetCountryLocation(const std::string& country) const = 0;  // returns the country's name
  // all countries sorted by name, without variants such as "GB_2"
  virtual std::vector<CountryInfo> GetAllCountry() const = 0;

 protected:
  ~ICountryModel() = default;
};
