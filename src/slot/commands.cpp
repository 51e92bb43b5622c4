#include "slot/commands.h"

#include "api/bets.h"
#include "api/slot.h"
#include "engine/log.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/wins.h"
#include "slot/machine/saved_progress.h"
#include "slot/systems/turn.h"

void AddTotalWinCommand::OnExecute() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto base = [&](E_FEATURE_GAME state) { return slot->FeatureBaseWin(state); };
  const auto jackpot = [&](E_FEATURE_GAME state) { return slot->TotalJpWin(state); };
  using enum E_FEATURE_GAME;

  const bool isBaseWin = win_.type == AddTotalWinType::NORMAL_BASE_WIN || win_.type == AddTotalWinType::FREE_BASE_WIN;
  if (isBaseWin && float(win_.addWin) / float(GetSystem<IBetSystem>()->GetCurBet()) <= 2) win_.rollingTime = 1;

  std::int64_t addWin = win_.addWin;
  switch (win_.type) {
    case AddTotalWinType::NORMAL_BASE_WIN:
      addWin = base(FeatureMainGame);
      break;
    case AddTotalWinType::NORMAL_JACKPOT_WIN:
      addWin = jackpot(FeatureMainGame);
      break;
    case AddTotalWinType::NORMAL_BASE_JACKPOT_WIN:
      addWin = base(FeatureMainGame) + jackpot(FeatureMainGame);
      break;
    case AddTotalWinType::FREE_BASE_WIN:
      addWin = base(FeatureFreeGame);
      break;
    case AddTotalWinType::FREE_JACKPOT_WIN:
      addWin = jackpot(FeatureFreeGame);
      break;
    case AddTotalWinType::FREE_BASE_JACKPOT_WIN:
      addWin = base(FeatureFreeGame) + jackpot(FeatureFreeGame);
      break;
    case AddTotalWinType::BONUS_WIN:
      addWin = base(FeatureBonusGame);
      break;
    case AddTotalWinType::CUSTOM_WIN:
      break;
  }
  slot->AddTotalWin(addWin);
  if (!win_.isBottomRolling) return;
  SendEvent(AddTotalWinEvent{.AddTotalWinType = win_.type,
                             .AddWin = addWin,
                             .RollingTime = win_.rollingTime,
                             .WinType = win_.winType,
                             .needFadeMusic = win_.needFadeMusic});
}

void ClearTotalWinCommand::OnExecute() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (slot->HasFreeGame || slot->HasBonusGame || slot->HasPickGame) return;
  slot->ClearTotalWin();
  SendEvent(ClearTotalWinEvent{});
}

void RspNotifyCommonSpinCommand::OnExecute() {
  GetSystem<ISlotGameSystem>()->LocalCurStatus(event_.State);
  SendEvent(event_);
}

void ReSetJpCommand::OnExecute() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const int jpMul = slot->ServeIdToJpMul(jpId_);
  if (!slot->SpinResult) return;
  KeepCollected(jpId_);
  slot->SetJpResetTime(jpMul, int(*slot->SpinResult->curMill / 1000));
  SendEvent(ReSetJpEvent{.JpMul = jpMul});
}
