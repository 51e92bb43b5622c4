#pragma once
// Cascades: winning symbols break, others fall into the gaps, and may win again. The server sends all boards at once.
//
//   co_await PlayCascade(View().Board(), CascadeIn(*own), {.next = [this](int step) { return BreakAndFall(step); }});

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/board/slot_fall_game.h"

struct CascadeBoard {
  msg::Sub<Slot2::TWheelInfo> wheel;
  std::vector<msg::Sub<Slot2::TWinWays>> ways;  // winning ways on this board
  std::int64_t win = 0;
};

// Returns a copy of a free spin that has only the last board, and no wins. Used after re-entry.
template <class Own>
msg::Sub<Slot2::TFreeGame> EndOf(const msg::Sub<Slot2::TFreeGame>& game, const Own& own) {
  auto end = msg::Clone(*game);
  if (!own.reelInfoList.empty()) end->wheel = own.reelInfoList.back(), end->winWays.clear();
  return end;
}

// Reads the boards of a cascade. The server's wins are running totals, so each board's own win is a difference.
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
  std::function<Task<>(int step)> next;  // breaks the winning symbols of board `step`, and shows the next board
  float lines = 1.6F;                    // seconds for which a board's paylines are shown
  float rolls = 0.6F;                    // seconds in which the bottom bar counts up a board's win
  bool fadesMusic = true;                // lowers the music while a win is counted
  bool hasSilentLargeWins = false;       // true: counts a board's win without a sound if it is worth a celebration
};
// Shows all boards with their wins. The first board's paylines must already be shown.
Task<> PlayCascade(SlotGame& board, std::vector<CascadeBoard> boards, CascadeShow show);

// Breaks the winning symbols, and lets others slide into the gaps. Ends when the last symbol has landed.
Task<> Break(SlotFallGame& board, SlotFallGame::Step step);

// DropSymbols lets new symbols fall, reel by reel, and calls `starts` and `lands` for each reel.
struct Drop {
  std::function<void(int reel)> starts, lands;
};
Task<> DropSymbols(SlotGame& board, std::set<Cell> broken, msg::Sub<Slot2::TWheelInfo> next, Drop drop);

// Lets pieces with the picture `sprite` fly apart, in a layer in front of the board.
void Shatter(Node& layer, Vec3 at, const std::string& sprite);
