#include "base/files/file_util.h"

#include <filesystem>

#include "base/debuger.h"
#include "base/files/zip_archive.h"
#include "base/main_thread.h"
#include "base/texts.h"
#include "base/thread_pool.h"
#include "base/utf.h"

namespace FileUtil {
namespace {

constexpr std::string_view kBom = "\xEF\xBB\xBF";
constexpr const char* kLogPrefix = "[SDK]:[FileUtil] -> ";

std::string Decode(std::string_view bytes, Bom bom) {
  if (bom == Bom::Absent) return CleanUtf8(bytes);
  if (bytes.size() < kBom.size()) throw std::out_of_range("The file is shorter than a byte-order mark");
  return CleanUtf8(bytes.substr(kBom.size()));
}

// Replaces a file, or makes a new one with its folder. Returns false if an existing file can't be replaced. Throws if a
// new file can't be made.
bool ReplaceOrCreate(const std::string& path, std::string_view bytes) {
  if (FileIsExit(path)) {
    try {
      Files::Write(path, bytes);
      return true;
    } catch (const IoError& failure) {
      Debuger::LogError(std::string(kLogPrefix) + "append file faild = " + failure.what());
      return false;
    }
  }
  try {
    Files::MakeFolderOf(path);
    Files::Write(path, bytes);
    return true;
  } catch (const IoError& failure) {
    throw std::runtime_error(std::string(kLogPrefix) + "writeToFile Exception " + failure.what());
  }
}

// Runs `work` on another thread, and returns its result on the main thread.
template <class Work>
Task<std::string> OnPool(Work work) {
  auto bytes = std::make_shared<std::string>();
  const auto running = RunOnPool([bytes, work = std::move(work)] { *bytes = work(); });
  co_await *running;
  running->Check();
  co_return std::move(*bytes);
}

void FinishOnMainThread(Finish finish, std::string result) {
  if (!finish) return;
  Common::RunOnMainThread([finish = std::move(finish), result = std::move(result)] { finish(result); });
}

bool Holds(const Texts& texts, const std::string& text) { return std::ranges::find(texts, text) != texts.end(); }

void CollectFolders(const std::string& path, Texts& folders) {
  for (const Files::Entry& entry : Files::List(path)) {
    if (!entry.folder) continue;
    CollectFolders(entry.path, folders);
    folders.push_back(entry.path);
  }
}

}  // namespace

std::string ReadFile(const std::string& path, Bom bom) {
  std::string bytes;
  try {
    bytes = Files::Read(path);
  } catch (const IoError& failure) {
    throw std::runtime_error(std::string("ReadFile Exception : readfile faild :") + failure.what());
  }
  return Decode(bytes, bom);
}

std::string FileStreamReadFile(const std::string& path) { return Files::Read(path); }

bool HasBom(std::string_view buffer) { return buffer.size() > kBom.size() && buffer.starts_with(kBom); }

std::string GetUTF8String(std::string_view buffer) {
  return CleanUtf8(HasBom(buffer) ? buffer.substr(kBom.size()) : buffer);
}

void WriteToFile(const std::string& path, std::string_view bytes) { ReplaceOrCreate(path, bytes); }

bool WriteToFileAppend(const std::string& path, std::string_view content) {
  try {
    Files::MakeFolderOf(path);
    Files::Append(path, content);
    return true;
  } catch (const IoError& failure) {
    Debuger::LogError(std::string(kLogPrefix) + "write file faild = " + failure.what());
    return false;
  }
}

void DeleteFile(const std::string& fullLocalPath) {
  if (!FileIsExit(fullLocalPath)) return;
  std::error_code error;
  std::filesystem::remove(fullLocalPath, error);
  if (error) Debuger::LogError("Delete File  error: " + fullLocalPath);
}

void DeleteDire(const std::string& fullLocalPath, Contents contents) {
  if (!DirectoryIsExit(fullLocalPath)) return;
  std::error_code error;
  if (contents == Contents::Delete)
    std::filesystem::remove_all(fullLocalPath, error);
  else
    std::filesystem::remove(fullLocalPath, error);
  if (error) Debuger::LogError("Delete Directory  error: " + fullLocalPath);
}

bool MoveTo(const std::string& srcPath, const std::string& desPath) {
  if (!FileIsExit(srcPath)) return false;
  Files::MakeFolderOf(desPath);
  std::error_code error;
  std::filesystem::rename(srcPath, desPath, error);  // if desPath exists already, it is replaced
  if (error) Debuger::LogError(std::string(kLogPrefix) + "errpr " + error.message());
  return !error;
}

bool CopyTo(const std::string& srcPath, const std::string& desPath, Existing existing) {
  if (!FileIsExit(srcPath)) return false;
  Files::MakeFolderOf(desPath);
  if (existing == Existing::Keep && FileIsExit(desPath)) return false;
  std::error_code error;
  std::filesystem::copy_file(srcPath, desPath, std::filesystem::copy_options::overwrite_existing, error);
  if (error) Debuger::LogError(std::string(kLogPrefix) + "errpr " + error.message());
  return !error;
}

bool CopyToByDirectory(const std::string& srcPath, const std::string& desPath, Existing existing,
                       std::string_view postfixs, char split) {
  if (!IsFolder(srcPath)) {
    Debuger::LogError(std::string(kLogPrefix) + "源文件夹不存在");
    return false;
  }
  const Texts endings = Split(postfixs, split);
  for (const Files::Entry& entry : Files::List(srcPath)) {
    const auto fits = [&](const std::string& ending) { return entry.path.ends_with(ending); };
    if (!entry.folder && std::ranges::any_of(endings, fits))
      CopyTo(entry.path, std::filesystem::path(desPath) / Files::NameOf(entry.path), existing);
  }
  return true;
}

bool FileIsExit(const std::string& fullLocalPath) {
  std::error_code error;
  return std::filesystem::exists(fullLocalPath, error) && !std::filesystem::is_directory(fullLocalPath, error);
}

bool DirectoryIsExit(const std::string& fullLocalPath) {
  std::error_code error;
  return std::filesystem::is_directory(fullLocalPath, error);
}

bool IsFolder(const std::string& path) { return DirectoryIsExit(path); }

bool CreateDirectory(const std::string& dirPath) {
  if (DirectoryIsExit(dirPath)) {
    Debuger::LogError(std::string(kLogPrefix) + "CreateDirectory file isExits = " + dirPath);
    return false;
  }
  try {
    Files::MakeFolder(dirPath);
    return true;
  } catch (const IoError& failure) {
    throw std::runtime_error(std::string(kLogPrefix) + "CreateDirectory Exception " + failure.what());
  }
}

std::string GetLastDirectoryPath(std::string_view path) { return Files::NameOf(path); }

Texts GetFiles(const std::string& path, const Texts& filte) {
  Texts files;
  Recursive(path, files, filte);
  return files;
}

void Recursive(const std::string& path, Texts& files, const Texts& filte, const Texts& filtedir) {
  for (const Files::Entry& entry : Files::List(path)) {
    const std::string extension = Files::ExtensionOf(entry.path);
    if (extension == ".meta" || extension.find(".DS_Store") != extension.npos || Holds(filte, extension)) continue;
    if (!entry.folder)
      files.push_back(entry.path);
    else if (!Holds(filtedir, Files::NameOf(entry.path)))
      Recursive(entry.path, files, filte, filtedir);
  }
}

void KillEmptyDires(const std::string& path) {
  Texts folders;
  // Subfolders come before their parent, because a parent may be empty once they are deleted.
  CollectFolders(path, folders);
  folders.push_back(path);
  for (const std::string& folder : folders) {
    const auto counts = [](const Files::Entry& entry) { return !entry.path.ends_with(".meta"); };
    if (std::ranges::none_of(Files::List(folder), counts)) DeleteDire(folder, Contents::Delete);
  }
}

void UnZipFile(const std::string& zipFilePath, const std::string& unZipDir, std::string_view dir) {
  ZipReader archive(zipFilePath);
  for (const ZipEntry& entry : archive.Entries()) {
    if (entry.folder.empty() || entry.folder.find(dir) == entry.folder.npos) continue;
    Files::MakeFolder(unZipDir + entry.folder);
    if (!entry.file.empty()) archive.Extract(entry, unZipDir + entry.name);
  }
}

Task<std::string> Read(std::string path) {
  return OnPool([path = std::move(path)] { return Files::Read(path); });
}

Task<> Read(std::string path, Finish finish) {
  std::string bytes = co_await Read(std::move(path));
  if (finish) finish(std::move(bytes));
}

Task<std::string> Read(std::shared_ptr<std::istream> stream) {
  return OnPool([stream = std::move(stream)] {
    stream->clear();
    stream->seekg(0);
    std::string bytes(std::istreambuf_iterator(*stream), {});
    if (stream->bad()) throw IoError("The stream could not be read");
    return bytes;
  });
}

Task<> Read(std::shared_ptr<std::istream> stream, Finish finish) {
  std::string bytes = co_await Read(std::move(stream));
  if (finish) finish(std::move(bytes));
}

Task<> Write(std::string path, std::string buffer) {
  co_await OnPool([path = std::move(path), buffer = std::move(buffer)] {
    Files::Write(path, buffer);
    return std::string();
  });
}

Task<> TaskRunRead(std::string path, Finish finish) {
  co_await OnPool([path = std::move(path), finish = std::move(finish)] {
    std::string bytes = Files::Read(path);
    if (finish) finish(std::move(bytes));
    return std::string();
  });
}

Task<> TaskRunReadStr(std::string path, Bom bom, Finish finish) {
  co_await OnPool([path = std::move(path), bom, finish = std::move(finish)] {
    FinishOnMainThread(finish, Decode(Files::Read(path), bom));
    return std::string();
  });
}

Task<> TaskRunWrite(std::string path, std::string content, Finish finish) {
  co_await OnPool([path = std::move(path), content = std::move(content), finish = std::move(finish)] {
    if (ReplaceOrCreate(path, content)) FinishOnMainThread(finish, path);
    return std::string();
  });
}

}  // namespace FileUtil
