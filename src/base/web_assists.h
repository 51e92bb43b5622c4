#pragma once
// Downloads and file reads that a coroutine can await. No function throws. Main thread only.

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "base/async_request.h"
#include "engine/bundle.h"
#include "engine/web.h"

struct WebRequestAssist {
  using Progress = std::function<void(float fraction, std::uint64_t received)>;
  struct LoaderRequest : AsyncRequest<LoaderRequest> {
    LoaderRequest(std::string rURL, Progress rDownloadProgress)
        : Url(std::move(rURL)), DownloadProgress(std::move(rDownloadProgress)) {}
    std::string Text() const;
    std::string Bytes;
    bool IsDone = false;  // true after any reply of the server, even one with an error code
    std::string Url;
    Progress DownloadProgress;  // called in each frame during the download
  };
  static AsyncOperation<LoaderRequest> DownloadFile(const std::string& rURL, Progress rDownloadProgress = {});
};

struct WWWAssist {
  struct LoaderRequest : AsyncRequest<LoaderRequest> {
    explicit LoaderRequest(std::string url) : Url(std::move(url)) {}
    std::string Text() const;
    std::string Bytes;
    std::string Url;
  };
  static AsyncOperation<LoaderRequest> LoadFile(const std::string& rURL);
  static AsyncOperation<LoaderRequest> LoadNewFile(const std::string& rURL);
  static std::optional<std::string> LoadReadFile(const std::string& rURL);  // reads a file on this device

  // A download whose content can be opened as a bundle.
  struct Loader {
    WebRequestRef request;
    BundleRef assetBundle;  // null until AssetBundle has opened the bundle
    const BundleRef& AssetBundle();
  };
  using LoaderRef = std::shared_ptr<Loader>;
  static LoaderRef Load(const std::string& rURL);

  // These functions release the object and reset the caller's pointer. Dispose also closes the bundle.
  static void Destroy(LoaderRef& www) { www = nullptr; }
  static void Destroy(WebRequestRef& request) { request = nullptr; }
  static void Dispose(LoaderRef& www);
};
