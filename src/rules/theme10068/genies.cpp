#include "rules/theme10068/genies.h"

#include <algorithm>

namespace Genies {

namespace {

// For each of the server's types, from 1 on: whether the left, the middle and the right genie are active.
constexpr std::array<bool, kGenies> kTypes[] = {{true, false, false}, {false, true, false}, {false, false, true},
                                                {true, true, false},  {true, false, true},  {false, true, true},
                                                {true, true, true}};

template <class Call>
void ForEach(const Grid& board, Call call) {
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) call(Cell{x, y}, board[std::size_t(x)][std::size_t(y)]);
}
int At(const Grid& board, Cell at) {
  const auto x = std::size_t(at.x), y = std::size_t(at.y);
  return x < board.size() && y < board[x].size() ? board[x][y] : 0;
}

}  // namespace

bool TakesPart(int type, Genie genie) { return type >= 1 && type <= int(std::size(kTypes)) && kTypes[type - 1][genie]; }
int TypeOf(const std::array<bool, kGenies>& genies) {
  const auto* const type = std::ranges::find(kTypes, genies);
  return type == std::end(kTypes) ? 0 : int(type - kTypes) + 1;
}

// ---- A step ----

Grid Step::Landing() const {
  Grid landing = board;
  for (std::vector<int>& column : landing)
    for (int& symbol : column)
      if (JackpotOf(symbol) >= 0) symbol = kFirstCall + Middle;
  for (const Doubling& doubling : doublings) {
    int& symbol = landing.at(std::size_t(doubling.at.x)).at(std::size_t(doubling.at.y));
    if (IsCoin(symbol)) symbol = kNoCoin + ((symbol - kNoCoin) >> doubling.times);
  }
  return landing;
}

bool Step::IsFull() const {
  if (board.empty()) return false;
  for (int x = 0; x < kReels; ++x)
    for (int y = FirstRow(next); y < kRows; ++y)
      if (!IsCoin(At(board, {x, y}))) return false;
  return true;
}

std::vector<Step> StepsOf(const std::vector<Grid>& boards, const std::vector<int>& types,
                          const std::vector<std::vector<Doubling>>& doublings, const std::vector<Cell>& lit) {
  constexpr int kMostTimes = 20;
  const auto isOnBoard = [](Cell at) { return at.x >= 0 && at.x < kReels && at.y >= 0 && at.y < kRows; };
  std::vector<Step> steps;
  if (types.empty()) return steps;
  steps.push_back({.board = Grid(kReels, std::vector<int>(kRows)), .type = types.front(), .next = types.front()});
  auto doubles = doublings.begin();
  auto lights = lit.begin();
  for (std::size_t i = 0; i < boards.size() && i < types.size(); ++i) {
    Step step{.board = boards[i], .type = types[i], .next = i + 1 < types.size() ? types[i + 1] : types[i]};
    step.board.resize(kReels);
    for (std::vector<int>& column : step.board) column.resize(kRows);
    bool isDoubled = false;
    ForEach(step.board, [&](Cell, int symbol) {
      const int call = CallOf(symbol);
      if (call < 0 || !TakesPart(step.type, Genie(call))) return;
      if (call == Left && lights != lit.end() && isOnBoard(*lights)) step.lit.push_back(*lights++);
      isDoubled |= call == Right;
    });
    while (isDoubled && doubles != doublings.end() && doubles->empty()) ++doubles;
    if (isDoubled && doubles != doublings.end())
      for (const Doubling& doubling : *doubles++)
        if (isOnBoard(doubling.at) && doubling.times > 0 && doubling.times < kMostTimes)
          step.doublings.push_back(doubling);
    steps.push_back(std::move(step));
  }
  return steps;
}

// Returns how many spins are left at this step. A symbol that lands in a cell without a coin resets the number.
int SpinsLeft(const std::vector<Step>& steps, int shown) {
  int left = kSpins;
  for (int i = 1; i <= std::min(shown, int(steps.size()) - 1); ++i) {
    const Grid& before = steps[std::size_t(i - 1)].board;
    bool isNew = false;
    ForEach(steps[std::size_t(i)].board, [&](Cell at, int symbol) { isNew |= symbol != 0 && !IsCoin(At(before, at)); });
    left = isNew ? kSpins : std::max(left - 1, 0);
  }
  return left;
}

// ---- Jackpots ----

bool Tracks::Add(int jackpot) {
  int& lit = lit_.at(std::size_t(jackpot));
  if (lit == kNeeded) return false;
  return ++lit == kNeeded;
}
void Tracks::Paid(int jackpot) {
  if (jackpot != kGrand) lit_.at(std::size_t(jackpot)) = 0;
}

std::vector<int> JackpotsOf(const Step& step, Tracks& tracks) {
  std::vector<int> won;
  if (step.IsFull()) won.push_back(kGrand);
  if (!TakesPart(step.type, Middle)) return won;
  ForEach(step.board, [&](Cell, int symbol) {
    const int jackpot = JackpotOf(symbol);
    if (jackpot < 0 || !tracks.Add(jackpot)) return;
    won.push_back(jackpot);
    tracks.Paid(jackpot);
  });
  return won;
}

}  // namespace Genies
