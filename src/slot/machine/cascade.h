#pragma once
// A spin in steps: what wins breaks, other symbols fall into the gaps, and may win again. The server has drawn all of
// them; the machine says how they break and fall.
//
//   co_await PlayCascade(View().Board(), CascadeIn(*own), {.next = [this](int step) { return BreakAndFall(step); }});

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_fall_game.h"

struct CascadeBoard {
  msg::Sub<Slot2::TWheelInfo> wheel;
  std::vector<msg::Sub<Slot2::TWinWays>> ways;  // that win on it
  std::int64_t win = 0;
};

// After a return he sees how the last free spin ended; what had won there is gone.
template <class Own>
msg::Sub<Slot2::TFreeGame> EndOf(const msg::Sub<Slot2::TFreeGame>& game, const Own& own) {
  auto end = msg::Clone(*game);
  if (!own.reelInfoList.empty()) end->wheel = own.reelInfoList.back(), end->winWays.clear();
  return end;
}

// As the machines' own messages tell of it: sums, and a board more than wins at most.
template <class Own>
std::vector<CascadeBoard> CascadeIn(const Own& own) {
  std::vector<CascadeBoard> boards;
  std::int64_t before = 0;
  for (std::size_t i = 0; i < std::min(own.reelInfoList.size(), own.winInfoList.size() + 1); ++i) {
    CascadeBoard& board = boards.emplace_back(own.reelInfoList[i]);
    if (i < own.winInfoList.size()) board.ways = own.winInfoList[i]->winWays;
    if (i < own.baseWinList.size()) board.win = own.baseWinList[i] - std::exchange(before, own.baseWinList[i]);
  }
  return boards;
}

struct CascadeShow {
  std::function<Task<>(int step)> next;  // what won on the board `step` breaks, and the next one stands there
  float lines = 1.6F;                    // seconds that the wins of a board are seen
  float rolls = 0.6F;                    // in which they join the total
};
// The lines of the first board play already.
Task<> PlayCascade(SlotGame& board, std::vector<CascadeBoard> boards, CascadeShow show);

// Symbols slide into the gaps, one after the other over the whole board. Ends when the last one stands.
Task<> Break(SlotFallGame& board, SlotFallGame::Step step);

// Each reel lets go by itself, from left to right, and what lands bounces.
struct Drop {
  std::function<void(int reel)> starts, lands;
};
Task<> DropSymbols(SlotGame& board, std::set<Cell> broken, msg::Sub<Slot2::TWheelInfo> next, Drop drop);

// What stood there breaks: pieces with that picture fly apart, in a layer above the board.
void Shatter(Node& layer, Vec3 at, const std::string& sprite);
