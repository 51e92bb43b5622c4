#include "slot/board/reel_sources.h"

#include <algorithm>
#include <string>

#include "engine/log.h"
#include "engine/random.h"

namespace {

void PrintArray(const std::vector<int>& values) {
  std::string line = "Reelvalues:";
  for (const int value : values) line += std::to_string(value) + ',';
  LogInfo(line);
}

}  // namespace

void ServerResultCfg::InitResult(const std::vector<int>* values, const std::vector<int>* downWheel,
                                 const std::vector<int>* upWheel, bool bShowLog) {
  const auto copy = [](const std::vector<int>* from) { return from ? *from : std::vector<int>(); };
  FinalValues = copy(values);
  UpValues = copy(upWheel);
  DownValues = copy(downWheel);
  if (values) ResultCache = *values;
  if (!UpValues.empty()) ResultCache.insert(ResultCache.begin(), UpValues.front());
  ResultCache.insert(ResultCache.end(), DownValues.begin(), DownValues.end());
  if (!bShowLog) return;
  PrintArray(UpValues);
  PrintArray(FinalValues);
  PrintArray(DownValues);
}

void ServerResultCfg::Reset() {
  std::ranges::fill(UpValues, 0);
  std::ranges::fill(DownValues, 0);
}

void ServerResultCfg::FitCache(int rows, int below, bool hasAbove) {
  const auto add = [this](const std::vector<int>& from, int count) {
    for (int i = 0; i < count; ++i) ResultCache.push_back(std::size_t(i) < from.size() ? from[std::size_t(i)] : -1);
  };
  ResultCache.clear();
  add(UpValues, hasAbove ? 1 : 0);
  add(FinalValues, rows);
  add(DownValues, below);
}

void LocalResultConfig::InitResult(std::vector<int> values, std::vector<int> randomValues) {
  LocalFinalValues = std::move(values);
  LocalRandomValues = std::move(randomValues);
  LocalRandomIndex = LocalRandomValues.empty() ? -1 : Random::Int(0, int(LocalRandomValues.size()));
}

int LocalResultConfig::GetRandom(UISGReel& reel) {
  if (LocalRandomValues.empty()) return LocalRandomIndex = -1;
  LocalRandomIndex = (LocalRandomIndex + 1) % int(LocalRandomValues.size());
  return longRandom ? GetLongReplaceRandom(reel) : LocalRandomValues[std::size_t(LocalRandomIndex)];
}

int LocalResultConfig::GetLongReplaceRandom(UISGReel& reel) {
  const int value = LocalRandomValues[std::size_t(LocalRandomIndex)];
  if (replaceIndex == LocalRandomIndex)
    replaceIndex = -1;
  else if (replaceIndex != -1)
    return longRandom->replace(reel, value);
  if (longRandom->check(reel, value)) {
    replaceIndex = (LocalRandomIndex + longRandom->maxL) % int(LocalRandomValues.size());
    return value;
  }
  return longRandom->endCheck(reel, value) ? longRandom->endReplace(reel, value) : value;
}

ReelReplaceWeight::ReelReplaceWeight(int symbolId, std::vector<int> symbols, std::vector<int> weights)
    : symbolId(symbolId) {
  if (symbols.size() != weights.size()) return;
  for (std::size_t i = 0; i < symbols.size(); ++i) {
    if (weights[i] <= 0) continue;
    symbolList.push_back(symbols[i]);
    weightList.push_back(weights[i]);
    totalWeight += weights[i];
  }
}

int ReelReplaceWeight::GetRandomSymbolIdByWeight() const {
  if (symbolList.empty()) {
    LogError("Symbol list or weight list is not properly initialized.");
    return symbolId;
  }
  int draw = Random::Int(0, totalWeight);
  std::size_t i = 0;
  while (i + 1 < symbolList.size() && draw >= weightList[i]) draw -= weightList[i++];
  return symbolList[i];
}
