#pragma once
// The game that a whole table plays at the wolf's. 25 players stand in a square. The wolf blows away rows and columns,
// later ones for more; some come back; then those who are left are drawn until one remains.

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace KnockOut {

constexpr int kSide = 5, kPlayers = kSide * kSide;
constexpr int kFirstRow = 11, kFirstColumn = 21;  // the server's codes of lines
constexpr int kWinds = 5;                         // rounds in which he blows; in the first one two lines go
constexpr int kTop = -1;                          // among those whose credit doubles: the last one's multiplier
constexpr std::array kTimes = {10, 15, 20, 25, 50, 100, 200};  // by round, then for the drawn ones and for the last

constexpr bool IsOn(int code, int place) {
  return code >= kFirstColumn ? place % kSide == code - kFirstColumn : place / kSide == code - kFirstRow;
}

// `times`: what each has won by now, in credits.
struct Square {
  std::array<bool, kPlayers> isOut{};
  std::array<std::int64_t, kPlayers> credits, times{};
  std::int64_t top = kTimes.back();

  Square() { credits.fill(1); }
  std::vector<int> Blow(int code, int round);  // who goes with that line
  void Double(std::span<const int> places);
  void Revive(int place) { isOut.at(std::size_t(place)) = false; }
  void DrawOut(int place);
  void End(int last) { times.at(std::size_t(last)) += credits.at(std::size_t(last)) * top; }
  std::vector<int> Left() const;

 private:
  void Out(int place, std::int64_t wins);
};

}  // namespace KnockOut
