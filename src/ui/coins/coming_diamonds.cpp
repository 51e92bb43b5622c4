#include "ui/coins/coming_diamonds.h"

#include "api/balance.h"
#include "api/user.h"

void ComingDiamonds::On(Node& page, std::int64_t diamonds) {
  if (diamonds > 0) page.GetOrAdd<ComingDiamonds>()->Hold(diamonds);
}

void ComingDiamonds::Hold(std::int64_t diamonds) {
  const std::int64_t before = GetModel<IUserModel>()->Diamond() - diamonds;
  SendCommand<DiamondChangeCommand>(before, before);
  held_ = diamonds;
}

// Whoever tells the whole balance, such as their flight, has brought them.
void ComingDiamonds::OnListenEvent() {
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    if (event.NewDiamond == GetModel<IUserModel>()->Diamond()) held_ = 0;
  });
}

void ComingDiamonds::OnDestroy() {
  if (held_ == 0) return;
  Guarded("diamonds that never flew", [this] {
    const std::int64_t all = GetModel<IUserModel>()->Diamond();
    SendCommand<DiamondChangeCommand>(all - held_, all);
  });
}
