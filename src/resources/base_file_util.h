#pragma once
// Copies and verifies resource files. They may also be inside the app's package, where normal file functions can't read
// them.

#include <cstdint>
#include <functional>
#include <istream>
#include <string>
#include <string_view>

#include "base/files/file_util.h"
#include "base/singleton.h"
#include "base/slot_map.h"
#include "engine/web.h"

enum class EFileVerifyResult : std::int32_t {
  Exception = -7,
  CacheNotFound,
  InfoFileNotExisted,
  DataFileNotExisted,
  FileNotComplete,
  FileOverflow,
  FileCrcError,
  None,
  Succeed,
};

class BaseFileUtil : public TSingleton<BaseFileUtil> {
 public:
  // --- Digests. MD5 has 32 lower-case hexadecimal digits. CRC-32 has 8 digits, the lowest byte first. ---
  static std::string StringCRC32(std::string_view str) { return BytesCRC32(str); }
  static std::string BytesCRC32(std::string_view buffer);
  static std::string StreamCRC32(std::istream& stream);
  static std::string FileCRC32(const std::string& filePath);        // throws IoError if the file can't be read
  static std::string FileCRC32Safely(const std::string& filePath);  // empty if the file can't be read
  static std::string FileMd5(const std::string& filePath);          // throws IoError if the file can't be read
  static std::string FileCRC32SafelyMd5(const std::string& filePath);
  static std::string StreamMd5(std::istream& stream);
  static std::int64_t GetFileSize(const std::string& filePath);  // throws IoError if the file can't be read

  // Compares a file's CRC-32 with `fileCRC`. If `isCFR32` is false, only checks that the file exists.
  static EFileVerifyResult FileVerify(const std::string& filePath, const std::string& fileCRC, bool isCFR32);

  // --- Copies. They use web requests, which can also read files inside the app's package. ---
  // `callback` gets the finished request, even after a failure. The request is valid only during the call.
  using Progress = std::function<void(float fraction)>;
  using Copied = std::function<void(const WebRequest* request)>;
  // Copies into the target file while the bytes arrive. `callback` gets null if this source is being copied already.
  void CopyAsyn(const std::string& inPath, const std::string& savePath, Progress progress, Copied callback);
  // Writes the target file at the end, when all bytes have arrived. If the copy fails, an existing file isn't changed.
  void CopyAsynNewFile(const std::string& inPath, const std::string& savePath, Copied callback);
  void Dispose(const std::string& url);  // stops copying from this source
  // Copy does the same as CopyAsyn, and CopyNewFile the same as CopyAsynNewFile. They block until the copy is finished.
  static void Copy(const std::string& inPath, const std::string& outPath, const Progress& progress,
                   const Copied& callback);
  static void CopyNewFile(const std::string& inPath, const std::string& outPath, const Progress& progress,
                          const Copied& callback);

 private:
  friend TSingleton;
  BaseFileUtil() = default;
  void Begin(const std::string& source, WebOptions options, Progress progress, Copied callback);
  SlotMap<std::string, WebRequestRef> downReqMap;  // copies in progress, by the path or address of their source
};
