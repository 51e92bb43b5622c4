#pragma once
// The rules of a machine in the gateway. Each machine has a folder in gateway/machines/ with a rules.json. If it has
// rules of its own, a class in machine.cpp overrides some functions. A spin calls them in this order:
//
//   PlanFreeSpin   chooses the reels and the bet of a free spin
//   ModifyReels    changes the reels before anything counts: sticky wilds, coins, one large symbol
//   EvaluateWins   finds wins on lines or ways, scatters, and the free spins that they bring
//   Fits           checks whether the result was planned or wished for; if not, the reels are drawn again
//   Complete       adds all that follows: the machine's own messages, meters, features with all their results
//   Won            returns what the spin has won
//
// Later calls, when the player gets there:
//
//   Picked         after a choice, such as between kinds of free games
//   Collected      after a feature was paid and its message cleared: resets meters
//   Returned       before the last reply is sent again at a re-entry
//   Tapped         after a tap on something beside the reels
//
// To begin a feature, Complete adds it to the reply's featureList. The last feature in this list is played first.
//
// A player's progress is saved in the machine's own messages within the last reply, plan.last. OwnMessage<T>() reads
// them. Only mapInfo is copied from reply to reply.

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

struct Rng;
class PlayerJackpots;
class TableGame;
struct Wish;

// Returns the machine's own message inside a part of a reply, or an empty message if there is none.
template <class T, class Part>
T OwnMessage(const msg::Sub<Part>& part) {
  const auto own = part ? msg::Parse<T>(*part->msgBytes) : nullptr;
  return own ? std::move(*own) : T{};
}

class SlotMachine {
 public:
  using Strip = std::vector<std::int32_t>;
  using Line = std::vector<Cell>;
  struct Jackpot {
    std::int32_t multiple = 0;  // worth as a multiple of the bet
    std::int32_t serveId = 0;
    std::int64_t unlockBet = 0;
    bool isFixed = false;  // true if the jackpot doesn't grow
  };

  // Load, FilesIn and Read throw std::runtime_error with the file's name.
  static std::unique_ptr<SlotMachine> Load(const std::string& file);
  static std::set<std::string> FilesIn(const std::string& folder);  // rules.json of each machine, sorted
  void Read(const std::string& file);
  virtual ~SlotMachine() = default;

  std::int32_t gameType = 0, scene = 0;
  bool isPrize = false;  // true if the machine isn't in the lobby; players win its free games in a feature
  std::vector<std::int64_t> bets, levels;  // `levels`: the lowest bets that open the machine's jackpots and meters
  std::int64_t defaultBet = 0;
  std::int64_t baseBet = 0;               // unit of `pays`: the coins that a pay of 1 brings with the default bet
  std::int32_t wheel = 0, freeWheel = 0;  // IDs of the reel sets ("wheels") for the base game and for free games
  std::vector<std::int32_t> wilds, scatters;
  std::map<std::int32_t, std::vector<Strip>> strips;  // for each wheel, by its ID: the strips of its reels
  // for each wheel: number of visible rows of each reel, or one number for all reels
  std::map<std::int32_t, std::vector<std::size_t>> rows;
  // For each wheel: its paylines. On a wheel without paylines, equal symbols on neighbouring reels pay in any row.
  std::map<std::int32_t, std::vector<Line>> lines;
  // for each symbol: what 3, 4, 5 ... equal ones pay, in units of `baseBet`
  std::map<std::int32_t, std::vector<std::int32_t>> pays;
  std::map<std::size_t, std::int32_t> freeSpins;  // number of free spins, by the number of scatters
  std::vector<Jackpot> jackpots;                  // from the smallest to the largest
  // A "wheel" is a set of reels. On these wheels, a spin can win a jackpot without a bonus game.
  std::vector<std::int32_t> jackpotWheels;
  bool jackpotsApart = false;  // true if the reply's win leaves out jackpots, which the game adds itself

  // What a spin should bring. This is decided before the reels are drawn.
  struct Plan {
    std::int32_t wheel = 0;
    std::int32_t lines = 0;  // ID in `rows` and `lines` above; 0: the same ID as `wheel`
    std::int64_t bet = 0;
    const Jackpot* jackpot = nullptr;  // the jackpot that the reels bring; null: none
    std::size_t leastScatters = 0;
    const Wish* wish = nullptr;             // the result that a test or developer has wished for; null: chance decides
    const Slot2::Rsp_Spin* last = nullptr;  // the previous reply, with the player's progress; null at the first visit
    PlayerJackpots* jackpots = nullptr;     // the player's jackpots at this machine; null at the first visit
    bool Wishes(const char* what) const;
    std::int32_t Lines() const { return lines ? lines : wheel; }
  };
  // Where the reels have stopped, and what this wins:
  //  - `window`: the visible rows
  //  - `above`, `below`: the hidden rows
  struct Result {
    msg::Sub<Slot2::TWheelInfo> window, above, below;
    std::vector<Slot2::TWinLines> lines;
    std::vector<Slot2::TWinWays> ways;
    std::int64_t win = 0;  // coins won by equal symbols, on paylines or in any row
    std::size_t scatters = 0;
    std::int32_t freeSpins = 0;
    std::any own;  // data that ModifyReels or EvaluateWins passes on to Complete
  };
  Result Draw(const Plan& plan, Rng& rng) const;
  bool IsWild(std::int32_t symbol) const { return std::ranges::count(wilds, symbol) != 0; }
  std::int64_t Pay(std::int64_t bet, std::int64_t baseBets) const { return bet * baseBets * baseBet / defaultBet; }
  bool Knows(const Wish& wish) const;

  // Returns the value of a jackpot. It slowly grows by a fifth, and then falls back to its start value.
  static std::int64_t Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t secondsSinceReset);

  virtual void Begin(Slot2::Rsp_Spin&) const {}  // called at a player's first visit
  // Puts the player at the start of the machine's map, before the first visit.
  virtual void BeginWay(Slot2::Rsp_Spin&) const {}
  virtual void Give(Slot2::Rsp_Spin&, std::int32_t /*kind*/) const {}  // begins free games that a feature has given
  virtual void PlanFreeSpin(const Slot2::Rsp_Spin& last, Plan& plan) const;
  virtual void Complete(Slot2::Rsp_Spin&, const Plan&, const Result&, Rng&) const {}
  virtual std::int64_t Won(const Slot2::Rsp_Spin& answer) const;
  // Applies a player's choice. Returns false if this can't be chosen now.
  virtual bool Picked(Slot2::Rsp_Spin&, const Slot2::Req_DoPick&, const Plan&, Rng&) const { return false; }
  // Returns the coins that the player gets for collecting this feature.
  virtual std::int64_t WinOf(const Slot2::Rsp_Spin& last, std::int32_t feature) const;
  // True if a spin brings more than coins, such as a step on a map. Such a spin isn't drawn again, even if it doesn't
  // fit the player's luck.
  virtual bool BringsMore(const Slot2::Rsp_Spin&) const { return false; }
  virtual void Collected(Slot2::Rsp_Spin&, std::int32_t /*feature*/) const {}
  virtual void Returned(Slot2::Rsp_Spin&) const {}
  virtual std::int64_t Tapped(Slot2::Rsp_Spin& /*last*/) const { return 0; }  // returns the coins that the tap brings
  virtual const TableGame* CommonGame() const { return nullptr; }  // the machine's table-wide game; null: none

 protected:
  virtual void ReadOwn(const nlohmann::json&) {}  // reads the machine's own part of the configuration
  virtual std::vector<std::string> OwnWishes() const { return {}; }

  virtual void ModifyReels(Result&, const Plan&, Rng&) const {}
  virtual void EvaluateWins(Result& result, const Plan& plan) const;
  // Finds wins as if the symbols in these cells were wild.
  void EvaluateAsWild(std::span<const Cell> wildCells, Result& result, const Plan& plan) const;
  virtual bool Fits(const Result& result, const Plan& plan) const;
  virtual std::int32_t FreeSpins(const Result& result, const Plan& plan) const;
  // Returns the factor for a win. In some machines, wilds among the winning cells multiply the win.
  virtual std::int32_t Times(const Result&, std::span<const Cell>) const { return 1; }

 private:
  void ReadReels(const nlohmann::json& rules, const nlohmann::json& config);
  void ReadJackpots(const nlohmann::json& rules, const nlohmann::json& config);
  Result Stop(const Plan& plan, Rng& rng) const;
  void EvaluateLines(Result& result, const Plan& plan, std::span<const Line> table) const;
  void EvaluateWays(Result& result, const Plan& plan) const;
  std::int32_t PayOf(std::int32_t symbol, std::size_t count) const;
};
