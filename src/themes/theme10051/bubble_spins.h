#pragma once
// Spins with bubbles. When all reels have landed, all bubbles burst and turn into the same symbol.

#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10051/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10051 {

template <class Spins>
class BubbleSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10051& Theme() const { return static_cast<UITheme_10051&>(this->View()); }

  // - becomes: the symbol into which all bubbles turn
  // - items: what each bubble contains, e.g. food for a frog
  struct Bubbles {
    int becomes = 0;
    msg::Sub<Slot2::TWheelInfo> items;
  };
  virtual Bubbles BubblesFromReply() const = 0;
  // Lets the contents of the bubbles fly to the frogs or to the jackpots.
  virtual Task<> Feed() = 0;

  std::string ReelSound(int reel) override {
    return this->View().WasQuickStopped() && !this->IsLast(reel) ? kSilent : "th10051_reel_stop";
  }
  Task<> BeforeWin(StepContext now) override {
    constexpr float kBurstTime = 0.233F, kShowTime = 0.767F;
    SlotGame& board = this->View().Board();
    std::vector<Cell> bubbles;
    for (int x = 0; x < int(board.gameResult.FinalValues.size()); ++x)
      for (int y = 0; y < board.RowCount; ++y)
        if (board.gameResult.GetSymbolValue(x, y) == kBubble) bubbles.push_back({x, y});
    const Bubbles told = BubblesFromReply();
    if (bubbles.empty() || told.becomes == 0) co_return;
    if (!now.isReEnter) Play("icon_open");
    for (const Cell at : bubbles) {
      board.ReplaceSymbol(at.x, at.y, told.becomes);
      if (now.isReEnter) continue;
      if (Node* const symbol = board.GetCell(at.x, at.y)) PunchScale(*symbol, {0.25F, 0.25F, 0}, kBurstTime, 1);
    }
    if (now.isReEnter) co_return;
    if (told.items) LayTreats(board, *told.items);
    co_await DelayManager::WaitTimeAsync(kBurstTime);
    if (Theme().treats->IsEmpty()) co_return;
    if (!this->View().WasQuickStopped()) {
      Play("icon_jackpot");
      co_await DelayManager::WaitTimeAsync(kShowTime);
    }
    Play("coin_fly");
    co_await Feed();
  }

 private:
  // Shows what the bubbles contained: food for the frogs, or marks that count towards a jackpot.
  void LayTreats(const SlotGame& board, const Slot2::TWheelInfo& items) {
    for (int x = 0; x < int(items.reels.size()); ++x)
      for (int y = 0; y < int(items.reels[std::size_t(x)]->symbols.size()); ++y) {
        const int item = items.reels[std::size_t(x)]->symbols[std::size_t(y)];
        const Node* const cell = item == 0 ? nullptr : board.GetCell(x, y);
        if (cell) Theme().treats->Lay(cell->Position(), item, float(board.SymbolSize));
      }
  }
};

}  // namespace Theme10051
