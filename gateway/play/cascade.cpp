#include "gateway/play/cascade.h"

#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

std::set<Cell> CascadeStep::Broken() const {
  std::set<Cell> broken;
  for (const std::vector<Cell>& group : groups) broken.insert(group.begin(), group.end());
  return broken;
}

std::int64_t Cascade::Win() const {
  std::int64_t win = 0;
  for (const CascadeStep& step : steps) win += step.win;
  return win;
}

Cascade Cascade::Play(Grid first, const std::function<CascadeStep(const Grid&)>& judge,
                      const std::function<Grid(const Grid&, const CascadeStep&)>& refill) {
  constexpr std::size_t kMost = 30;
  Cascade cascade{.boards = {std::move(first)}, .steps = {}};
  while (cascade.steps.size() < kMost) {
    CascadeStep step = judge(cascade.boards.back());
    if (step.groups.empty()) break;
    cascade.boards.push_back(refill(cascade.boards.back(), step));
    cascade.steps.push_back(std::move(step));
  }
  return cascade;
}

// Finds the wins on a board. A wild in several wins is listed only once, because it breaks once.
CascadeStep CascadeMachine::WaysOn(const Grid& board, const Plan& plan) const {
  Result result{.window = WheelOf(board)};
  SlotMachine::EvaluateWins(result, plan);
  CascadeStep step{.win = result.win, .ways = std::move(result.ways)};
  std::set<Cell> broken;
  for (const TWinWays& way : step.ways) {
    std::vector<Cell>& group = step.groups.emplace_back();
    for (const auto& at : way.winPos)
      if (const Cell cell{at->x, at->y}; broken.insert(cell).second) group.push_back(cell);
    step.symbols.push_back(way.symbol);
  }
  return step;
}
