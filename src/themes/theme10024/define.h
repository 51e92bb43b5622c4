#pragma once
// Each cell is a reel of its own. Coins pay only when a snake lands, too, and takes them. Each snake also fills one of
// two meters: a full bag wins free games, and a full hat wins a respin.

#include "rules/hitting_coins.h"
#include "slot/machine/coin_symbols.h"

namespace Theme10024 {

constexpr const char* kMachine = "10024";
constexpr int kWild = 1001, kSnake = 2001, kTicket = 2011, kFirstJackpot = 21, kJackpots = 5, kCoin = 3001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kTicket};
constexpr int kReels = 5, kRows = 3;
constexpr Cell kCentre{2, 1};

enum Boards { BaseBoard, FreeBoard, RespinBoard };

// True for snakes. Each snake that lands fills a meter above the reels, the bag or the hat, by a step.
constexpr bool IsFood(int symbol) { return symbol >= kSnake && symbol < kTicket; }
inline bool IsCoin(int symbol) { return HitCoinOf(symbol).IsCoin(); }
CoinWorth WorthOf(int symbol, std::int64_t bet);

// Coins turn to stone when they land, until a snake takes them.
class StoneCoin : public CoinSymbolAnim {
 public:
  void Wake(bool isAwake);

 private:
  void OnInit(int column, int row, int value, SymbolType type) override;
  void OnShowFirstStop() override;
};

void Play(const std::string& sound);

}  // namespace Theme10024
