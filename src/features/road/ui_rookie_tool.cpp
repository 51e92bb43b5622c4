#include "features/road/ui_rookie_tool.h"

#include "api/level_model.h"
#include "api/plat.h"
#include "api/theme_tools.h"
#include "features/road/rookie_road.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/road.msg.h"

void UIRookieTool::OnListenEvent() {
  Listen<CheckRookieEvent>([this](const CheckRookieEvent&) { UpdateUI(); });
  Listen<CheckRookieLoEvent>([this](const CheckRookieLoEvent&) { UpdateUI(); });
}

// Shows the next feature that a new player will unlock. Hides the button if there is none.
void UIRookieTool::UpdateUI() {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const int level = GetModel<ILevelModel>()->PerformLevel();
  const RookieSteps road = RookieSteps::Now();
  const int next = road.Reached(level) + 1;
  node->SetActive(user && (user->pbStatus & 1) && next < road.Count());
  if (!node->ActiveSelf()) return;
  const auto& step = road.steps[std::size_t(next)];
  GetSystem<IRookieRoadSystem>()->ShowRookieRoadImg(step->pluginID, *Content);
  Fill->SetFill(float(next) / float(road.Count()));
  FillText->SetText(std::to_string(level) + "/" + std::to_string(*step->needLv));
  FillValue->SetFill(float(level) / float(step->needLv));
}
