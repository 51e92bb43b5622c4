#include "features/welcome/tool_new_task.h"

#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/machine_events.h"
#include "features/welcome/new_task_system.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/welcome.msg.h"
#include "ui/widgets/time_left_update.h"

void ToolNewTaskTip::Fill(const NewTaskSystem::Task& left) {
  nSoonTip->SetActive(bool(left));
  nFinishTip->SetActive(!left);
  if (!left || left->target.empty() || left->progress.empty()) return;
  const double target = std::stod(left->target[0]), progress = std::stod(left->progress[0]);
  const float part = target > 0 ? float(progress / target) : 0;
  missionDes->SetText(NewTaskSystem::PlainTextOf(*left));
  missionFill->SetFill(part);
  missionFillTxt->SetText(std::to_string(std::lrint(part * 100)) + "%");
}

void ToolNewTask::InitUI() {
  node->SetActive(GetModel<NewTaskModel>()->IsShowNewTask());
  const auto week = NewTaskSystem::Instance().Week();
  if (!node->ActiveSelf() || !week) return;
  ChangeState(GetSystem<ILobbySystem>()->GetIsLock(type));
  TimeTxt->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      week->endTime, [this](const std::string& left, std::chrono::seconds) { TimeTxt->SetText(left); },
      [this] { GetModel<NewTaskModel>()->IsShowNewTask(false); });
  toldDay_ = NewTaskSystem::Instance().GetCurDay() + 1;
  toldTasks_ = NewTaskSystem::Instance().GetFinishtNum(toldDay_);
}

void ToolNewTask::OnListenEvent() {
  Listen<ShowNewTaskChangeEvent>(
      [this](const ShowNewTaskChangeEvent&) { node->SetActive(GetModel<NewTaskModel>()->IsShowNewTask()); });
  // A task may have been completed on a page that was opened from the machine.
  Listen<SlotPauseEvent>([this](const SlotPauseEvent& event) {
    if (!event.needPause) PlayFlyAnim({}, 0);
  });
}

// Called when the player has made progress. Shows a tip if at most one of the day's tasks is left.
void ToolNewTask::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  const NewTaskSystem& tasks = NewTaskSystem::Instance();
  const int day = tasks.GetCurDay() + 1;
  if (std::exchange(toldDay_, day) != day) toldTasks_ = 0;
  const int all = int(tasks.Tasks(day).size()), finished = tasks.GetFinishtNum(day);
  if (all == 0 || finished <= toldTasks_ || finished < all - 1) return;
  toldTasks_ = finished;
  if (auto* const tip = CreateToolTips<ToolNewTaskTip>("ToolNewTaskTip")) {
    tip->Fill(tasks.GetUnFinishTask(day));
    tip->Show();
  }
}
