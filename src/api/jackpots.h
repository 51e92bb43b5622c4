#pragma once
// Jackpot counters, which climb between two values until the jackpot is won.

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/object.h"

class SlotJPScoreChange;
struct JPSystemCfg;
struct JPThemeCfg;
struct SlotJPScoreData;

// Where a jackpot counter is shown. Each counter has its own values.
enum class JPSystemType { Theme = -1, ThemeIcon, SlotCash };

struct IJackPotModel {
  // when each machine's largest jackpot was reset; the key is the server's number of the machine
  std::map<int, int> ThemeResetTime;
  virtual const JPThemeCfg& GetJPThemeCfg(int jpMul) = 0;
  virtual void ResetJPThemeRandomValue(int jpMul) = 0;
  virtual std::int64_t GetJPThemeMaxValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeMinValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeInitValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeBaseValue(int jpMul, std::int64_t theBet) const = 0;
  virtual int GetJPMaxMul(int playId) const = 0;
  // returns null if there is no configuration for that type
  virtual const JPSystemCfg* GetJPSystemCfg(JPSystemType type) const = 0;
  virtual void ResetJPSystemRandomValue(JPSystemType type) = 0;
  // A `baseValue` of -1 stands for the configured base value.
  virtual std::int64_t GetJPSystemMaxValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemMinValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemInitValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemBaseValue(JPSystemType type) const = 0;

 protected:
  ~IJackPotModel() = default;
};

struct IJackPotSystem {
  static constexpr const char* JackPotTypeName[] = {"mini", "minor", "major", "maxi", "grand"};
  virtual void Reset() = 0;
  virtual int GetJpMultiple(int typeID) const = 0;
  virtual int Indent() const = 0;  // the unit in which all jackpots of the machine are shown; 1: thousands ("K")
  // Returns whether the bet is high enough for a jackpot. `type`: the jackpot's number, from 1. `theBet`: -1 stands for
  // the current bet.
  virtual bool CheckJackPotState(int type, std::int64_t theBet = -1) = 0;
  virtual bool CheckServerJackPotState(int serverType, std::int64_t theBet = -1) = 0;
  virtual void StartScoreAnimation(std::int64_t theBet, const std::vector<Ref<SlotJPScoreChange>>& jpList,
                                   const std::vector<bool>& listBLock = {}, std::optional<int> indentLevel = {}) = 0;
  virtual SlotJPScoreData GetJpScoreData(JPSystemType type, int jpMul, std::int64_t theBet, int playId) = 0;
  virtual void StartThemeIconAnimation(int playID, SlotJPScoreChange& jpChange) = 0;
  virtual void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange) = 0;
  virtual void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange, std::int64_t jpCoin,
                                    int percent) = 0;
  virtual void UpdateThemeResetTime() = 0;

 protected:
  ~IJackPotSystem() = default;
};
