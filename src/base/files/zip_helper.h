#pragma once
// Zip archives: packed from files and folders, unpacked into folders. An empty password means none. Unpacking refuses
// names that would leave the target folder.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/files/file_util.h"
#include "base/files/zip_archive.h"

namespace ZipHelper {

enum class Encrypt { No, Yes };     // the files, as data files
enum class Meta { Include, Skip };  // files that end in ".meta"

// --- Packing. An archive that was there is replaced once the new one is whole. Failures throw IoError. ---
void ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel,
             const std::string& password = {});  // failures are logged
void ZipFile(const std::string& fileToZip, const std::string& zipedFile, const std::string& password = {});
void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, Encrypt encrypt,
                      const std::string& password, Meta meta);
void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile, const std::string& password,
                      Meta meta);
// The names are the paths without `headPath`.
void ZipList(const std::vector<std::string>& filesPath, const std::string& zipedFile, const std::string& headPath,
             Encrypt encrypt, const std::string& password, Meta meta, int level);
void CreateZipFile(const std::string& filesPath, const std::string& zipFilePath);  // a folder, stored uncompressed

// Pack on another thread, then call back on the main thread with the archive's path and whether it worked.
using CompressionResult = std::function<void(const std::string& path, bool success)>;
void CompressFolderCoroutine(const std::string& inputFolderPath, const std::string& outputZipPath,
                             CompressionResult callback);
void CompressFileAsync(const std::string& inputFilePath, const std::string& outputZipPath, CompressionResult callback);
// One archive for each file, beside it; called back with the file's path.
void CompressFilesToZipSequentially(const std::vector<std::string>& filePaths,
                                    const CompressionResult& compressionResultCallback);

// --- Unpacking ---
// `ret`: 1 done, -1 stopped because more than `blockSize` bytes would come out (-1: 1 GiB), 0 failed.
using UnZipFunc = std::function<void(int ret, std::int64_t size)>;
using FileUtil::Existing;
void UnZip(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize, Existing existing,
           const std::string& password, const UnZipFunc& func);
void UnZipAsyns(const std::string& zipedFile, const std::string& strDirectory, std::int64_t blockSize,
                Existing existing, const std::string& password, const UnZipFunc& func);
bool UnZip(const std::string& zipFilePath, const std::string& unZipDir);

// A slice of files each frame. The last call of `progress` has finished == total; after a failure `errorCb` is called
// and the task fails, as when more than `atMost` bytes come out.
Task<> UnZipAsync(std::string zipFilePath, std::string unZipDir, std::function<void(int finished, int total)> progress,
                  std::function<void()> errorCb, std::int64_t atMost = ZipReader::kMostUnpacked);

}  // namespace ZipHelper
