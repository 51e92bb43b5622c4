#include "slot/machine/cascade.h"

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "rules/falling.h"
#include "slot/board/object_pool.h"
#include "slot/board/reel_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "ui/delay_manager.h"
#include "ui/widgets/free_fall.h"

using DelayManager::WaitTimeAsync;

Task<> PlayCascade(SlotGame& board, std::vector<CascadeBoard> boards, CascadeShow show) {
  const Ref<SlotGame> played = &board;
  for (std::size_t i = 0; i < boards.size(); ++i) {
    if (i > 0) {
      co_await show.next(int(i) - 1);
      played->SetLocalWinLine(boards[i].ways);
      played->ResumeShowServerLine(false, true);
    }
    if (show.hasSilentLargeWins && SpinWin::Of(boards[i].win).HasDisplay())
      TurnTotal::AddPart(boards[i].win, true, show.rolls);
    else
      TurnTotal::JoinSmallWin(boards[i].win, show.rolls, show.fadesMusic);
    if (!boards[i].ways.empty()) co_await MachineState::SkippableWait(show.lines);
  }
}

Task<> Break(SlotFallGame& board, SlotFallGame::Step step) {
  const auto stands = std::make_shared<Promised<bool>>(board);
  step.endBack = [stands] { stands->Set(true); };
  step.isHurried = MachineState::IsStepSkipped();
  board.PushDifferentSlots(std::move(step));
  co_await *stands;
}

Task<> DropSymbols(SlotGame& board, std::set<Cell> broken, msg::Sub<Slot2::TWheelInfo> next, Drop drop) {
  // In units per second squared. kBounce: how strongly the bottom pushes a landed symbol back up.
  constexpr float kGravity = 9000, kBounce = 72000;
  // Seconds between two reels, between two cells, and after the last landing.
  constexpr float kReelDelay = 0.15F, kCellDelay = 0.04F, kEndPause = 0.5F;
  ShowReels(board, next);
  board.ShowAllSymbol(true);
  std::size_t most = 0;
  for (int reel = 0; reel < int(board.Reels.size()); ++reel) {
    const float waits = kReelDelay * float(reel);
    const std::vector<Fall> falls = FallsOf(reel, board.RowCount, broken);
    for (std::size_t i = 0; i < falls.size(); ++i) {
      Node* const cell = board.Reels[std::size_t(reel)]->RowAt(falls[i].to);
      const float home = cell->anchoredPosition.y, way = float((falls[i].to - falls[i].from) * board.SymbolSize);
      std::function<void()> landed;
      if (i == 0 && drop.lands) landed = [lands = drop.lands, reel] { lands(reel); };
      cell->GetOrAdd<FreeFall>()->StartSpin(home + way, home, kGravity, kBounce, waits + kCellDelay * float(i), landed);
    }
    if (!falls.empty() && drop.starts) DelayManager::WaitTime(waits, [starts = drop.starts, reel] { starts(reel); });
    most = std::max(most, falls.size());
  }
  const auto reels = float(board.Reels.size());
  co_await WaitTimeAsync(kReelDelay * reels + kCellDelay * float(most == 0 ? 0 : most - 1) + kEndPause);
}

void Shatter(Node& layer, Vec3 at, const std::string& sprite) {
  constexpr int kPieces = 6;
  constexpr float kFlightTime = 0.6F, kDistance = 110, kSize = 46;
  static std::map<std::string, AssetRef<Template>> templates;
  AssetRef<Template>& piece = templates[sprite];
  if (!piece) {
    piece = MakeTemplate("Piece_" + sprite, [sprite](Node& root) {
      root.SetSize({kSize, kSize});
      auto* const picture = root.Add<Image>();
      picture->sprite = Resources::Load<Sprite>(sprite);
      picture->rayTarget = false;
    });
    BEObjectPool::AddPoolItem(piece, kPieces * 4);
  }
  for (int i = 0; i < kPieces; ++i) {
    Node* const flying = BEObjectPool::Spawn(piece, &layer);
    flying->scale = {1, 1, 1};
    flying->SetPosition(at);
    const double angle = 2 * std::numbers::pi * (i + double(Random::Int(0, 100)) / 100) / kPieces;
    const Vec3 way{kDistance * float(std::cos(angle)), kDistance * float(std::sin(angle)), 0};
    Sequence(*flying)
        ->Append(LocalMoveBy(*flying, way, kFlightTime))
        ->Join(ScaleTo(*flying, 0.1F, kFlightTime)->SetEase(Ease::InQuad))
        ->AppendCallback([flying] { BEObjectPool::Unspawn(flying); });
  }
}
