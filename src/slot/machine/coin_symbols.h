#pragma once
// Symbols that show what they are worth. The machine says that of each; standing, moving and held ones show it and
// follow the bet: in free games and bonuses that is the feature's own.

#include "slot/board/symbols.h"

struct SymbolLook;

struct CoinWorth {
  std::int64_t coins = 0;
  int jackpot = -1;  // which one; its picture names it, without an amount
  int number = 0;    // a plain one in place of coins: points, spins
};
using WorthOf = std::function<CoinWorth(int symbol, std::int64_t bet)>;

// The bet that the game's present state is played with.
std::int64_t StateBet();

// A machine whose coins do more derives from these, and adds its own in the look's `standing` or `moving`.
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

// By how much a coin is worth more now: the amount rises from it, on that layer.
void ShowRaise(const Node& coin, Node& layer, std::int64_t coins);

SymbolLook CoinLook(const std::string& machine, SymbolLook look, WorthOf worth);
