#include "ui/coins/pending_diamonds.h"

#include "api/balance.h"
#include "api/service_locator.h"
#include "api/user.h"
#include "engine/frame.h"
#include "framework/ui_kit.h"

void PendingDiamonds::On(Node& page, std::int64_t diamonds) {
  if (diamonds > 0) page.GetOrAdd<PendingDiamonds>()->Hold(diamonds);
}

std::int64_t PendingDiamonds::Shown() {
  std::int64_t shown = Model<IUserModel>()->Diamond();
  for (const UIPanel* const page : UIKit::Table())
    if (const auto* const coming = page->node->Get<PendingDiamonds>()) shown -= coming->held_;
  return shown;
}

void PendingDiamonds::Hold(std::int64_t diamonds) {
  const std::int64_t before = GetModel<IUserModel>()->Diamond() - diamonds;
  SendCommand<DiamondChangeCommand>(before, before);
  held_ = diamonds;
}

// The shown balance has changed:
//  - If it has risen, the diamonds have arrived.
//  - If not, a login has set the balance with all diamonds, so they are held back again.
void PendingDiamonds::OnListenEvent() {
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    if (event.NewDiamond != GetModel<IUserModel>()->Diamond()) return;
    if (event.OldDiamond != event.NewDiamond)
      held_ = 0;
    else if (held_ > 0)
      ::After(*this, 0, [this] { Hold(held_); });
  });
}

void PendingDiamonds::OnDestroy() {
  if (held_ == 0) return;
  Guarded("diamonds that never flew", [this] {
    const std::int64_t all = GetModel<IUserModel>()->Diamond();
    SendCommand<DiamondChangeCommand>(all - held_, all);
  });
}
