#pragma once

#include "api/base_classes.h"
#include "api/config_texts/jackpots.h"
#include "api/jackpots.h"

class JackPotModel : public AbstractModel, public IJackPotModel {
 public:
  const JPThemeCfg& GetJPThemeCfg(int jpMul) override { return ThemeRow(jpMul); }
  void ResetJPThemeRandomValue(int jpMul) override;
  std::int64_t GetJPThemeMaxValue(int jpMul, std::int64_t theBet) override;
  std::int64_t GetJPThemeMinValue(int jpMul, std::int64_t theBet) override;
  std::int64_t GetJPThemeInitValue(int jpMul, std::int64_t theBet) override;
  std::int64_t GetJPThemeBaseValue(int jpMul, std::int64_t theBet) const override { return theBet * jpMul; }
  int GetJPMaxMul(int playId) const override;
  const JPSystemCfg* GetJPSystemCfg(JPSystemType type) const override;
  void ResetJPSystemRandomValue(JPSystemType type) override;
  std::int64_t GetJPSystemMaxValue(JPSystemType type, std::int64_t baseValue) override;
  std::int64_t GetJPSystemMinValue(JPSystemType type, std::int64_t baseValue) override;
  std::int64_t GetJPSystemInitValue(JPSystemType type, std::int64_t baseValue) override;
  std::int64_t GetJPSystemBaseValue(JPSystemType type) const override;
  void TakeConfig(const std::string& json);

 protected:
  void OnInit() override;

 private:
  JPThemeCfg& ThemeRow(int jpMul);
  JPSystemCfg* SystemRow(JPSystemType type);

  std::map<int, JPThemeCfg> themes_;    // jackpots of machines; key: multiple of the bet
  std::map<int, JPSystemCfg> systems_;  // other jackpots; key: their JPSystemType
  std::map<int, int> maxMultiples_;     // highest multiple of the bet; key: number of the machine
};
