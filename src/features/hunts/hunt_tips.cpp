#include "features/hunts/hunt_tips.h"

#include "api/bets.h"
#include "api/plat_system.h"
#include "base/texts.h"
#include "engine/tween.h"
#include "features/hunts/hunt_offers.h"
#include "features/hunts/hunt_panels.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "protocol/PlatData/hunts.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

// Shows a countdown on the hunt's last day. The bubble is larger then, to have room for the countdown.
static void CountDown(HuntOffers::Hunt hunt, Text& text, Node& bubble, float without, float with) {
  bubble.GetOrAdd<TimeLeftUpdate>()->InitData(
      GameApp::Interface().GetSystem<IPlatSystem>()->GetCollectSys(int(hunt))->endTime / 1000,
      [&text, &bubble, without, with](const std::string& time, std::chrono::seconds left) {
        const bool isLastDay = left < std::chrono::days(1);
        text.Show(isLastDay);
        text.SetText("END TIME: " + time);
        bubble.SetHeight(isLastDay ? with : without);
      },
      {});
}

void WorldHuntTips::Show() {
  constexpr float kMoveTime = 0.5F, kReadTime = 5;
  if (showing_) showing_->Kill();
  node->SetActive(true);
  node->scale = {0, 0, 1};
  showing_ = Sequence(*node)
                 ->Append(ScaleTo(*node, 1, kMoveTime)->SetEase(Ease::OutBack))
                 ->AppendInterval(kReadTime)
                 ->Append(ScaleTo(*node, 0, kMoveTime))
                 ->OnComplete([this] { node->DestroyLater(); });
}

void WorldHuntTips::OnListenButton() {
  constexpr float kHeight = 190, kWithTime = 226;
  CountDown(HuntOffers::Hunt::WorldHunt, *TimeTxt, *node, kHeight, kWithTime);
  BtnEnter->Click([this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWorldHuntMain, UIWorldHuntMainData{.bEnterOpen = true});
    HideTip();
  });
}

void HuntBetTip::ShowFor(HuntOffers::Hunt hunt) {
  constexpr float kFirstShowTime = 3, kNextShowTime = 2;
  closeTime = hunt == HuntOffers::Hunt::WorldHunt && !node->ActiveSelf() ? kFirstShowTime : kNextShowTime;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const int gear = bets->GetBetIndex();
  const std::size_t count = bets->BetList().size();
  betLv->SetFill(count > 0 ? float(gear + 1) / float(count) : 0);

  // Shows the bet's level in the hunt. Spins bring more points at higher levels.
  const auto cfg = HuntOffers::WorldCfg();
  const bool hasLevels = hunt == HuntOffers::Hunt::WorldHunt && cfg && !cfg->showGear.empty();
  Level->SetActive(hasLevels);
  if (hasLevels) {
    const auto above = std::ranges::find_if(cfg->showGear, [gear](int from) { return from > gear; });
    const auto level = float(above - cfg->showGear.begin() + 1);
    systemLv->SetFill(std::min(1.F, level / float(cfg->showGear.size())));
  }
  constexpr float kHeight = 80, kLine = 40;
  const float height = hasLevels ? kHeight + kLine : kHeight;
  CountDown(hunt, *TimeTxt, *node, height, height + kLine);
  ThemeToolTips::Show();
}
