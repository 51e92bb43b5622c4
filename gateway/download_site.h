#pragma once
// The stand-in for the server of downloads: modules with their lists and archives. It lives in a library of its own.

#include <functional>
#include <string>
#include <string_view>

#include "engine/web_server.h"
#include "startup/resource_list.h"

class DownloadSite {
 public:
  explicit DownloadSite(std::string folder);  // keeps the files there

  FileItem Add(const std::string& type, const std::string& name, std::string_view content);
  void AddFolder(const std::string& folder);  // one folder for each module, named after its type
  FileItem Pack(const std::string& type);     // adds the archive of a module, "<type>.zip"

  const FileItems& Items() const { return items_; }
  // "localServerCacheFiles.txt" as the app keeps it, or "files.txt" of a device that has all of it.
  std::string List() const { return ListText(items_); }

  // By the last part of the address, behind the platform's folder. May be called on any thread.
  WebAnswer Answer(const WebCall& call) const;

 private:
  std::string folder_;
  FileItems items_;
};
