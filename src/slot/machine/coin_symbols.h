#pragma once
// Symbols that show their worth, such as coins. The worth depends on the symbol's number and the bet.

#include "slot/board/symbols.h"

struct SymbolLook;

struct CoinWorth {
  std::int64_t coins = 0;
  int jackpot = -1;  // number of the coin's jackpot, shown without an amount; -1: no jackpot
  int number = 0;    // points or spins, shown in place of coins; 0: none
};
using WorthOf = std::function<CoinWorth(int symbol, std::int64_t bet)>;

// The bet of the current state: base game, free games or bonus.
std::int64_t StateBet();

// CoinSymbol writes the worth on a symbol of the turning reel, CoinSymbolAnim on an animated one.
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

// Shows by how much a coin's worth has grown, in a text that rises and then fades. Times are in seconds.
void ShowRaise(const Node& coin, Node& layer, std::int64_t coins, float riseTime = 0.9F, float fadeTime = 0);

SymbolLook CoinLook(const std::string& machine, SymbolLook look, WorthOf worth);
