#pragma once
// The rules of a machine, as the gateway plays it. They know no players and no messages' road.
//
// A machine is a folder in gateway/machines/. Its rules.json names the machine's own configuration for its strips and
// lines; tools/machines/ writes both. A machine that has what no other has is a class of its own in machine.cpp beside
// that file, with what differs; its namespace has a function `Rules()` that makes one. A spin asks it in this order:
//
//   PlanFreeSpin   on which reels a free spin turns, and at which bet
//   Arrange        what changes on the reels before anything counts: held wilds, coins, one large symbol
//   Judge          lines or ways, scatters, the free spins that they bring
//   Fits           whether that is what was planned or wished for; else the reels are drawn anew, from Arrange on
//   Complete       all that follows: the machine's own messages, meters, features with their whole course
//   Won            what of it the spin has paid
//
// and after that, whenever the player gets there:
//
//   Picked         he chose one of several: the free game that he wants
//   Collected      a feature is paid and its message is empty again: meters that begin anew
//   Returned       what he is told when he comes back to an unfinished turn
//   Tapped         he took what waits beside the reels
//
// A machine may be a prize: features give its free games, and it has no other spins. Its Give begins them.
//
// A feature begins by a place in the answer's list, in Complete. The last one there is played and collected first, and
// free games among them go on after it. Its message says all that it brings, jackpots too: plan.pots prices them and
// begins them anew.
//
// What a machine must remember of a player stands in its own messages of his last answer, plan.last, with a row for
// each bet where that matters; Own<T>() reads them. Only mapInfo goes from answer to answer by itself, and a machine
// whose game does not read it may keep there what it likes.

#include <any>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>

#include "protocol/message.h"
#include "rules/cells.h"

namespace Slot2 {
struct Req_DoPick;
struct Rsp_Spin;
struct TWheelInfo;
struct TWinLines;
struct TWinWays;
}  // namespace Slot2

struct Chance;
class Pots;
class TableGame;
struct Wish;

// A machine's own message inside a part of an answer; an empty one when there is none.
template <class T, class Part>
T Own(const msg::Sub<Part>& part) {
  const auto own = part ? msg::Parse<T>(*part->msgBytes) : nullptr;
  return own ? std::move(*own) : T{};
}

class SlotMachine {
 public:
  using Strip = std::vector<std::int32_t>;
  using Line = std::vector<Cell>;
  struct Jackpot {
    std::int32_t multiple = 0;  // of the bet
    std::int32_t serveId = 0;
    std::int64_t unlockBet = 0;
    bool isFixed = false;  // it does not climb
  };

  // They throw std::runtime_error with the file's name.
  static std::unique_ptr<SlotMachine> Load(const std::string& file);
  static std::set<std::string> FilesIn(const std::string& folder);  // its machines' files, in an order of their own
  void Read(const std::string& file);
  virtual ~SlotMachine() = default;

  std::int32_t gameType = 0, scene = 0;
  bool isPrize = false;                    // the lobby doesn't show it
  std::vector<std::int64_t> bets, levels;  // levels: the lowest bets that open its jackpots and meters
  std::int64_t defaultBet = 0;
  std::int64_t baseBet = 0;               // at the default bet: what the pays count in
  std::int32_t wheel = 0, freeWheel = 0;  // the numbers of their strips
  std::vector<std::int32_t> wilds, scatters;
  std::map<std::int32_t, std::vector<Strip>> strips;       // of each reel, by wheel
  std::map<std::int32_t, std::vector<std::size_t>> rows;   // that each reel shows, or one number for all, by wheel
  std::map<std::int32_t, std::vector<Line>> lines;         // by wheel; one without any pays ways
  std::map<std::int32_t, std::vector<std::int32_t>> pays;  // for 3, 4, 5 ... in a row, in base bets
  std::map<std::size_t, std::int32_t> freeSpins;           // by the number of scatters
  std::vector<Jackpot> jackpots;                           // the lowest first
  std::vector<std::int32_t> jackpotWheels;                 // on which they are won, without any feature
  bool jackpotsApart = false;                              // the game adds them to the wins of the reels by itself

  // What a spin is to bring, settled before the reels are drawn.
  struct Plan {
    std::int32_t wheel = 0;
    std::int32_t lines = 0;  // the number of rows and lines, where it is not that of the strips
    std::int64_t bet = 0;
    const Jackpot* jackpot = nullptr;  // it is won on the reels
    std::size_t leastScatters = 0;
    const Wish* wish = nullptr;             // none: chance decides
    const Slot2::Rsp_Spin* last = nullptr;  // the answer before; none for a player who was never here
    Pots* pots = nullptr;                   // none for him, too
    bool Wishes(const char* what) const;
    std::int32_t Lines() const { return lines ? lines : wheel; }
  };
  // What the reels show, in the window and around it, and what that is worth.
  struct Result {
    msg::Sub<Slot2::TWheelInfo> window, above, below;
    std::vector<Slot2::TWinLines> lines;
    std::vector<Slot2::TWinWays> ways;
    std::int64_t win = 0;  // of both
    std::size_t scatters = 0;
    std::int32_t freeSpins = 0;
    std::any own;  // what Arrange or Judge found out, for Complete
  };
  Result Draw(const Plan& plan, Chance& chance) const;
  bool IsWild(std::int32_t symbol) const { return std::ranges::count(wilds, symbol) != 0; }
  std::int64_t Pay(std::int64_t bet, std::int64_t baseBets) const { return bet * baseBets * baseBet / defaultBet; }
  bool Knows(const Wish& wish) const;

  // At which a jackpot stands: it climbs by a fifth of its base, and then begins again.
  static std::int64_t Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t secondsSinceReset);

  virtual void Begin(Slot2::Rsp_Spin&) const {}                        // for a player who was never here
  virtual void BeginWay(Slot2::Rsp_Spin&) const {}                     // of his own, where others have played
  virtual void Give(Slot2::Rsp_Spin&, std::int32_t /*kind*/) const {}  // free games that a feature has won him
  virtual void PlanFreeSpin(const Slot2::Rsp_Spin& last, Plan& plan) const;
  virtual void Complete(Slot2::Rsp_Spin&, const Plan&, const Result&, Chance&) const {}
  virtual std::int64_t Won(const Slot2::Rsp_Spin& answer) const;
  // False: there is nothing to choose, or not this.
  virtual bool Picked(Slot2::Rsp_Spin&, const Slot2::Req_DoPick&, const Plan&, Chance&) const { return false; }
  virtual std::int64_t WinOf(const Slot2::Rsp_Spin& last, std::int32_t feature) const;  // what its collect pays
  virtual bool BringsMore(const Slot2::Rsp_Spin&) const { return false; }               // than coins: it is worth it
  virtual void Collected(Slot2::Rsp_Spin&, std::int32_t /*feature*/) const {}
  virtual void Returned(Slot2::Rsp_Spin&) const {}
  virtual std::int64_t Tapped(Slot2::Rsp_Spin& /*last*/) const { return 0; }  // how many coins that brings
  virtual const TableGame* CommonGame() const { return nullptr; }  // that its whole table plays: table_game.h

 protected:
  virtual void ReadOwn(const nlohmann::json&) {}  // its configuration
  virtual std::vector<std::string> OwnWishes() const { return {}; }

  virtual void Arrange(Result&, const Plan&, Chance&) const {}
  virtual void Judge(Result& result, const Plan& plan) const;
  // As if wilds lay on these cells: those that have stayed, whole reels. The reels keep what they show.
  void JudgeBelow(std::span<const Cell> wildCells, Result& result, const Plan& plan) const;
  virtual bool Fits(const Result& result, const Plan& plan) const;
  virtual std::int32_t FreeSpins(const Result& result, const Plan& plan) const;
  // How many times a line pays, or all ways of a symbol: the wilds among its cells may say so.
  virtual std::int32_t Times(const Result&, std::span<const Cell>) const { return 1; }

 private:
  void ReadReels(const nlohmann::json& rules, const nlohmann::json& config);
  void ReadJackpots(const nlohmann::json& rules, const nlohmann::json& config);
  Result Stop(const Plan& plan, Chance& chance) const;
  void JudgeLines(Result& result, const Plan& plan, std::span<const Line> table) const;
  void JudgeWays(Result& result, const Plan& plan) const;
  std::int32_t PayOf(std::int32_t symbol, std::size_t count) const;
};
