#pragma once
// The table-wide game at the wolf's machine. The wolf blows away rows and columns of players. Players who stay longer
// win more.

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace KnockOut {

constexpr int kSide = 5, kPlayers = kSide * kSide;
constexpr int kFirstRow = 11, kFirstColumn = 21;  // the server's codes for rows and columns
constexpr int kWinds = 5;  // rounds in which the wolf blows a row or a column away; the first round removes two
// The server lists what is doubled: players, by their index, or -1 for the main prize.
constexpr int kTop = -1;
// What players win, as a multiple of their credits. The longer a player stays, the higher the multiple.
constexpr std::array kTimes = {10, 15, 20, 25, 50, 100, 200};

constexpr bool IsOn(int code, int place) {
  return code >= kFirstColumn ? place % kSide == code - kFirstColumn : place / kSide == code - kFirstRow;
}

// The players' state.
// - `credits`: 1 at first; doubled each time that the player is drawn as a lucky one
// - `times`: the player's win so far, as a multiple of the first credits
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
