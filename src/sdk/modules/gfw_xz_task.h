#pragma once
// Downloads by the phone's native layer, and a queue of them.

#include <deque>
#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "sdk/modules/base_module.h"

// One download at a time.
class GFW_NativeXz : public BaseModule {
 public:
  static constexpr std::int32_t kNative = 3;  // the only kind of download that there is

  using XzCallBack = std::function<void(std::int32_t state, std::int32_t result, const nlohmann::ordered_json& info)>;
  using XzCallBackFinish =
      std::function<void(bool success, std::int32_t readyState, std::int32_t statusCode, const std::string& path)>;

  // What can't begin, because it is of another kind or one is under way, ends as failed at once.
  void StartUpdate(std::int32_t kind, const std::string& url, XzCallBack start, XzCallBack progress,
                   XzCallBackFinish finish);

  void GiveUp() { _isCurXz = false; }  // what still comes of the download under way is dropped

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
    bool highLv = false;  // goes before all that wait
    std::string storagePath, dlUrl, filePath, manifestUrl;
    std::int32_t xiaQwType = GFW_NativeXz::kNative;
    std::string xiaQwUrl;  // what is downloaded
    std::function<void()> cbStart;
    std::function<void(const nlohmann::ordered_json& info)> cbProcess;
    GFW_NativeXz::XzCallBackFinish cbFinish;
  };
  void AddTask(XzTask task);
  void Run();       // begins the next one, unless one is under way
  void NextTask();  // doesn't wait for the end of the one under way

 private:
  std::deque<XzTask> _taskList;         // those that wait
  std::shared_ptr<const XzTask> _task;  // under way
};
