#pragma once
// A spin in steps: winning symbols break, and other symbols fall into the gaps. Then these may win, too.

#include "gateway/play/boards.h"
#include "gateway/play/slot_machine.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/falling.h"

struct CascadeStep {
  std::int64_t win = 0;
  std::vector<Slot2::TWinWays> ways;
  std::vector<std::vector<Cell>> groups;  // cells that break, grouped by symbol or block; no cell is in two groups
  std::vector<int> symbols;               // the symbol of each group
  std::set<Cell> Broken() const;
};

struct Cascade {
  std::vector<Grid> boards;        // the first board, and one after each step
  std::vector<CascadeStep> steps;  // what has won and broken in each step

  static Cascade Play(Grid first, const std::function<CascadeStep(const Grid& board)>& judge,
                      const std::function<Grid(const Grid& board, const CascadeStep& step)>& refill);
  std::int64_t Win() const;
};

// Base class of machines on which winning symbols break.
class CascadeMachine : public SlotMachine {
 protected:
  CascadeStep WaysOn(const Grid& board, const Plan& plan) const;

  // Writes all steps into the machine's own message.
  template <class Own>
  static void Tell(const Cascade& cascade, Own& own) {
    std::int64_t sum = 0;
    for (const Grid& board : cascade.boards) own.reelInfoList.push_back(WheelOf(board));
    for (const CascadeStep& step : cascade.steps) {
      own.baseWinList.push_back(sum += step.win);
      auto& info = own.winInfoList.emplace_back().ensure();
      for (const Cell at : step.Broken()) info.winPos.push_back(PositionOf(at));
      for (const Slot2::TWinWays& way : step.ways) info.winWays.push_back(std::move(*msg::Clone(way)));
    }
  }
};
