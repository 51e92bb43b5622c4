#include "slot/machine/spin_steps.h"

#include "api/answers.h"
#include "api/bets.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "framework/res_loader.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/board.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"

using enum UILineAnimType;

namespace {

IArchitecture& Game() { return GameApp::Interface(); }

}  // namespace

// --- Wins ---

// The size of a win depends on the bet.
SpinWin SpinWin::Of(std::int64_t coins) {
  const auto& result = Game().GetModel<ISlotGameModel>()->SpinResult;
  const std::int64_t bet = result ? *result->betCoin : Game().GetSystem<IBetSystem>()->GetCurBet();
  return {.coins = coins, .bet = bet, .size = Game().GetSystem<ISlotGameSystem>()->GetBigWinType(bet, coins)};
}
SpinWin SpinWin::Of(E_FEATURE_GAME state) { return Of(Game().GetModel<ISlotGameModel>()->FeatureBaseWin(state)); }
SpinWin SpinWin::OfTurn() { return Of(Game().GetModel<ISlotGameModel>()->GetTotalWin()); }

Task<> ShowDisplay(SpinWin win, Display when) {
  if (win.HasDisplay()) EndTransition();  // it would cover the display
  return Game().GetSystem<ISlotGameSystem>()->ShowBigWinAsync(win.bet, win.coins, when == Display::AtTurnsEnd,
                                                              UILevel::PopUI);
}

Ref<Node> WaitSign() { return WaitSign(*UIKit::Root().GetTransform(UILevel::EffectUIUp)); }
Ref<Node> WaitSign(Node& page) {
  constexpr double kSignDelay = 1.5;
  constexpr float kTurnTime = 1.2F;
  const Ref<Node> sign = Node::Create("PleaseWait", &page);
  sign->Fill();
  const auto show = [sign] {
    if (const Ref<Node> shown = ResLoader::Allocate(*sign)->Instantiate("UILoading", &*sign)) {
      shown->Fill();
      RotateTo(*shown->FindDeep("Ring"), {0, 0, -360}, kTurnTime)->SetEase(Ease::Linear)->SetLoops(-1)->SetRealTime();
    }
  };
  After(*sign, kSignDelay, show, Clocked::Real);
  return sign;
}

// Waits for a reply without which the turn can't go on. If none comes, a message leads back to the login, as in a spin.
static Task<> Replied(std::shared_ptr<Promised<bool>> reply) {
  const Ref<Node> sign = WaitSign();
  Every(*sign, kResponseTimeout, [] { Game().SendCommand<SpinTimeOutCommand>(); }, Clocked::Real);
  co_await *reply;
  if (sign) sign->Destroy();
}

static std::weak_ptr<Promised<bool>> payment;
bool IsServerPaying() {
  const auto awaited = payment.lock();
  return awaited && !awaited->IsSet();
}

Task<> Collected(E_FEATURE_GAME feature) {
  if (!SlotGameNet::Instance) co_return;
  const auto paid = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  payment = paid;
  SlotGameNet::Instance->ReqCollectCoin(int(feature) - int(E_FEATURE_GAME::FeatureFreeGame),
                                        [paid](const Slot2::Rsp_CollectCoin&) { paid->Set(true); });
  co_await Replied(paid);
}

Task<> SendChoice(E_FEATURE_GAME feature, int choice) {
  const auto taken = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  SlotGameNet::Instance->ReqDoPick(int(feature), choice, [taken](const Slot2::Rsp_DoPick&) { taken->Set(true); });
  co_await Replied(taken);
}

// --- Symbols that have won a feature ---

void ShowMoving(SlotGame& board, const std::function<bool(const ResultSymbol& at)>& which) {
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (which(at)) board.LineAnim()->CreateAnim(SymbolAfter2, at, true);
  });
}

Task<> ShowTriggerSymbols(SlotGame& board, std::set<SymbolType> types, float seconds, BellMusic music) {
  UILineAnim& layers = *board.LineAnim();
  // Removes the animated symbols of another feature.
  if (!types.empty() && !layers.Layer(SymbolAfter2).isKept) layers.ClearType(SymbolAfter2, true);
  ShowMoving(board, [&types](const ResultSymbol& at) { return types.contains(at.SymbolType); });
  co_await LightTriggerSymbols(board, seconds, music);
}

// Moves sticky wilds into another layer, to darken them while other symbols are shown.
static void MoveWilds(UILineAnim& layers, UILineAnimType to) {
  for (const auto& [at, held] : layers.Layer(SymbolAfter3).allSymbol) {
    const auto* const moving = held ? held->Get<AbstractSlotSymbolAnim>() : nullptr;
    if (moving && moving->symbolType == SymbolType::Wild) held->SetParent(layers.Layer(to).parent.Get());
  }
}

Task<> LightTriggerSymbols(SlotGame& board, float seconds, BellMusic music) {
  SlotSound::Instance().PlayCommonBell(music == BellMusic::Ends);
  const Ref<ReelDimmer> shade = board.node->GetOrAdd<ReelDimmer>();
  // Darkens the board. The symbols that have won the feature are already in front of the shade.
  shade->Come(board, [](int) { return false; });
  MoveWilds(*board.LineAnim(), SymbolBefore);
  // Forgets an earlier press of STOP, which would skip the wait below.
  MachineState::ResetSkip();
  co_await MachineState::SkippableWait(seconds);
  if (!shade) co_return;
  shade->Leave();
  MoveWilds(*board.LineAnim(), SymbolAfter3);
}
