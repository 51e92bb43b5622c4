#pragma once
// What a stand-in machine is made of. Each has a file here, theme10000.cpp and so on, that ends with
//
//   Machine Theme10000::Content() { return {...}; }

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

struct Symbol {
  int id;
  int count;              // on each reel
  std::vector<int> pays;  // for 3, 4, 5 ... in a row, in stakes of one line
};
// A symbol that is not on all reels alike.
struct Extra {
  int id;
  std::vector<int> counts;  // on each reel
};
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::size_t rows = 0;  // 0: as many as the machine
};
struct Jackpot {
  int type;      // its counter in the game
  int multiple;  // of the bet
};
struct Sounds {
  int volume;  // in thousandths
  std::vector<std::string> names;
};
struct Machine {
  std::string name;
  int gameType, scene;
  std::size_t reels, rows;
  bool plainFillers = false;  // while its reels turn, only symbols that pay roll by
  std::vector<Symbol> symbols;
  int wild;
  std::vector<int> scatters;
  std::vector<Wheel> wheels;            // the first is the base game's, the second the free game's
  std::vector<std::vector<int>> lines;  // none: twenty, spread over the rows of each wheel
  std::vector<Jackpot> jackpots;        // the lowest first; the server counts them from 0
  ordered_json freeSpins;               // by the number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // What no other machine has, for the game and for the gateway.
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

extern const std::vector<std::vector<int>> kThirtyLines;  // for five reels with three rows
