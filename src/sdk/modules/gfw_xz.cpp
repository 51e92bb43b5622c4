#include "sdk/modules/gfw_xz.h"

#include "base/files/file_io.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/web.h"
#include "resources/file_downloader.h"

namespace {

// Requests the sizes of all files at the same time. Throws IoError if the server doesn't send one of them.
Task<std::vector<std::int64_t>> GetFileSizes(std::vector<XzItem> items) {
  constexpr double kTimeOut = 100;
  std::vector<WebRequestRef> requests;
  for (const XzItem& item : items) requests.push_back(Web::Head(item.url, kTimeOut));
  std::vector<std::int64_t> sizes;
  for (const WebRequestRef& request : requests) {
    co_await *request;
    const auto size = ParseNumber<std::int64_t>(request->Header("Content-Length"));
    if (request->Failed() || !size) throw IoError(request->Failed() ? request->Error() : "The file has no size");
    sizes.push_back(*size);
  }
  co_return sizes;
}

Task<> Download(std::vector<XzItem> items, CallbackXz callback, ILog& log) {
  const auto report = [&](xzStaue type, std::int32_t ret, const std::string& current = "0",
                          const std::string& all = "0", const std::string& part = "0") {
    if (callback) Guarded("download's callback", [&] { callback(type, ret, current, all, part); });
  };
  const auto refuse = [&] {
    report(xzStaue::start, -1);
    report(xzStaue::finish, -1);
  };
  std::vector<std::int64_t> sizes;
  try {
    sizes = co_await GetFileSizes(items);
  } catch (const IoError& failure) {
    log.LogError(std::string("xz error: ") + failure.what());
  }
  if (sizes.empty()) co_return refuse();

  const double all = std::accumulate(sizes.begin(), sizes.end(), 0.0) / 1024 / 1024;
  std::shared_ptr<DownloadAsyncOperation> operation;
  const auto reportProgress = [&] {
    const float part = all > 0 ? std::min(1.0f, operation->progress()) : 1.0f;
    report(xzStaue::process, 1, FixedText(all * part, 2), FixedText(all, 2), TextOf(part));
  };
  bool failed = false;
  std::vector<DownloadInfo> infos;
  for (std::size_t i = 0; i < items.size(); ++i) {
    const XzItem& item = items[i];
    log.Log("需要下载的文件name" + item.name + ":  对应url  " + item.url);
    log.Log("需要下载的临时路径" + item.xzPath);
    infos.push_back({.name = item.name, .url = item.url, .path = item.xzPath, .totalSize = sizes[i]});
    infos.back().done_action = [&](DownloadInfo& info) {
      failed = failed || info.result == -1;
      reportProgress();
    };
  }
  report(xzStaue::start, 1);
  constexpr double kPoll = 0.5;
  constexpr std::int32_t kParallel = 5;
  operation = DownloadAsyncOperation::Start<OrvikWebRequestHandler>(std::move(infos), kParallel);
  for (co_await Seconds(kPoll); !operation->isDone(); co_await Seconds(kPoll)) reportProgress();
  failed ? report(xzStaue::xzFail, -6) : report(xzStaue::finish, 1);
}

}  // namespace

void GFW_Xz::StartXzToList(const std::vector<XzItem>& items, CallbackXz callback) {
  Download(items, std::move(callback), *Log).Detach();
}
