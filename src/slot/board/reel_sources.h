#pragma once
// Where a reel's symbols come from: the server's result, or a strip of random symbols that only roll by.

#include <functional>
#include <optional>
#include <vector>

class UISGReel;

struct ServerResultCfg {
  std::vector<int> FinalValues;  // the visible rows, from the top
  std::vector<int> DownValues;   // the hidden rows below, the nearest first
  std::vector<int> UpValues;     // the hidden rows above; only the first one is used
  // The result's symbols that haven't entered the reel yet. The last one enters first.
  std::vector<int> ResultCache;

  // Stores the server's symbols for this reel: the visible rows, the hidden rows below and those above. Each list may
  // be null.
  void InitResult(const std::vector<int>* values, const std::vector<int>* downWheel, const std::vector<int>* upWheel,
                  bool bShowLog);
  void Reset();
  // Fills ResultCache. Symbols that the server didn't send become -1, a random symbol.
  void FitCache(int rows, int below, bool hasAbove);
};

struct LocalResultConfig {
  // Random symbols that are several cells high, such as a tall wild.
  // - check: true for the first part that enters the reel
  // - replace: returns the symbol for each following part
  // - endCheck: true for any other symbol that must be replaced
  // - endReplace: returns the symbol that replaces it
  // - maxL: height in cells
  struct LongRandom {
    std::function<bool(UISGReel&, int value)> check, endCheck;
    std::function<int(UISGReel&, int symbolID)> replace, endReplace;
    int maxL = 0;
  };

  int LocalRandomIndex = -1;  // index in LocalRandomValues of the last shown symbol
  std::vector<int> LocalFinalValues, LocalRandomValues;
  std::optional<LongRandom> longRandom;
  // While a tall symbol (longRandom) enters the reel: index in LocalRandomValues of the symbol after it; else -1.
  int replaceIndex = -1;

  void InitResult(std::vector<int> values, std::vector<int> randomValues);
  int GetRandom(UISGReel& reel);  // returns the next symbol of LocalRandomValues; -1: the list is empty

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
