#pragma once
// The content of a stand-in machine. Each machine has a file here, theme10000.cpp and so on, which ends with
//
//   Machine Theme10000::Content() { return {...}; }

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

struct Symbol {
  int id;
  int count;              // number on each reel
  std::vector<int> pays;  // for 3, 4, 5 ... in a row, in base bets
};
// A symbol whose number differs from reel to reel.
struct Extra {
  int id;
  std::vector<int> counts;  // on each reel, or in each column of a board whose cells are reels
  int stack = 1;            // height of the symbol in cells
};
// A board with its reels. What isn't set is the same as for the machine.
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::vector<std::size_t> rows;  // one number for all reels, or one for each reel
  std::size_t reels = 0;
  int lines = -1;             // -1: the machine's number; 0: it pays ways
  bool isCells = false;       // in the game each cell is a reel of its own; the server still draws whole reels
  bool isApart = false;       // has only its extras, and not the machine's symbols
  std::size_t openRows = 0;   // the lowest rows, which have all lines; 0: all rows
  int begins = 0;             // offset into its strips, so that a player's first board raises no hopes
  std::vector<int> standIns;  // IDs that only roll by, replaced by other symbols; the server never sends them
};
struct Jackpot {
  int type;              // type of its counter in the game
  int multiple;          // multiple of the bet; different for each jackpot, since the game finds jackpots by it
  bool isFixed = false;  // true: the jackpot doesn't grow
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
  int baseBets = 0;               // in a bet; 0: the number of lines
  std::vector<Jackpot> jackpots;  // the lowest first; the server counts them from 0
  std::map<int, int> freeSpins;   // by the number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // What only this machine has, for the game and for the gateway.
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

// Returns `count` lines, which go up or down by at most one row from reel to reel.
std::vector<std::vector<int>> Lines(std::size_t reels, std::size_t rows, std::size_t count);
