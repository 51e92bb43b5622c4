#pragma once
// Draws the winning paylines over a board's reels.

#include "api/base_classes.h"
#include "slot/board/slot_game.h"

class WinLineLight : public AbstractMonoController {
 public:
  static void AddTo(SlotGame& board);  // draws the paylines behind animated symbols

 protected:
  void OnListenEvent() override;

 private:
  void Show(int lineId);
  void Draw(const BaseLineWinConfig& line, int closedRows);
  void Clear();
  Ref<SlotGame> board_;
};
