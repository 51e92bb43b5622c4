#include "slot/board/three_reels.h"

#include "api/sound.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/random.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/board/object_pool.h"
#include "slot/board/reel_cfg.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

static constexpr int kReels = 3;

static msg::Sub<Slot2::TWheelInfo> Columns(int rows, const std::function<int(int reel)>& symbol) {
  Slot2::TWheelInfo wheel;
  for (int reel = 0; reel < kReels; ++reel) {
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(symbol(reel));
    wheel.reels.emplace_back(std::move(column));
  }
  return wheel;
}

Ref<SlotGame> ThreeReels::Make(Node& place, const std::string& symbol, int symbols, const Ref<ResLoader>& loader,
                               int lowest) {
  // a plain SlotGame would replace the machine's board as SlotGame::instance
  const Ref<SlotGame> board = place.GetOrAdd<SlotGameEx>();
  board->mIsNeedSendCommond = false;
  board->RowCount = 1;
  board->AddTopCount = 1;
  board->AddBelowCount = 3;
  std::vector<Symbol> all;
  for (int id = 1; id <= symbols; ++id)
    all.push_back({.value = id, .mPath = symbol + std::to_string(id), .resLoader = loader});
  board->SymbolAddList(std::move(all));
  board->SetReelCount(kReels);
  BEObjectPool::CreateStartupPools();
  const auto standing = [lowest, symbols](int reel) { return std::min(lowest + reel, symbols); };
  Show(*board, {standing(0), standing(1), standing(2)});
  board->ControlShow(true);
  return board;
}

void ThreeReels::Show(SlotGame& board, const std::array<int, 3>& items) {
  const auto standing = [&items](int reel) { return items[std::size_t(reel)]; };
  board.gameResult.FinalValues = {{items[0]}, {items[1]}, {items[2]}};
  board.FastResetResult(
      {.Wheel = Columns(1, standing), .UpWheel = Columns(1, standing), .DownWheel = Columns(3, standing)});
}

Task<> ThreeReels::Spin(Ref<SlotGame> board, ThreeReels spin) {
  constexpr float kStartDelay = 0.3F, kTurnTime = 2;
  co_await DelayManager::WaitTimeAsync(kStartDelay);
  // a panel may have paused the board, so the last spin may still run
  co_await Until([board] { return !board || !board->InSpin; });
  if (!board) co_return;
  GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound("Regular_slot_star");
  Start(*board, spin.locked);
  co_await DelayManager::WaitTimeAsync(spin.isQuick ? 0 : kTurnTime);
  Stop(*board, spin);
}

void ThreeReels::Start(SlotGame& board, const std::array<bool, 3>& locked) {
  const auto starts = board.GetStartSpinConfig([&](int col) {
    const Ref<ISlotGameSystem> rules = GameApp::Interface().GetSystem<ISlotGameSystem>();
    ReelStartCfg cfg = rules->GetCommonReelStartCfg(col, board.SymbolSize);
    cfg.locked = locked[std::size_t(col)];
    return cfg;
  });
  if (board.StartSpin(&starts) != SlotReturnCode::Success) LogError("Error Slot is in spin now.");
}

void ThreeReels::Stop(SlotGame& board, const ThreeReels& spin) {
  const auto any = [&spin](int) { return Random::Int(spin.lowest, spin.highest + 1); };
  const CommonSpinResult result{
      .Wheel = Columns(1, [&](int reel) { return spin.items[reel] == 0 ? any(reel) : spin.items[reel]; }),
      .UpWheel = Columns(1, any),
      .DownWheel = Columns(3, any)};
  board.gameResult.FinalValues =
      GameApp::Interface().GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(result.Wheel, 0, 0);
  // Only the last reel waits for `suspense`.
  board.StopSpin(result, false, board.GetStopSpinConfig([&](int col) {
    const float apart = spin.isQuick ? 0 : float(col);
    return ReelStopCfg{
        .stopDelay = float(col + 1) * (spin.isQuick ? 12 : 10) / 60 + apart + (col == kReels - 1 ? spin.suspense : 0),
        .maxSpeed = spin.isQuick ? -3600.F : -2100.F,
        .speedDownTime = spin.isQuick ? 0.25F : 0.5833333F,
        .downBounce = float(board.SymbolSize) / 5,
        .downBounceMaxSpeed = 600,
        .downBounceTime = spin.isQuick ? 0.083333336F : 0.16666667F,
        .shakeDistance = 35,
        .stopType = ReelStopType::Normal};
  }));
}
