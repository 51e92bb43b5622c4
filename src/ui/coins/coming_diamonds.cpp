#include "ui/coins/coming_diamonds.h"

#include "api/balance.h"
#include "api/parts.h"
#include "api/user.h"
#include "engine/frame.h"
#include "framework/ui_kit.h"

void ComingDiamonds::On(Node& page, std::int64_t diamonds) {
  if (diamonds > 0) page.GetOrAdd<ComingDiamonds>()->Hold(diamonds);
}

std::int64_t ComingDiamonds::Shown() {
  std::int64_t shown = Model<IUserModel>()->Diamond();
  for (const UIPanel* const page : UIKit::Table())
    if (const auto* const coming = page->node->Get<ComingDiamonds>()) shown -= coming->held_;
  return shown;
}

void ComingDiamonds::Hold(std::int64_t diamonds) {
  const std::int64_t before = GetModel<IUserModel>()->Diamond() - diamonds;
  SendCommand<DiamondChangeCommand>(before, before);
  held_ = diamonds;
}

// The diamonds have arrived once an event has the whole balance as new, for example after their flight. After a new
// login, an event only repeats the balance, and they are held back again.
void ComingDiamonds::OnListenEvent() {
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    if (event.NewDiamond != GetModel<IUserModel>()->Diamond()) return;
    if (event.OldDiamond != event.NewDiamond)
      held_ = 0;
    else if (held_ > 0)
      ::After(*this, 0, [this] { Hold(held_); });
  });
}

void ComingDiamonds::OnDestroy() {
  if (held_ == 0) return;
  Guarded("diamonds that never flew", [this] {
    const std::int64_t all = GetModel<IUserModel>()->Diamond();
    SendCommand<DiamondChangeCommand>(all - held_, all);
  });
}
