#pragma once

#include "api/game_config.h"
#include "framework/architecture.h"

class CountryModel : public AbstractModel, public ICountryModel {
 public:
  CountryInfo GetCountryInfo(const std::string& key) const override;
  std::string GetCountryIcon(const std::string& country) const override { return GetTransCountry(country); }
  std::string GetCountryLocation(const std::string& country) const override { return GetCountryInfo(country).name; }
  std::vector<CountryInfo> GetAllCountry() const override;

  void HandleLocalCountryCfg(const std::vector<CountryInfo>& cfg);

 private:
  void OnInit() override;
  std::string GetTransCountry(const std::string& key) const;
  const CountryInfo* Find(std::string_view key) const;
  std::vector<CountryInfo> MapCountryCfg;  // countries in the order of the configuration, without duplicates
};
