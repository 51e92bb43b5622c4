#include "rules/theme10016/dice_board.h"

#include <algorithm>

namespace DiceBoard {

Town FirstTown() {
  Town board(kSquares, kPlot);
  for (const int square : {0, 7, 14, 21}) board[std::size_t(square)] = kCardSquare;
  for (const int square : {6, 12, 25}) board[std::size_t(square)] = kCoinSquare;
  return board;
}

std::vector<Gain> GainsOf(const Town& before, const Turn& turn) {
  const auto at = std::size_t(turn.square);
  if (at >= std::min(before.size(), turn.after.size())) return {};
  const int code = turn.after[at];
  if (code == kCoinSquare) return {{turn.team, turn.square, turn.coin}};
  // The owner of the house gains, even if the other team lands there.
  if (code != kCardSquare) return {{code == before[at] ? OwnerOf(code) : turn.team, turn.square, WorthOf(code)}};
  std::vector<Gain> gains;
  for (std::size_t i = 0; i < std::min(before.size(), turn.after.size()); ++i)
    if (const int now = turn.after[i]; now != before[i] && OwnerOf(now) >= 0)
      gains.push_back({OwnerOf(now), int(i), WorthOf(now)});
  return gains;
}

bool UsesSkill(const Town& before, const Turn& turn) {
  const auto at = std::size_t(turn.square);
  if (at >= std::min(before.size(), turn.after.size()) || OwnerOf(turn.after[at]) != turn.team) return false;
  const int old = before[at], now = turn.after[at];
  return turn.team == Red ? LevelOf(now) >= LevelOf(old) + 2 : OwnerOf(old) == Red;
}

int LargestHouses(const Town& board, int team) { return int(std::ranges::count(board, HouseOf(team, kLargest))); }

int Game::TimesOf(int team) const {
  Town before = FirstTown();
  int times = 0;
  for (const Turn& turn : turns) {
    for (const Gain& gain : GainsOf(before, turn))
      if (gain.team == team) times += gain.times;
    before = turn.after;
  }
  return times + EndGain(LargestHouses(before, team));
}

// ---- The server's side ----

namespace {

using Chance = std::mt19937_64;

// Gives the team a house of the largest size, on an empty plot or in place of a smaller house.
void BuildLargest(Town& board, int team, Chance& chance) {
  std::vector<int*> plots;
  for (int& code : board)
    if (code == kPlot || (OwnerOf(code) == team && LevelOf(code) < kLargest)) plots.push_back(&code);
  if (!plots.empty()) *plots[chance() % plots.size()] = HouseOf(team, kLargest);
}

void DrawCard(Turn& turn, Chance& chance) {
  constexpr int kCards = 3;
  const auto grows = [&](int code) { return OwnerOf(code) == turn.team && LevelOf(code) < kLargest; };
  do turn.card = int(chance() % kCards);
  // draws again if the card would have no effect
  while (turn.card == OwnGrow && std::ranges::none_of(turn.after, grows));
  if (turn.card == OwnGrow)
    for (int& code : turn.after) code += grows(code);
  if (turn.card == OwnTeamGetsOne) BuildLargest(turn.after, turn.team, chance);
  if (turn.card == EachGetsOne)
    for (const int team : {Red, Blue}) BuildLargest(turn.after, team, chance);
}

// Lets a team build a house, find a coin or draw a card on the square where it has landed.
void Land(Turn& turn, Chance& chance) {
  constexpr int kCoins[] = {10, 20, 30, 50};
  constexpr std::uint64_t kDoubleOneIn = 4;
  int& code = turn.after[std::size_t(turn.square)];
  const int owner = OwnerOf(code), level = LevelOf(code);
  if (code == kCardSquare) return DrawCard(turn, chance);
  if (code == kCoinSquare)
    turn.coin = kCoins[chance() % std::size(kCoins)];
  else if (owner < 0 || owner == turn.team)
    code = HouseOf(turn.team, std::min(level + (turn.team == Red && chance() % kDoubleOneIn == 0 ? 2 : 1), kLargest));
  else if (turn.team == Blue)
    code = HouseOf(Blue, level);
}

}  // namespace

Game Draw(int rounds, Chance& chance) {
  constexpr int kSides = 6;
  const auto roll = [&] { return 1 + int(chance() % kSides); };
  Game game{.firstRoll = {roll(), roll()}};
  std::array<int, kTeams> places{};
  Town board = FirstTown();
  for (int i = 0; i < rounds * kTeams; ++i) {
    const int team = i % kTeams == 0 ? game.Starts() : 1 - game.Starts();
    Turn turn{.team = team, .dice = {roll(), roll()}, .after = board};
    int& place = places[std::size_t(team)];
    turn.square = place = (place + turn.dice[0] + turn.dice[1]) % kSquares;
    Land(turn, chance);
    board = turn.after;
    game.turns.push_back(std::move(turn));
  }
  return game;
}

}  // namespace DiceBoard
