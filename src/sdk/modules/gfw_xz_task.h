#pragma once
// Downloads files through the phone's native layer, and puts such downloads into a queue.

#include <deque>
#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "sdk/modules/base_module.h"

// Downloads one file at a time.
class GFW_NativeXz : public BaseModule {
 public:
  static constexpr std::int32_t kNative = 3;  // the only kind of download that StartUpdate accepts

  using XzCallBack = std::function<void(std::int32_t state, std::int32_t result, const nlohmann::ordered_json& info)>;
  using XzCallBackFinish =
      std::function<void(bool success, std::int32_t readyState, std::int32_t statusCode, const std::string& path)>;

  // Starts a download. Calls `finish` with a failure if another download is in progress, or if `kind` isn't kNative.
  void StartUpdate(std::int32_t kind, const std::string& url, XzCallBack start, XzCallBack progress,
                   XzCallBackFinish finish);

  void GiveUp() { _isCurXz = false; }  // ignores all further events of the current download

  void UpdateStart();
  void UpdateProcess(const nlohmann::ordered_json& info);
  void UpdateFinish(bool success, std::int32_t readyState, std::int32_t statusCode, const std::string& path);

 private:
  void OnPlatEventActionBack(std::int32_t code, const std::string& data) override;

  std::string _xzUrl;
  bool _isCurXz = false;
  XzCallBack _cbStart, _cbProgress;
  XzCallBackFinish _cbFinish;
};

class GFW_XzTask : public BaseModule {
 public:
  struct XzTask {
    bool highLv = false;  // true: the task goes to the front of the queue
    std::string storagePath, dlUrl, filePath, manifestUrl;
    std::int32_t xiaQwType = GFW_NativeXz::kNative;
    std::string xiaQwUrl;  // address from which the file is downloaded
    std::function<void()> cbStart;
    std::function<void(const nlohmann::ordered_json& info)> cbProcess;
    GFW_NativeXz::XzCallBackFinish cbFinish;
  };
  void AddTask(XzTask task);
  void Run();       // starts the next task, unless one is in progress
  void NextTask();  // gives up the current task, and starts the next one

 private:
  std::deque<XzTask> _taskList;         // tasks that haven't started yet
  std::shared_ptr<const XzTask> _task;  // the task in progress; null if there is none
};
