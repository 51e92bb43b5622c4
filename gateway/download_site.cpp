#include "gateway/download_site.h"

#include <filesystem>

#include "base/files/file_io.h"
#include "base/files/zip_archive.h"
#include "resources/base_file_util.h"

DownloadSite::DownloadSite(std::string folder) : folder_(std::move(folder)) { Files::MakeFolder(folder_); }

FileItem DownloadSite::Add(const std::string& type, const std::string& name, std::string_view content) {
  const std::string path = folder_ + "/" + name;
  Files::MakeFolderOf(path);
  Files::Write(path, content);
  return items_.Set(name, {.Name = name,
                           .MD5 = BaseFileUtil::FileMd5(path),
                           .Size = std::int64_t(content.size()),
                           .Type = type,
                           .CFR32 = BaseFileUtil::BytesCRC32(content)});
}

void DownloadSite::AddFolder(const std::string& folder) {
  for (const Files::Entry& module : Files::List(folder)) {
    if (!module.folder) continue;
    for (const auto& file : std::filesystem::recursive_directory_iterator(module.path))
      if (file.is_regular_file())
        Add(Files::NameOf(module.path), file.path().string().substr(module.path.size() + 1), Files::Read(file.path()));
    Pack(Files::NameOf(module.path));
  }
}

FileItem DownloadSite::Pack(const std::string& type) {
  const std::string name = type + ".zip", path = folder_ + "/" + name;
  ZipWriter archive(path, ZipWriter::kUsualLevel);
  for (const auto& [file, item] : items_)
    if (item.Type == type) archive.AddFile(file, folder_ + "/" + file);
  archive.Close();
  return Add(type + "_zip", name, Files::Read(path));
}

WebAnswer DownloadSite::Answer(const WebCall& call) const {
  constexpr std::string_view kFolder = "_Assetbundles/";
  WebCall file = call;
  const std::size_t at = call.path.find(kFolder);
  if (at == std::string::npos) return {.status = 404};
  file.path = "/" + call.path.substr(at + kFolder.size());
  return ServeFile(folder_, file);
}
