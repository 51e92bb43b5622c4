#include "slot/config/local_cfg.h"

#include <algorithm>

#include "api/table.h"
#include "engine/audio.h"
#include "engine/log.h"
#include "framework/audio_kit.h"
#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"

namespace {

constexpr float kUsualVolume = 0.5F;  // of what has no row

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

AbstractSlotLocalCfg::~AbstractSlotLocalCfg() = default;

void AbstractSlotLocalCfg::HandleLineWinConfig(std::span<const BaseLineWinConfig> rows) { Append(lines_, rows); }
void AbstractSlotLocalCfg::HandleSymbolUpDown(std::span<const BaseUpDownConfig> rows) { Append(upDown_, rows); }
void AbstractSlotLocalCfg::HandleSymbolReplaceCfg(std::span<const BaseSymbolReplaceConfig> rows) {
  Append(replacements_, rows);
}
void AbstractSlotLocalCfg::HandleFixReelCfg(std::span<const BaseFixReel> rows) {
  Append(fixReels_, rows);
  SortByReel(fixReels_);
}
void AbstractSlotLocalCfg::HandleRandomReelCfg(std::span<const BaseRandomReel> rows) {
  Append(randomReels_, rows);
  SortByReel(randomReels_);
}
void AbstractSlotLocalCfg::HandleLocalTimeCfg(std::span<const BaseTimeConfig> rows) {
  AddRows(times_, rows, &BaseTimeConfig::key, "HandleLocalTimeCfg");
}
void AbstractSlotLocalCfg::HandleLocalSoundCfg(std::span<const BaseSoundConfig> rows) {
  AddRows(sounds_, rows, &BaseSoundConfig::key, "HandleLocalSoundCfg");
}
void AbstractSlotLocalCfg::HandleLocalSymbolMultipleCfg(std::span<const BaseSymbolMultipleConfig> rows) {
  AddRows(multiples_, rows, &BaseSymbolMultipleConfig::ID, "HandleLocalSymbolMultipleCfg");
}
void AbstractSlotLocalCfg::HandleLocalJpMultipleCfg(std::span<const BaseJpMultipleConfig> rows) {
  for (const BaseJpMultipleConfig& row : rows)
    if (std::ranges::find(jackpots_, row.type, &BaseJpMultipleConfig::type) == jackpots_.end())
      jackpots_.push_back(row);
    else
      LogWarning("error repeat key " + std::to_string(row.type));
}
void AbstractSlotLocalCfg::HandlePayTableMultiple(std::span<const BasePayTableMultiple> rows) {
  for (const BasePayTableMultiple& row : rows) payTable_.push_back(row.mul);
}

// --- Asking ---

std::vector<BaseLineWinConfig> AbstractSlotLocalCfg::GetLineWinConfig(int wheelID) const {
  return RowsOf(lines_, wheelID);
}
std::vector<BaseUpDownConfig> AbstractSlotLocalCfg::GetBaseUpDownConfig(int wheelID) const {
  return RowsOf(upDown_, wheelID);
}
std::vector<BaseFixReel> AbstractSlotLocalCfg::GetFixReelList(int wheelID) const { return RowsOf(fixReels_, wheelID); }
std::vector<BaseRandomReel> AbstractSlotLocalCfg::GetRandomReelList(int wheelID) const {
  return RowsOf(randomReels_, wheelID);
}

float AbstractSlotLocalCfg::GetShowLineTime(const SlotGame& slot) const {
  return slot.GetWinLineCount() < 1 ? 1.0F : 3.6F;
}
int AbstractSlotLocalCfg::GetSymbolMult(int symbolId) const {
  const auto found = multiples_.find(symbolId);
  return found == multiples_.end() ? 1 : found->second.multiple;
}
std::vector<ReelReplaceWeight> AbstractSlotLocalCfg::GetSymbolReplaceList(int wheelID) const {
  std::vector<ReelReplaceWeight> rules;
  for (const BaseSymbolReplaceConfig& row : RowsOf(replacements_, wheelID))
    rules.emplace_back(row.symbolId, row.symbolList, row.weightList);
  return rules;
}

float AbstractSlotLocalCfg::operator[](const std::string& key) const {
  const auto found = times_.find(key);
  if (found != times_.end()) return float(found->second.waitTime) / 1000;
  LogWarning("PlayTimeConfig is not exist:" + key);
  return 0;
}
void AbstractSlotLocalCfg::SetWaitTime(const std::string& key, int milliseconds) {
  const auto found = times_.find(key);
  if (found != times_.end()) found->second.waitTime = milliseconds;
}

void AbstractSlotLocalCfg::SetSoundVolume(const std::string& key, int thousandths, bool isMusic) {
  const auto found = sounds_.find(key);
  if (found == sounds_.end()) return;
  found->second.soundRate = thousandths;
  if (isMusic && AudioKit::MusicPlayer()) AudioKit::MusicPlayer()->volume = float(thousandths) / 1000;
}
float AbstractSlotLocalCfg::GetSoundVolume(const std::string& key, bool) const {
  const auto found = sounds_.find(key);
  return found == sounds_.end() ? kUsualVolume : float(found->second.soundRate) / 1000;
}
