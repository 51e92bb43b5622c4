#include "resources/file_downloader.h"

#include <filesystem>

#include "base/debuger.h"
#include "base/main_thread.h"
#include "base/numbers.h"
#include "engine/frame.h"
#include "resources/base_file_util.h"
#include "startup/base_config_manager.h"
#include "startup/report.h"

namespace Tavo::Framework::FileDownloader {
namespace {

constexpr double kTimeOut = 600;
constexpr int kMaxRedirects = 1, kPartial = 206, kNoSuchRange = 416;

void ReportLater(const char* what, const std::string& name) {
  Common::ChildThreadCall([=] { Report::SendCustomEvent(what, name, 0); });
}

// The position in the file at which the reply's content begins. None if the reply doesn't contain the file.
std::optional<std::int64_t> BeginOf(const WebRequest& answer) {
  if (answer.Status() != kPartial) return answer.Status() == 200 ? std::optional(0) : std::nullopt;
  const std::string range = answer.Header("Content-Range");  // e.g. "bytes 100-199/200"
  const std::size_t begin = std::min(range.size(), range.find(' '));
  return ParseNumber<std::int64_t>(range.substr(begin, range.find('-') - begin));
}

}  // namespace

void HttpWebRequestHandler::Start() {
  state = DownloadState::downloading;
  try {
    Files::MakeFolderOf(info.path);
    Files::Append(info.path, "");
    info.currentSize = BaseFileUtil::GetFileSize(info.path);
  } catch (const IoError& failure) {
    info.failure = failure.what();
    state = DownloadState::error;
    return;
  }
  if (info.currentSize >= info.totalSize) return OnCompleted();

  const auto weak = weak_from_this();
  started_ = false;
  const std::string range = "bytes=" + std::to_string(info.currentSize) + "-";
  request_ = Web::Send(info.url,
                       {.headers = {{"Range", info.currentSize > 0 ? range + std::to_string(info.totalSize) : range}},
                        .timeOut = kTimeOut,
                        .redirects = kMaxRedirects,
                        .sink = [weak](std::string_view block) {
                          const auto self = weak.lock();
                          return self && self->ReceiveData(block);
                        }});
  request_->OnDone([weak] {
    if (const auto self = weak.lock()) self->OnAnswered();
  });
}

void HttpWebRequestHandler::Cancel() {
  if (request_) request_->Abort();
}

bool HttpWebRequestHandler::ReceiveData(std::string_view block) {
  if (!std::exchange(started_, true)) {
    // The download continues at `begin`. If the server can only send whole files, `begin` is 0, and the old part is
    // dropped.
    const auto begin = BeginOf(*request_);
    if (!begin || *begin < 0 || *begin > info.currentSize) return false;
    std::filesystem::resize_file(info.path, std::uintmax_t(*begin));
    info.currentSize = *begin;
  }
  // Deletes the file if it gets longer than the list says, because it can't be the listed file.
  if (info.currentSize + std::int64_t(block.size()) > info.totalSize) {
    LogError("More comes than was listed: " + info.name);
    FileUtil::DeleteFile(info.path);
    info.currentSize = 0;
    return false;
  }
  Files::Append(info.path, block);
  info.currentSize = BaseFileUtil::GetFileSize(info.path);
  return true;
}

void HttpWebRequestHandler::OnAnswered() {
  const WebRequestRef answer = std::exchange(request_, nullptr);
  // Deletes the partial download if it is longer than the server's file, as it belongs to another version.
  if (answer->Status() == kNoSuchRange) FileUtil::DeleteFile(info.path);
  info.failure = answer->Error();
  if (answer->Failed() || info.currentSize < info.totalSize)
    state = DownloadState::error;
  else
    OnCompleted();
}

bool CheckFileCorrect(const std::string& path, const std::string& fileCRC) {
  const std::int32_t checkType = BaseConfigManager::Instance().CheckType;
  if (checkType == 0 || path.empty()) return true;
  if (fileCRC.empty()) {
    LogWarning("fileCRC 不存在 不校验" + path);
    return true;
  }
  if (BaseFileUtil::FileVerify(path, fileCRC, checkType == 2) == EFileVerifyResult::Succeed) return true;
  LogError("校验错误" + path + "  " + fileCRC);
  return false;
}

void OrvikWebRequestHandler::OnCompleted() {
  info.result = 1;
  if (!CheckFileCorrect(info.path, info.fileCRC)) {
    FileUtil::DeleteFile(info.path);
    info.currentSize = 0;
    info.result = 0;
    if (++checkCount < checkMaxCount) {
      state = DownloadState::error;
      return;
    }
    LogError("校验超过次数" + info.path);
    state = DownloadState::checkFail;
    info.result = -1;
    ReportLater("XzCompelledCheckError", info.name);
  }
  if (const auto done = std::exchange(info.done_action, {})) Guarded("download", [&] { done(info); });
  state = DownloadState::done;
}

bool DownloadAsyncOperation::isDone() {
  if (cancelled_) return true;
  Schedule();
  std::int64_t current = 0, total = 0;
  bool done = true;
  for (const auto& handler : m_DownloadHandles) {
    current += handler->info.currentSize;
    total += handler->info.totalSize;
    done = done && handler->state == DownloadState::done;
  }
  m_Progress = float(double(current) / double(total));
  if (done && current >= total) m_Completed(*this);
  return done;
}

void DownloadAsyncOperation::Schedule() {
  int running = 0;
  std::shared_ptr<IDownloadHandler> next;
  for (const auto& handler : m_DownloadHandles) {
    if (handler->state == DownloadState::downloading) ++running;
    if (handler->state == DownloadState::error) {
      CountFailure(handler->info);
      handler->state = DownloadState::none;
    }
    if (!next && handler->state == DownloadState::none) next = handler;
  }
  if (next && running < m_ParallelCount) next->Start();
}

void DownloadAsyncOperation::CountFailure(DownloadInfo& info) {
  constexpr std::int32_t max_failCount = 2, kReported = -1;
  if (info.failTime == kReported) return;
  if (info.failTime <= max_failCount) {
    ++info.failTime;
    return;
  }
  info.failTime = kReported;
  LogWarning("Download failed: " + info.url + " | Error: " + info.failure);
  ReportLater("XzCompelledErrorTime", info.name);
}

int DownloadAsyncOperation::AddCompleted(Completed call) {
  const int number = m_Completed.Add(std::move(call));
  isDone();
  return number;
}

void DownloadAsyncOperation::Cancel() {
  for (const auto& handler : m_DownloadHandles) handler->Cancel();
  m_DownloadHandles.clear();
  cancelled_ = true;
}

}  // namespace Tavo::Framework::FileDownloader
