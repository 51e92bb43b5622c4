#include "features/hunts/hunt_tips.h"

#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/slot.h"
#include "api/theme_features.h"
#include "features/hunts/hunt_offers.h"
#include "protocol/PlatData.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

void WorldHuntTips::OnListenButton() {
  BtnEnter->Click([this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWorldHuntMain, UIWorldHuntMainData{.bEnterOpen = true});
    HideTip();
  });
}

void HuntBetTip::ShowFor(HuntOffers::Hunt hunt) {
  constexpr float kFirst = 3, kAgain = 2;
  closeTime = node->ActiveSelf() ? kAgain : kFirst;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const int gear = bets->GetBetIndex();
  const std::size_t count = bets->BetList().size();
  betLv->SetFill(count > 0 ? float(gear + 1) / float(count) : 0);

  // The higher it is, the more points each spin brings.
  const auto cfg = HuntOffers::WorldCfg();
  const bool hasLevels = hunt == HuntOffers::Hunt::WorldHunt && cfg && !cfg->showGear.empty();
  Level->SetActive(hasLevels);
  if (hasLevels) {
    const auto above = std::ranges::find_if(cfg->showGear, [gear](int from) { return from > gear; });
    const auto level = float(above - cfg->showGear.begin() + 1);
    systemLv->SetFill(std::min(1.F, level / float(cfg->showGear.size())));
  }
  TimeTxt->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      GetSystem<IPlatSystem>()->GetCollectSys(int(hunt))->endTime / 1000,
      [this](const std::string& left, std::chrono::seconds) { TimeTxt->SetText("Ends in " + left); }, {});
  ThemeToolTips::Show();
}
