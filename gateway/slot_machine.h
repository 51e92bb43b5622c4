#pragma once
// The rules of a machine, as the gateway plays it. They know no players and no messages' road.
//
// A machine is a file in gateway/machines/, which names the machine's own configuration for its strips and lines.
// tools/machines.cpp writes both. What only one machine has is a function, see `own`.

#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "protocol/ThemeCommon.msg.h"

using Chance = std::mt19937_64;

struct SlotMachine {
  using Strip = std::vector<std::int32_t>;
  struct Jackpot {
    std::int32_t multiple = 0;  // of the bet
    std::int32_t serveId = 0;
    std::int64_t unlockBet = 0;
  };

  explicit SlotMachine(const std::string& file);  // throws std::runtime_error with the file's name

  std::int32_t gameType = 0, scene = 0;
  std::vector<std::int64_t> bets;
  std::int64_t defaultBet = 0;
  std::size_t rows = 0, rowsBelow = 0;
  std::int32_t wheel = 0, freeWheel = 0;  // the numbers of their strips
  std::int32_t wild = 0;
  std::vector<std::int32_t> scatters;
  std::map<std::int32_t, std::vector<Strip>> strips;                    // of each reel, by wheel
  std::map<std::int32_t, std::vector<std::vector<std::size_t>>> lines;  // the row in each reel, by wheel
  std::map<std::int32_t, std::vector<std::int32_t>> pays;  // for 3, 4, 5 ... in a row, in stakes of one line
  std::map<std::size_t, std::int32_t> freeSpins;           // by the number of scatters
  std::vector<Jackpot> jackpots;                           // the lowest first

  // Adds to an answer what only this machine says or does. The balance follows what it leaves in baseWin and fgWin.
  std::function<void(Slot2::Rsp_Spin& answer, Chance& chance)> own;

  // One result: what the reels show, in the window and around it, and what that is worth.
  struct Result {
    msg::Sub<Slot2::TWheelInfo> window, above, below;
    std::vector<Slot2::TWinLines> lines;
    std::int64_t win = 0;  // of the lines
    std::int32_t freeSpins = 0;
  };
  Result Draw(std::int32_t wheelId, std::int64_t bet, Chance& chance) const;

  // At which a jackpot stands: it climbs by a fifth of its base, and then begins again.
  static std::int64_t Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t secondsSinceReset);

 private:
  void Judge(Result& result, std::int32_t wheelId, std::int64_t bet) const;
};
