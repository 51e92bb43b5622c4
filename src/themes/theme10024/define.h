#pragma once
// Coins pay only if a snake lands in the same spin. Snakes also fill two meters: one wins free games, one a respin.

#include "rules/hitting_coins.h"
#include "slot/machine/coin_symbols.h"

namespace Theme10024 {

constexpr const char* kMachine = "10024";
constexpr int kWild = 1001, kSnake = 2001, kTicket = 2011, kFirstJackpot = 21, kJackpots = 5, kCoin = 3001;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, kTicket};
constexpr int kReels = 5, kRows = 3;
constexpr Cell kCentre{2, 1};

enum Boards { BaseBoard, FreeBoard, RespinBoard };

// True for snake symbols, which feed the meters above the reels.
constexpr bool IsFood(int symbol) { return symbol >= kSnake && symbol < kTicket; }
inline bool IsCoin(int symbol) { return HitCoinOf(symbol).IsCoin(); }
CoinWorth WorthOf(int symbol, std::int64_t bet);

// A coin that is grey, like stone, until a snake takes the coin.
class StoneCoin : public CoinSymbolAnim {
 public:
  void Wake(bool isAwake);

 private:
  void OnInit(int column, int row, int value, SymbolType type) override;
  void OnShowFirstStop() override;
};

void Play(const std::string& sound);

}  // namespace Theme10024
