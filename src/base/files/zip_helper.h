#pragma once
// Packs files and folders into zip archives, and unpacks them. An empty password stands for no password.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/files/file_util.h"
#include "base/files/zip_archive.h"

namespace ZipHelper {

enum class Encrypt { No, Yes };  // whether files are encrypted before they are packed; DataModule can read such files
enum class Meta { Include, Skip };  // whether files that end in ".meta" are packed

// --- Packing. An existing archive is only replaced when the new one is complete. Failures throw IoError. ---
// Unlike the other functions, ZipFile only logs if the file is missing or the archive can't be finished.
void ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel,
             const std::string& password = {});
void ZipFile(const std::string& fileToZip, const std::string& zipedFile, const std::string& password = {});
void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, Encrypt encrypt,
                      const std::string& password, Meta meta);
void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, const std::string& password,
                      Meta meta);
// Packs the files that `filesPath` lists. Their names in the archive are their paths without `headPath`.
void ZipList(const std::vector<std::string>& filesPath, const std::string& zipedFile, const std::string& headPath,
             Encrypt encrypt, const std::string& password, Meta meta, int level);
void CreateZipFile(const std::string& filesPath, const std::string& zipFilePath);  // packs a folder without compression

// Called on the main thread when packing has ended. `path`: the archive's path.
using CompressionResult = std::function<void(const std::string& path, bool success)>;
void CompressFolderCoroutine(const std::string& inputFolderPath, const std::string& outputZipPath,
                             CompressionResult callback);
void CompressFileAsync(const std::string& inputFilePath, const std::string& outputZipPath, CompressionResult callback);
// Packs each file into its own archive, in the same folder. Calls back after each file.
void CompressFilesToZipSequentially(const std::vector<std::string>& filePaths,
                                    const CompressionResult& compressionResultCallback);

// --- Unpacking ---
// `ret` is the result:
// - 1: unpacked
// - 0: failed
// - -1: the content is larger than `blockSize` bytes; a `blockSize` of -1 stands for 1 GiB
using UnZipFunc = std::function<void(int ret, std::int64_t size)>;
using FileUtil::Existing;
void UnZip(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize, Existing existing,
           const std::string& password, const UnZipFunc& func);
void UnZipAsyns(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize,
                Existing existing, const std::string& password, const UnZipFunc& func);
bool UnZip(const std::string& zipFilePath, const std::string& unZipDir);

// Unpacks some files per frame, and reports the progress. After a failure, calls `errorCb` and throws. `atMost`:
// largest unpacked size in bytes.
Task<> UnZipAsync(std::string zipFilePath, std::string unZipDir, std::function<void(int finished, int total)> progress,
                  std::function<void()> errorCb, std::int64_t atMost = ZipReader::kMaxUnpackedSize);

}  // namespace ZipHelper
