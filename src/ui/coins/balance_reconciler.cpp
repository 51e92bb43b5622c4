#include "ui/coins/balance_reconciler.h"

#include "api/game_app.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/frame.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"

bool BalanceReconciler::MayBeShown() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return slot->SpinResult || slot->ReqSpining.Value() || QueuedPopUp::IsAwaited() || IsCovered();
}

void BalanceReconciler::OnInit() {
  // seconds before missing coins are added, because a page may still open and show them
  constexpr int kMaxIdleTime = 2;
  AbstractMonoController::OnInit();
  Every(*this, 1, [this] {
    const Ref<IUserModel> user = GetModel<IUserModel>();
    const bool isLate = user->VisibleGold() < user->Gold() && !MayBeShown();
    idle_ = isLate ? idle_ + 1 : 0;
    if (idle_ <= kMaxIdleTime) return;
    const std::int64_t before = user->VisibleGold();
    user->RevealAllCoins();
    forgotten_ += user->VisibleGold() - before;
  });
}
