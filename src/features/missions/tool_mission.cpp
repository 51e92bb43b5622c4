#include "features/missions/tool_mission.h"

#include "api/level_model.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/remote_config.h"
#include "api/sign_in.h"
#include "api/theme_tools.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/ui/markup.h"
#include "features/missions/messages.h"
#include "features/missions/mission_events.h"
#include "features/missions/mission_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "ui/words.h"

using namespace MissionStatus;

void MissionTips::Fill(const TipsMissionEvent& news) {
  const PlatEvent::MissionInfo& mission = *news.info;
  const bool isDone = news.missionID == PointMissionID::Weekly || mission.status != kRunning;
  TipsTxt->node->SetActive(isDone);
  Progress->SetActive(!isDone);
  TipsTxt->SetText(news.missionID == PointMissionID::Weekly ? "Weekly Mission\nCompleted!"
                                                            : "Daily Mission\nCompleted!");
  if (isDone) return;
  const int percent = PercentDone(mission);
  TipsProgressContent->SetText(Tagged(MissionSystem::Instance().TipOf(mission)));
  FillImage->SetFill(float(percent) / 100);
  FillText->SetText(std::to_string(percent) + "%");
}

void ToolMission::InitUI() {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const bool isGuided = user && (user->pbStatus & 1) && GetModel<IQHModel>()->GetNewPlayerGuideShow();
  ChangeState(cfg && isGuided && GetModel<ILevelModel>()->PerformLevel() < cfg->missionUnlockLv);
  if (!GetModel<IMissionModel>()->DailyMission()) ReqMissionInfo();
  Refresh();
  ::Every(*this, 1, [this] {
    Refresh();
    if (CountDown->ActiveSelf()) DownText->SetText(Words::RemainingTime(ISignedSystem::TimeLeftToday()));
  });
}

void ToolMission::OnListenEvent() {
  Listen<RspMissionInfoEvent>([this](const RspMissionInfoEvent&) { Refresh(); });
  Listen<CheckRookieLoEvent>([this](const CheckRookieLoEvent& event) {
    if (event.pluginID == type) Refresh();
  });
  Listen<TipsMissionEvent>([this](const TipsMissionEvent& event) { news_.push_back(event); });
}

void ToolMission::Refresh() {
  for (const Element<Node>* const badge : {&CollectGreen, &CollectRed, &CountDown}) (*badge)->SetActive(false);
  const auto daily = GetModel<IMissionModel>()->DailyMission();
  // Without missions, the button shows its name. With missions, a badge shows their progress instead.
  Name->SetActive(!daily || IsLocked());
  if (Name->ActiveSelf()) return;
  auto missions = daily->missionList;
  if (daily->legendMData && daily->legendMData->legendMission) missions.push_back(daily->legendMData->legendMission);
  const auto all = std::ssize(missions);
  const auto waiting = std::ranges::count_if(missions, [](const auto& each) { return each->status == kDone; });
  const auto finished = std::ranges::count_if(missions, [](const auto& each) { return each->status != kRunning; });
  const bool isOver = waiting == 0 && finished == all && all > 0;
  GreenTxt->SetText(waiting > 0 ? "COLLECT" : FormatText("{0}/{0}", all));
  RedTxt->SetText(FormatText("{0}/{1}", finished, all));
  CollectGreen->SetActive(waiting > 0 || isOver);
  CollectRed->SetActive(waiting == 0 && !isOver);
  CountDown->SetActive(isOver);
  if (std::exchange(isTop_, isOver) != isOver && isOver) GetSystem<IThemeToolSystem>()->ResetOrder();
}

void ToolMission::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  ShowTips();
}

// Shows a tip for only one of the missions that made progress. Daily missions come first.
void ToolMission::ShowTips() {
  const auto news = std::exchange(news_, {});
  const auto weight = [](const TipsMissionEvent& each) {
    return std::pair(each.missionID == PointMissionID::Daily, int(each.info->order));
  };
  const auto chosen = std::ranges::max_element(news, {}, weight);
  if (chosen == news.end() || IsLocked()) return;
  if (auto* const tip = CreateToolTips<MissionTips>("MissionTips")) {
    tip->Fill(*chosen);
    tip->Show();
  }
}
