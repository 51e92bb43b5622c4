#pragma once
// What a stand-in machine is made of. Each has a file here, theme10000.cpp and so on, that ends with
//
//   Machine Theme10000::Content() { return {...}; }

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

struct Symbol {
  int id;
  int count;              // on each reel
  std::vector<int> pays;  // for 3, 4, 5 ... in a row, in base bets
};
// A symbol that is not on all reels alike.
struct Extra {
  int id;
  std::vector<int> counts;  // on each reel, or in each column of a board whose cells are reels
  int stack = 1;            // so many below each other, each time
};
// A board with its reels. What it leaves open is as the machine says.
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::vector<std::size_t> rows;  // one number for all reels, or one for each
  std::size_t reels = 0;
  int lines = -1;             // 0: it pays all ways
  bool isCells = false;       // in the game each cell is a reel of its own; the server draws whole reels all the same
  bool isApart = false;       // with none of the machine's symbols but its extras
  std::size_t openRows = 0;   // the lowest ones, on which all lines lie; 0: all rows
  int begins = 0;             // its strips do so much later: the first board that a player sees promises nothing
  std::vector<int> standIns;  // ids that the server never sends: they roll by, and the game shows others for them
};
struct Jackpot {
  int type;              // its counter in the game
  int multiple;          // of the bet; the game tells them apart by it, so each has its own
  bool isFixed = false;  // it does not climb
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
  std::vector<int> wilds, scatters;
  std::vector<Wheel> wheels;  // the first is the base game's, the second the free game's
  int lines = 20;
  int baseBets = 0;               // in a bet; 0: as many as there are lines
  std::vector<Jackpot> jackpots;  // the lowest first; the server counts them from 0
  std::map<int, int> freeSpins;   // by the number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // What no other machine has, for the game and for the gateway.
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

// So many lines that step by one row at most.
std::vector<std::vector<int>> Lines(std::size_t reels, std::size_t rows, std::size_t count);
