#pragma once
// Events of bets and wins.

#include <cstdint>

#include "engine/math.h"
#include "framework/command.h"

class Node;
enum class AddTotalWinType;

struct BetChangeEvent {
  std::int64_t CurBet = 0, MaxBet = 0;
  bool IsInit = false;
};
struct BetListChangeEvent {};
struct BonusLevelListChangeEvent {};
struct AddTotalWinEvent {
  ::AddTotalWinType AddTotalWinType{};
  std::int64_t AddWin = 0;
  float RollingTime = 0;
  int WinType = 0;
  bool needFadeMusic = true;
};
struct ClearTotalWinEvent {};
struct ReSetJpEvent {
  int JpMul = 0;
};
struct NottfiyBigWinShowEvent {
  bool ShowWin = true;
};
struct ShowBigWinEvent {
  bool IsStart = false;
};
struct BigWinQuickEvent {};
struct FlyToBottomCoinEvent {
  Ref<Node> pb;
  Vec3 pos;
  float time = 0, exist = 0;
  std::int64_t coin = 0;
};

// Commands that only send their event.
using BetChangeCommand = Publish<BetChangeEvent>;
using NottfiyBottomWinCommond = Publish<NottfiyBigWinShowEvent>;
using ShowBigWinCommand = Publish<ShowBigWinEvent>;
using BigWinQuickCommand = Publish<BigWinQuickEvent>;
