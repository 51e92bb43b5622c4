#include "ui/coins/balance_watch.h"

#include "api/game_app.h"
#include "api/slot.h"
#include "api/user.h"
#include "engine/frame.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/turns.h"

bool BalanceWatch::MayBeShown() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return slot->SpinResult || slot->ReqSpining.Value() || Turn::IsAwaited() || IsCovered();
}

void BalanceWatch::OnInit() {
  constexpr int kPatience = 2;  // seconds; some banners come later than their coins
  AbstractMonoController::OnInit();
  Every(*this, 1, [this] {
    const Ref<IUserModel> user = GetModel<IUserModel>();
    const bool isLate = user->ShownGold() < user->Gold() && !MayBeShown();
    idle_ = isLate ? idle_ + 1 : 0;
    if (idle_ <= kPatience) return;
    forgotten_ += user->Gold() - user->ShownGold();
    user->ShowAll();
  });
}
