#include "features/quest/quest_tools.h"

#include <cmath>

#include "api/guide.h"
#include "api/lobby.h"
#include "api/plat.h"
#include "base/numbers.h"
#include "features/quest/messages.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_system.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "ui/widgets/time_left_update.h"

void QuestTool::OnListenEvent() {
  const auto refresh = [this](const auto&) { Refresh(); };
  Listen<RspNewNotifyIslandEvent>(refresh);
  Listen<NotifyQuestRookieToolEndEvent>(refresh);
  Listen<CheckRookieEvent>(refresh);
}

void QuestTool::ShowPart(float part) {
  part = std::clamp(part, 0.F, 1.F);
  Progress->SetFill(part);
  ProTxt->SetText(std::to_string(int(std::floor(part * 100 + 0.001F))) + "%");
}

// Requests the island's stars, which the button shows. They come with the missions of the player's last city.
static void AskFor(int island) {
  constexpr int kMissions = 3;
  const auto journey = Journey().QuestData();
  ReqNewIslandQuest(kMissions, island, journey ? *journey->lastCityID : 0);
}

void ToolQuest::InitUI() {
  Refresh();
  if (const auto journey = Journey().QuestData(); journey && node->ActiveSelf()) AskFor(journey->lastIsland);
}
void ToolQuest::Refresh() {
  node->SetActive(!Journey().IsInQuest() && GetModel<IPlatModel>()->IsNewQuest() && !JourneyGuide().CheckIsNew());
  ChangeState(GetSystem<ILobbySystem>()->GetIsLock(type));
  const auto island = Journey().Island(JourneyGuide().GetLastIslandID());
  ShowPart(island && island->islandStar > 0 ? float(island->userIslandStar) / float(island->islandStar) : 0);
}

void ToolQuestRookie::InitUI() {
  constexpr int kRookieIsland = 0;
  Refresh();
  if (!node->ActiveSelf()) return;
  AskFor(kRookieIsland);
  const auto indepInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserIndepInfo>();
  const std::int64_t end = indepInfo ? *indepInfo->newQuestDeadline : 0;
  time->Show(end > 1);
  if (end > 1)
    time->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        end, [this](const std::string& left, std::chrono::seconds) { time->SetText(left); },
        [this] { GetArchitecture().SendEvent(NotifyQuestRookieToolEndEvent{}); });
}

void ToolQuestRookie::Refresh() {
  node->SetActive(!Journey().IsInQuest() && JourneyGuide().CheckIsNew());
  ChangeState(GetSystem<ILobbySystem>()->GetIsLock(type));
  float done = 0;
  const auto missions = Journey().CurMissions();
  for (const auto& mission : missions) {
    if (mission->target.empty() || mission->progress.empty()) continue;
    const auto target = NumberOr<double>(mission->target[0]);
    if (target > 0) done += float(std::min(1.0, NumberOr<double>(mission->progress[0]) / target));
  }
  ShowPart(missions.empty() ? 0 : done / float(missions.size()));
}
