#pragma once
// Where the symbols of a reel come from: the server's column, a strip of fillers, and weighted stand-ins.

#include <functional>
#include <optional>
#include <vector>

class UISGReel;

struct ServerResultCfg {
  std::vector<int> FinalValues;  // the visible rows, from the top
  std::vector<int> DownValues;   // the hidden rows below, the nearest first
  std::vector<int> UpValues;     // above; only the first counts
  std::vector<int> ResultCache;  // what is still to enter while the reel stops, taken from the end

  // What is not given is emptied. Without values, the cache of before goes on.
  void InitResult(const std::vector<int>* values, const std::vector<int>* downWheel, const std::vector<int>* upWheel,
                  bool bShowLog);
  void Reset();
  // One value for each cell that enters on the way to a stop; where the server gave none, a filler will stand.
  void FitCache(int rows, int below, bool hasAbove);
};

struct LocalResultConfig {
  // Symbols that are several cells high: after one that `check` knows, the next maxL - 1 are replaced.
  struct LongRandom {
    std::function<bool(UISGReel&, int value)> check, endCheck;
    std::function<int(UISGReel&, int symbolID)> replace, endReplace;
    int maxL = 0;
  };

  int LocalRandomIndex = -1;  // of the filler handed out last
  std::vector<int> LocalFinalValues, LocalRandomValues;
  std::optional<LongRandom> longRandom;
  int replaceIndex = -1;  // where the long symbol that enters now ends

  void InitResult(std::vector<int> values, std::vector<int> randomValues);
  int GetRandom(UISGReel& reel);  // -1 without a strip

 private:
  int GetLongReplaceRandom(UISGReel& reel);
};

// Each time the symbol is to appear, one of these does, by weight.
struct ReelReplaceWeight {
  int symbolId = 0;
  std::vector<int> symbolList, weightList;
  int totalWeight = 0;

  ReelReplaceWeight() = default;
  ReelReplaceWeight(int symbolId, std::vector<int> symbolList, std::vector<int> weightList);
  int GetRandomSymbolIdByWeight() const;  // the symbol itself, with a log line, when there is none to choose
};
