#include "features/holiday/tool_halloween.h"

#include "api/bets.h"
#include "api/lobby_changes.h"
#include "api/seasonal.h"
#include "api/theme_tools.h"
#include "slot/events/wins.h"

void ToolHalloween::OnListenEvent() {
  Listen<ShowHalloweenChangeEvent>([this](const ShowHalloweenChangeEvent&) { Refresh(); });
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) {
    if (!event.IsInit) ShowBetTip();
  });
}
void ToolHalloween::Refresh() { node->SetActive(GetSystem<IHalloweenSystem>()->CheckIsShow()); }

// Besides the usual animation, shows a tip about the points that a spin has brought.
void ToolHalloween::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  if (auto* const tip = CreateToolTips<ThemeToolTips>("ToolHalloweenTip")) tip->Show();
}

// Shows that a higher bet brings more points.
void ToolHalloween::ShowBetTip() {
  if (!node->ActiveSelf() || !GetSystem<IThemeToolSystem>()->GetToolVisible(type)) return;
  if (!betTip_) betTip_ = CreateToolTips<ThemeToolTips>("ToolHalloweenBetTip");
  if (!betTip_) return;
  betTip_->closeTime = 2;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const float all = float(bets->BetList().size());
  betTip_->node->Find("Bar/systemLv")->Get<Image>()->SetFill(all > 0 ? float(bets->GetBetIndex() + 1) / all : 0);
  betTip_->Show();
}
