#pragma once
// Cascades: winning symbols break, others fall into the gaps, and may win again. The server sends all boards at once;
// the machine decides how symbols break and fall.
//
//   co_await PlayCascade(View().Board(), CascadeIn(*own), {.next = [this](int step) { return BreakAndFall(step); }});

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_fall_game.h"

struct CascadeBoard {
  msg::Sub<Slot2::TWheelInfo> wheel;
  std::vector<msg::Sub<Slot2::TWinWays>> ways;  // winning ways on this board
  std::int64_t win = 0;
};

// For re-entry: returns a copy of a free spin that shows only its end: the last board, without wins.
template <class Own>
msg::Sub<Slot2::TFreeGame> EndOf(const msg::Sub<Slot2::TFreeGame>& game, const Own& own) {
  auto end = msg::Clone(*game);
  if (!own.reelInfoList.empty()) end->wheel = own.reelInfoList.back(), end->winWays.clear();
  return end;
}

// Reads the boards from a machine's own message. Its list of wins has running totals, from which each board's own win
// is calculated. The last board may have no total, and so no win.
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
  std::function<Task<>(int step)> next;  // lets the winning symbols of board `step` break, and shows the next board
  float lines = 1.6F;                    // seconds for which a board's paylines are shown
  float rolls = 0.6F;                    // seconds in which the bottom bar counts up a board's win
};
// Shows all boards with their wins. The first board's paylines must already be shown.
Task<> PlayCascade(SlotGame& board, std::vector<CascadeBoard> boards, CascadeShow show);

// Breaks cells, and lets the symbols above them slide into the gaps, one after the other. Ends when the last one has
// landed.
Task<> Break(SlotFallGame& board, SlotFallGame::Step step);

// Lets symbols fall reel by reel from the left, with a bounce. `starts` and `lands` are called for each reel.
struct Drop {
  std::function<void(int reel)> starts, lands;
};
Task<> DropSymbols(SlotGame& board, std::set<Cell> broken, msg::Sub<Slot2::TWheelInfo> next, Drop drop);

// Lets pieces with the picture `sprite` fly apart, in a layer above the board.
void Shatter(Node& layer, Vec3 at, const std::string& sprite);
