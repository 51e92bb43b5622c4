#include "slot/board/slot_fall_game.h"

#include <algorithm>
#include <cmath>

#include "engine/frame.h"
#include "ui/delay_manager.h"

SlotFallGame::Moves SlotFallGame::MovesOf(const Step& step) const {
  Moves moves;
  std::vector<int> reels;
  for (const Cell cell : step.positions)  // ignores cells outside the board, which a faulty server may send
    if (slotGame->GetCell(cell.x, cell.y) && std::ranges::find(reels, cell.x) == reels.end()) reels.push_back(cell.x);
  for (const int reel : reels) {
    std::vector<Cell> broken;
    int landing = slotGame->RowCount - 1;
    for (int row = landing; row >= 0; --row) {
      const Cell cell{reel, row};
      if (std::ranges::find(step.positions, cell) != step.positions.end()) {
        broken.push_back(cell);
        continue;
      }
      if (!step.ignoreLayer.HasReel(reel)) moves.old.push_back({cell, {reel, landing}});
      --landing;
    }
    for (std::size_t i = 0; i < broken.size(); ++i)
      if (!step.ignoreLayer.Has(broken[i])) moves.fresh.push_back({broken[i], {reel, landing - int(i)}});
  }
  return moves;
}

Task<> SlotFallGame::Run(Step step) {
  slotGame->PauseShowServerLine(false);
  slotGame->ShowAllSymbol(true);
  const Moves moves = MovesOf(step);
  if (step.waitBack) step.waitBack(moves.fresh);
  co_await DelayManager::WaitTimeAsync(step.isHurried ? waitTime / 2 : waitTime);
  if (Destroyed() || !slotGame) co_return;
  if (UILineAnim* const layers = slotGame->LineAnim()) layers->Clear();
  co_await NextFrame();
  if (Destroyed() || !slotGame) co_return;
  if (step.replaceResult) step.replaceResult();
  MoveFunc(moves, step);
}

// Lets the cells slide into place, one after the other.
void SlotFallGame::MoveFunc(const Moves& moves, const Step& step) {
  struct Slide {
    Ref<Node> cell;
    Vec3 home;
    float delay;
    std::function<void()> landed;
  };
  std::vector<Slide> slides;
  float delay = 0.1F, seconds = 0;
  const auto add = [&](const LocalSymbolResult& move, float above, const std::function<void()>& landed) {
    const UISGReel& reel = *slotGame->Reels[std::size_t(move.to.x)];
    const Vec3 home = reel.GetCellPos(move.to.y);
    const float height = reel.GetCellPos(move.from.y).y + above - home.y;
    Node* const cell = slotGame->GetCell(move.to.x, move.to.y);
    if (!cell || (height == 0 && above == 0)) return;
    cell->SetPosition({home.x, home.y + height, home.z});
    slides.push_back({cell, home, delay, landed});
    seconds = std::sqrt(2 * std::abs(height) / acrate);
    delay += interval;
  };
  for (const LocalSymbolResult& move : moves.old) add(move, 0, step.landConfig.LandCallback1);
  if (!slides.empty()) delay += secWaitTime;
  const UISGReel& first = *slotGame->Reels.front();
  const float board = first.GetCellPos(0).y - first.GetCellPos(slotGame->RowCount).y;
  for (const LocalSymbolResult& move : moves.fresh) add(move, board, step.landConfig.LandCallback2);

  const float pace = step.isHurried ? 2 : 1;
  for (const Slide& slide : slides)
    MoveTo(*slide.cell, slide.home, seconds / pace)->SetDelay(slide.delay / pace)->OnComplete(slide.landed);
  if (step.endBack) ::After(*this, (delay + seconds) / pace, step.endBack);
}
