#pragma once
// The lines that pay, drawn over the reels of a board while their symbols move.

#include "api/bases.h"
#include "slot/board/slot_game.h"

class WinLineLight : public AbstractMonoController {
 public:
  static void AddTo(SlotGame& board);  // below the symbols that move

 protected:
  void OnListenEvent() override;

 private:
  void Show(int lineId);
  void Draw(const BaseLineWinConfig& line, int closedRows);
  void Clear();
  Ref<SlotGame> board_;
};
