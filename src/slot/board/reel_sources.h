#pragma once
// Where a reel's symbols come from: the server's result, a strip of fillers, and random replacements. Fillers are
// symbols that roll by, and belong to no result.

#include <functional>
#include <optional>
#include <vector>

class UISGReel;

struct ServerResultCfg {
  std::vector<int> FinalValues;  // the visible rows, from the top
  std::vector<int> DownValues;   // the hidden rows below, the nearest first
  std::vector<int> UpValues;     // the hidden rows above; only the first one counts
  // The result's symbols that haven't entered the reel yet, from above the window to below it. The last one enters
  // first.
  std::vector<int> ResultCache;

  // Stores a result of the server. Lists that are null become empty. Without `values`, ResultCache keeps its old
  // symbols.
  void InitResult(const std::vector<int>* values, const std::vector<int>* downWheel, const std::vector<int>* upWheel,
                  bool bShowLog);
  void Reset();
  // Fills ResultCache with a symbol for each cell that enters during the stop; -1, a filler, if the server sent none.
  void FitCache(int rows, int below, bool hasAbove);
};

struct LocalResultConfig {
  // Fillers that are several cells high. If `check` is true for a symbol of the strip, it is the first part of such a
  // filler. The next maxL - 1 symbols are then replaced by the other parts, which `replace` returns.
  struct LongRandom {
    std::function<bool(UISGReel&, int value)> check, endCheck;
    std::function<int(UISGReel&, int symbolID)> replace, endReplace;
    int maxL = 0;
  };

  int LocalRandomIndex = -1;  // index in LocalRandomValues of the filler that entered last
  std::vector<int> LocalFinalValues, LocalRandomValues;
  std::optional<LongRandom> longRandom;
  // While a filler of several cells enters: index in LocalRandomValues of the first symbol after it; -1: none enters.
  int replaceIndex = -1;

  void InitResult(std::vector<int> values, std::vector<int> randomValues);
  int GetRandom(UISGReel& reel);  // returns the next filler of the strip; -1: there is no strip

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
  // draws a symbol from the list; if the list is empty, returns symbolId and logs an error
  int GetRandomSymbolIdByWeight() const;
};
