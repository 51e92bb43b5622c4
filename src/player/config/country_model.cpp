#include "player/config/country_model.h"

#include "api/json.h"
#include "base/texts.h"
#include "ui/release_manager.h"

namespace {

constexpr std::string_view dftCountry = "US";

struct CountryConfig {
  std::vector<CountryInfo> CountryInfo;
  template <class T>
  using Members = MemberTable<&T::CountryInfo>;
};

}  // namespace

void CountryModel::OnInit() {
  ReleaseManager::Instance().LoadJson("CountryConfig", {}, [this](const AssetRef<TextAsset>& text) {
    if (auto cfg = GetUtility<IJson>()->Decode<CountryConfig>(text->text)) HandleLocalCountryCfg(cfg->CountryInfo);
  });
}

void CountryModel::HandleLocalCountryCfg(const std::vector<CountryInfo>& cfg) {
  for (const CountryInfo& country : cfg) {
    if (Find(country.key))
      LogWarning("error repeat key " + country.key);
    else
      MapCountryCfg.push_back(country);
  }
  LogInfo("HandleLocalCountryCfg Finish ");
}

const CountryInfo* CountryModel::Find(std::string_view key) const {
  const auto found = std::ranges::find(MapCountryCfg, key, &CountryInfo::key);
  return found == MapCountryCfg.end() ? nullptr : &*found;
}

std::string CountryModel::GetTransCountry(const std::string& key) const {
  const std::string country = Split(key, '_').front();
  return country != "CN" && Find(country) ? country : std::string(dftCountry);
}

CountryInfo CountryModel::GetCountryInfo(const std::string& key) const {
  const std::string wanted = key == "CN" ? std::string(dftCountry) : key;
  const CountryInfo* found = Find(wanted);
  if (!found) found = Find(GetTransCountry(wanted));
  return found ? *found : CountryInfo{};
}

std::vector<CountryInfo> CountryModel::GetAllCountry() const {
  std::vector<CountryInfo> countries;
  std::ranges::copy_if(MapCountryCfg, std::back_inserter(countries),
                       [](const CountryInfo& country) { return country.key.find('_') == country.key.npos; });
  std::ranges::stable_sort(countries, std::less(), &CountryInfo::name);
  return countries;
}
