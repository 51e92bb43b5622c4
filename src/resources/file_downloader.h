#pragma once
// Downloads several files at the same time. Partly downloaded files are continued, even after a restart. Main thread
// only.
//
//   auto files = DownloadAsyncOperation::Start<OrvikWebRequestHandler>(std::move(infos), 5);
//   while (!files->isDone()) co_await Seconds(0.5);

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/notice.h"
#include "engine/web.h"

namespace Tavo::Framework::FileDownloader {

enum class DownloadState : std::int32_t { none, downloading, error, done, checkFail };

struct DownloadInfo {
  std::string name, url;
  std::string path;  // path at which the file is saved
  std::int64_t totalSize = 0, currentSize = 0;
  std::int32_t Version = 0;
  std::string MD5, type;
  std::string fileCRC;  // expected CRC-32 of the file; empty: the file isn't checked
  std::vector<std::string> Dependencies;
  std::int32_t additionIndex = 0;
  std::function<void(DownloadInfo&)> done_action;  // called once, at the end of the download
  std::int64_t startTIme = 0;
  std::int32_t failTime = 0;  // number of failed attempts; -1: the failure has been reported
  std::string failure;        // text of the last error
  std::int32_t result = 0;    // 1: finished, and the content is correct; -1: wrong content at each attempt
};

class IDownloadHandler {
 public:
  virtual ~IDownloadHandler() = default;
  DownloadInfo info;
  DownloadState state = DownloadState::none;
  float progress() const { return float(double(info.currentSize) / double(info.totalSize)); }
  virtual void Start() = 0;
  virtual void Cancel() = 0;
};

// Downloads one file without verifying it.
class HttpWebRequestHandler : public IDownloadHandler, public std::enable_shared_from_this<HttpWebRequestHandler> {
 public:
  ~HttpWebRequestHandler() override { Cancel(); }
  void Start() override;
  void Cancel() override;

 protected:
  virtual void OnCompleted() { state = DownloadState::done; }  // called when the whole file has arrived

 private:
  bool ReceiveData(std::string_view block);
  void OnAnswered();
  WebRequestRef request_;
  bool started_ = false;  // true when the first bytes have arrived
};

// Verifies a file in the way that is set in BaseConfigManager::CheckType. A file without a digest counts as correct.
bool CheckFileCorrect(const std::string& path, const std::string& fileCRC);

// Downloads a file and verifies it by CheckFileCorrect. If the content is wrong, downloads it again, up to three times
// in all.
class OrvikWebRequestHandler : public HttpWebRequestHandler {
 protected:
  void OnCompleted() override;

 private:
  static constexpr std::int32_t checkMaxCount = 3;
  std::int32_t checkCount = 0;
};

class DownloadAsyncOperation {
 public:
  template <class T>
  static std::shared_ptr<DownloadAsyncOperation> Start(std::vector<DownloadInfo> files, std::int32_t parallelCount) {
    auto operation = std::make_shared<DownloadAsyncOperation>();
    operation->m_ParallelCount = parallelCount;
    for (DownloadInfo& file : files) {
      operation->m_DownloadHandles.push_back(std::make_shared<T>());
      operation->m_DownloadHandles.back()->info = std::move(file);
    }
    return operation;
  }

  // True when all files are finished, or after Cancel. Call this regularly, as each call starts at most one download.
  bool isDone();
  bool keepWaiting() { return !isDone(); }
  // Returns the finished part, from 0 to 1, at the last call of isDone. Returns NaN if there are no files.
  float progress() const { return m_Progress; }
  const std::vector<std::shared_ptr<IDownloadHandler>>& downloadHandles() const { return m_DownloadHandles; }

  // Called when isDone() finds that all files are complete, maybe several times.
  using Completed = std::function<void(DownloadAsyncOperation&)>;
  int AddCompleted(Completed call);
  void RemoveCompleted(int number) { m_Completed.Remove(number); }

  void Cancel();  // stops the downloads; partly downloaded files stay on the device

 private:
  void Schedule();
  static void CountFailure(DownloadInfo& info);

  std::vector<std::shared_ptr<IDownloadHandler>> m_DownloadHandles;
  std::int32_t m_ParallelCount = 1;
  float m_Progress = 0;
  bool cancelled_ = false;
  Notice<DownloadAsyncOperation&> m_Completed;
};

}  // namespace Tavo::Framework::FileDownloader
using Tavo::Framework::FileDownloader::DownloadAsyncOperation;
using Tavo::Framework::FileDownloader::DownloadInfo;
using Tavo::Framework::FileDownloader::DownloadState;
using Tavo::Framework::FileDownloader::HttpWebRequestHandler;
using Tavo::Framework::FileDownloader::IDownloadHandler;
using Tavo::Framework::FileDownloader::OrvikWebRequestHandler;
