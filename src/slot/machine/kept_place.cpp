#include "slot/machine/kept_place.h"

#include "api/slot.h"
#include "protocol/ThemeCommon.msg.h"

std::int64_t LastAnswer() {
  const auto& spin = GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult;
  return spin ? *spin->curMill : 0;
}

Task<> WalkBoards(CellBoard& cells, std::vector<Grid> boards, KeptPlace<>& place, CellBoard::Pace pace,
                  std::function<Task<>(int shown)> after) {
  for (int next = place.Get() + 1; next < int(boards.size()); ++next) {
    place.Set(next);
    co_await cells.Spin(boards[std::size_t(next)], pace);
    co_await after(next);
  }
}
