#include "slot/models/jackpot_model.h"

#include "api/json.h"
#include "api/server_clock.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "engine/random.h"
#include "ui/release_manager.h"

namespace {

constexpr int kDefaultMul = 10, kDefaultMaxMul = 1000;

template <class Map, class Rows, class Key, class Value>
void AddRows(Map& map, const Rows& rows, Key key, Value value) {
  for (const auto& row : rows)
    if (!map.emplace(row.*key, std::invoke(value, row)).second)
      LogWarning("error repeat key " + std::to_string(row.*key));
}

// Draws the random part of a jackpot's amount, as a fraction of its base value.
template <class Row>
void DrawOffset(Row& row) {
  row.random_min = Random::Float(1, row.incre_random * 1000 + 1) / 1000;
}
template <class Row>
float Offset(Row& row) {
  if (row.random_min <= 0) DrawOffset(row);
  return row.random_min;
}
template <class Row>
std::int64_t Upper(Row& row, std::int64_t base) {
  return BoundedAmount((row.incre_max + 1 + Offset(row)) * float(base));
}
template <class Row>
std::int64_t Lower(Row& row, std::int64_t base) {
  return BoundedAmount((row.incre_min + 1 + Offset(row)) * float(base));
}
template <class Row>
std::int64_t Start(Row& row, std::int64_t base, std::int64_t now) {
  const float part = row.incre_time > 0 ? float(now % row.incre_time) / float(row.incre_time) : 0;
  return BoundedAmount((Offset(row) + (row.incre_max * part + 1)) * float(base));
}

}  // namespace

void JackPotModel::OnInit() {
  ReleaseManager::Instance().LoadJson("JackPotConfig", {},
                                      [this](const AssetRef<TextAsset>& text) { TakeConfig(text->text); });
}

void JackPotModel::TakeConfig(const std::string& json) {
  const auto config = GetUtility<IJson>()->Decode<JackPotConfig>(json);
  if (!config) return;
  AddRows(themes_, config->JPThemeCfg, &JPThemeCfg::jp_mul, std::identity());
  LogInfo("HandleLocalJackPotCfg Finish ");
  AddRows(systems_, config->JPSystemCfg, &JPSystemCfg::jp_scene_type, std::identity());
  LogInfo("HandleLocalJPSystemCfg Finish ");
  AddRows(maxMultiples_, config->JPThemeMaxMulCfg, &JPThemeMaxMulCfg::playID, &JPThemeMaxMulCfg::max_jp_mul);
  LogInfo("HandleLocalJPMaxMulCfg Finish ");
}

JPThemeCfg& JackPotModel::ThemeRow(int jpMul) {
  const auto found = themes_.find(jpMul);
  return found == themes_.end() ? themes_[kDefaultMul] : found->second;
}
JPSystemCfg* JackPotModel::SystemRow(JPSystemType type) {
  const auto found = systems_.find(int(type));
  return found == systems_.end() ? nullptr : &found->second;
}
const JPSystemCfg* JackPotModel::GetJPSystemCfg(JPSystemType type) const {
  const auto found = systems_.find(int(type));
  return found == systems_.end() ? nullptr : &found->second;
}
int JackPotModel::GetJPMaxMul(int playId) const {
  const auto found = maxMultiples_.find(playId);
  return found == maxMultiples_.end() ? kDefaultMaxMul : found->second;
}

void JackPotModel::ResetJPThemeRandomValue(int jpMul) { DrawOffset(ThemeRow(jpMul)); }
std::int64_t JackPotModel::GetJPThemeMaxValue(int jpMul, std::int64_t theBet) {
  return Upper(ThemeRow(jpMul), theBet * jpMul);
}
std::int64_t JackPotModel::GetJPThemeMinValue(int jpMul, std::int64_t theBet) {
  return Lower(ThemeRow(jpMul), theBet * jpMul);
}
std::int64_t JackPotModel::GetJPThemeInitValue(int jpMul, std::int64_t theBet) {
  const std::int64_t now = GetArchitecture().GetSystem<IServerClock>()->GetServerTime();
  return Start(ThemeRow(jpMul), theBet * jpMul, now);
}

void JackPotModel::ResetJPSystemRandomValue(JPSystemType type) {
  if (JPSystemCfg* row = SystemRow(type)) DrawOffset(*row);
}
std::int64_t JackPotModel::GetJPSystemBaseValue(JPSystemType type) const {
  const JPSystemCfg* row = GetJPSystemCfg(type);
  return row ? std::int64_t(row->incre_base) * row->jp_mul : 0;
}
std::int64_t JackPotModel::GetJPSystemMaxValue(JPSystemType type, std::int64_t baseValue) {
  JPSystemCfg* row = SystemRow(type);
  return row ? Upper(*row, baseValue == -1 ? GetJPSystemBaseValue(type) : baseValue) : 0;
}
std::int64_t JackPotModel::GetJPSystemMinValue(JPSystemType type, std::int64_t baseValue) {
  JPSystemCfg* row = SystemRow(type);
  return row ? Lower(*row, baseValue == -1 ? GetJPSystemBaseValue(type) : baseValue) : 0;
}
std::int64_t JackPotModel::GetJPSystemInitValue(JPSystemType type, std::int64_t baseValue) {
  JPSystemCfg* row = SystemRow(type);
  const std::int64_t now = GetArchitecture().GetSystem<IServerClock>()->GetServerTime();
  return row ? Start(*row, baseValue == -1 ? GetJPSystemBaseValue(type) : baseValue, now) : 0;
}
