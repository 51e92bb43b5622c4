#pragma once
// Symbols that show their worth, such as coins. The machine's WorthOf returns the worth for a symbol and a bet. When
// the bet changes, the amounts change, too. Free games and bonuses have a bet of their own, which StateBet returns.

#include "slot/board/symbols.h"

struct SymbolLook;

struct CoinWorth {
  std::int64_t coins = 0;
  int jackpot = -1;         // number of a jackpot, whose picture has no amount; -1: none
  int number = 0;           // a number that isn't coins, such as points or spins; 0: shows the coins
  bool hasDecimals = true;  // false: "1M" instead of "1.2M"
};
using WorthOf = std::function<CoinWorth(int symbol, std::int64_t bet)>;

// The bet of the current state: base game, free games or bonus.
std::int64_t StateBet();

// Show the worth on a symbol: CoinSymbol on the turning reel, CoinSymbolAnim on the animated symbol above it. CoinLook
// adds them. A machine can add classes derived from them instead, by SymbolLook::standing and SymbolLook::moving.
class CoinSymbol : public AbstractSlotSymbol {
 public:
  WorthOf worth;
  void OnShow(int value, SymbolType type) override;

 protected:
  void OnListenEvent() override;
};
class CoinSymbolAnim : public AbstractSlotSymbolAnim {
 public:
  WorthOf worth;
  void OnInit(int column, int row, int value, SymbolType type) override;
  using AbstractSlotSymbolAnim::OnInit;

 protected:
  void OnListenEvent() override;
};

// Shows by how much a coin's worth has grown: the amount rises from the coin, in `layer`.
void ShowRaise(const Node& coin, Node& layer, std::int64_t coins);

SymbolLook CoinLook(const std::string& machine, SymbolLook look, WorthOf worth);
