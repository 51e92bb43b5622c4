#pragma once
// Describes the content of a stand-in machine: its symbols, reels, jackpots and sounds. Each machine has a file in this
// folder, theme10000.cpp and so on. At its end is the function that returns the content:
//
//   Machine Theme10000::Content() { return {...}; }

#include <nlohmann/json.hpp>

using nlohmann::ordered_json;

struct Symbol {
  int id;
  int count;              // how often the symbol is on each reel
  std::vector<int> pays;  // what 3, 4, 5 ... of them in a row pay, in base bets
};
// A symbol that isn't equally often on all reels.
struct Extra {
  int id;
  // How often the symbol is on each reel; if each cell has its own reel, on the reels of each column.
  std::vector<int> counts;
  int stack = 1;  // number of cells one below the other that show the symbol
};
// A set of reels. Values that aren't set here are taken from the machine.
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::vector<std::size_t> rows;  // number of rows of each reel; a single number is for all reels
  std::size_t reels = 0;
  // Number of paylines. 0: no paylines; equal symbols on adjacent reels pay in any row. -1: as many as the machine has.
  int lines = -1;
  // True: in the game, each cell turns as a small reel of its own; the server still draws whole reels.
  bool isCells = false;
  bool hasOnlyExtras = false;
  // If only some rows are open at first: their number, counted from the bottom. All paylines are in these rows. 0: all
  // rows are open.
  std::size_t openRows = 0;
  // By how many cells the reels are turned at first. Chosen so that a new player's first board isn't almost a win.
  int offset = 0;
  // IDs that stand for other symbols. The game shows those symbols instead while the reels turn. The server never sends
  // these IDs.
  std::vector<int> standIns;
};
struct Jackpot {
  int type;  // the kind of counter with which the game shows the jackpot
  // The jackpot is this factor times the bet. Each jackpot needs another factor, because the game uses it to tell them
  // apart.
  int multiple;
  bool isFixed = false;  // true: the jackpot doesn't grow
};
struct Sounds {
  int volume;  // volume of these sounds, in thousandths
  std::vector<std::string> names;
};
struct Machine {
  std::string name;
  int gameType, scene;
  std::size_t reels, rows;
  bool plainFillers = false;  // true: while the reels turn, only symbols that pay are shown on them
  std::vector<Symbol> symbols;
  std::vector<int> wilds, scatters;
  std::vector<Wheel> wheels;  // the first one is for the base game, the second one for free games
  int lines = 20;
  int baseBets = 0;               // a bet is this number of base bets; 0: as many as there are paylines
  std::vector<Jackpot> jackpots;  // sorted from the lowest to the highest; the server counts them from 0
  std::map<int, int> freeSpins;   // number of free spins won by each number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // Settings that only this machine has. `ownConfig` is for the game, and `ownRules` is for the gateway. `ownRules` may
  // have:
  //   levels          the lowest bets that open the machine's jackpots and meters
  //   jackpotBets     the lowest bets that open the jackpots; default: `levels`
  //   jackpotWheels   IDs of the sets of reels that can win jackpots; default: the first set
  //   jackpotsApart   true: `baseWin` in a reply doesn't include jackpots, so the game adds them itself
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

// Makes `count` paylines. From one reel to the next, a line goes up or down by at most one row.
std::vector<std::vector<int>> Lines(std::size_t reels, std::size_t rows, std::size_t count);
