#pragma once
// The stand-in for the download server. It serves downloadable modules: a list of their files, and an archive of each.

#include <functional>
#include <string>
#include <string_view>

#include "engine/web_server.h"
#include "startup/resource_list.h"

class DownloadSite {
 public:
  explicit DownloadSite(std::string folder);  // `folder`: where the files are stored

  FileItem Add(const std::string& type, const std::string& name, std::string_view content);
  // adds a folder that contains one folder for each module, named after the module's type
  void AddFolder(const std::string& folder);
  FileItem Pack(const std::string& type);  // adds the archive of a module, "<type>.zip"

  const FileItems& Items() const { return items_; }
  // Returns the list of the site's files, in the format of the app's "localServerCacheFiles.txt".
  std::string List() const { return ListText(items_); }

  // Serves the file whose name follows "_Assetbundles/" in the address. May be called on any thread.
  WebAnswer Answer(const WebCall& call) const;

 private:
  std::string folder_;
  FileItems items_;
};
