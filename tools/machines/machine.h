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
  std::vector<int> counts;  // number on each reel, or in each column if each cell is a reel
  int stack = 1;            // height of the symbol in cells
};
// A set of reels. What isn't set here is the machine's.
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::vector<std::size_t> rows;  // number of rows: one for all reels, or one for each reel
  std::size_t reels = 0;
  int lines = -1;        // number of paylines; -1: the machine's; 0: pays ways
  bool isCells = false;  // true: the game shows each cell as a reel of its own; the server still draws whole reels
  bool hasOnlyExtras = false;
  std::size_t openRows = 0;  // number of rows, from the bottom, that are always open and have all paylines; 0: all rows
  int offset = 0;  // number of cells by which the strips are turned, so that a player's first board isn't almost a win
  // IDs that the game replaces by other symbols while the reels turn; the server never sends them
  std::vector<int> standIns;
};
struct Jackpot {
  int type;              // type of its counter in the game
  int multiple;          // factor of the bet; no two jackpots may have the same, since the game tells them apart by it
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
  bool plainFillers = false;  // true: while the reels turn, only symbols that pay roll by
  std::vector<Symbol> symbols;
  std::vector<int> wilds, scatters;
  std::vector<Wheel> wheels;  // the first is the base game's, the second the free game's
  int lines = 20;
  int baseBets = 0;               // number of base bets in a bet; 0: the number of paylines
  std::vector<Jackpot> jackpots;  // the lowest first; the server counts them from 0
  std::map<int, int> freeSpins;   // number of free spins by number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // Settings of this machine alone: `ownConfig` for the game, `ownRules` for the gateway. `ownRules` may have
  //   levels          the lowest bets that open the machine's jackpots and meters
  //   jackpotBets     the lowest bets that open the jackpots; default: `levels`
  //   jackpotWheels   IDs of the wheels whose reels can win jackpots; default: the first wheel
  //   jackpotsApart   true: a reply's `baseWin` doesn't include jackpots, and the game adds them itself
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

// Returns `count` paylines, which go up or down by at most one row from reel to reel.
std::vector<std::vector<int>> Lines(std::size_t reels, std::size_t rows, std::size_t count);
