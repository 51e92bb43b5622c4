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
  // Fillers that are several cells high, such as a tall wild. Each cell shows a part of the filler, with a symbol
  // number of its own. `check`: true if a symbol of the strip is the first part. `replace`: returns the parts for the
  // following cells. `maxL`: number of cells.
  struct LongRandom {
    std::function<bool(UISGReel&, int value)> check, endCheck;
    std::function<int(UISGReel&, int symbolID)> replace, endReplace;
    int maxL = 0;
  };

  int LocalRandomIndex = -1;  // index in LocalRandomValues, the strip of fillers, of the last one that was shown
  std::vector<int> LocalFinalValues, LocalRandomValues;
  std::optional<LongRandom> longRandom;
  // While the parts of a tall filler (longRandom) enter the reel: index in LocalRandomValues of the first symbol after
  // them; otherwise -1.
  int replaceIndex = -1;

  void InitResult(std::vector<int> values, std::vector<int> randomValues);
  int GetRandom(UISGReel& reel);  // returns the next symbol of the strip LocalRandomValues; -1: the strip is empty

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
