#pragma once
// Sources of a reel's symbols: the server's column, a strip of fillers, and weighted replacements.

#include <functional>
#include <optional>
#include <vector>

class UISGReel;

struct ServerResultCfg {
  std::vector<int> FinalValues;  // the visible rows, from the top
  std::vector<int> DownValues;   // the hidden rows below, the nearest first
  std::vector<int> UpValues;     // the hidden rows above; only the first one counts
  std::vector<int> ResultCache;  // symbols that still enter during the stop, taken from the end

  // Stores a result of the server. Lists that are null become empty. Without `values`, ResultCache keeps its old
  // symbols.
  void InitResult(const std::vector<int>* values, const std::vector<int>* downWheel, const std::vector<int>* upWheel,
                  bool bShowLog);
  void Reset();
  // Fills ResultCache with a symbol for each cell that enters during the stop; -1, a filler, if the server sent none.
  void FitCache(int rows, int below, bool hasAbove);
};

struct LocalResultConfig {
  // Fillers that are several cells high: after one for which `check` is true, the next maxL - 1 are replaced.
  struct LongRandom {
    std::function<bool(UISGReel&, int value)> check, endCheck;
    std::function<int(UISGReel&, int symbolID)> replace, endReplace;
    int maxL = 0;
  };

  int LocalRandomIndex = -1;  // index of the last filler
  std::vector<int> LocalFinalValues, LocalRandomValues;
  std::optional<LongRandom> longRandom;
  int replaceIndex = -1;  // index in the strip at which the long symbol that is entering ends; -1: none is entering

  void InitResult(std::vector<int> values, std::vector<int> randomValues);
  int GetRandom(UISGReel& reel);  // next filler; -1: there is no strip

 private:
  int GetLongReplaceRandom(UISGReel& reel);
};

// Replaces a symbol on the reels by others, drawn by weight.
struct ReelReplaceWeight {
  int symbolId = 0;
  std::vector<int> symbolList, weightList;
  int totalWeight = 0;

  ReelReplaceWeight() = default;
  ReelReplaceWeight(int symbolId, std::vector<int> symbolList, std::vector<int> weightList);
  int GetRandomSymbolIdByWeight() const;  // symbolId, with an error in the log, if the list is empty
};
