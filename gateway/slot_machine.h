#pragma once
// The rules of a machine, as the gateway plays it. They know no players and no messages' road.
//
// A machine is a folder in gateway/machines/. Its rules.json names the machine's own configuration for its strips and
// lines; tools/machines/ writes both. A machine that has what no other has is a class of its own beside that file.

#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <random>

#include "gateway/wishes.h"
#include "protocol/ThemeCommon.msg.h"

using Chance = std::mt19937_64;

class SlotMachine {
 public:
  using Strip = std::vector<std::int32_t>;
  struct Jackpot {
    std::int32_t multiple = 0;  // of the bet
    std::int32_t serveId = 0;
    std::int64_t unlockBet = 0;
  };

  // They throw std::runtime_error with the file's name.
  static std::unique_ptr<SlotMachine> Load(const std::string& file);
  static std::set<std::string> FilesIn(const std::string& folder);  // its machines' files, in an order of their own
  void Read(const std::string& file);
  virtual ~SlotMachine() = default;

  std::int32_t gameType = 0, scene = 0;
  std::vector<std::int64_t> bets, levels;  // levels: the lowest bets that open its jackpots and meters
  std::int64_t defaultBet = 0;
  std::int32_t wheel = 0, freeWheel = 0;  // the numbers of their strips
  std::int32_t wild = 0;
  std::vector<std::int32_t> scatters;
  std::map<std::int32_t, std::vector<Strip>> strips;                    // of each reel, by wheel
  std::map<std::int32_t, std::vector<std::vector<std::size_t>>> lines;  // the row in each reel, by wheel
  std::map<std::int32_t, std::vector<std::int32_t>> pays;  // for 3, 4, 5 ... in a row, in stakes of one line
  std::map<std::size_t, std::int32_t> freeSpins;           // by the number of scatters
  std::vector<Jackpot> jackpots;                           // the lowest first
  std::vector<std::int32_t> jackpotWheels;                 // on which they are won
  bool jackpotsApart = false;                              // the game adds them to the wins of the reels by itself

  // What a spin is to bring, settled before the reels are drawn.
  struct Plan {
    std::int32_t wheel = 0;
    std::int64_t bet = 0;
    const Jackpot* jackpot = nullptr;  // it is won
    std::size_t leastScatters = 0;
    std::optional<Wish> wish;
    bool Wishes(const char* what) const { return wish && wish->what == what; }
  };
  // What the reels show, in the window and around it, and what that is worth.
  struct Result {
    msg::Sub<Slot2::TWheelInfo> window, above, below;
    std::vector<Slot2::TWinLines> lines;
    std::int64_t win = 0;  // of the lines
    std::size_t scatters = 0;
    std::int32_t freeSpins = 0;
  };
  Result Draw(const Plan& plan, Chance& chance) const;
  bool Knows(const Wish& wish) const;

  // At which a jackpot stands: it climbs by a fifth of its base, and then begins again.
  static std::int64_t Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t secondsSinceReset);

  // ---- For what only one machine has ----
  // What it must know of a player stands in his answers. The last one is kept, and each spin takes over its mapInfo.

  virtual void Begin(Slot2::Rsp_Spin&) const {}  // for a player who was never here
  virtual void PlanFreeSpin(const Slot2::Rsp_Spin& last, Plan& plan) const;
  virtual bool Fits(const Result& result, const Plan& plan) const;
  // Adds to an answer of the base game or of a free spin. The balance follows what it leaves in there. It may begin one
  // feature, and name it in the list.
  virtual void Complete(Slot2::Rsp_Spin&, const Plan&, const Result&, Chance&) const {}

 protected:
  virtual void ReadOwn(const nlohmann::json&) {}  // its configuration
  virtual std::vector<std::string> OwnWishes() const { return {}; }
  virtual std::int32_t FreeSpins(const Result& result, std::int32_t wheelId) const;

 private:
  Result Stop(const Plan& plan, Chance& chance) const;
  void Judge(Result& result, const Plan& plan) const;
};
