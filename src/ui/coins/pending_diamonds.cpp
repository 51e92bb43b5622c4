#include "ui/coins/pending_diamonds.h"

#include "api/balance.h"
#include "api/service_locator.h"
#include "api/user.h"
#include "engine/frame.h"
#include "framework/ui_kit.h"

namespace {

// Counts the diamonds of a reward whose page isn't open yet.
class ReservedDiamonds : public AbstractMonoController {
 public:
  std::int64_t count = 0;

  // Corrects the counters in the next frame: the reward's page may open in this one.
  void Update() {
    After(*this, 0, [this] {
      const std::int64_t shown = PendingDiamonds::Shown();
      SendCommand<DiamondChangeCommand>(shown, shown);
    });
  }

 private:
  void OnListenEvent() override {
    Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
      if (count > 0 && event.NewDiamond == GetModel<IUserModel>()->Diamond()) Update();
    });
  }
};

}  // namespace

void PendingDiamonds::Reserve(std::int64_t diamonds) {
  auto* const reserved = UIKit::Root().node->GetOrAdd<ReservedDiamonds>();
  if (std::exchange(reserved->count, diamonds) != diamonds) reserved->Update();
}
std::int64_t PendingDiamonds::Unreserved() {
  const auto* const reserved = UIKit::Root().node->Get<ReservedDiamonds>();
  // The player may already have paid with reserved diamonds.
  return std::max<std::int64_t>(Model<IUserModel>()->Diamond() - (reserved ? reserved->count : 0), 0);
}

void PendingDiamonds::On(Node& page, std::int64_t diamonds) {
  if (diamonds > 0) page.GetOrAdd<PendingDiamonds>()->Hold(diamonds);
}

std::int64_t PendingDiamonds::Shown() {
  std::int64_t shown = Unreserved();
  for (const UIPanel* const page : UIKit::Table())
    if (const auto* const coming = page->node->Get<PendingDiamonds>()) shown -= coming->held_;
  return shown;
}

void PendingDiamonds::Hold(std::int64_t diamonds) {
  const std::int64_t before = Unreserved() - diamonds;
  SendCommand<DiamondChangeCommand>(before, before);
  held_ = diamonds;
}

// The shown balance has changed:
//  - If it has risen, the diamonds have arrived.
//  - If not, a login has set the balance with all diamonds, so they are held back again.
void PendingDiamonds::OnListenEvent() {
  Listen<DiamondChangeEvent>([this](const DiamondChangeEvent& event) {
    if (event.NewDiamond != Unreserved()) return;
    if (event.OldDiamond != event.NewDiamond)
      held_ = 0;
    else if (held_ > 0)
      ::After(*this, 0, [this] { Hold(held_); });
  });
}

void PendingDiamonds::OnDestroy() {
  if (held_ == 0) return;
  Guarded("diamonds that never flew", [this] {
    const std::int64_t all = Unreserved();
    SendCommand<DiamondChangeCommand>(all - held_, all);
  });
}
