#include "base/files/zip_helper.h"

#include <filesystem>

#include "base/debuger.h"
#include "base/files/data_module.h"
#include "base/files/zip_archive.h"
#include "base/texts.h"
#include "base/thread_pool.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/time.h"

namespace ZipHelper {
namespace {

constexpr int kStored = 0, kQuick = 3, kMedium = 6;

bool IsSkipped(const std::string& path, Meta meta) {
  return path.ends_with(".svn") || (meta == Meta::Skip && path.ends_with(".meta"));
}

void AddData(ZipWriter& archive, const std::string& name, const std::string& path, Encrypt encrypt) {
  if (encrypt == Encrypt::No)
    archive.AddFile(name, path);
  else
    archive.AddBytes(name, DataModule::EncryptBytesBackBytes(Files::Read(path)));
}

struct FolderStep {
  ZipWriter& archive;
  // The path of the archive that is being written, which must not be packed into itself.
  const std::filesystem::path itself;
  Encrypt encrypt;
  Meta meta;

  void Add(const std::string& folder, const std::string& parentPath) {
    const auto entries = Files::List(folder);
    for (const Files::Entry& entry : entries)
      if (!entry.folder && !IsSkipped(entry.path, meta) &&
          std::filesystem::absolute(entry.path).lexically_normal() != itself)
        AddData(archive, parentPath + Files::NameOf(entry.path), entry.path, encrypt);
    for (const Files::Entry& entry : entries)
      if (entry.folder && !entry.path.ends_with(".svn")) Add(entry.path, parentPath + Files::NameOf(entry.path) + "/");
  }
};

void CompressDirectory(const std::string& path, ZipWriter& archive, std::size_t folderOffset) {
  const auto entries = Files::List(path);
  for (const Files::Entry& entry : entries)
    if (!entry.folder) archive.AddFile(entry.path.substr(folderOffset), entry.path, ZipWriter::Dated::AsTheFile);
  for (const Files::Entry& entry : entries)
    if (entry.folder) CompressDirectory(entry.path, archive, folderOffset);
}

void CompressOne(const std::string& file, const std::string& zip) {
  ZipWriter archive(zip, kQuick);
  archive.AddFile(Files::NameOf(file), file, ZipWriter::Dated::AsTheFile);
  archive.Close();
}

// Packs on another thread, then reports on the main thread.
Task<> Compress(std::function<void()> pack, std::string what, std::string zip, CompressionResult callback) {
  const auto work = RunOnPool(std::move(pack));
  co_await *work;
  bool success = true;
  try {
    work->Check();
  } catch (const std::exception& failure) {
    success = false;
    LogError("Error compressing " + what + ": " + failure.what());
  }
  LogInfo("Compression of " + what + " completed!");
  callback(zip, success);
}

std::string WithSlash(std::string folder) {
  if (!folder.ends_with('/')) folder += '/';
  return folder;
}

// Makes the folder to unpack into. If `unZipDir` is empty, the folder is beside the archive and has the archive's name.
std::string TargetFolder(const std::string& zipFilePath, std::string unZipDir) {
  if (unZipDir.empty()) {
    const std::string name = Files::NameOf(zipFilePath);
    unZipDir = ReplaceAll(zipFilePath, name, std::filesystem::path(name).stem().string());
  }
  unZipDir = WithSlash(std::move(unZipDir));
  Files::MakeFolder(unZipDir);
  return unZipDir;
}

void CheckArchive(const std::string& zipFilePath) {
  if (zipFilePath.empty()) throw std::runtime_error("压缩文件不能为空！");
  if (!FileUtil::FileIsExit(zipFilePath)) throw FileNotFound("压缩文件不存在！");
}

// Unpacks a file, or makes a folder. Returns true if the entry is a file.
bool ExtractInto(ZipReader& archive, const ZipEntry& entry, const std::string& folder) {
  if (!entry.folder.empty()) Files::MakeFolder(folder + entry.folder);
  if (entry.file.empty()) return false;
  archive.Extract(entry, folder + entry.name);
  return true;
}

}  // namespace

void ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel,
             const std::string& password) {
  if (!FileUtil::FileIsExit(fileToZip)) {
    Debuger::LogError("ZipFile error " + fileToZip + "  不存在!");
    return;
  }
  ZipWriter archive(zipedFile, compressionLevel, password);
  archive.AddFile(Files::NameOf(fileToZip), fileToZip);
  try {
    archive.Close();
  } catch (const IoError& failure) {
    Debuger::LogError(std::string("ZipFile Exception  ") + failure.what());
  }
}

void ZipFile(const std::string& fileToZip, const std::string& zipedFile, const std::string& password) {
  ZipFile(fileToZip, zipedFile, kMedium, password);
}

void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, Encrypt encrypt,
                      const std::string& password, Meta meta) {
  ZipWriter archive(zipedFile, ZipWriter::kUsualLevel, password);
  FolderStep step{archive, std::filesystem::absolute(zipedFile).lexically_normal(), encrypt, meta};
  if (FileUtil::IsFolder(strDirectory)) step.Add(strDirectory, "");
  archive.Close();
}

void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, const std::string& password,
                      Meta meta) {
  ZipFileDirectory(strDirectory, zipedFile, Encrypt::No, password, meta);
}

void ZipList(const std::vector<std::string>& filesPath, const std::string& zipedFile, const std::string& headPath,
             Encrypt encrypt, const std::string& password, Meta meta, int level) {
  ZipWriter archive(zipedFile, level, password);
  for (const std::string& path : filesPath)
    if (FileUtil::FileIsExit(path) && !IsSkipped(path, meta))
      AddData(archive, ReplaceAll(path, headPath, ""), path, encrypt);
  archive.Close();
}

void CreateZipFile(const std::string& filesPath, const std::string& zipFilePath) {
  if (!FileUtil::IsFolder(filesPath)) return;
  ZipWriter archive(zipFilePath, kStored);
  const std::function<void(const std::string&)> add = [&](const std::string& folder) {
    for (const Files::Entry& entry : Files::List(folder))
      if (entry.folder)
        add(entry.path);
      else
        archive.AddFile(ReplaceAll(entry.path, filesPath, ""), entry.path);
  };
  add(filesPath);
  archive.Close();
}

void CompressFolderCoroutine(const std::string& inputFolderPath, const std::string& outputZipPath,
                             CompressionResult callback) {
  const auto pack = [=] {
    ZipWriter archive(outputZipPath, kQuick);
    CompressDirectory(inputFolderPath, archive, WithSlash(inputFolderPath).size());
    archive.Close();
  };
  Compress(pack, "folder", outputZipPath, std::move(callback)).Detach();
}

void CompressFileAsync(const std::string& inputFilePath, const std::string& outputZipPath, CompressionResult callback) {
  Compress([=] { CompressOne(inputFilePath, outputZipPath); }, "file", outputZipPath, std::move(callback)).Detach();
}

void CompressFilesToZipSequentially(const std::vector<std::string>& filePaths,
                                    const CompressionResult& compressionResultCallback) {
  for (const std::string& path : filePaths) {
    bool success = true;
    try {
      CompressOne(path, std::filesystem::path(path).replace_extension(".zip"));
    } catch (const std::exception& failure) {
      success = false;
      LogError("Error compressing file " + path + ": " + failure.what());
    }
    if (compressionResultCallback) compressionResultCallback(path, success);
  }
}

void UnZip(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize, Existing existing,
           const std::string& password, const UnZipFunc& func) {
  const auto report = [&](int ret, std::int64_t size) {
    if (func) func(ret, size);
  };
  if (!FileUtil::FileIsExit(zipedFile)) {
    Debuger::LogError("ZipFile is NoExit  " + zipedFile);
    report(0, 0);
    return;
  }
  const std::int64_t limit = blockSize == -1 ? ZipReader::kMaxUnpackedSize : blockSize;
  std::int64_t claimed = 0, written = 0;
  bool tooLarge = false;
  try {
    const std::string folder = WithSlash(strDirectory.empty() ? Folders::Persistent() : strDirectory);
    // No limit in the reader, because the loop below checks the size.
    ZipReader archive(zipedFile, password, ZipReader::kNoLimit);
    std::vector<std::string> files;
    for (const ZipEntry& entry : archive.Entries()) {
      claimed = entry.size > ZipReader::kNoLimit - claimed ? ZipReader::kNoLimit : claimed + entry.size;
      tooLarge = claimed > limit;
      if (tooLarge) break;
      Files::MakeFolder(folder + entry.folder);
      const std::string target = folder + entry.name;
      if (entry.file.empty() || (existing == Existing::Keep && FileUtil::FileIsExit(target))) continue;
      files.push_back(target);
      // The file may be larger than `entry.size` claims, so its real size is limited, too.
      written += archive.Extract(entry, target, limit - written);
      tooLarge = written > limit;
      if (tooLarge) break;
    }
    if (tooLarge) std::ranges::for_each(files, FileUtil::DeleteFile);
  } catch (const std::exception& failure) {
    LogError(std::string("UnZip ") + failure.what());
    report(0, 0);
    return;
  }
  report(tooLarge ? -1 : 1, std::max(claimed, written));
}

void UnZipAsyns(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize,
                Existing existing, const std::string& password, const UnZipFunc& func) {
  UnZip(zipedFile, strDirectory, blockSize, existing, password, func);
}

bool UnZip(const std::string& zipFilePath, const std::string& unZipDir) {
  try {
    CheckArchive(zipFilePath);
    const std::string folder = TargetFolder(zipFilePath, unZipDir);
    ZipReader archive(zipFilePath);
    for (const ZipEntry& entry : archive.Entries()) ExtractInto(archive, entry, folder);
    return true;
  } catch (const std::exception& failure) {
    LogError(failure.what());
    return false;
  }
}

Task<> UnZipAsync(std::string zipFilePath, std::string unZipDir, std::function<void(int finished, int total)> progress,
                  std::function<void()> errorCb, std::int64_t atMost) {
  // Runs a step. If it throws, calls `errorCb` first, and then ends the task with the exception.
  const auto guarded = [&errorCb](const auto& step) {
    try {
      return step();
    } catch (...) {
      if (errorCb) errorCb();
      throw;
    }
  };
  const auto unpacking = [](const auto& step) {
    try {
      return step();
    } catch (const IoError& failure) {
      throw FileNotFound(std::string("解压失败") + failure.what());
    }
  };
  guarded([&] { CheckArchive(zipFilePath); });
  const std::string folder = guarded([&] { return TargetFolder(zipFilePath, unZipDir); });
  const auto archive =
      guarded([&] { return unpacking([&] { return std::make_unique<ZipReader>(zipFilePath, "", atMost); }); });

  const int totalCnt = archive->FileCount(), updateCnt = totalCnt / 100 + 2;
  int finishCnt = 0;
  for (const ZipEntry& entry : archive->Entries()) {
    if (!guarded([&] { return unpacking([&] { return ExtractInto(*archive, entry, folder); }); })) continue;
    if (++finishCnt % updateCnt != 0 || finishCnt == totalCnt) continue;
    co_await NextFrame();
    if (progress) progress(finishCnt, totalCnt);
  }
  co_await NextFrame();
  if (progress) progress(finishCnt, totalCnt);
}

}  // namespace ZipHelper
