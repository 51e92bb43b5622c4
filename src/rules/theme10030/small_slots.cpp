#include "rules/theme10030/small_slots.h"

#include <algorithm>

namespace {

constexpr int kRed7 = 11, kBlue7 = 12, kBar1 = 13, kBar3 = 15, kWild1 = 1002, kWild4 = 1005;

bool IsWild(int symbol) { return symbol >= kWild1 && symbol <= kWild4; }

}  // namespace

int TenthsOf(SmallWin win) {
  constexpr int kTenths[] = {0, 30, 60, 70, 120, 80, 150, 300};
  return IsJackpot(win) ? 0 : kTenths[int(win)];
}

SmallWin SmallWinOf(std::span<const int> symbols) {
  constexpr std::size_t kReels = 3;
  if (symbols.size() < kReels) return SmallWin::None;
  symbols = symbols.first(kReels);
  const auto all = [&](int first, int last) {
    return std::ranges::all_of(symbols,
                               [&](int symbol) { return (symbol >= first && symbol <= last) || IsWild(symbol); });
  };
  if (std::ranges::all_of(symbols, IsWild)) {
    const bool areAlike = std::ranges::count(symbols, symbols.front()) == std::ptrdiff_t(kReels);
    return areAlike ? SmallWin(int(SmallWin::Wild1) + symbols.front() - kWild1) : SmallWin::AnyWild;
  }
  for (int bar = kBar1; bar <= kBar3; ++bar)
    if (all(bar, bar)) return SmallWin(int(SmallWin::Bar1) + bar - kBar1);
  if (all(kBar1, kBar3)) return SmallWin::AnyBar;
  if (all(kBlue7, kBlue7)) return SmallWin::Blue7;
  if (all(kRed7, kRed7)) return SmallWin::Red7;
  return all(kRed7, kBlue7) ? SmallWin::Any7 : SmallWin::None;
}
