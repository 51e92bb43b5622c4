#include "slot/config/local_cfg.h"

#include <algorithm>
#include <map>

#include "api/table.h"
#include "engine/audio.h"
#include "engine/log.h"
#include "framework/audio_kit.h"
#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/config/config_rows.h"

namespace {

constexpr float kDefaultVolume = 0.5F;  // volume of sounds that the configuration doesn't list

template <class Map, class Rows, class Key>
void AddRows(Map& map, const Rows& rows, Key key, const char* what) {
  for (const auto& row : rows)
    if (!map.emplace(row.*key, row).second) {
      if constexpr (std::is_same_v<typename Map::key_type, int>)
        LogWarning("error repeat key " + std::to_string(row.*key));
      else
        LogWarning("error repeat key " + row.*key);
    }
  LogInfo(std::string(what) + " Finish");
}

template <class Table>
void SortByReel(Table& table) {
  for (auto& [wheel, rows] : table) std::ranges::stable_sort(rows, {}, [](const auto& row) { return row.reelID; });
}

template <class Row>
std::vector<Row> RowsOf(const std::map<int, std::vector<Row>>& table, int wheelID) {
  const auto found = table.find(wheelID);
  return found == table.end() ? std::vector<Row>() : found->second;
}
template <class Row>
void Append(std::map<int, std::vector<Row>>& table, std::span<const Row> rows) {
  for (const Row& row : rows) table[row.wheelID].push_back(row);
}

}  // namespace

std::optional<BigWinStyle> AbstractSlotLocalCfg::BigWins() const { return {}; }

struct AbstractSlotLocalCfg::Rows {
  template <class Row>
  using ByWheel = std::map<int, std::vector<Row>>;
  ByWheel<BaseFixReel> fixReels;
  ByWheel<BaseRandomReel> randomReels;
  ByWheel<BaseLineWinConfig> lines;
  ByWheel<BaseUpDownConfig> upDown;
  ByWheel<BaseSymbolReplaceConfig> replacements;
  std::map<std::string, BaseTimeConfig> times;
  std::map<std::string, BaseSoundConfig> sounds;
  std::map<int, BaseSymbolMultipleConfig> multiples;
  std::vector<BaseJpMultipleConfig> jackpots;
  std::vector<std::string> payTable;
};
AbstractSlotLocalCfg::AbstractSlotLocalCfg() : rows_(std::make_unique<Rows>()) {}
AbstractSlotLocalCfg::~AbstractSlotLocalCfg() = default;

void AbstractSlotLocalCfg::HandleLineWinConfig(std::span<const BaseLineWinConfig> rows) { Append(rows_->lines, rows); }
void AbstractSlotLocalCfg::HandleSymbolUpDown(std::span<const BaseUpDownConfig> rows) { Append(rows_->upDown, rows); }
void AbstractSlotLocalCfg::HandleSymbolReplaceCfg(std::span<const BaseSymbolReplaceConfig> rows) {
  Append(rows_->replacements, rows);
}
void AbstractSlotLocalCfg::HandleFixReelCfg(std::span<const BaseFixReel> rows) {
  Append(rows_->fixReels, rows);
  SortByReel(rows_->fixReels);
}
void AbstractSlotLocalCfg::HandleRandomReelCfg(std::span<const BaseRandomReel> rows) {
  Append(rows_->randomReels, rows);
  SortByReel(rows_->randomReels);
}
void AbstractSlotLocalCfg::HandleLocalTimeCfg(std::span<const BaseTimeConfig> rows) {
  AddRows(rows_->times, rows, &BaseTimeConfig::key, "HandleLocalTimeCfg");
}
void AbstractSlotLocalCfg::HandleLocalSoundCfg(std::span<const BaseSoundConfig> rows) {
  AddRows(rows_->sounds, rows, &BaseSoundConfig::key, "HandleLocalSoundCfg");
}
void AbstractSlotLocalCfg::HandleLocalSymbolMultipleCfg(std::span<const BaseSymbolMultipleConfig> rows) {
  AddRows(rows_->multiples, rows, &BaseSymbolMultipleConfig::ID, "HandleLocalSymbolMultipleCfg");
}
void AbstractSlotLocalCfg::HandleLocalJpMultipleCfg(std::span<const BaseJpMultipleConfig> rows) {
  for (const BaseJpMultipleConfig& row : rows)
    if (std::ranges::find(rows_->jackpots, row.type, &BaseJpMultipleConfig::type) == rows_->jackpots.end())
      rows_->jackpots.push_back(row);
    else
      LogWarning("error repeat key " + std::to_string(row.type));
}
void AbstractSlotLocalCfg::HandlePayTableMultiple(std::span<const BasePayTableMultiple> rows) {
  for (const BasePayTableMultiple& row : rows) rows_->payTable.push_back(row.mul);
}

// --- Queries ---

const std::vector<std::string>& AbstractSlotLocalCfg::PayTableMultiple() const { return rows_->payTable; }
const std::vector<BaseJpMultipleConfig>& AbstractSlotLocalCfg::JpMultipleConfig() const { return rows_->jackpots; }
std::vector<BaseLineWinConfig> AbstractSlotLocalCfg::GetLineWinConfig(int wheelID) const {
  return RowsOf(rows_->lines, wheelID);
}
std::vector<BaseUpDownConfig> AbstractSlotLocalCfg::GetBaseUpDownConfig(int wheelID) const {
  return RowsOf(rows_->upDown, wheelID);
}
std::vector<BaseFixReel> AbstractSlotLocalCfg::GetFixReelList(int wheelID) const {
  return RowsOf(rows_->fixReels, wheelID);
}
std::vector<BaseRandomReel> AbstractSlotLocalCfg::GetRandomReelList(int wheelID) const {
  return RowsOf(rows_->randomReels, wheelID);
}

float AbstractSlotLocalCfg::GetShowLineTime(const SlotGame& slot) const {
  return slot.GetWinLineCount() < 1 ? autoPause.none : autoPause.lines;
}
int AbstractSlotLocalCfg::GetSymbolMult(int symbolId) const {
  const auto found = rows_->multiples.find(symbolId);
  return found == rows_->multiples.end() ? 1 : found->second.multiple;
}
std::vector<ReelReplaceWeight> AbstractSlotLocalCfg::GetSymbolReplaceList(int wheelID) const {
  std::vector<ReelReplaceWeight> rules;
  for (const BaseSymbolReplaceConfig& row : RowsOf(rows_->replacements, wheelID))
    rules.emplace_back(row.symbolId, row.symbolList, row.weightList);
  return rules;
}

float AbstractSlotLocalCfg::operator[](const std::string& key) const {
  const auto found = rows_->times.find(key);
  if (found != rows_->times.end()) return float(found->second.waitTime) / 1000;
  LogWarning("PlayTimeConfig is not exist:" + key);
  return 0;
}
void AbstractSlotLocalCfg::SetWaitTime(const std::string& key, int milliseconds) {
  const auto found = rows_->times.find(key);
  if (found != rows_->times.end()) found->second.waitTime = milliseconds;
}

void AbstractSlotLocalCfg::SetSoundVolume(const std::string& key, int thousandths, bool isMusic) {
  const auto found = rows_->sounds.find(key);
  if (found == rows_->sounds.end()) return;
  found->second.soundRate = thousandths;
  if (isMusic && AudioKit::MusicPlayer()) AudioKit::MusicPlayer()->volume = float(thousandths) / 1000;
}
float AbstractSlotLocalCfg::GetSoundVolume(const std::string& key, bool) const {
  const auto found = rows_->sounds.find(key);
  return found == rows_->sounds.end() ? kDefaultVolume : float(found->second.soundRate) / 1000;
}
