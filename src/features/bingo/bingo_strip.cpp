#include "features/bingo/bingo_strip.h"

#include "api/sound.h"
#include "base/texts.h"
#include "engine/random.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/bingo.h"
#include "slot/board/object_pool.h"
#include "slot/config/config_rows.h"
#include "slot/machine/boards.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using Bingo::kSize;

namespace {

// A wild that was used has another symbol, whose number is higher by 900: 1001 instead of 101.
constexpr int kUsedOffset = 900;
constexpr int kRowsBelow = 3;
constexpr const char* kNumber = "symbol_razovo_1";  // name of the symbol that is used for all numbers

class UISymbol_Razovo : public AbstractSlotSymbol {
  Element<Text> num{*this, "num"};
  void OnShow(int value, SymbolType) override {
    SymbolId = value;
    num->SetText(TextOf(value));
  }
};

int AnyOf(int reel) {
  const int first = reel * Bingo::kNumbers;
  return Random::Int(std::max(first, 1), first + Bingo::kNumbers);
}
int SymbolFor(int drawn, int reel) {
  if (drawn == 0) return AnyOf(reel);
  return drawn < 0 ? kUsedOffset - drawn : drawn;
}

msg::Sub<Slot2::TWheelInfo> Rows(int rows, const std::function<int(int reel)>& symbol) {
  Slot2::TWheelInfo wheel;
  for (int reel = 0; reel < kSize; ++reel) {
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(symbol(reel));
    wheel.reels.emplace_back(std::move(column));
  }
  return wheel;
}

CommonSpinResult Result(SlotGame& board, const std::vector<int>& drawn) {
  CommonSpinResult result{
      .Wheel = Rows(1, [&](int reel) { return SymbolFor(std::size_t(reel) < drawn.size() ? drawn[reel] : 0, reel); }),
      .UpWheel = Rows(1, AnyOf),
      .DownWheel = Rows(kRowsBelow, AnyOf)};
  board.gameResult.FinalValues =
      GameApp::Interface().GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(result.Wheel, 0, 0);
  return result;
}

}  // namespace

void BingoStrip::AddSymbols() { Templates::Add<UISymbol_Razovo>(kNumber); }

Ref<SlotGame> BingoStrip::Make(Node& place, const Ref<ResLoader>& loader) {
  constexpr int kCell = 104, kGap = 10;
  // This must be a SlotGameEx, as a SlotGame would replace SlotGame::instance, which is the machine's board.
  const Ref<SlotGame> board = place.GetOrAdd<SlotGameEx>();
  board->mIsNeedSendCommond = false;
  board->RowCount = 1;
  board->AddTopCount = 1;
  board->AddBelowCount = kRowsBelow;
  board->SymbolSize = kCell;
  board->MarginSize = kGap;
  std::vector<Symbol> wilds;
  for (const int id : {Bingo::kWild, Bingo::kGoldWild, kUsedOffset + Bingo::kWild, kUsedOffset + Bingo::kGoldWild})
    wilds.push_back({.value = id, .mPath = "symbol_razovo_" + std::to_string(id), .resLoader = loader});
  board->SymbolAddList(std::move(wilds));
  SetSymbolFactory(*board, [loader](int id) { return Symbol{.value = id, .mPath = kNumber, .resLoader = loader}; });
  board->SetReelCount(kSize);
  BEObjectPool::CreateStartupPools();
  std::vector<BaseRandomReel> passing(kSize);
  for (int reel = 0; reel < kSize; ++reel)
    for (int i = 0; i < Bingo::kNumbers; ++i) passing[std::size_t(reel)].symbolList.push_back(AnyOf(reel));
  board->ApplyLocalResult({}, passing, true);
  Show(*board, {});
  board->ControlShow(true);
  return board;
}

void BingoStrip::Show(SlotGame& board, const std::vector<int>& drawn) { board.FastResetResult(Result(board, drawn)); }

Task<> BingoStrip::Spin(Ref<SlotGame> board, std::vector<int> drawn) {
  constexpr float kStartDelay = 0.3F, kFirstStopTime = 1, kStopInterval = 0.1F;
  co_await DelayManager::WaitTimeAsync(kStartDelay);
  const auto starts = board->GetStartSpinConfig([](int col) {
    return ReelStartCfg{.delay = float(col),
                        .upBounce = 97.333336F,
                        .upBounceMaxSpeed = 360,
                        .speedUpTime = 0.0925926F,
                        .maxSpeed = -1890,
                        .mulSpeed = 0.9F};
  });
  board->StartSpin(&starts);
  const CommonSpinResult result = Result(*board, drawn);
  board->StopSpin(result, false, board->GetStopSpinConfig([&](int col) {
    return ReelStopCfg{.stopDelay = float(col + 1) * 2 / 60,
                       .maxSpeed = -3600,
                       .speedDownTime = 0.25F,
                       .downBounce = float(board->SymbolSize) / 5,
                       .downBounceMaxSpeed = 2400,
                       .downBounceTime = 0.083333336F,
                       .shakeDistance = 35,
                       .stopType = ReelStopType::Fast};
  }));
  const Ref<ISoundSystem> sounds = GameApp::Interface().GetSystem<ISoundSystem>();
  co_await DelayManager::WaitTimeAsync(kFirstStopTime);
  for (std::size_t reel = 0; reel < drawn.size(); ++reel) {
    if (reel > 0) co_await DelayManager::WaitTimeAsync(kStopInterval);
    sounds->PlaySound("razovo_stop");
    sounds->PlaySound("razovo_wild");
  }
}
