#pragma once
// The table-wide game at the wolf's machine. 25 players stand in a square. The wolf blows away rows and columns, and
// players who stay longer win more. Some come back. In the end, players are drawn until one remains.

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace KnockOut {

constexpr int kSide = 5, kPlayers = kSide * kSide;
constexpr int kFirstRow = 11, kFirstColumn = 21;  // the server's codes for rows and columns
constexpr int kWinds = 5;  // rounds in which the wolf blows a row or a column away; the first round removes two
// `Double` usually doubles the credits of the players in its list. This value in the list stands for the prize of the
// last player, which is then doubled.
constexpr int kTop = -1;
// What a player wins, as a multiple of the player's credits. The first five numbers are for players whom the wolf blows
// away, one for each round. Then follow the players who are drawn at the end, and the last player who remains.
constexpr std::array kTimes = {10, 15, 20, 25, 50, 100, 200};

constexpr bool IsOn(int code, int place) {
  return code >= kFirstColumn ? place % kSide == code - kFirstColumn : place / kSide == code - kFirstRow;
}

// The players' state. `credits`: 1 for normal players; doubled each time that a player is drawn as a lucky one.
// `times`: what each player has won so far, as a multiple of the credits that the player had at the start.
struct Square {
  std::array<bool, kPlayers> isOut{};
  std::array<std::int64_t, kPlayers> credits, times{};
  std::int64_t top = kTimes.back();

  Square() { credits.fill(1); }
  std::vector<int> Blow(int code, int round);  // removes the players of a row or a column, and returns them
  void Double(std::span<const int> places);
  void Revive(int place) { isOut.at(std::size_t(place)) = false; }
  void DrawOut(int place);
  void End(int last) { times.at(std::size_t(last)) += credits.at(std::size_t(last)) * top; }
  std::vector<int> Left() const;

 private:
  void Out(int place, std::int64_t wins);
};

}  // namespace KnockOut
