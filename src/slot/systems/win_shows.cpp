// The part of SlotGameSystem that celebrates wins, animates symbols and lets the phone vibrate.

#include <cmath>

#include "api/notify.h"
#include "api/sdk_system.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/products.msg.h"
#include "slot/bars/bottom_bar.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/machine_dialog.h"
#include "slot/systems/slot_game_system.h"
#include "slot/views/ui_big_win.h"
#include "slot/views/win_sizes.h"
#include "ui/delay_manager.h"

UIBigWinType SlotGameSystem::GetBigWinType(std::int64_t bet, std::int64_t totalWin) const {
  using enum UIBigWinType;
  if (bet <= 0 || totalWin <= 0) return NONE;
  const double ratio = double(totalWin) / double(bet);
  for (const UIBigWinType type : {UNLIMITE, MEGA, SUPER, BIG, NICE})
    if (ratio >= FewestBets(type)) return type;
  return SMALL;
}

void SlotGameSystem::ShowPayResult(const PlatEvent::Rsp_NotifyPayResult& result) {
  GetSystem<INotifySystem>()->ShowNormalAwardGet(result.goods);
}

Task<> SlotGameSystem::ShowBigWinAsync(std::int64_t betCoin, std::int64_t win, bool bCheckIsFinish, UILevel uILevel) {
  constexpr float kPause = 0.1F;  // minimum pause after a machine's own celebration, in seconds
  const UIBigWinType type = GetBigWinType(betCoin, win);
  if (type < UIBigWinType::NICE || (bCheckIsFinish && !CheckIsSpinFinish())) co_return;
  co_await WhenUncovered();
  co_await AfterPreviousDialog();  // a dialog that is still closing would cover the display
  UIBigWinExtraMsg message{.totalWin = win, .baseBet = betCoin};
  if (type == UIBigWinType::NICE) {
    // The display counts from `starWin`, the turn's earlier wins, up to the turn's total.
    message.totalWin = GetModel<ISlotGameModel>()->GetTotalWin();
    message.starWin = BoundedSub(message.totalWin, win);
    uILevel = UILevel::Common;
  }
  const auto& cfg = AbstractSlotLocalCfg::instance;
  std::optional<BigWinStyle> style = cfg && type >= UIBigWinType::BIG ? cfg->BigWins() : std::nullopt;
  if (style) style->pauseTime = std::max(style->pauseTime, kPause);
  // A shared pointer, because the callback may exist longer than this task.
  const auto closed = std::make_shared<Promised<bool>>(*this);
  OpenBigWin(uILevel, UIBigWinData{.type = type,
                                   .extraMsg = message,
                                   .closeBack = [closed] { closed->Set(true); },
                                   .BCheckIsFinish = bCheckIsFinish,
                                   .style = std::move(style)});
  co_await *closed;
}

// --- Animations for machines ---

// Scales a symbol, and moves it so that its bottom right corner stays in place.
static void Zoom(Node& moving, Vec2 symbolSize, float scale, float time) {
  const float change = moving.scale.x - scale;
  ScaleTo(moving, scale, time);
  LocalMoveBy(moving, {symbolSize.x / 2 * change, -symbolSize.y / 2 * change, 0}, time);
}

static void ZoomAll(UILineAnimType uiLine, Vec2 symbolSize, float scale, float time,
                    const ISlotGameSystem::SymbolFilter& filter) {
  if (!SlotGame::instance || !SlotGame::instance->LineAnim()) return;
  SlotGame::instance->LineAnim()->IterAnimSymbol(uiLine, [&](Node& node) {
    const auto* const moving = node.Get<AbstractSlotSymbolAnim>();
    if (moving && (!filter || filter(moving->x, moving->y, moving->symbolID))) Zoom(node, symbolSize, scale, time);
  });
}

void SlotGameSystem::SymbolAnimToSmall(UILineAnimType uiLine, Vec2 symbolSize, float scale, float time,
                                       SymbolFilter symbolAction) {
  ZoomAll(uiLine, symbolSize, scale, time, symbolAction);
}
void SlotGameSystem::SymbolAnimToBig(UILineAnimType uiLine, Vec2 symbolSize, float time, SymbolFilter symbolAction) {
  ZoomAll(uiLine, symbolSize, 1, time, symbolAction);
}

void SlotGameSystem::DoShakeBell(float time, float inter, int repeat) {
  for (int i = 1; i <= repeat; ++i)
    After(*this, inter * float(i), [this, time] { GetSystem<ISDKSystem>()->Shock(time); });
}
