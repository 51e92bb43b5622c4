#include "sdk/modules/gfw_xz_task.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "base/numbers.h"
#include "base/util.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using nlohmann::ordered_json;
using SDK::Util;

namespace {

constexpr std::int32_t kStateStarted = 1, kStateReady = 2;
constexpr std::int32_t kActionDownload = 169;

}  // namespace

void GFW_NativeXz::StartUpdate(std::int32_t kind, const std::string& url, XzCallBack start, XzCallBack progress,
                               XzCallBackFinish finish) {
  if (_isCurXz) Log->LogError("正在下载中，不重复下载");
  if (_isCurXz || kind != kNative) {
    if (finish) finish(false, kStateReady, 0, "");
    return;
  }
  _isCurXz = true;
  _xzUrl = url;
  _cbStart = std::move(start);
  _cbProgress = std::move(progress);
  _cbFinish = std::move(finish);
  GameSDK::GamePlat().DoAction(kActionDownload, ordered_json{{"url", url}}.dump());
}

void GFW_NativeXz::OnPlatEventActionBack(std::int32_t code, const std::string& data) {
  if (code < platActionID::eventStartXz || code > platActionID::eventFinishXz) return;
  const ordered_json answer = ForeignJson(data);
  if (!_isCurXz || Util::JsonData(answer, "taskId", "") != _xzUrl) return;
  if (code == platActionID::eventStartXz) {
    Log->Log("xz 开始");
    UpdateStart();
  } else if (code == platActionID::eventProgressXz) {
    const double percent = NumberOr<double>(Util::JsonData(answer, "progress", "0"));
    UpdateProcess({{"byte", {{"progress", TextOf(percent / 100)}, {"qwXia", 1}, {"total", 1}}},
                   {"file", {{"progress", 1}, {"qwXia", 1}, {"total", 1}}}});
  } else {
    UpdateFinish(Util::JsonData(answer, "ret", 0) == 1, kStateReady, 0, Util::JsonData(answer, "path", ""));
  }
}

void GFW_NativeXz::UpdateStart() {
  if (_cbStart) _cbStart(kStateStarted, 0, nullptr);
}
void GFW_NativeXz::UpdateProcess(const ordered_json& info) {
  if (_cbProgress) _cbProgress(kStateReady, 0, info);
}
void GFW_NativeXz::UpdateFinish(bool success, std::int32_t readyState, std::int32_t statusCode,
                                const std::string& path) {
  _isCurXz = false;
  // The callback is reset first, because it may start the next download.
  if (const XzCallBackFinish finish = std::exchange(_cbFinish, {})) finish(success, readyState, statusCode, path);
}

void GFW_XzTask::AddTask(XzTask task) {
  Log->Log("添加任务 " + task.dlUrl);
  if (task.highLv) {
    for (XzTask& waiting : _taskList) waiting.highLv = false;
    _taskList.push_front(std::move(task));
  } else {
    _taskList.push_back(std::move(task));
  }
  Run();
}

void GFW_XzTask::Run() {
  Log->Log("运行任务");
  if (_task) return;
  if (_taskList.empty()) return Log->Log("已经没有任务");
  const auto task = _task = std::make_shared<const XzTask>(std::move(_taskList.front()));
  _taskList.pop_front();
  Log->Log("任务 = " + task->dlUrl);
  Module<GFW_NativeXz>().StartUpdate(
      task->xiaQwType, task->xiaQwUrl,
      [task](auto...) {
        if (task->cbStart) task->cbStart();
      },
      [task](std::int32_t, std::int32_t, const ordered_json& info) {
        if (task->cbProcess) task->cbProcess(info);
      },
      [this, task](bool success, std::int32_t readyState, std::int32_t statusCode, const std::string& path) {
        if (task->cbFinish) task->cbFinish(success, readyState, statusCode, path);
        if (_task == task) _task = nullptr;
        Run();
      });
}

void GFW_XzTask::NextTask() {
  if (_task) Module<GFW_NativeXz>().GiveUp();
  _task = nullptr;
  Run();
}
