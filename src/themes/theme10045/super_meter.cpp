#include "protocol/Theme1045.msg.h"
#include "slot/events.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/plain_entry.h"
#include "themes/theme10045/ui_theme.h"

namespace Theme10045 {

namespace {

class SuperMeter : public AbstractMonoController {
  Elements<Node> credits{*this, "Credit{}", kCredits};
  Element<Node> lock{*this, "SuperLock"}, tip{*this, "SuperTip"};
  Element<Button> button{*this, "SuperButton"};
  Ref<BetLock> gate_;

  void OnInit() override {
    gate_ = node->Add<BetLock>();
    gate_->Init(
        {.lock = lock.Get(), .tip = tip.Get(), .button = button.Get()},
        [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [this](bool) { Show(); });
  }
  void OnListenEvent() override {
    Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) { Show(); });
  }
  void Show() {
    const int filled = Own<Slot2::TRaziRavidirMapInfo>(GetModel<ISlotGameModel>()->MapInfo)->mapCredits;
    for (int i = 0; i < kCredits; ++i) credits[i]->SetActive(i < filled && !gate_->IsLocked());
  }
};

}  // namespace

void AddSuperMeter(Node& on) { on.Add<SuperMeter>(); }

}  // namespace Theme10045
