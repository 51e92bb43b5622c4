#include "features/missions/tool_growth_fund.h"

#include "api/connection.h"
#include "api/guide.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_model.h"
#include "api/passes.h"
#include "api/plat.h"
#include "api/plat_system.h"
#include "base/texts.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/widgets/time_left_update.h"

void ToolGrowthFund::OnListenEvent() {
  Listen<ShowGrowthFundChangeEvent>([this](const ShowGrowthFundChangeEvent&) { Refresh(); });
  Listen<CheckRookieEvent>([this](const CheckRookieEvent&) { Refresh(); });
  // after a reconnect, the player's level may have changed
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { Refresh(); });
}

void ToolGrowthFund::Refresh() {
  const auto fund = GetModel<IPlatModel>()->Section<PlatEvent::UserGrowUpInfo>();
  node->SetActive(fund && GetModel<ILobbyModel>()->IsShowGrowthFund());
  if (!node->ActiveSelf()) return;
  const bool isLocked = GetSystem<ILobbySystem>()->GetIsLock(type);
  ChangeState(isLocked);
  const std::int64_t end = *fund->deadStatus;
  Bar->SetActive(!isLocked && end == 0);
  TimeTxt->Show(end > 0);
  end > 0 ? ShowTime(end) : ShowWay();
}

void ToolGrowthFund::ShowTime(std::int64_t end) {
  TimeTxt->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      end, [this](const std::string& left, std::chrono::seconds) { TimeTxt->SetText(left); },
      [this] { GetModel<ILobbyModel>()->IsShowGrowthFund(false); }, true);
}

void ToolGrowthFund::ShowWay() {
  const auto own = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::GrowthFund);
  const auto cfg = GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::GrowthFund);
  if (!own || !cfg || cfg->levelCfgs.empty()) return;
  const std::size_t next = std::min(std::size_t(std::max(0, own->lv + 1)), cfg->levelCfgs.size() - 1);
  const int needed = cfg->levelCfgs[next]->exp;
  FillText->SetText(FormatText("{0}/{1}", *own->exp, needed));
  FillValue->SetFill(needed > 0 ? std::min(1.F, float(own->exp) / float(needed)) : 0);
}
