#include "base/web_assists.h"

#include "base/files/file_util.h"
#include "engine/log.h"

namespace {

using Download = WebRequestAssist::LoaderRequest;
using Load = WWWAssist::LoaderRequest;

Task<> ReportProgress(std::shared_ptr<Download> request, WebRequestRef web) {
  while (!web->Done()) {
    try {
      if (request->DownloadProgress) request->DownloadProgress(web->Progress(), std::uint64_t(web->Received()));
    } catch (...) {
      co_return;  // if the progress callback throws, it isn't called any more, but the download continues
    }
    co_await FrameEnd();
  }
}

Task<> DownloadFile_Async(std::shared_ptr<Download> request) {
  const WebRequestRef web = Web::Get(request->Url);
  const auto progress = CoroutineManager::Instance().StartHandler([=] { return ReportProgress(request, web); });
  co_await *web;
  CoroutineManager::Instance().Stop(progress);
  if (web->NetworkError()) {
    LogInfo(web->Error());
  } else {
    request->IsDone = true;
    request->Bytes = web->Body();
  }
  request->SetResult(request);
}

enum class Failure { Ignore, Log };
Task<> Load_Async(std::shared_ptr<Load> request, Failure failure) {
  const WebRequestRef web = Web::Get(request->Url);
  co_await *web;
  if (failure == Failure::Log && web->Failed()) LogError(web->Error());
  request->Bytes = web->Body();
  request->SetResult(request);
}

}  // namespace

std::string Download::Text() const { return FileUtil::GetUTF8String(Bytes); }
std::string Load::Text() const { return FileUtil::GetUTF8String(Bytes); }

AsyncOperation<Download> WebRequestAssist::DownloadFile(const std::string& rURL, Progress rDownloadProgress) {
  const auto request = std::make_shared<LoaderRequest>(rURL, std::move(rDownloadProgress));
  return request->Start([=] { return DownloadFile_Async(request); });
}

AsyncOperation<Load> WWWAssist::LoadFile(const std::string& rURL) {
  const auto request = std::make_shared<LoaderRequest>(rURL);
  return request->Start([=] { return Load_Async(request, Failure::Ignore); });
}

AsyncOperation<Load> WWWAssist::LoadNewFile(const std::string& rURL) {
  const auto request = std::make_shared<LoaderRequest>(rURL);
  return request->Start([=] { return Load_Async(request, Failure::Log); });
}

std::optional<std::string> WWWAssist::LoadReadFile(const std::string& rURL) {
  try {
    return Files::Read(rURL);
  } catch (const IoError&) {
    LogInfo("File not found: " + rURL);
    return {};
  }
}

WWWAssist::LoaderRef WWWAssist::Load(const std::string& rURL) {
  return std::make_shared<Loader>(Loader{Web::Get(rURL), nullptr});
}

const BundleRef& WWWAssist::Loader::AssetBundle() {
  if (!assetBundle && request->Done() && !request->Failed())
    assetBundle = Bundle::FromMemory(request->Address(), request->Body());
  return assetBundle;
}

void WWWAssist::Dispose(LoaderRef& www) {
  if (www && www->assetBundle) www->assetBundle->Close();
  www = nullptr;
}
