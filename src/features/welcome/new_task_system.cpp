#include "features/welcome/new_task_system.h"

#include <regex>

#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/notify.h"
#include "api/passes.h"
#include "api/plat.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/quest.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/theme_tools.h"
#include "base/time_units.h"
#include "features/welcome/panel_ids.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "ui/panels/layer_manager.h"

using namespace MissionStatus;
using enum Define::C_UILobby::LobbyBtnIDEnum;
using msg::Sub;

void NewTaskModel::IsShowNewTask(bool show) {
  if (std::exchange(isShown_, show) != show) SendEvent<ShowNewTaskChangeEvent>();
}

NewTaskSystem& NewTaskSystem::Instance() {
  return dynamic_cast<NewTaskSystem&>(*GameApp::Interface().GetSystem<INewTaskSystem>());
}

// --- The player's progress ---

Sub<PlatEvent::NewbieTaskInfo> NewTaskSystem::Week() const {
  return GetModel<IPlatModel>()->Section<PlatEvent::NewbieTaskInfo>();
}

bool NewTaskSystem::CheckIsShowNewTask() {
  const auto week = Week();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime();
  return week && week->freshUser == 1 && week->startTime <= now && now < week->endTime;
}
void NewTaskSystem::SetShowNewTask() { GetModel<NewTaskModel>()->IsShowNewTask(CheckIsShowNewTask()); }

int NewTaskSystem::GetCurDay() const {
  const auto week = Week();
  return week ? int((GetSystem<IServerClock>()->GetServerMillTime() - week->startTime) / kDayMillis) : 0;
}

std::vector<NewTaskSystem::Task> NewTaskSystem::Tasks(int day) const {
  std::vector<Task> tasks;
  if (const auto week = Week())
    for (const auto& each : week->dayMissionInfo)
      if (each->day == day) tasks = each->missionInfo;
  return tasks;
}
int NewTaskSystem::UnclaimedOn(int day) const {
  if (day > GetCurDay() + 1) return 0;
  return int(std::ranges::count_if(Tasks(day), [](const Task& task) { return task->status == kDone; }));
}
int NewTaskSystem::GetFinishtNum(int day) const {
  return int(std::ranges::count_if(Tasks(day), [](const Task& task) { return task->status != kRunning; }));
}
NewTaskSystem::Task NewTaskSystem::GetUnFinishTask(int day) const {
  for (const Task& task : Tasks(day))
    if (task->status == kRunning) return task;
  return {};
}

std::string NewTaskSystem::PlainTextOf(const PlatEvent::MissionInfo& task) {
  const std::string text =
      GameApp::Interface().GetSystem<IMissionSystem>()->GetConfidtionStr(task, MissionText::NewTask);
  // Without the limit, a tag of 100,000 letters would crash the game: std::regex calls itself for each letter.
  return std::regex_replace(text, std::regex("</?color[^>]{0,30}>"), "");
}

void NewTaskSystem::OnInit() {
  // Shows a gift whose reply comes after the page was closed.
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    if (event.Msg->type == int(CPassInfo::NewTask) && !LayerManager::FindPanel("UINewTask"))
      GetSystem<INotifySystem>()->GetAwardByReward(event.Msg->rewards);
  });
}

int NewTaskSystem::GetAllCollectNum() {
  if (!Week()) return 0;
  int waiting = GetSystem<IPlatSystem>()->GetAwardCollectNum(CPassInfo::NewTask);
  for (int day = 1; day <= kDays; ++day) waiting += UnclaimedOn(day);
  return waiting;
}

void NewTaskSystem::UpdateMission() {
  bool isOfToday = false;
  for (int day = 1; day <= kDays; ++day)
    for (const Task& task : Tasks(day)) {
      if (task->status != kRunning) continue;
      GetSystem<IMissionSystem>()->ParseTask(*task, MissionKind::NewTask);
      isOfToday |= task->status != kRunning && day == GetCurDay() + 1;
    }
  if (isOfToday) SendEvent(PushThemeToolItemEvent{.pushType = NewTask});
}

// --- Opening the place of a task ---

void NewTaskSystem::GoToTask(Define::C_UILobby::LobbyBtnIDEnum ID, int subType) {
  const Ref<IQuestModel> quest = GetModel<IQuestModel>();
  const bool isInGame = GetSystem<ISceneSystem>()->IsInGame();
  if (const Ref<UIPanel> panel = LayerManager::FindPanel("UINewTask")) panel->CloseSelf();
  if (ID == Theme) {
    if (!isInGame) GetArchitecture().SendCommand<EnterLastTableCommand>();
  } else if (ID == Mission) {
    GetSystem<IMissionSystem>()->OpenMission(PointMissionID(subType));
  } else if (ID == Quest) {
    if (quest->IsInQuest() || quest->IsInQuestRookie()) return;
    isInGame ? GetSystem<IThemeToolSystem>()->GoToGuide(Quest) : GetSystem<ILobbySystem>()->GoToGuide(Quest);
  } else {
    GetSystem<ILobbySystem>()->GoToGuide(ID);
  }
}

// --- Pop-up in the lobby ---

namespace {

struct NewTaskLocalData {
  std::int64_t serverTime = 0;
  int times = 0;  // how often the page has opened by itself on the day of `serverTime`
  template <class T>
  using Members = MemberTable<&T::serverTime, &T::times>;
};

}  // namespace

bool NewTaskSystem::ShowRewards(PopScene at) {
  constexpr int kMinRewards = 4;
  return at == PopScene::BackToLobby && CheckIsShowNewTask() && GetAllCollectNum() >= kMinRewards && IsFirstToday() &&
         LayerManager::OpenPanel(Define::C_Layer::LayerID::UINewTask, UINewTaskData{.from = 1});
}

bool NewTaskSystem::IsFirstToday() {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  auto seen = storage->GetDataByIdOr<NewTaskLocalData>(Define::S_UIThemeUser::NewTaskShow);
  const bool isNewDay = GetSystem<IPlatSystem>()->CheckIsDiffDay(seen.serverTime, now, true);
  seen = {.serverTime = now, .times = isNewDay ? 1 : seen.times + 1};
  storage->SetDataById(Define::S_UIThemeUser::NewTaskShow, seen);
  return seen.times <= 1;
}
